/*
 * Runs the order list against a fake loader whose row numbers spell out the tab and search text
 * they were loaded with, so `outX0` shows which question a row answers. The tests cover paging,
 * switching tabs and choosing orders.
 */
import { expect, it, vi } from 'vitest'
import { useOrderList } from './useOrderList'
import { inComponent } from '../../../tests/inComponent'

interface Order {
  no: string
  isOpen: boolean
}
/**
 * Only the first two rows are open, so only they can be chosen.
 */
const pageOf = (name: string) =>
  Array.from({ length: 10 }, (_, i): Order => ({ no: `${name}${i}`, isOpen: i < 2 }))

function start() {
  const load = vi.fn(
    async (_page: object, { words, tab }: { words: { no: string }; tab?: string | number }) =>
      pageOf(`${tab}${words.no}`),
  )
  const { result: orders } = inComponent(() =>
    useOrderList({
      search: { no: 'orderNo' },
      tabs: [
        { value: 'in', label: '' },
        { value: 'out', label: '' },
      ],
      load,
      number: order => order.no,
      facts: [],
      canChoose: order => order.isOpen,
    }),
  )
  return { load, orders }
}

it('goes on with what was searched for, whatever has been typed since', async () => {
  const { load, orders } = start()
  orders.typed.no = 'A'
  await orders.reload()
  orders.typed.no = 'AB'
  await orders.list.more()
  expect(load.mock.lastCall).toMatchObject([{ current: 2 }, { words: { no: 'A' } }])
})

it('keeps the rows of each tab, until something else is asked for', async () => {
  const { orders } = start()
  await orders.list.more()
  await orders.openTab('out')
  await orders.list.more()
  orders.typed.no = 'X'
  await orders.reload()
  expect(orders.list.rows[0]!.no).toBe('outX0')

  // Not awaited yet: the search for X made the rows of this tab outdated, and they must be gone
  // before the new ones arrive.
  const opening = orders.openTab('in')
  expect(orders.list.rows).toEqual([])
  await opening
  expect(orders.list.rows[0]!.no).toBe('inX0')

  // This tab already answers X, so its rows stay visible while they are refreshed.
  const back = orders.openTab('out')
  expect(orders.list.rows[0]!.no).toBe('outX0')
  await back
})

it('lets orders be chosen as long as that makes sense', async () => {
  const { orders } = start()
  await orders.list.more()
  const [first, second] = orders.list.rows
  orders.choose(first!)
  orders.choose(second!)
  // The mark on the second order remains, but `chosen` checks `canChoose` again and drops it.
  second!.isOpen = false
  expect(orders.chosen.map(({ no }) => no)).toEqual(['in0'])
  orders.choose(first!)
  expect(orders.chosen).toEqual([])
})
