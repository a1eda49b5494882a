import { createDecipheriv } from 'node:crypto'
import { expect, test } from 'vitest'
import { aesEncrypt } from './aesEncrypt'

const key = '0123456789abcdef'

test('the record of nobody is one known block', async () => {
  expect(await aesEncrypt('{}', key)).toBe('y3DdwloqIEW0wTCEQYqauw==')
})

test.each(['{"name":"王海涛"}', 'exactly 16 bytes', '长'.repeat(100_000)])(
  'another cipher library reads text %#',
  async text => {
    const cipher = createDecipheriv('aes-128-ecb', key, null)
    expect(cipher.update(await aesEncrypt(text, key), 'base64', 'utf8') + cipher.final('utf8')).toBe(text)
  },
)
