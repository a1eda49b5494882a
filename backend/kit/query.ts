/** A condition of a list query. The type may be a number or a text. */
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

/** Fields to search by that the rows do not have. If a function returns several values, one match is enough. */
export type Fields<Row> = Record<string, (row: Row) => unknown>

/** The fields of a search box. The app sends the text once for each field, and one match is enough. */
export type SearchBox = string[]

const text = (value: unknown) => (value == null ? '' : String(value).trim())

const codesIn = (list: string) => list.split(',').map(code => code.trim())

/** Whether a value meets a condition, by the condition's type. */
const tests: Record<string, (value: string, wanted: string, field: string) => boolean> = {
  1: (value, wanted) => value === wanted,
  2: (value, wanted) => value === wanted,
  3: (value, wanted) => value.toLowerCase().includes(wanted.toLowerCase()),
  10: (value, wanted, field) =>
    // names are typed, so part of a name is enough
    (field.endsWith('Name') && value.includes(wanted)) ||
    (/^\d{4}\.\d\d$/.test(wanted) && value.startsWith(wanted.replace('.', '-'))) ||
    codesIn(wanted).some(code => codesIn(value).includes(code)),
  12: (value, wanted) => {
    const [from = '', to = ''] = codesIn(wanted)
    if (value === '') return false
    if (!isNaN(Number(value)))
      return Number(value) >= Number(from) && (to === '' || Number(value) <= Number(to))
    // a day without a time includes the whole day
    return value >= from.slice(0, value.length) && (to === '' || value.slice(0, to.length) <= to)
  },
}

export function matches<Row extends object>(
  row: Row,
  items: QueryItem[] = [],
  fields: Fields<Row> = {},
  searchBox: SearchBox = [],
) {
  const conditions = items.filter(item => text(item.fieldValue) !== '')
  const meets = ({ field, fieldQueryType, fieldValue }: QueryItem) =>
    [read(row, field, fields)]
      .flat()
      .some(value => tests[text(fieldQueryType)]?.(text(value), text(fieldValue), field))
  const isSearched = (item: QueryItem) => text(item.fieldQueryType) === '3' && searchBox.includes(item.field)
  const sameSearch = (one: QueryItem, other: QueryItem) =>
    isSearched(one) && isSearched(other) && text(one.fieldValue) === text(other.fieldValue)
  return conditions.every(item =>
    conditions.some(other => (other === item || sameSearch(item, other)) && meets(other)),
  )
}

function read<Row extends object>(row: Row, field: string, fields: Fields<Row>): unknown {
  const camel = field.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase())
  const values = row as Record<string, unknown>
  return fields[field] ? fields[field](row) : (values[field] ?? values[camel])
}

/** The requested page of the matching rows, and their total number. */
export function pageOf<Row extends object>(
  rows: Row[],
  query: PageQuery = {},
  fields: Fields<Row> = {},
  searchBox?: SearchBox,
) {
  const { current = 1, size = 10, items, sortField, sortOrder } = query
  const found = rows.filter(row => matches(row, items, fields, searchBox))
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
