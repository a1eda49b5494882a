/*
 * Mounts the table with two rows, the first of which has a row of its own, and checks the cell
 * texts, the row click and the closing line. Each case passes `draw` only the props that differ,
 * and the cells are read after one tick.
 */
import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import VirtualizedTable from './VirtualizedTable.vue'
import { i18n } from '@/locale'

const columns = [
  { label: '编码', prop: 'code' },
  { label: '状态', prop: 'status', dicData: [{ value: 1, label: '已入账' }] },
  { label: '金额', prop: 'amount', formatter: (value: unknown) => `<b>${value}</b>` },
]
const data = [
  { code: 'A1', status: '1', amount: 5, subData: [{ model: 'L7' }] },
  { code: 'A2', status: 9, amount: '' },
]

async function draw(props: object) {
  const onClickRow = vi.fn()
  const root = document.createElement('div')
  const table = () =>
    h(VirtualizedTable, {
      columns,
      subColumns: [{ label: '车型', prop: 'model' }],
      data,
      onOnClickRow: onClickRow,
      ...props,
    })
  createApp(table).use(i18n).mount(root)
  await nextTick()
  return { root, onClickRow, cells: [...root.querySelectorAll('td')].map(cell => cell.textContent) }
}

it('shows codes by their labels, and the rows of a row', async () => {
  const { root, cells, onClickRow } = await draw({})
  // The status '1' finds the label of the value 1 despite the other type, and 9 has no label, so
  // it stays. '车型L7' is the text of the cell around the inner table, which is why 'L7' follows
  // again as a cell of its own. The tags from the formatter do not show up in the text.
  expect(cells).toEqual(['A1', '已入账', '5', '车型L7', 'L7', 'A2', '9', ''])
  root.querySelector('td')!.click()
  expect(onClickRow).toHaveBeenCalledExactlyOnceWith(data[0])
})

it('formats the label of a code, not the code', async () => {
  // Puts the formatter of the amount on the status column: it wraps what it is given, so the text
  // would be 1 if it were given the code.
  const { cells } = await draw({ columns: [{ ...columns[1], formatter: columns[2]!.formatter }] })
  expect(cells[0]).toBe('已入账')
})

// With two rows, a total of 2 means the end and a total of 3 means that more follow, so the line
// stays empty.
it.each([
  [{}, ''],
  [{ loading: 'stopLoading', total: 2 }, '没有更多数据了'],
  [{ loading: 'stopLoading', total: 3 }, ''],
  [{ data: [] }, '暂无数据'],
])('ends with what is known of the rows that follow: %o', async (props, text) => {
  const { root } = await draw(props)
  expect(root.querySelector('.data-table > .end')!.textContent).toBe(text)
})
