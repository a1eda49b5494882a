import { onScopeDispose, watch } from 'vue'
import { timeToRenewal } from './storage'
import { useUserStore } from './user'
import { usePageShown } from '@/shell/page'

/** Renews the tokens before they expire, while the page is shown. If that fails, the next call tries again. */
export function useTokenRenewal() {
  const user = useUserStore()
  const shown = usePageShown()
  let timer: ReturnType<typeof setTimeout> | undefined
  watch(
    () => shown.value && user.token,
    token => {
      clearTimeout(timer)
      if (!token) return
      timer = setTimeout(() => user.RefreshToken().catch(() => undefined), Math.max(0, timeToRenewal()))
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))
}
