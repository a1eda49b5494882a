/** A row of a child list, together with the operation on it. */
export interface ChangeRecord<Row> {
  opType: 'create' | 'update' | 'delete'
  data: Row
}

/** A changed field. Values are texts; lists are joined by commas. */
export interface ChangeEntry {
  /** The id of the row, if the field belongs to a child list. */
  entityId?: string | number | null
  fieldName?: string | null
  field?: string | null
  oldValue?: unknown
  newValue?: unknown
  value?: unknown
}

/** Grouped by the kind of record, then by the id of the parent record. */
export type ChangeData = Record<string, Record<string, ChangeEntry[] | null> | null> | ChangeEntry[]
