import { expect, it, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import type { QuestionForMany } from './question'
import { useChoice } from './useChoice'

interface Line {
  id: string | number
  name?: string
  quantity?: number
  disabled?: boolean
}
const ask: QuestionForMany<Line> = { code: 'id', label: 'name' }

it('completes what was chosen by its code once the row is there', async () => {
  const pages = reactive<Line[]>([])
  const choice = useChoice({ ...ask, chosen: [3, { id: '7', name: '自己的' }] }, true, () => pages)
  pages.push({ id: '3', name: '三' }, { id: 7, name: '别的' })
  await nextTick()
  expect(choice.rows()).toEqual([
    { id: '3', name: '三' },
    { id: '7', name: '自己的' },
  ])
})

it('starts from the quantities of the chosen rows, and chooses a row by its quantity', () => {
  const rows: Line[] = [{ id: '1' }, { id: '2' }, { id: '3', disabled: true }]
  const choice = useChoice(
    { ...ask, rows, chosen: [{ id: 1, quantity: 5 }], quantity: { field: 'quantity' } },
    true,
    () => rows,
  )
  expect(rows.map(choice.quantityOf)).toEqual([5, 1, 1])
  choice.setQuantity(rows[1]!, 4)
  choice.setQuantity(rows[2]!, 2)
  expect(choice.rows().map(({ id, quantity }) => [id, quantity])).toEqual([
    [1, 5],
    ['2', 4],
  ])
})

it('chooses a row by its quantity, which a tap confirms, but one that was removed only by a raised one', () => {
  const rows: Line[] = [{ id: '1', quantity: 3 }]
  const choice = useChoice({ ...ask, rows, quantity: { field: 'quantity' } }, true, () => rows)
  const after = (quantity: number) => {
    choice.setQuantity(rows[0]!, quantity)
    return choice.isChosen(rows[0]!)
  }
  const tap = () => {
    choice.tap(rows[0]!)
    return choice.isChosen(rows[0]!)
  }
  expect([after(2), tap()]).toEqual([true, true])
  vi.setSystemTime(Date.now() + 1000)
  expect(tap()).toBe(false)
  expect([1, 2, 0].map(after)).toEqual([false, true, false])
  vi.useRealTimers()
})

it('chooses all that can be chosen, or none', () => {
  const rows: Line[] = [{ id: '1' }, { id: '2' }, { id: '3', disabled: true }]
  const choice = useChoice({ ...ask, rows, chosen: ['2', 'gone'] }, true, () => rows)
  const codes = () => choice.rows().map(({ id }) => id)
  expect(choice.gone()).toEqual([{ id: 'gone' }])
  choice.toggleAll(rows)
  expect([codes(), choice.hasAll(rows)]).toEqual([['2', 'gone', '1'], true])
  choice.toggleAll(rows)
  expect(codes()).toEqual(['gone'])
})

it('tells rows apart by several fields, and leaves a refused row out of all', () => {
  const rows: Line[] = [
    { id: 1, name: 'a' },
    { id: 1, name: 'b' },
    { id: 2, name: 'b' },
  ]
  const refuse = ({ id }: Line) => (id === 2 ? 'taken' : undefined)
  const chosen = [{ id: '1', name: 'b' }, null]
  const choice = useChoice({ ...ask, code: ['id', 'name'], chosen, refuse }, true, () => rows)
  expect(rows.map(choice.isChosen)).toEqual([false, true, false])
  choice.toggleAll(rows)
  expect(choice.rows()).toEqual([chosen[0], rows[0]])
})
