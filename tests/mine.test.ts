import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { box, fill } from './forms'
import { answer, button, chooseFiles, password, said, see, signIn, tap, top } from './phone'

async function logOut(phone: Page) {
  await phone.goto('/pages/mine/setup/index')
  await tap(phone, '退出登录')
  await answer(phone, '确定退出登录')
  await phone.waitForURL('**/pages/login/index')
}

test('another language counts on every page at once, and after a restart', async () => {
  const phone = await signIn('provider')
  await tap(phone, '我的')
  await see(phone, '首页应用')
  await tap(phone, '设置')
  await top(phone).getByText('切换语言').click()
  await top(phone).getByText('英文').click()
  const spoken = phone.waitForRequest(request => request.headers()['accept-language'] === 'en-US')
  await answer(phone, '应用此设置将刷新页面')

  await phone.waitForURL('**/pages/index')
  await tap(phone, 'Me')
  await see(phone, 'Home Apps')
  await spoken
  await phone.reload()
  await see(phone, 'Home Apps')
  await phone.goto('/pages/mine/pwd/index')
  await see(phone, /Current password/)
})

test('a new picture is shown at once wherever the user is seen, and is not distorted', async () => {
  const phone = await signIn('newcomer')
  await phone.goto('/pages/mine/index')
  const shown = top(phone).locator('.user-card img')
  const before = await shown.getAttribute('src')

  await tap(phone, '选择头像')
  await phone.waitForURL('**/pages/mine/avatar/index')
  // a wide photo with a square in the middle
  const photo = `<svg xmlns="http://www.w3.org/2000/svg" width="1200" height="600">
    <rect width="1200" height="600" fill="#fff"/><rect x="500" y="200" width="200" height="200"/></svg>`
  const file = { name: 'me.svg', mimeType: 'image/svg+xml', buffer: Buffer.from(photo) }
  await chooseFiles(phone, file, () => tap(phone, '选择头像'))
  await tap(phone, '提交')

  await expect.poll(() => shown.getAttribute('src')).not.toBe(before)
  const square = await shown.evaluate(async (image: HTMLImageElement) => {
    await image.decode()
    const { naturalWidth: width, naturalHeight: height } = image
    const canvas = Object.assign(document.createElement('canvas'), { width, height })
    const context = canvas.getContext('2d')!
    context.drawImage(image, 0, 0)
    const dark = (pixels: Uint8ClampedArray) => pixels.filter((value, i) => i % 4 === 0 && value < 128).length
    return {
      width: dark(context.getImageData(0, height / 2, width, 1).data),
      height: dark(context.getImageData(width / 2, 0, 1, height).data),
    }
  })
  expect(square.width).toBeGreaterThan(50)
  expect(Math.abs(square.width - square.height)).toBeLessThan(3)
  await tap(phone, '个人信息')
  await expect.poll(() => shown.getAttribute('src')).not.toBe(before)
})

test('what is no picture is refused, and without the profile the account is still shown', async () => {
  const phone = await signIn('agentstore')
  await phone.route('**/getCurrentUserProfile', route => route.abort())
  await phone.goto('/pages/mine/info/index')
  await see(phone, /加载失败/)
  expect(await top(phone).locator('.info-rows').innerText()).toMatch(/赵雨晴[^]*agentstore/)

  await tap(phone, '更换头像')
  const nonsense = { name: 'me.png', mimeType: 'image/png', buffer: Buffer.from('no picture') }
  await chooseFiles(phone, nonsense, () => phone.getByText('从相册中选择').click())
  await said(phone, '无法读取该图片')
})

test('a new password replaces the old one, and signing out leaves nothing behind', async () => {
  const phone = await signIn('newcomer')
  await phone.goto('/pages/mine/pwd/index')
  const fill = async (...words: string[]) => {
    for (const [i, word] of words.entries()) await top(phone).locator('input').nth(i).fill(word)
    await tap(phone, '提交')
  }
  await fill(password, 'short', 'other')
  await see(phone, '长度在 6 到 20 个字符')
  await see(phone, '两次输入的密码不一致')
  await fill(password, 'longer-2026', 'longer-2026')
  await said(phone, '修改成功')

  await logOut(phone)
  expect(await phone.evaluate(() => Object.keys(localStorage))).toEqual([])
  await phone.goBack()
  await phone.waitForURL('**/pages/login/index')

  await phone.goto('/pages/login/user-code')
  await top(phone).getByPlaceholder('请输入账号').fill('newcomer')
  await top(phone).getByPlaceholder('请输入密码').fill(password)
  await tap(phone, '登录')
  await said(phone, '账号或密码错误')
  await top(phone).getByPlaceholder('请输入密码').fill('longer-2026')
  await tap(phone, '登录')
  await phone.waitForURL('**/pages/index')
})

test('a form waits for the user to sign in again if their session ends', async () => {
  const phone = await signIn('store')
  await phone.goto('/pages/work-order/create-ticket/index')
  await fill(phone, '报修用户', '张三丰')
  await phone.context().setExtraHTTPHeaders({ 'x-sample': 'end' })
  await fill(phone, '车架号', 'ZT7A1234567890123')
  await tap(phone, '检查')
  const ended = '登录状态已过期，您可以继续留在该页面，或者重新登录?'
  await answer(phone, ended)
  // whoever goes back without signing in is asked again
  await phone.waitForURL('**/login/index')
  await phone.goBack()
  await tap(phone, '检查')
  await answer(phone, ended)
  await phone.context().setExtraHTTPHeaders({})

  await tap(phone, '账号登录')
  await tap(phone, '同意')
  await top(phone).getByPlaceholder('请输入账号').fill('store')
  await top(phone).getByPlaceholder('请输入密码').fill(password)
  await tap(phone, '登录')
  await phone.waitForURL('**/create-ticket/index')
  expect(await box(phone, '报修用户').inputValue()).toBe('张三丰')
  // the phone is signed in again
  await tap(phone, '检查')
  await answer(phone, '创建失败')

  await phone.context().setExtraHTTPHeaders({ 'x-sample': 'end' })
  await tap(phone, '检查')
  await answer(phone, ended)
  await phone.waitForURL('**/login/index')
  await phone.reload()
  // a stranger may apply to join, and what is stored stays for the user
  await tap(phone, '申请加盟')
  await button(phone, '下一步').waitFor()
  expect(await phone.evaluate(() => localStorage['App-Token'])).toBeTruthy()
})

test.each([
  ['maker', '周明远13800000001个人信息'],
  ['store', '杭州远途车辆服务有限公司｜远途西湖文三路店138****0004个人信息切换店铺'],
])('the mine tab tells "%s" who they are', async (account, card) => {
  const phone = await signIn(account)
  await phone.goto('/pages/mine/index')
  await expect
    .poll(async () => (await top(phone).locator('.user-card').innerText()).replace(/\s/g, ''))
    .toBe(card)
})

/** A stand-in for the page that draws a report. It replies, then reports the event. */
const reportPage = (event: string) => `<script>
  const tell = message => parent.postMessage(message, '*')
  const uid = new URLSearchParams(location.search).get('uid')
  onmessage = ({ data }) => {
    if (data.url !== '/report/load') return
    document.body.append('shown with ' + data.body.accessToken)
    tell({ statusCode: 202, headers: { id: data.headers.id } })
    tell({ method: 'POST', url: '/reports/' + uid + '/events/${event}', headers: {}, body: { message: 'TokenExpired' } })
  }
</script>`

test('a report is shown in the app, and one that cannot be loaded says so', async () => {
  const phone = await signIn('provider')
  let event = 'error'
  await phone.route('https://app.powerbi.com/**', route =>
    route.fulfill({ contentType: 'text/html', body: reportPage(event) }),
  )
  await phone.goto('/pages/mine/pbi/index')
  await top(phone).getByText('全国销量日报').first().click()
  await see(phone, 'TokenExpired')
  expect(phone.url()).not.toContain('token')

  event = 'loaded'
  await tap(phone, '重试')
  await top(phone).frameLocator('iframe').getByText('shown with sample').waitFor()
  expect(await top(phone).getByText('TokenExpired').count()).toBe(0)
})
