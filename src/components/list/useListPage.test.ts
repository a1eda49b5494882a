import { expect, it, vi } from 'vitest'
import { nextTick, ref } from 'vue'
import type { ListRecord, Tab } from './listRecord'
import { useListPage } from './useListPage'
import { inComponent } from '../../../tests/inComponent'
import { RequestError } from '@/signin/request'

interface Order {
  no: string
  isOpen: boolean
}
const pageOf = (name: string) =>
  Array.from({ length: 10 }, (_, i): Order => ({ no: `${name}${i}`, isOpen: i < 2 }))

function start() {
  const load = vi.fn(
    async (_page: object, { words, tab }: { words: { no: string }; tab?: string | number }) =>
      pageOf(`${tab}${words.no}`),
  )
  const { result: orders } = inComponent(() =>
    useListPage({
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

it('does not tell of a failed load that nobody waits for any more', async () => {
  const { load, orders } = start()
  const lost = new RequestError(0, 'lost')
  load.mockRejectedValueOnce(lost)
  const left = orders.list.more()
  await orders.openTab('out')
  await left
  expect(lost.claimed).toBe(true)

  const shown = new RequestError(0, 'lost')
  load.mockRejectedValueOnce(shown)
  await orders.openTab('in')
  expect([orders.list.error, shown.claimed]).toEqual([shown, false])
})

it('keeps the rows of each tab, until something else is asked for', async () => {
  const { orders } = start()
  await orders.list.more()
  await orders.openTab('out')
  await orders.list.more()
  orders.typed.no = 'X'
  await orders.reload()
  expect(orders.list.rows[0]!.no).toBe('outX0')

  const opening = orders.openTab('in')
  expect(orders.list.rows).toEqual([])
  await opening
  expect(orders.list.rows[0]!.no).toBe('inX0')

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
  second!.isOpen = false
  expect(orders.chosen.map(({ no }) => no)).toEqual(['in0'])
  orders.choose(first!)
  expect(orders.chosen).toEqual([])
})

type Extra = Partial<ListRecord<Order, 'no', { kind?: string }, { records: Order[]; total: number }>>
function startWith(extra: Extra) {
  const asked: { words: { no: string }; tab?: Tab; filter: { kind?: string } }[] = []
  const { result: orders } = inComponent(() =>
    useListPage({
      search: { no: '' },
      tabs: ['in', 'out'].map(value => ({ value, label: '' })),
      filter: {},
      async load(_page, question) {
        asked.push(question)
        return { records: pageOf(`${question.tab}${question.words.no}`), total: 20 + asked.length }
      },
      key: order => order.no,
      canChoose: order => order.isOpen,
      ...extra,
    }),
  )
  return { asked, orders, chosen: () => orders.chosen.map(({ no }) => no) }
}

it('ticks all that can be chosen, keeps the ticks over a renewal, and drops them with the question', async () => {
  const { orders, chosen } = startWith({})
  await orders.reload()
  const tickAll = () => orders.chooseOnly(orders.list.rows)
  tickAll()
  await orders.list.refresh()
  expect(chosen()).toEqual(['in0', 'in1'])
  orders.chooseOnly([])
  expect(chosen()).toEqual([])

  tickAll()
  await orders.reload()
  expect(chosen()).toEqual([])
  tickAll()
  await orders.openTab('out')
  await orders.openTab('in')
  expect(chosen()).toEqual([])
})

it.each([
  ['one row at most', { chooseOne: true }, [0, 1], ['in1']],
  ['no row that merely lacks a key as well', { key: () => null }, [1], ['in1']],
])('chooses %s', async (_, extra, taps, expected) => {
  const { orders, chosen } = startWith(extra)
  await orders.reload()
  for (const place of taps) orders.choose(orders.list.rows[place]!)
  expect(chosen()).toEqual(expected)
})

it('empties the filter on another tab, where the record says so', async () => {
  const { asked, orders } = startWith({ tabResetsFilter: true })
  orders.filter = { kind: '3' }
  await orders.reload()
  await orders.openTab('in')
  await orders.openTab('out')
  await orders.openTab('in')
  expect(asked.map(({ tab, filter }) => `${tab} ${filter.kind}`)).toEqual([
    'in 3',
    'in 3',
    'out undefined',
    'in undefined',
  ])
})

it('takes tabs that come later, and keeps their counts until the filter changes', async () => {
  const names = ref(['in'])
  const { orders } = startWith({
    tabs: () => names.value.map(value => ({ value, label: '' })),
    counts: ({ total }, tab) => ({ [tab]: total }),
  })
  const counts = () => orders.tabs.map(({ count }) => count)
  await orders.reload()
  names.value.push('out')
  await orders.openTab('out')
  expect(counts()).toEqual([21, 22])
  orders.filter = { kind: '3' }
  await orders.reload()
  expect(counts()).toEqual([undefined, 23])
})

it('keeps what a search mode finds out of the list, also when the filter changes meanwhile', async () => {
  const { asked, orders } = startWith({ searchMode: { history: '', subject: '', blank: '' } })
  await orders.reload()
  orders.searching = true
  orders.typed.no = 'X'
  await orders.search()
  expect([asked.length, orders.found?.rows[0]?.no]).toEqual([2, 'inX0'])

  orders.filter = { kind: '3' }
  await orders.reload()
  expect(asked.slice(2).map(({ words, filter }) => words.no + filter.kind)).toEqual(['3', 'X3'])
  orders.searching = false
  await nextTick()
  expect([orders.found, orders.typed.no, orders.list.rows[0]?.no]).toEqual([undefined, '', 'in0'])
})
