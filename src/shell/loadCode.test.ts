import { expect, test, vi } from 'vitest'
import { loadCode } from './loadCode'

test('a file that was lost is fetched again, and nothing is imported before', async () => {
  const asked: string[] = []
  class Network {
    status = 0
    response = new Blob()
    declare onloadend: () => void
    open = (_method: string, address: string) => void asked.push(address)
    send() {
      if (asked.length > 1) this.status = 200
      setTimeout(() => this.onloadend())
    }
  }
  vi.stubGlobal('XMLHttpRequest', Network)
  const load = vi.fn(async () => 'module')
  const files = ['page.js', 'pieces.js', 'pieces.css']
  await expect(loadCode(load, files)).rejects.toThrow()
  expect(load).not.toHaveBeenCalled()
  expect(await loadCode(load, files)).toBe('module')
  await loadCode(load, files)
  expect(asked).toEqual(['/page.js', '/pieces.js', '/pieces.css', '/page.js'])
  expect(document.querySelectorAll('style')).toHaveLength(1)
})
