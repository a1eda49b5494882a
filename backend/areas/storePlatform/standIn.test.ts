// @vitest-environment node
import { createCipheriv } from 'node:crypto'
import { expect, test } from 'vitest'
import app from '../../app'
import { bridgeAesKey } from '../../kit/settings'
import { entryPath } from './pages'

function codeOf(phone: string) {
  const cipher = createCipheriv('aes-128-ecb', bridgeAesKey, null)
  return cipher.update(JSON.stringify({ code: phone }), 'utf8', 'base64') + cipher.final('base64')
}

async function signOn(code: string, id = '17') {
  const routeState = encodeURIComponent(JSON.stringify({ StateParams: { id } }))
  return (await app.request(`${entryPath}?routeState=${routeState}&code=${code}`)).text()
}

test('the sign-on reads a code with a "+" in it, refuses a wrong one, and shows its query as text', async () => {
  // Whether the Base64 text contains a "+" depends on the key and the number, so up to 99 numbers
  // are tried.
  const phone = Array.from({ length: 99 }, (_, i) => `${13800000000 + i}`).find(one =>
    codeOf(one).includes('+'),
  )!
  expect(await signOn(codeOf(phone))).toContain(`<p>项目：17</p><p>学员：${phone}</p>`)
  expect(await signOn('wrong')).toContain('登录码不正确')
  expect(await signOn(codeOf(phone), '<script>')).not.toContain('<script>')
})
