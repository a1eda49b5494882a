import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { useLatest } from './useLatest'
import { RequestError } from '@/signin/request'

it('keeps only the reply to the last call, whichever comes first', async () => {
  const replies: ((name: string) => void)[] = []
  const loaded = vi.fn()
  const store = useLatest((_code: string) => new Promise<string>(resolve => replies.push(resolve)), loaded)
  const calls = [store.load('a'), store.load('b')]
  replies[1]!('store b')
  replies[0]!('store a')
  await Promise.all(calls)
  expect([store.data, store.state]).toEqual(['store b', 'ready'])
  expect(loaded.mock.calls).toEqual([['store b']])
})

it('tells a failure from an empty record, and asks the same again', async () => {
  const fetch = vi.fn(async (id: number) => ({
    code: 200,
    success: true,
    msg: '',
    data: id > 1 ? { id } : null,
  }))
  const order = useLatest(fetch)
  fetch.mockRejectedValueOnce(new RequestError(500, 'broken'))
  await order.load(7)
  expect([order.data, order.state, order.error?.message]).toEqual([undefined, 'failed', 'broken'])
  await order.retry()
  expect([order.data, order.state, fetch.mock.lastCall]).toEqual([{ id: 7 }, 'ready', [7]])

  // if a reload fails, the old data stays; another record replaces it at once
  fetch.mockRejectedValueOnce(new RequestError(500, 'broken'))
  await order.retry()
  expect([order.data, order.state]).toEqual([{ id: 7 }, 'ready'])
  const next = order.load(1)
  expect(order.data).toBeUndefined()
  await next
  expect([order.data, order.state]).toEqual([null, 'ready'])
})

it('does not tell of a failure after its page or sheet was closed, but still ends', async () => {
  const lost = new RequestError(0, 'lost')
  const page = effectScope()
  const order = page.run(() => useLatest(() => Promise.reject(lost)))!
  const loading = order.load()
  page.stop()
  await loading
  expect([lost.claimed, order.state]).toEqual([true, 'failed'])
})
