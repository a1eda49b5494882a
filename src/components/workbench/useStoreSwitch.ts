import { t } from '@/locale'
import { toastError } from '@/shell/message'
import { onReady } from '@/shell/page'
import { useSubmit } from '@/utils/useSubmit'

/** Lets the user switch to another store. The code for it loads after the page. */
export function useStoreSwitch() {
  const load = () => import('./switchStore').catch(() => undefined)
  onReady(() => setTimeout(load, 1500))
  return useSubmit(async () => {
    const code = await load()
    if (!code) return toastError(t('common.loadFailed'))
    await code.switchStore()
  })
}
