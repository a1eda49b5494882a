import type { PageQuery } from '@/api/query'
import { t } from '@/locale'
import { Cancelled, toast } from '@/shell/message'
import { failsWith } from '@/signin/failure'
import type { ApiResult, PageResult, RequestError } from '@/signin/request'
import { allRows } from '@/utils/allRows'
import { queryItem } from '@/utils/query'
import type { Source as Loaded } from '@/utils/sources'
import { useLatest } from '@/utils/useLatest'

interface Source<Row> {
  fetchPage: (query: PageQuery) => Promise<ApiResult<PageResult<Row>>>
  size: number
  sortOrder: string
  /** The message for a failed load, as a text's key. */
  failure: (error: RequestError) => string
  loaded: (rows: Row[]) => void
}

/** A list of a stored prospect. All rows are loaded once, because the submit replaces the stored list. */
export function useStoredList<Row>(
  id: string | null,
  { fetchPage, size, sortOrder, failure, loaded }: Source<Row>,
) {
  const items = [queryItem('customerResourcePoolId', '10', id ?? '')]
  const rows = useLatest(
    () =>
      allRows(page => fetchPage({ ...page, sortField: '', sortOrder, items }), size).catch(
        (error: RequestError) => failsWith(t(failure(error)))(error),
      ),
    loaded,
  )
  const isThere = () => !id || !!rows.data

  let running: Promise<void> | undefined
  async function load() {
    if (isThere()) return
    running ??= rows.load().finally(() => (running = undefined))
    await running
  }

  /** Ends the action if the list could not be loaded. */
  async function need() {
    await load()
    if (isThere()) return
    toast(rows.error?.claim().message ?? '')
    throw new Cancelled()
  }

  return { rows, isThere, load, need }
}

export type StoredList = Omit<ReturnType<typeof useStoredList>, 'rows'> & { rows: Loaded }
