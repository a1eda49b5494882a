import { expect, test, vi } from 'vitest'
import { platformAddress } from './scan'

vi.mock('@/shell/pages', () => ({ openPage: vi.fn(), topPage: { value: undefined } }))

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
])('%s may open in the bridge page as %s', (text, address) => {
  expect(platformAddress(text, domain)).toBe(address)
})

test('without a domain nothing may', () => {
  expect(platformAddress('https://stores.example/', '')).toBeUndefined()
})
