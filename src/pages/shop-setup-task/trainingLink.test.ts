/*
 * Compares a whole link, character by character, for a fixed key, project, phone number and entry
 * address.
 */
import { expect, test, vi } from 'vitest'
import { trainingLink } from './trainingLink'

// Vitest hoists this call above the imports, so the encryption already reads the test key when it
// is loaded.
vi.mock('@/config', () => ({ config: { bridgeAesKey: '0123456789abcdef' } }))

// the cipher text was made with openssl
test('the link has lower-case escapes, and its code as it stands', async () => {
  expect(await trainingLink('17', '13800000005', 'https://stores.example/app')).toBe(
    'https://stores.example/app?routeState=%7b%22item_type%22%3a1%2c%22item_kind%22%3a0%2c' +
      '%22StatePath%22%3a%22projectMap%22%2c%22StateParams%22%3a%7b%22id%22%3a%2217%22%2c%22isShowTop%22%3atrue%2c' +
      '%22title%22%3a%22%e9%a1%b9%e7%9b%ae%e5%9c%b0%e5%9b%be%e5%ae%89%e6%8e%92%22%7d%2c%22companyId%22%3a1%7d' +
      '&code=XCvCsQPsIR2VKdaFBlmwmBdPOC9enOl8vzypEG/17aI=',
  )
})
