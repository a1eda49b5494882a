/** A condition of a list query. Types: 1 equals, 3 contains, 10 one of a list, 12 between two values. */
export interface QueryItem {
  field: string
  fieldQueryType: number | string
  fieldValue: string | number | null
}

/** The query for a page of a list. */
export interface PageQuery {
  current: number
  size: number
  sortField?: string
  sortOrder?: string
  items?: (QueryItem | undefined)[]
}
