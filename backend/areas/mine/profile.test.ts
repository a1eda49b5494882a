// @vitest-environment node
import { expect, test } from 'vitest'
import { signIn } from '../../testing'
import type { UserProfile } from '@/api/profile'
import type { UserInfo } from '@/signin/tokens'

/**
 * The same path reads the profile with GET and changes it with PUT. The password and avatar calls
 * lie below it.
 */
const path = '/system/user/profile'

// The steps build on each other: the old password has to work until the change, and the last
// checks need the new one.
test('what people change about themselves is there after a new sign-in', async () => {
  const before = await signIn('newcomer')
  const put = (end: string, body: object) =>
    before.send(path + end, {
      method: 'PUT',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify(body),
    })
  // This refusal must not stop the same user from saving a different number next.
  expect(await put('', { nickName: '小吴', phonenumber: '13800000001' })).toMatchObject({ success: false })
  expect(await put('', { nickName: '小吴', phonenumber: '13900000008', remark: '早班' })).toMatchObject({
    code: 200,
  })
  expect(await put('/updatePwd', { oldPassword: 'guess', newPassword: 'better1' })).toMatchObject({
    code: 400,
  })
  expect(await put('/updatePwd', { oldPassword: 'zentrik2026', newPassword: 'better1' })).toMatchObject({
    code: 200,
  })
  // Sent without a content type, since that has to name the form's boundary, which is added when
  // the request is built.
  const form = new FormData()
  form.append('avatarfile', new File(['<svg/>'], 'me.svg', { type: 'image/svg+xml' }))
  await before.send(`${path}/avatar`, { method: 'POST', body: form })

  // The password of the first sign-in no longer works.
  expect(await signIn('newcomer')).toMatchObject({ tokens: { success: false } })
  const after = await signIn('newcomer', 'better1')
  // Read from the new sign-in and not from the profile call, which shows that the account itself
  // was changed.
  expect(after.tokens.extraInfo.phone).toBe('13900000008')
  expect((await after.get<UserProfile>(path)).data).toMatchObject({ nickName: '小吴', remark: '早班' })
  expect((await after.get<UserInfo>('/vexor-system/user/info')).data.avatar).toMatch(
    /^\/oss\/upload\/.+\.svg$/,
  )
})
