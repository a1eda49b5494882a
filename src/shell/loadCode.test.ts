import { expect, test, vi } from 'vitest'
import { loadCode } from './loadCode'

test('a file that was lost is fetched again, and nothing is imported before', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError())
  fetch.mockImplementation(async () => new Response(''))
  const load = vi.fn(async () => 'module')
  const files = ['page.js', 'pieces.js', 'pieces.css']
  await expect(loadCode(load, files)).rejects.toThrow()
  expect(load).not.toHaveBeenCalled()
  expect(await loadCode(load, files)).toBe('module')
  await loadCode(load, files)
  expect(fetch.mock.calls.map(([address]) => address)).toEqual([
    ...['/page.js', '/pieces.js', '/pieces.css'],
    '/page.js',
  ])
  expect(document.querySelectorAll('style')).toHaveLength(1)
})
