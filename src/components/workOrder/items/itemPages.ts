// Shared by the pages for an order's parts, services, gifts and rights.
import { ticketLink, ticketPath } from '../ticketLink'
import { isOver } from '../status'
import type { WorkOrderHead } from '@/api/aftersaleWorkOrderDetail'
import { t } from '@/locale'
import { returnTo } from '@/shell/pages'
import { RequestError } from '@/signin/request'
import { hasSame, mayHaveSame } from '@/utils/sameFields'
import { optional } from '@/utils/sources'
import { traceOfNew } from '@/utils/traceOfNew'
import type { Latest } from '@/utils/useLatest'

/** Returns to the order's page. If it is not open, it replaces this page. */
export function useLeave(orderCode = '', richOrderCode = '', from?: 'sparePart') {
  return () => returnTo(ticketPath, ticketLink({ orderCode, richOrderCode }, from))
}

/** Ends a load without a result. Otherwise the user could submit an empty form. */
export function unreadable(text: string): never {
  throw new RequestError(404, t(text))
}

/**
 * Options for `write`: a closed order accepts no new lines. A line has arrived if the order has a new one with the same
 * values in the fields of `sent`, of which the first is its kind.
 */
export function newLineIn<Line extends { id?: string | null }>(
  key: string,
  head: Latest<WorkOrderHead | null, []>,
  list: () => Promise<Line[] | null | undefined>,
  sent: () => { [field in keyof Line]?: unknown },
) {
  const trace = traceOfNew({
    about: () => Object.entries(sent()),
    rows: list,
    idOf: ({ id }) => id,
    match: (line, [kind]) => hasSame(line, Object.fromEntries([kind!])) && line,
    isOwn: (line, about) => mayHaveSame(line, Object.fromEntries(about)),
  })
  return {
    key,
    over: optional(head),
    open: () => !isOver(head.data?.orderStatus),
    ...trace,
  }
}
