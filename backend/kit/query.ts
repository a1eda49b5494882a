/** One condition of a list query; the screens send the type as a number or as text. */
export interface QueryItem {
  field: string
  fieldQueryType: number | string
  fieldValue: unknown
}

export interface PageQuery {
  current?: number
  size?: number
  sortField?: string
  sortOrder?: string
  items?: QueryItem[]
  [filter: string]: unknown
}

/** Fields that a list can be searched by but its rows don't have: several values mean that any may match. */
export type Fields<Row> = Record<string, (row: Row) => unknown>

const text = (value: unknown) => (value == null ? '' : String(value).trim())

/** Whether one value of a row meets a condition. */
const tests: Record<string, (value: string, wanted: string, field: string) => boolean> = {
  1: (value, wanted) => value === wanted,
  2: (value, wanted) => value === wanted,
  3: (value, wanted) => value.toLowerCase().includes(wanted.toLowerCase()),
  10: (value, wanted, field) =>
    // names are typed, not chosen: a part of one is enough
    (field.endsWith('Name') && value.includes(wanted)) ||
    (/^\d{4}\.\d\d$/.test(wanted) && value.startsWith(wanted.replace('.', '-'))) ||
    wanted.split(',').some(one => one.trim() === value),
  12: (value, wanted) => {
    const [from = '', to = ''] = wanted.split(',').map(side => side.trim())
    if (value === '') return false
    if (!isNaN(Number(value)))
      return Number(value) >= Number(from) && (to === '' || Number(value) <= Number(to))
    // an end without a time means that whole day
    return value >= from && (to === '' || value.slice(0, to.length) <= to)
  },
}

export function matches<Row extends object>(row: Row, items: QueryItem[] = [], fields: Fields<Row> = {}) {
  const conditions = items.filter(item => text(item.fieldValue) !== '')
  const meets = ({ field, fieldQueryType, fieldValue }: QueryItem) =>
    [read(row, field, fields)]
      .flat()
      .some(value => tests[text(fieldQueryType)]?.(text(value), text(fieldValue), field))
  // One search box may look in several fields: the same text then stands in several conditions.
  const sameSearch = (one: QueryItem, other: QueryItem) =>
    text(one.fieldQueryType) === '3' &&
    text(other.fieldQueryType) === '3' &&
    text(one.fieldValue) === text(other.fieldValue)
  return conditions.every(item =>
    conditions.some(other => (other === item || sameSearch(item, other)) && meets(other)),
  )
}

function read<Row extends object>(row: Row, field: string, fields: Fields<Row>): unknown {
  const camel = field.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())
  const values = row as Record<string, unknown>
  return fields[field] ? fields[field](row) : (values[field] ?? values[camel])
}

/** The rows that a list query asks for, and how many there are in all. */
export function pageOf<Row extends object>(rows: Row[], query: PageQuery = {}, fields: Fields<Row> = {}) {
  const { current = 1, size = 10, items, sortField, sortOrder } = query
  const found = rows.filter(row => matches(row, items, fields))
  if (sortField) {
    const turn = sortOrder === 'desc' ? -1 : 1
    found.sort((a, b) => turn * compare(read(a, sortField, fields), read(b, sortField, fields)))
  }
  const start = (Number(current) - 1) * Number(size)
  return {
    records: found.slice(start, start + Number(size)),
    total: found.length,
    current: Number(current),
    size: Number(size),
  }
}

const compare = (a: unknown, b: unknown) =>
  typeof a === 'number' && typeof b === 'number' ? a - b : text(a).localeCompare(text(b))
