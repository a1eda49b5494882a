/** How a row of a child list is sent: with what is to be done with it. */
export interface ChangeRecord<Row> {
  opType: 'create' | 'update' | 'delete'
  data: Row
}

/** One field that a change alters. Values are texts, lists joined by commas. */
export interface ChangeEntry {
  /** The row of a child list. */
  entityId?: string | number | null
  fieldName?: string | null
  field?: string | null
  oldValue?: unknown
  newValue?: unknown
  value?: unknown
}

/** By the kind of record, and then by the id of the record that it belongs to. */
export type ChangeData = Record<string, Record<string, ChangeEntry[] | null> | null> | ChangeEntry[]
