import { dataOf, needed } from '@/signin/reply'
import type { ApiResult, PageResult } from '@/signin/request'

type LoadPage<Row> = (page: { current: number; size: number }) => Promise<ApiResult<PageResult<Row> | null>>

/**
 * Loads all pages of a list, for screens that show every row. A page without rows is a failure, unless the total is 0.
 */
export async function allRows<Row>(load: LoadPage<Row>, size = 1000): Promise<Row[]> {
  const rows: Row[] = []
  for (let current = 1; ; current++) {
    const data = dataOf(await load({ current, size }))
    const page = data?.records ?? []
    if (String(data?.total) !== '0') needed(data?.records)
    rows.push(...page)
    // the backend may return fewer rows than requested, and then says so in `size`
    if (page.length < Number(data?.size ?? size) || rows.length >= Number(data?.total ?? Infinity))
      return rows
  }
}
