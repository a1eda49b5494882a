/*
 * Signs in by text message with a pasted number. The reply to the code request is held while send
 * is clicked again, so the test can show that no second puzzle is fetched.
 */
import { expect, test } from 'vitest'
import { holdCall, sentTo } from './network'
import { said, see, takePhone, tap, top } from './phone'

test('a pasted phone number gets one code, however slow the connection, and signs in with it', async () => {
  const phone = await takePhone()
  await phone.goto('/pages/login/sms-login')
  const puzzles = sentTo(phone, /captcha\/get/)
  const sent = sentTo(phone, /send-code/)
  const release = await holdCall(phone, /send-code/)

  await top(phone).getByPlaceholder('请输入手机号').focus()
  await phone.keyboard.insertText('138 0000 0004')
  await tap(phone, '发送验证码')

  // the sample's piece is cut from the picture, so it contains the right position
  const piece = await phone.locator('.verify .piece').getAttribute('src')
  // Takes the first number of the `viewBox` in the decoded SVG: `viewBox="120 …` gives 120 for the
  // slider.
  const [, place] = /viewBox="(\d+)/.exec(atob(piece!.split(',')[1]!))!
  await phone.getByRole('slider').fill(place!)
  await phone.getByRole('slider').press('Enter')
  await expect.poll(() => sent).toEqual([{ phone: '13800000004', purpose: '01' }])

  // `dispatchEvent` does not wait for the button to be enabled, so the click gets through while
  // the first request is pending.
  await top(phone).locator('.send').dispatchEvent('click')
  release()
  await said(phone, '验证码已发送')
  expect(puzzles).toHaveLength(1)

  await top(phone).getByPlaceholder('请输入验证码').fill('123456')
  await tap(phone, '登录')
  await see(phone, /远途西湖文三路店/)
})
