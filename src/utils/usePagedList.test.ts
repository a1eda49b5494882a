import { expect, it, vi } from 'vitest'
import { inComponent } from '../../tests/inComponent'
import { usePagedList } from './usePagedList'
import { RequestError } from '@/signin/request'

type Asked = { current: number; size: number }
const numbers = (from: number, count: number) => Array.from({ length: count }, (_, i) => from + i)
const pageOf = (count: number, { current, size }: Asked) => ({
  records: numbers(1, count).slice((current - 1) * size, current * size),
  total: count,
})

it('drops the reply to a question that was overtaken, and its failure too', async () => {
  const replies: Record<string, (rows: string[] | RequestError) => void> = {}
  let keyword = 'old'
  const answer = () =>
    new Promise<string[]>((resolve, reject) => {
      replies[keyword] = reply => (reply instanceof RequestError ? reject(reply) : resolve(reply))
    })
  const { result: list } = inComponent(() => usePagedList(answer))

  void list.more()
  keyword = 'failing'
  void list.reload()
  keyword = 'new'
  const last = list.reload()
  replies.new!(['new row'])
  await last
  const error = new RequestError(500, 'failed')
  replies.old!(['old row'])
  replies.failing!(error)
  await new Promise(resolve => setTimeout(resolve))

  expect(list.rows).toEqual(['new row'])
  expect([list.state, error.claimed]).toEqual(['end', true])
})

it('asks for a failed page again, and not for the one after it', async () => {
  const asked: number[] = []
  const { result: list } = inComponent(() =>
    usePagedList(async page => {
      asked.push(page.current)
      if (asked.length === 1 || asked.length === 3) throw new RequestError(0, 'no network')
      return pageOf(15, page)
    }),
  )
  await list.more()
  expect([list.state, list.error?.message]).toEqual(['failed', 'no network'])
  await list.more()
  await list.more()
  expect([list.state, list.rows.length]).toEqual(['failed', 10])
  await list.more()
  await list.more()
  expect(asked).toEqual([1, 1, 2, 2])
  expect([list.state, list.rows]).toEqual(['end', numbers(1, 15)])
})

it.each([
  ['a short page', {}, [10, 4], undefined, 14],
  ['all rows at once', {}, [12], undefined, 12],
  ['the total, with longer pages than asked for', {}, [12, 12], 24, 24],
  ['the total', {}, [10, 10], 20, 20],
  ['nothing but the total', { end: 'total' }, [7, 10, 3], 20, 20],
  ['nothing but a short page', { end: 'short' }, [10, 10, 0], 20, 20],
  ['an empty page, whatever the total says', { end: 'total' }, [10, 0], 99, 10],
] as const)('ends at %s', async (_name, options, pages, total, length) => {
  const counts = [...pages]
  const load = vi.fn(async () => ({ data: { rows: numbers(0, counts.shift()!), total } }))
  const { result: list } = inComponent(() => usePagedList(load, options))
  for (let i = 0; i < 5; i++) await list.more()
  expect(load).toHaveBeenCalledTimes(pages.length)
  expect([list.state, list.rows.length]).toEqual(['end', length])
})

it('counts by rows where the backend does, also those it leaves out', async () => {
  const offsets: number[] = []
  const { result: list } = inComponent(() =>
    usePagedList(
      async ({ offset, limit }) => {
        offsets.push(offset)
        return numbers(offset, Math.min(limit, 25 - offset))
      },
      { offset: true, where: row => row > 12 },
    ),
  )
  await list.more()
  expect([list.rows, list.state]).toEqual([[], 'ready'])
  await list.more()
  await list.more()
  expect([offsets, list.rows, list.state]).toEqual([[0, 10, 20], numbers(13, 12), 'end'])
})

it('renews as many rows as were there, and keeps them when that fails', async () => {
  let fails = false
  const asked: Asked[] = []
  const { result: list } = inComponent(() =>
    usePagedList(async page => {
      asked.push(page)
      if (fails) throw new RequestError(0, 'no network')
      return pageOf(45, page)
    }),
  )
  for (let i = 0; i < 3; i++) await list.more()
  await list.refresh()
  await list.more()
  expect(asked.slice(3)).toEqual([
    { current: 1, size: 30 },
    { current: 4, size: 10 },
  ])
  expect(list.rows).toEqual(numbers(1, 40))
  fails = true
  await list.refresh()
  expect([list.rows.length, list.state, list.error]).toEqual([40, 'ready', undefined])
})

it('leaves the user where they are, however far down, in portions that the backend gives out', async () => {
  const load = vi.fn(async (page: Asked) => pageOf(230, page))
  const { result: list } = inComponent(() => usePagedList(load, { size: 20 }))
  for (let i = 0; i < 11; i++) await list.more()
  load.mockClear()
  await list.refresh()
  expect(load.mock.calls.map(([{ size }]) => size)).toEqual([100, 100, 100])
  expect([list.rows, list.state]).toEqual([numbers(1, 230), 'end'])
})
