/*
 * Draws the list in a real DOM and checks when it asks for rows and what it shows meanwhile. The
 * first two tests use `draw` with a hand-made list, whose state they change themselves; the last
 * one uses `usePagedList`, so that loading and drawing drive each other.
 */
import { expect, it, vi } from 'vitest'
import { createApp, h, nextTick, reactive, type VNode } from 'vue'
import PagedList from './PagedList.vue'
import { i18n } from '@/locale'
import { RequestError } from '@/signin/request'
import { usePagedList, type ListOf } from '@/utils/usePagedList'

type Row = { id: number; name: string }

async function draw(state: ListOf<Row>['state'], rows: Row[] = []) {
  // Reactive, so that a test can change the list after mounting and see it redrawn. `more` changes
  // nothing by itself.
  const list = reactive<ListOf<Row>>({ rows, state, more: vi.fn(async () => undefined) })
  const root = document.body.appendChild(document.createElement('div'))
  const slots = { default: ({ row }: { row: Row }) => [h('b', row.name)] as VNode[] }
  createApp(() => h(PagedList<Row>, { list }, slots))
    .use(i18n)
    .mount(root)
  await nextTick()
  await nextTick()
  return { list, root, names: () => [...root.querySelectorAll('b')].map(row => row.textContent) }
}

it('starts by itself, and shows the rows with what happens at their end', async () => {
  const { list, root, names } = await draw('ready')
  expect(list.more).toHaveBeenCalledOnce()
  // the backend may send a row twice
  list.rows = [1, 2, 2].map(id => ({ id, name: `order ${id}` }))
  list.state = 'failed'
  list.error = new RequestError(500, 'broken')
  await nextTick()
  await nextTick()
  expect(names()).toEqual(['order 1', 'order 2', 'order 2'])
  // The list shows the failure itself, so it has to claim the error.
  expect(list.error.claimed).toBe(true)
  root.querySelector('button')!.click()
  // The first call came at the start and the second from the button, so the failure alone asked
  // for nothing.
  expect(list.more).toHaveBeenCalledTimes(2)
})

it('redraws a row that changes, and keeps the old rows for a moment while others are asked for', async () => {
  // Set before drawing, so that timers started by the component are under the test's control.
  vi.useFakeTimers()
  const { list, root, names } = await draw('end', [{ id: 1, name: 'before' }])
  // Changed in place: the array and the row object stay the same, so a comparison of references
  // would miss it.
  list.rows[0]!.name = 'after'
  await nextTick()
  expect(names()).toEqual(['after'])

  Object.assign(list, { rows: [], state: 'loading' })
  await nextTick()
  expect(names()).toEqual(['after'])
  expect(root.querySelector('[inert]')).toBeTruthy()
  vi.advanceTimersByTime(300)
  await nextTick()
  expect([names(), root.querySelector('[role=status]') !== null]).toEqual([[], true])
  vi.useRealTimers()
})

it('goes on loading until the screen is full, however quickly the rows come', async () => {
  // Each page has a single row, so filling the screen takes as many loads as rows: 8 for a window
  // 768 pixels high.
  const load = vi.fn(async ({ current }: { current: number }) => [{ id: current }])
  const root = document.createElement('div')
  createApp({
    setup() {
      const list = usePagedList(load, { size: 1 })
      return () =>
        h(PagedList<{ id: number }>, { list, rowHeight: 100 }, { default: () => [h('b')] as VNode[] })
    },
  })
    .use(i18n)
    .mount(root)
  const rowsOnScreen = Math.ceil(window.innerHeight / 100)
  await vi.waitFor(() => expect(root.querySelectorAll('b')).toHaveLength(rowsOnScreen))
  // Gives a list that does not stop the time to load too much. The limit leaves room for a few
  // loads beyond the screen.
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(load.mock.calls.length).toBeLessThan(rowsOnScreen + 10)
})
