import { Cancelled, toastError } from './message'
import { topPage } from './pages'
import { openSheet } from './sheets'
import { t } from '@/locale'

let busy = false

/**
 * Opens a view over the whole page. Its code is loaded on demand. A second tap does not open it twice, and a user who has
 * left the page meanwhile does not see it.
 */
export async function openFullScreen<C>(
  load: () => Promise<{ default: C }>,
  props: Parameters<typeof openSheet<C>>[1],
): Promise<Awaited<ReturnType<typeof openSheet<C>>>> {
  if (busy) throw new Cancelled()
  busy = true
  const page = topPage.value
  try {
    const { default: view } = await load().catch(error => {
      if (page === topPage.value) toastError(t('common.loadFailed'))
      throw error
    })
    if (page !== topPage.value) throw new Cancelled()
    return await openSheet(view, props)
  } finally {
    busy = false
  }
}
