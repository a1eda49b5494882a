import { t } from '@/locale'
import { confirm, toastSuccess } from '@/shell/message'

/** For a unit, or a line, that the user swiped away. */
export async function removeAfterAsking(remove: () => void) {
  await confirm(t('agentProviderOrder.confirmDeleteItem'), {
    title: t('agentProviderOrder.confirmDelete'),
    danger: true,
  })
  remove()
  toastSuccess(t('agentProviderOrder.deleteSuccess'))
}
