import { fail } from './calls'
import { pageOf, type Fields, type PageQuery, type SearchBox } from './query'

let lastId = 100000

/** Stored rows of one kind, newest first. */
export class Collection<Row extends { id: string }> {
  private all: Row[]
  private mine = (_row: Row) => true

  /** `fields`: additional fields to search by, which the rows do not have. */
  constructor(
    rows: (Omit<Row, 'id'> & { id?: string })[],
    private fields: Fields<Row> = {},
    private searchBox?: SearchBox,
  ) {
    this.all = rows.map(row => ({ id: String(++lastId), ...row }) as Row)
  }

  /** A view of some rows. Only these can be read and changed through it. */
  where(mine: (row: Row) => boolean): Collection<Row> {
    const part: Collection<Row> = Object.create(this)
    part.mine = row => this.mine(row) && mine(row)
    return part
  }

  get rows(): Row[] {
    return this.all.filter(this.mine)
  }

  get(id: unknown): Row {
    return this.rows.find(row => row.id === String(id)) ?? fail(500, '记录不存在或已删除')
  }

  insert(row: Omit<Row, 'id'>): Row {
    const inserted = { ...row, id: String(++lastId) } as Row
    this.all.unshift(inserted)
    return inserted
  }

  update(id: unknown, changes: Partial<Row>): Row {
    const row = this.get(id)
    return Object.assign(row, changes, { id: row.id })
  }

  /** Updates a row that has an id, or else adds it. */
  save(row: Partial<Row>): Row {
    return row.id ? this.update(row.id, row) : this.insert(row as Row)
  }

  remove(ids: unknown[]) {
    for (const row of ids.map(id => this.get(id))) this.all.splice(this.all.indexOf(row), 1)
  }

  page(query: PageQuery) {
    return pageOf(this.rows, query, this.fields, this.searchBox)
  }
}
