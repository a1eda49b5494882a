import type { Fact } from './RecordFacts.vue'
import { lineTable } from './useRecordForm'
import type { PageQuery, QueryItem } from '@/api/query'
import type { ApiResult, PageResult } from '@/signin/request'
import { allRows } from '@/utils/allRows'
import { queryItem } from '@/utils/query'
import { t } from '@/locale'

type FetchPage<Line> = (query: PageQuery) => Promise<ApiResult<PageResult<Line>>>

/** The conditions that find a price approval's lines: its number and, where it has several kinds of lines, the kind. */
export const linesOf = (flowNo: string, applyType?: string | number): QueryItem[] => [
  ...(applyType === undefined ? [] : [queryItem('applyType', '3', applyType)]),
  queryItem('flowNo', '3', flowNo),
]

/** All lines: nobody should approve a price that they were not shown. */
export const fetchLines = <Line>(
  fetchPage: FetchPage<Line>,
  flowNo: string,
  applyType?: string | number,
  size?: number,
) => allRows(page => fetchPage({ ...page, items: linesOf(flowNo, applyType) }), size)

/** A kind of price approval, told by its `applyType`, with the columns of its lines. */
export type PriceKinds<Line> = Record<string, { name: string; columns: Fact<Line>[] }>

export const kindName =
  <Line>(kinds: PriceKinds<Line>) =>
  ({ applyType }: { applyType?: string | number }) => {
    const kind = kinds[String(applyType)]
    return kind && t(kind.name)
  }

/** The lines of the approval's kind; a kind that nobody knows has none to show. */
export const linesByKind =
  <Line extends object>(kinds: PriceKinds<Line>, fetchPage: FetchPage<Line>) =>
  ({ flowNo, applyType }: { flowNo: string; applyType?: string | number }) => {
    const kind = kinds[String(applyType)]
    return kind ? [lineTable(kind.name, kind.columns, fetchLines(fetchPage, flowNo, applyType))] : []
  }
