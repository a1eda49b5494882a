export type Row = Record<string, unknown>

/**
 * Copies chosen rows into a list, or their values into a record. `columns` maps each column of a row to a path in the
 * new list entry, or to a field of the record.
 */
export function takeRows<Model extends Row[] | Row>(
  model: Model,
  rows: Row[],
  { multiple, columns = {} }: { multiple?: unknown; columns?: Record<string, string> },
): Model {
  const targets = Object.entries(columns)
  if (!Array.isArray(model)) {
    const chosen = multiple ? rows : rows.slice(0, 1)
    const fields = targets.map(([column, field]) => [field, chosen.map(row => row[column]).join(',')])
    return { ...model, ...Object.fromEntries(fields) }
  }
  const kept: Row[] = multiple ? [...model] : []
  const known = new Set(kept.map(({ id }) => id))
  for (const row of rows) {
    if (row.id && known.has(row.id)) continue
    known.add(row.id)
    kept.push(targets.length ? entryOf(row, targets) : row)
  }
  return kept as Model
}

function entryOf(row: Row, targets: [column: string, path: string][]): Row {
  const entry: Row = {}
  for (const [column, path] of targets) {
    const names = path.split('.')
    const last = names.pop()!
    const place = names.reduce((part, name) => (part[name] ??= {}) as Row, entry)
    place[last] = row[column]
  }
  return entry
}
