import { expect, test, vi } from 'vitest'
import { isServed, platformAddress } from './storePlatform'

vi.mock('@/config', () => ({
  config: { storePlatformDomain: 'stores.example', bridgeEntryUrl: 'http://entry.example:8080/embed' },
}))

const domain = 'stores.example'

test.each([
  ['https://stores.example/a?b=1&c=2#d', 'https://stores.example/a?b=1&c=2#d'],
  ['https://shop.stores.example', 'https://shop.stores.example/'],
  ['HTTPS://Shop.Stores.Example/a', 'https://shop.stores.example/a'],
  ['http://stores.example/a', undefined],
  ['https://stores.example.evil.example/', undefined],
  ['https://notstores.example/', undefined],
  ['https://evil.example/?from=stores.example', undefined],
  ['https://stores.example@evil.example/', undefined],
  ['https://evil.example\\.stores.example/', undefined],
  ['javascript:alert("stores.example")', undefined],
  ['stores.example', undefined],
  ['http://entry.example:8080/other', 'http://entry.example:8080/other'],
  ['blob:http://entry.example:8080/1', undefined],
  [location.href, undefined],
])('%s may open in the bridge page as %s', (text, address) => {
  expect(platformAddress(text, domain)).toBe(address)
})

test('without a domain nothing may', () => {
  expect(platformAddress('https://stores.example/', '')).toBeUndefined()
})

test.each([
  ['https://shop.stores.example', true],
  ['http://entry.example:8080', true],
  [location.origin, true],
  ['http://entry.example', false],
  ['http://shop.stores.example', false],
  ['http://stores.localhost:3000', false],
  ['null', false],
  ['', false],
])('the bridge answers the origin "%s": %s', (origin, served) => {
  expect(isServed(origin)).toBe(served)
})
