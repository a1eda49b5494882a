import { allRows } from './allRows'
import { queryItems } from './query'
import type { PageQuery, QueryItem } from '@/api/query'
import type { ApiResult, PageResult } from '@/signin/request'

interface Listed {
  id?: string
  applyCode?: string
}

const numberOf = ({ id, applyCode }: Listed) => id ?? applyCode

/**
 * For a write that creates a record: it has arrived if this list has a row that was not there before. The conditions
 * name what the record is about, and are kept, so that the next one does not hide it.
 */
export function listedIn<Row extends Listed>(
  fetch: (query: PageQuery) => Promise<ApiResult<PageResult<Row>>>,
  ...conditions: (QueryItem | undefined)[]
) {
  const rows = (items: QueryItem[]) => allRows(page => fetch({ ...page, items }))
  return {
    async before() {
      const items = queryItems(conditions)
      return { items, known: (await rows(items)).map(numberOf) }
    },
    arrived: async ({ items, known }: { items: QueryItem[]; known: unknown[] }) =>
      (await rows(items)).find(row => !known.includes(numberOf(row))),
  }
}
