import { computed, reactive, watch } from 'vue'
import { offerOf } from '@/utils/late'
import { reportEdits } from '@/utils/reportEdits'
import { isUnseen } from '@/utils/usePending'
import { codeFields, type QuestionForMany } from './question'

/** The chosen rows of a picker, and the rules for choosing. `offered` returns the rows loaded so far. */
export function useChoice<Row extends object>(
  ask: QuestionForMany<Row>,
  multiple: boolean,
  offered: () => Row[],
) {
  const fields = codeFields(ask)
  const codeOf = (row: Row) => fields.map(field => row[field]).join('|')
  const chosen = reactive(new Map<string, Row>()) as Map<string, Row>

  /** Rows that are known only by their code, until they are loaded. */
  const bare = new Set<string>()
  for (const one of ask.chosen ?? []) {
    if (one === null || one === undefined || one === '') continue
    const isRow = typeof one === 'object'
    const row = (isRow ? one : { [fields[0]!]: one }) as Row
    chosen.set(codeOf(row), row)
    if (!isRow) bare.add(codeOf(row))
  }
  watch(
    () => [...offered()],
    rows => rows.forEach(row => bare.delete(codeOf(row)) && chosen.set(codeOf(row), row)),
    { immediate: true },
  )

  /**
   * Rows that were chosen before but are no longer offered. They are still shown, so that the user can remove them. A
   * single choice is shown only if its name is known, since the next choice replaces it anyway.
   */
  const before = [...chosen].filter(([code]) => multiple || !bare.has(code)).map(([, row]) => row)
  const gone = () => {
    const { rows, late } = offerOf(ask.rows)
    const codes = new Set(rows.map(codeOf))
    return ask.rows && !late ? before.filter(row => !codes.has(codeOf(row))) : []
  }

  const isChosen = (row: Row) => chosen.has(codeOf(row))
  const isDisabled = (row: Row) =>
    !!(ask.disabled ? ask.disabled(row) : (row as { disabled?: boolean }).disabled)
  const isFull = computed(() => multiple && !!ask.max && chosen.size >= ask.max)
  /** A chosen row can always be removed. */
  const canTap = (row: Row) => isChosen(row) || (!isDisabled(row) && !isFull.value)

  /** Rows that the user has removed. */
  const removed = new Set<string>()
  function set(row: Row, choose: boolean) {
    const code = codeOf(row)
    if (choose) chosen.set(code, row)
    else if (chosen.delete(code)) removed.add(code)
  }

  const open = (rows: Row[]) => rows.filter(row => !isDisabled(row) && !ask.refuse?.(row))
  const hasAll = (rows: Row[]) => open(rows).length > 0 && open(rows).every(isChosen)
  /** Chooses all of these rows, or removes them if all were chosen. */
  function toggleAll(rows: Row[]) {
    const choose = !hasAll(rows)
    for (const row of open(rows)) if (isChosen(row) !== choose) set(row, choose)
  }

  const quantities = reactive(new Map<string, number>())
  /** When rows were chosen or removed by their quantity. */
  const changedAt = new Map<string, number>()
  const quantityOf = (row: Row) =>
    quantities.get(codeOf(row)) ?? Number((chosen.get(codeOf(row)) ?? row)[ask.quantity!.field] ?? 1)
  /**
   * Who enters a quantity wants the row, unless it is none. A row that they have removed is only chosen again if they
   * want more of it.
   */
  function setQuantity(row: Row, quantity: number) {
    const isWanted = quantity > quantityOf(row) || !removed.has(codeOf(row))
    const wasChosen = isChosen(row)
    quantities.set(codeOf(row), quantity)
    if (!quantity) set(row, false)
    else if (isWanted && !wasChosen && canTap(row) && !ask.refuse?.(row)) set(row, true)
    if (isChosen(row) !== wasChosen) changedAt.set(codeOf(row), Date.now())
  }
  /** Who enters a quantity and then taps the row means the same by both. */
  function tap(row: Row) {
    if (!isUnseen(changedAt.get(codeOf(row)) ?? 0)) set(row, !isChosen(row))
  }

  /** The chosen rows, in the order in which they were chosen; with `among`, only those in that list. */
  function ticked(among?: Row[]) {
    const codes = among && new Set(among.map(codeOf))
    return [...chosen].filter(([code]) => !codes || codes.has(code)).map(([, row]) => row)
  }
  /** The chosen rows with their quantities. */
  const rows = (among?: Row[]) =>
    ticked(among).map(row => (ask.quantity ? { ...row, [ask.quantity.field]: quantityOf(row) } : row))

  // a choice is made again with a tap, so it does not count
  reportEdits(
    () => [...quantities],
    () => [],
  )

  return {
    codeOf,
    ticked,
    gone,
    isChosen,
    canTap,
    tap,
    toggleAll,
    hasAll,
    quantityOf,
    setQuantity,
    rows,
  }
}
