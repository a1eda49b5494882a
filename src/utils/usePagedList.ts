import { getCurrentScope, reactive } from 'vue'
import { onPullDownRefresh, onReload } from '@/shell/page'
import { RequestError, tell } from '@/signin/failure'
import { dataOf } from '@/signin/reply'

/** The rows and the state of a list. If all rows are there from the start, the first two fields are enough. */
export interface ListOf<Row> {
  rows: Row[]
  /** `ready`: there may be more rows to load. */
  state: 'ready' | 'loading' | 'failed' | 'end'
  /** If the screen shows the error, it calls `claim`. Otherwise a toast appears. */
  error?: RequestError
  /** The last reload has failed, so the rows are old. */
  isOld?: boolean
  /** Loads the next rows, or repeats a failed load. */
  more?(): Promise<void>
  /** Says "no more data" even at the end of a short list. A text replaces these words. */
  saysEnd?: boolean | string
}

export interface PagedList<Row> extends ListOf<Row> {
  more(): Promise<void>
  /** The total number of rows, if the backend tells. */
  total?: number
  /** The unchanged reply that brought the first rows. */
  reply?: unknown
  /** Drops the rows and loads the first page, for a new search or filter. */
  reload(): Promise<void>
  /**
   * Reloads the rows after one of them has changed. The user keeps their place. `quiet`: no message if it fails,
   * because the user did not ask for it.
   */
  refresh(how?: { quiet?: boolean }): Promise<void>
}

interface Page<Row> {
  records?: Row[] | null
  rows?: Row[] | null
  total?: number | string | null
}
/** A list of rows or a page of them, alone or in an `ApiResult`. */
export type PageReply<Row> = Row[] | Page<Row> | { data: Row[] | Page<Row> | null } | null | undefined

export interface Paging<Row> extends Pick<ListOf<Row>, 'saysEnd'> {
  size?: number
  /** How to recognise the last page: it is not full (`short`), the total is reached (`total`), or either. */
  end?: 'short' | 'total' | 'both'
  /** Filters the rows. The list keeps loading pages until some rows remain. */
  where?: (row: Row) => boolean
}

/** The page size for reloading all rows. The backend may not return more at once. */
const mostAtOnce = 100

/** A list that loads page by page. The first page loads when the list is drawn. */
export function usePagedList<Row>(
  load: (page: { current: number; size: number }) => Promise<PageReply<Row>>,
  options?: Paging<Row> & { offset?: false },
): PagedList<Row>
export function usePagedList<Row>(
  load: (page: { offset: number; limit: number }) => Promise<PageReply<Row>>,
  options: Paging<Row> & { offset: true },
): PagedList<Row>
export function usePagedList<Row>(
  load: (page: never) => Promise<PageReply<Row>>,
  options?: Paging<Row> & { offset?: boolean },
): PagedList<Row> {
  const scope = getCurrentScope()
  const isShown = () => scope?.active !== false
  const list = pagedList(load as Parameters<typeof pagedList<Row>>[0], options, isShown)
  onReload(list.refresh)
  onPullDownRefresh(list.refresh)
  return list
}

/**
 * Like `usePagedList`, but not tied to a page, so it can be created at any time. The caller has to refresh it.
 * `isShown`: whether the user still sees the list. If not, they are not told of a failed load.
 */
export function pagedList<Row>(
  load: (page: { current: number; size: number }) => Promise<PageReply<Row>>,
  { size = 10, end = 'both', where, offset, saysEnd }: Paging<Row> & { offset?: boolean } = {},
  isShown = () => true,
): PagedList<Row> {
  let pages = 0
  let received = 0
  let latest = 0
  let wasLast = false

  const list = reactive({
    rows: [],
    total: undefined,
    state: 'ready',
    error: undefined,
    saysEnd,
    async more() {
      if (list.state === 'ready' || list.state === 'failed') await ask(pages + 1, size)
    },
    reload() {
      pages = received = 0
      list.rows = []
      list.total = list.reply = undefined
      return ask(1, size)
    },
    async refresh(how) {
      const count = Math.min(pages, Math.max(1, Math.floor(mostAtOnce / size)))
      if (pages) await ask(1, count * size, { ...how, calls: Math.ceil(pages / count) })
      else if (list.state !== 'ready') await list.reload()
    },
  }) as PagedList<Row>

  async function ask(current: number, wanted: number, { quiet = false, calls = 1 } = {}) {
    const call = ++latest
    list.state = 'loading'
    list.error = undefined
    const from = current === 1 ? 0 : received
    try {
      const rows: Row[] = []
      let total: number | undefined
      for (let i = 0; i < calls; i++) {
        const page = offset
          ? { offset: from + i * wanted, limit: wanted }
          : { current: current + i, size: wanted }
        const whole = await load(page as never)
        const reply = read(dataOf(whole) as PageReply<Row>)
        if (call !== latest) return
        if (current + i === 1) list.reply = whole
        rows.push(...reply.rows)
        total = reply.total
        if (!reply.rows.length) break
      }
      pages = current - 1 + (calls * wanted) / size
      received = from + rows.length
      const shown = where ? rows.filter(where) : rows
      if (current === 1) Object.assign(list, { rows: shown, isOld: false })
      else list.rows.push(...shown)
      list.total = total
      wasLast = isLast(rows.length, calls * wanted, total)
      list.state = wasLast ? 'end' : 'ready'
    } catch (error) {
      if (error instanceof RequestError && (quiet || call !== latest || !isShown())) error.claim()
      if (call === latest) fail(error, current)
    }
  }

  function isLast(count: number, wanted: number, total = 0) {
    // without a total, a call that returns more than was asked for returns all rows at once
    if (!count || end === 'short' || !total) return count !== wanted
    return received >= total || (end === 'both' && count < wanted)
  }

  function fail(error: unknown, current: number) {
    // If a reload fails, the old rows stay and a toast says so. A list that was complete must not ask for more: some
    // calls return all rows for every page.
    const renewing = current === 1 && list.rows.length > 0
    list.isOld = renewing
    list.state = !renewing ? 'failed' : wasLast ? 'end' : 'ready'
    if (!(error instanceof RequestError)) throw error
    if (renewing && !error.claimed) tell(error)
    else list.error = error
  }

  return list
}

function read<Row>(reply: PageReply<Row>): { rows: Row[]; total?: number } {
  if (!reply) return { rows: [] }
  if (Array.isArray(reply)) return { rows: reply }
  const { total, ...page } = reply as Page<Row>
  const rows = page.rows ?? page.records
  if (rows) return { rows, total: total === undefined || total === null ? undefined : Number(total) }
  return read('data' in reply ? reply.data : null)
}
