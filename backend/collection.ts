import { fail } from './calls'
import { pageOf, type Fields, type PageQuery } from './query'

let lastId = 100000
/** Ids are numbers written as text, as everywhere in the app. */
export const newId = () => String(++lastId)

/** Rows of one kind that remember what is done to them, the newest first. */
export class Collection<Row extends { id: string }> {
  rows: Row[]

  constructor(
    rows: (Omit<Row, 'id'> & { id?: string })[],
    private fields: Fields<Row> = {},
  ) {
    this.rows = rows.map(row => ({ ...row, id: row.id ?? newId() }) as Row)
  }

  get(id: unknown): Row {
    return this.rows.find(row => row.id === String(id)) ?? fail(500, '记录不存在或已删除')
  }

  insert(row: Omit<Row, 'id'>): Row {
    const inserted = { ...row, id: newId() } as Row
    this.rows.unshift(inserted)
    return inserted
  }

  update(id: unknown, changes: Partial<Row>): Row {
    const row = this.get(id)
    return Object.assign(row, changes, { id: row.id })
  }

  /** Changes the row when it has an id already, else adds it. */
  save(row: Partial<Row>): Row {
    return row.id ? this.update(row.id, row) : this.insert(row as Row)
  }

  remove(ids: unknown[]) {
    const gone = new Set(ids.map(String))
    this.rows = this.rows.filter(row => !gone.has(row.id))
  }

  /** One page of the rows that meet the query's conditions; `mine` narrows them to what the user may see. */
  page(query: PageQuery, mine: (row: Row) => boolean = () => true) {
    return pageOf(this.rows.filter(mine), query, this.fields)
  }
}
