import { t } from '@/locale'
import { confirm, toastSuccess } from '@/shell/message'

/** Asks before it removes a unit or a line that the user has swiped. */
export async function removeAfterAsking(remove: () => void) {
  await confirm(t('agentProviderOrder.confirmDeleteItem'), {
    title: t('agentProviderOrder.confirmDelete'),
    danger: true,
  })
  remove()
  toastSuccess(t('agentProviderOrder.deleteSuccess'))
}
