import { dataOf } from '@/signin/reply'
import { t } from '@/locale'
import { RequestError, type ApiResult, type PageResult } from '@/signin/request'

type LoadPage<Row> = (page: { current: number; size: number }) => Promise<ApiResult<PageResult<Row> | null>>

/**
 * Every row of a list that the backend gives out in pages, for screens that have to show all of them. A page that came
 * without its rows is a failure, unless it says that there are none.
 */
export async function allRows<Row>(load: LoadPage<Row>, size = 1000): Promise<Row[]> {
  const rows: Row[] = []
  for (let current = 1; ; current++) {
    const data = dataOf(await load({ current, size }))
    const page = data?.records ?? []
    if (!data?.records && String(data?.total) !== '0') throw new RequestError(200, t('app.noData'))
    rows.push(...page)
    // a backend may give out fewer at a time than it was asked for, and says so
    if (page.length < Number(data?.size ?? size) || rows.length >= Number(data?.total ?? Infinity))
      return rows
  }
}
