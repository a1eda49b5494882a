// What the pages of an order's parts, services, gifts and rights have in common.
import { ticketLink, ticketPath } from '../ticketLink'
import { t } from '@/locale'
import { useReturnTo } from '@/shell/page'
import { RequestError } from '@/signin/request'

export const isClosedStatus = (orderStatus: unknown) => ['4', '5', '6'].includes(String(orderStatus))

/** Back to the order below. Where the page was opened by its address, the order takes its place. */
export function useLeave(orderCode = '', richOrderCode = '', from?: 'sparePart') {
  const returnTo = useReturnTo()
  return () => returnTo(ticketPath, ticketLink({ orderCode, richOrderCode }, from))
}

/** Ends a load that has nothing to show: an empty form in its place could be submitted. */
export function unreadable(text: string): never {
  throw new RequestError(404, t(text))
}

/**
 * For `write`: a line has no id before it is stored, so it counts as arrived if the order's list has a new line like
 * it.
 */
export const newLineIn = <Line extends { id?: string | null }>(
  key: string,
  list: () => Promise<Line[] | null | undefined>,
  kindOf: (line: Line) => unknown,
  kind: () => unknown,
) => ({
  key,
  before: async () => ({ ids: ((await list()) ?? []).map(({ id }) => id), kind: kind() || '' }),
  arrived: async (before: { ids: unknown[]; kind: unknown }) =>
    (await list())?.find(line => !before.ids.includes(line.id) && (kindOf(line) || '') === before.kind),
})
