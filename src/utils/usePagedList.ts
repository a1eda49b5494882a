import { reactive } from 'vue'
import { onPullDownRefresh, onReload } from '@/shell/page'
import { dataOf } from '@/signin/reply'
import { RequestError } from '@/signin/request'

/** What a list is drawn from; rows that are all at hand need no more than the first two. */
export interface ListOf<Row> {
  rows: Row[]
  /** `ready`: there may be more rows. */
  state: 'ready' | 'loading' | 'failed' | 'end'
  /** A screen that shows the error calls its `claim`; else a toast tells the user. */
  error?: RequestError
  /** The next rows, or the failed ones once more. */
  more?(): Promise<void>
  /** Says that there are no more rows even where one sees that there are only a few; a text is the words for it. */
  saysEnd?: boolean | string
}

export interface PagedList<Row> extends ListOf<Row> {
  more(): Promise<void>
  /** As told by the backend, where it tells. */
  total?: number
  /** What came with the first rows, as it came. */
  reply?: unknown
  /** For a new search or filter: drops the rows and loads the first page. */
  reload(): Promise<void>
  /**
   * The same rows anew, after one of them changed; the user keeps their place. `quiet`: nobody asked for it, so nobody is
   * told when it fails.
   */
  refresh(how?: { quiet?: boolean }): Promise<void>
}

interface Page<Row> {
  records?: Row[] | null
  rows?: Row[] | null
  total?: number | string | null
}
/** Bare rows, a page of them, or either in the backend's envelope. */
export type PageReply<Row> = Row[] | Page<Row> | { data: Row[] | Page<Row> | null } | null | undefined

export interface Paging<Row> extends Pick<ListOf<Row>, 'saysEnd'> {
  size?: number
  /** What tells the last page: fewer rows than asked for, the total, or whichever comes first. */
  end?: 'short' | 'total' | 'both'
  /** Rows to leave out. The end is judged without it, so the list goes on loading until some remain. */
  where?: (row: Row) => boolean
}

/** When all that was there is loaded again, the backend may not give out more rows at a time. */
const mostAtOnce = 100

/** A list that comes page by page. It starts when it is first drawn. */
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
  const list = pagedList(load as Parameters<typeof pagedList<Row>>[0], options)
  onReload(list.refresh)
  onPullDownRefresh(list.refresh)
  return list
}

/** Like `usePagedList`, but not tied to a page, so it can be made at any time. The caller has to renew it. */
export function pagedList<Row>(
  load: (page: { current: number; size: number }) => Promise<PageReply<Row>>,
  { size = 10, end = 'both', where, offset, saysEnd }: Paging<Row> & { offset?: boolean } = {},
): PagedList<Row> {
  let pages = 0
  let received = 0
  let latest = 0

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
      if (current === 1) list.rows = shown
      else list.rows.push(...shown)
      list.total = total
      list.state = isLast(rows.length, calls * wanted, total) ? 'end' : 'ready'
    } catch (error) {
      if (error instanceof RequestError && (quiet || call !== latest)) error.claim()
      if (call === latest) fail(error, current)
    }
  }

  function isLast(count: number, wanted: number, total = 0) {
    const short = count < wanted
    if (!count || end === 'short' || !total) return short
    return received >= total || (end === 'both' && short)
  }

  function fail(error: unknown, current: number) {
    // rows that could not be renewed stay, and the toast says so
    const renewing = current === 1 && list.rows.length > 0
    list.state = renewing ? 'ready' : 'failed'
    if (!(error instanceof RequestError)) throw error
    if (renewing) error.tellHere()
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
