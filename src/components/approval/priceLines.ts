import type { PageQuery, QueryItem } from '@/api/query'
import type { ApiResult, PageResult } from '@/signin/request'
import { allRows } from '@/utils/allRows'
import { queryItem } from '@/utils/query'

type FetchPage<Line> = (query: PageQuery) => Promise<ApiResult<PageResult<Line>>>

/** By what a price approval's lines are found: its number and, where it has several kinds, theirs. */
export const linesOf = (flowNo: string, applyType?: string | number): QueryItem[] => [
  ...(applyType === undefined ? [] : [queryItem('applyType', '3', applyType)]),
  queryItem('flowNo', '3', flowNo),
]

/** All lines: nobody should approve a price that they were not shown. */
export const fetchLines = <Line>(fetchPage: FetchPage<Line>, ...lines: Parameters<typeof linesOf>) =>
  allRows(page => fetchPage({ ...page, items: linesOf(...lines) }))
