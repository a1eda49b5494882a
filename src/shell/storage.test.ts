import { afterEach, expect, test, vi } from 'vitest'
import { readStorage, writeStorage } from './storage'

afterEach(() => void vi.restoreAllMocks())

test('a value that cannot be stored replaces the older one all the same', () => {
  writeStorage('token', 'old')
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  writeStorage('token', 'new')
  expect(readStorage('token')).toBe('new')
})
