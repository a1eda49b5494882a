// What the pages of an order's parts, services, gifts and rights have in common.
import { ticketLink, ticketPath } from '../ticketLink'
import { isOver } from '../status'
import type { WorkOrderHead } from '@/api/aftersaleWorkOrderDetail'
import { t } from '@/locale'
import { useReturnTo } from '@/shell/page'
import { RequestError } from '@/signin/request'
import { traceOfNew } from '@/utils/traceOfNew'
import type { Latest } from '@/utils/useLatest'

/** Back to the order below. Where the page was opened by its address, the order takes its place. */
export function useLeave(orderCode = '', richOrderCode = '', from?: 'sparePart') {
  const returnTo = useReturnTo()
  return () => returnTo(ticketPath, ticketLink({ orderCode, richOrderCode }, from))
}

/** Ends a load that has nothing to show: an empty form in its place could be submitted. */
export function unreadable(text: string): never {
  throw new RequestError(404, t(text))
}

/** For `write`: a closed order gets no more lines. One has arrived if the order's list has a new one of its kind. */
export const newLineIn = <Line extends { id?: string | null }>(
  key: string,
  head: Latest<WorkOrderHead | null, []>,
  list: () => Promise<Line[] | null | undefined>,
  kindOf: (line: Line) => unknown,
  kind: () => unknown,
) => ({
  key,
  over: head,
  open: () => !isOver(head.data?.orderStatus),
  ...traceOfNew({
    about: () => kind() || '',
    rows: list,
    idOf: ({ id }) => id,
    match: (line, sent) => (kindOf(line) || '') === sent && line,
  }),
})
