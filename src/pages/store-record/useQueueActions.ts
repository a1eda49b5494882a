/*
 * Runs the clerk's four actions on the queue: taking a number, calling, arranging and skipping.
 * The last three work on the ticked rows and stop with Cancelled if there are none. Arranging and
 * skipping share one path, which compares the rows on the backend with the ticked ones around the
 * write. The queue is renewed after a write has succeeded.
 */
import CallToast from './CallToast.vue'
import { announcementsOf } from './rules'
import TakePopup from './TakePopup.vue'
import { arrangeSvc, callNumber, crossingNumber, fetchQueuePage, type QueueRow } from '@/api/aftersaleQueue'
import type { ListState } from '@/components/list/useListPage'
import { t } from '@/locale'
import { alert, Cancelled, confirm, toastSuccess } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { dataOf } from '@/signin/reply'
import { oneOf } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { useLatest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { noneIfRefused, useWrite } from '@/utils/useWrite'

/** The clerk's actions on the queue, one at a time. The backend checks the statuses. */
export function useQueueActions(queue: ListState<QueueRow>, renewQueue: () => unknown) {
  const write = useWrite()

  async function ticked() {
    // Keeps the status each row had when the action began, for the comparison in move.
    if (queue.chosen.length) return queue.chosen.map(({ id, queueStatus }) => ({ id, queueStatus }))
    await alert(t('storeRecord.chooseRow'), { title: t('common.tips'), icon: 'warning' })
    throw new Cancelled()
  }

  /** Assigns (2) or skips (3) the ticked customers, unless a colleague has already done so. */
  async function move(status: '2' | '3', call: (body: { ids: string[] }) => Promise<unknown>) {
    const rows = await ticked()
    const ids = rows.map(({ id }) => id)
    // by their ids, because the list may be filtered by the status that a colleague has just changed
    async function find() {
      // The page is as long as the list of ids, so one request is enough.
      const query = { current: 1, size: ids.length, items: [oneOf('id', ids)] }
      const found = dataOf(await fetchQueuePage(query))?.records ?? []
      return found.filter(({ id }) => ids.includes(id))
    }
    const now = useLatest(() => find().catch(error => noneIfRefused(error) ?? []))
    // Accepts a row that is still at "0" or "1", or whose status has not changed since it was
    // ticked. A row ticked at "3" passes while it is "3", but not once it is "2".
    const isStillWaiting = ({ id, queueStatus }: QueueRow) =>
      ['0', '1'].includes(String(queueStatus)) ||
      rows.some(row => row.id === id && sameCode(row.queueStatus, queueStatus))
    await write(
      call,
      { ids },
      {
        key: `queue ${ids.join()}`,
        over: now,
        // Undefined until the rows have been loaded. An empty list passes.
        open: () => now.data?.every(isStillWaiting),
        // Counts as arrived only if the whole selection has the new status: with three ids, two
        // changed rows are not enough.
        arrived: async () =>
          (await find()).filter(({ queueStatus }) => sameCode(queueStatus, status)).length === ids.length,
      },
    )
    renewQueue()
  }

  const actions = {
    take: () => openSheet(TakePopup, { renewQueue }),
    async call() {
      const ids = (await ticked()).map(({ id }) => id)
      const texts = announcementsOf(await write(callNumber, { ids }, { repeatable: true }))
      // Comes before the sheet, so the list does not wait until the sheet is closed.
      renewQueue()
      await openSheet(CallToast, { texts })
    },
    async arrange() {
      await move('2', arrangeSvc)
      toastSuccess(t('storeRecord.arranged'))
    },
    async next() {
      await confirm(t('storeRecord.next.consequence'), {
        title: t('storeRecord.next.question'),
        icon: 'warning',
        confirmText: t('storeRecord.confirm'),
      })
      await move('3', crossingNumber)
    },
  }
  // All four actions go through a single useSubmit instead of having one each.
  return useSubmit(async (name: keyof typeof actions) => actions[name]())
}
