import type { ChangeRecord } from '@/api/changeRecord'

interface Child {
  id?: string | number | null
}

interface Options<Row, Sent> {
  /** Without a baseline, creates every row, even one with an id. */
  allNew?: boolean
  /** The data to send for a deleted row; by default only its id. */
  ofDeleted?: (row: Row) => object
  /** Adapts each entry to what the backend expects of this list. */
  finish?: (record: ChangeRecord<Row>, hasBaseline: boolean) => ChangeRecord<Sent>
}

/** Other clients give unsaved rows an id that begins with "temp_". */
export const storedId = ({ id }: Child) => (String(id).startsWith('temp_') ? '' : String(id ?? ''))

const isWrapped = <Row>(item: Row | ChangeRecord<Row>): item is ChangeRecord<Row> =>
  typeof item === 'object' && !!item && 'data' in item && !!item.data

/**
 * Splits a stored list into its remaining rows and the deleted ones with their ids. It may mix change records and plain
 * rows.
 */
export function unwrap<Row extends Child>(list: (Row | ChangeRecord<Row>)[] | null | undefined) {
  const items = (Array.isArray(list) ? list : []).filter(Boolean)
  const rowOf = (item: Row | ChangeRecord<Row>) => (isWrapped(item) ? item.data : item)
  const isDeleted = (item: Row | ChangeRecord<Row>) => isWrapped(item) && item.opType === 'delete'
  const deleted = items.filter(isDeleted).map(rowOf)
  return {
    all: items.map(rowOf),
    rows: items.filter(item => !isDeleted(item)).map(rowOf),
    deleted,
    removed: deleted.map(storedId).filter(Boolean),
  }
}

/**
 * The changes to a child list, for the backend. A row is deleted only if the user removed it, now or in the baseline.
 * Stored rows that were never loaded are sent back unchanged.
 */
export function buildSubRecordOperations<Row extends Child, Sent = Row>(
  list: { rows: Row[]; removed?: Iterable<string> },
  baseline: (Row | ChangeRecord<Row>)[] | null | undefined,
  { allNew, ofDeleted = ({ id }) => ({ id }), finish }: Options<Row, Sent> = {},
): ChangeRecord<Sent>[] {
  const stored = unwrap(baseline)
  const hasBaseline = stored.all.length > 0
  const removed = new Set([...stored.removed, ...(list.removed ?? [])])
  const withId = (id: string) => (row: Row) => storedId(row) === id

  function ofStored(id: string): ChangeRecord<Row> {
    const row = list.rows.find(withId(id)) ?? stored.all.find(withId(id)) ?? ({ id } as Row)
    if (removed.has(id)) return { opType: 'delete', data: ofDeleted(row) as Row }
    return { opType: allNew && !hasBaseline ? 'create' : 'update', data: { ...row } }
  }
  function ofNew(row: Row): ChangeRecord<Row> {
    const data = { ...row }
    delete data.id
    return { opType: 'create', data }
  }

  const known = new Set([...stored.all.map(storedId).filter(Boolean), ...removed])
  const records = [...known].map(ofStored)
  for (const row of list.rows) {
    const id = storedId(row)
    if (!known.has(id)) records.push(id ? ofStored(id) : ofNew(row))
    if (id) known.add(id)
  }
  return records.map(record => finish?.(record, hasBaseline) ?? (record as unknown as ChangeRecord<Sent>))
}

type Attachment = Child & { opType?: ChangeRecord<unknown>['opType'] }

/** Attachments carry their own operation. Those without one are kept. */
export function toAttachmentOperations<Item extends Attachment>(
  list: (Item | ChangeRecord<Item>)[] | null | undefined,
): ChangeRecord<Item>[] {
  return (Array.isArray(list) ? list : [])
    .filter(Boolean)
    .map(item =>
      isWrapped(item)
        ? { ...item, opType: item.opType ?? 'update' }
        : { opType: item.opType ?? (item.id ? 'update' : 'create'), data: { ...item } },
    )
}
