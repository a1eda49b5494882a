import { Cancelled, toastError } from './message'
import { openSheet } from './sheets'
import { t } from '@/locale'

let busy = false

/** Opens a view over the whole page. Its code is loaded on demand. A second tap does not open it twice. */
export async function openFullScreen<C>(
  load: () => Promise<{ default: C }>,
  props: Parameters<typeof openSheet<C>>[1],
): Promise<Awaited<ReturnType<typeof openSheet<C>>>> {
  if (busy) throw new Cancelled()
  busy = true
  try {
    const { default: view } = await load().catch(error => {
      toastError(t('common.loadFailed'))
      throw error
    })
    return await openSheet(view, props)
  } finally {
    busy = false
  }
}
