import type { Fact } from './RecordFacts.vue'
import { lineTable } from './useRecordForm'
import type { PageQuery, QueryItem } from '@/api/query'
import type { ApiResult, PageResult } from '@/signin/request'
import { allRows } from '@/utils/allRows'
import { queryItem } from '@/utils/query'
import { t } from '@/locale'

type FetchPage<Line> = (query: PageQuery) => Promise<ApiResult<PageResult<Line>>>

/**
 * The conditions for the lines of a price approval: its number and, if there are several kinds of lines, their kind.
 */
export const linesOf = (flowNo: string, applyType?: string | number): QueryItem[] => [
  ...(applyType === undefined ? [] : [queryItem('applyType', '3', applyType)]),
  queryItem('flowNo', '3', flowNo),
]

/** Loads all lines, since nobody should approve a price without having seen it. */
export const fetchLines = <Line>(
  fetchPage: FetchPage<Line>,
  flowNo: string,
  applyType?: string | number,
  size?: number,
) => allRows(page => fetchPage({ ...page, items: linesOf(flowNo, applyType) }), size)

/** The kinds of price approval by `applyType`, with the columns of their lines. */
export type PriceKinds<Line> = Record<string, { name: string; columns: Fact<Line>[] }>

export const kindName =
  <Line>(kinds: PriceKinds<Line>) =>
  ({ applyType }: { applyType?: string | number }) => {
    const kind = kinds[String(applyType)]
    return kind && t(kind.name)
  }

/** The lines for the approval's kind. An unknown kind has none. */
export const linesByKind =
  <Line extends object>(kinds: PriceKinds<Line>, fetchPage: FetchPage<Line>) =>
  ({ flowNo, applyType }: { flowNo: string; applyType?: string | number }) => {
    const kind = kinds[String(applyType)]
    return kind ? [lineTable(kind.name, kind.columns, fetchLines(fetchPage, flowNo, applyType))] : []
  }
