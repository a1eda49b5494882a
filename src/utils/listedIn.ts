import { allRows } from './allRows'
import { traceOfNew } from './traceOfNew'
import { queryItems } from './query'
import type { PageQuery, QueryItem } from '@/api/query'
import type { ApiResult, PageResult } from '@/signin/request'

interface Listed {
  id?: string
  applyCode?: string
}

const numberOf = ({ id, applyCode }: Listed) => id ?? applyCode

/**
 * For a `useWrite` that creates a record: it has arrived if the list has a row that was not there before. The
 * conditions describe the record. They are remembered, so that the user's next record does not hide this one.
 */
export function listedIn<Row extends Listed>(
  fetch: (query: PageQuery) => Promise<ApiResult<PageResult<Row>>>,
  ...conditions: (QueryItem | undefined)[]
) {
  return traceOfNew({
    about: () => queryItems(conditions),
    rows: items => allRows(page => fetch({ ...page, items })),
    idOf: numberOf,
    match: row => row,
  })
}
