import CallToast from './CallToast.vue'
import { announcementsOf } from './rules'
import TakePopup from './TakePopup.vue'
import { arrangeSvc, callNumber, crossingNumber, type QueueRow } from '@/api/aftersaleQueue'
import { t } from '@/locale'
import { alert, Cancelled, confirm, toastSuccess } from '@/shell/message'
import { usePageShown } from '@/shell/page'
import { openSheet } from '@/shell/sheets'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** What the clerk does with the queue, one thing at a time. Which status allows what is the backend's to say. */
export function useQueueActions(ticked: () => QueueRow[], renewQueue: () => unknown) {
  const write = useWrite()
  const shown = usePageShown()

  async function sendTicked<Reply>(call: (body: { ids: string[] }) => Promise<Reply>) {
    const ids = ticked().map(({ id }) => id)
    if (!ids.length) {
      await alert(t('storeRecord.chooseRow'), { title: t('common.tips'), icon: 'warning' })
      throw new Cancelled()
    }
    // a customer may be called twice, and is handed or passed over to the same effect
    const data = await write(call, { ids }, { repeatable: true })
    renewQueue()
    return data
  }

  const actions = {
    take: () => openSheet(TakePopup, { renewQueue }),
    async call() {
      const texts = announcementsOf(await sendTicked(callNumber))
      if (shown.value) await openSheet(CallToast, { texts })
    },
    async arrange() {
      await sendTicked(arrangeSvc)
      toastSuccess(t('storeRecord.arranged'))
    },
    async next() {
      await confirm(t('storeRecord.next.consequence'), {
        title: t('storeRecord.next.question'),
        icon: 'warning',
        confirmText: t('storeRecord.confirm'),
      })
      await sendTicked(crossingNumber)
    },
  }
  return useSubmit(async (name: keyof typeof actions) => actions[name]())
}
