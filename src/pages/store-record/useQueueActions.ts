import CallToast from './CallToast.vue'
import { announcementsOf } from './rules'
import TakePopup from './TakePopup.vue'
import { arrangeSvc, callNumber, crossingNumber, fetchQueuePage, type QueueRow } from '@/api/aftersaleQueue'
import type { ListState } from '@/components/list/useListPage'
import { t } from '@/locale'
import { alert, Cancelled, confirm, toastSuccess } from '@/shell/message'
import { usePageShown } from '@/shell/page'
import { openSheet } from '@/shell/sheets'
import { dataOf } from '@/signin/reply'
import { oneOf } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { ofList } from '@/utils/sources'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** The clerk's actions on the queue, one at a time. The backend checks the statuses. */
export function useQueueActions(queue: ListState<QueueRow>, renewQueue: () => unknown) {
  const write = useWrite()
  const shown = usePageShown()

  async function ticked() {
    if (queue.chosen.length) return queue.chosen.map(({ id, queueStatus }) => ({ id, queueStatus }))
    await alert(t('storeRecord.chooseRow'), { title: t('common.tips'), icon: 'warning' })
    throw new Cancelled()
  }

  /** Assigns (2) or skips (3) the ticked customers, unless a colleague has already done so. */
  async function move(status: '2' | '3', call: (body: { ids: string[] }) => Promise<unknown>) {
    const rows = await ticked()
    const ids = rows.map(({ id }) => id)
    const isUnchanged = (row: Pick<QueueRow, 'id' | 'queueStatus'>) =>
      queue.list.rows.some(({ id, queueStatus }) => id === row.id && queueStatus === row.queueStatus)
    await write(
      call,
      { ids },
      {
        key: `queue ${ids.join()}`,
        over: ofList(() => queue.list),
        open: () => rows.every(isUnchanged),
        // the list may be filtered by another status
        async arrived() {
          const page = dataOf(
            await fetchQueuePage({ current: 1, size: ids.length, items: [oneOf('id', ids)] }),
          )
          const moved = (page?.records ?? []).filter(({ queueStatus }) => sameCode(queueStatus, status))
          return moved.length === ids.length
        },
      },
    )
    renewQueue()
  }

  const actions = {
    take: () => openSheet(TakePopup, { renewQueue }),
    async call() {
      const ids = (await ticked()).map(({ id }) => id)
      const texts = announcementsOf(await write(callNumber, { ids }, { repeatable: true }))
      renewQueue()
      if (shown.value) await openSheet(CallToast, { texts })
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
  return useSubmit(async (name: keyof typeof actions) => actions[name]())
}
