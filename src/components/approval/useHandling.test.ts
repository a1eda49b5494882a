import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { useHandling } from './useHandling'

test('the list of waiting tasks tells which of many are closed, also beyond its first page', async () => {
  setActivePinia(createPinia())
  const waiting = Array.from({ length: 45 }, (_, i) => ({ id: `t${i}`, taskId: `t${i}` }))
  const calls = vi.fn((address: string) => Number(new URL(address, 'http://app').searchParams.get('offset')))
  vi.stubGlobal('fetch', async (address: string) => {
    const offset = calls(address)
    return Response.json({ rows: waiting.slice(offset, offset + 30), total: waiting.length })
  })
  const handling = useHandling(() => ['t3', 't44', 'gone'].map(taskId => ({ taskId })))
  await handling.waiting.load()
  expect(handling.closed()).toEqual(['gone'])
  expect(calls).toHaveBeenCalledTimes(2)
})
