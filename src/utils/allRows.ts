import { dataOf } from '@/signin/reply'
import type { ApiResult, PageResult } from '@/signin/request'

type LoadPage<Row> = (page: { current: number; size: number }) => Promise<ApiResult<PageResult<Row> | null>>

/** Every row of a list that the backend gives out in pages, for screens that have to show all of them. */
export async function allRows<Row>(load: LoadPage<Row>, size = 1000): Promise<Row[]> {
  const rows: Row[] = []
  for (let current = 1; ; current++) {
    const data = dataOf(await load({ current, size }))
    const page = data?.records ?? []
    rows.push(...page)
    // a backend may give out fewer at a time than it was asked for, and says so
    if (page.length < Number(data?.size ?? size) || rows.length >= Number(data?.total ?? Infinity))
      return rows
  }
}
