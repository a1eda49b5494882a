import { onScopeDispose, watch } from 'vue'
import { tokenTimeStorageKey } from './storage'
import { useUserStore } from './user'
import { config } from '@/app/config'
import { usePageShown } from '@/shell/page'
import { readStorage } from '@/shell/storage'

/** Tokens are renewed this many milliseconds before they expire. */
const early = 120_000

/** Renews the tokens before they expire, while the page is shown. If that fails, the next call tries again. */
export function useTokenRenewal() {
  const user = useUserStore()
  const shown = usePageShown()
  let timer: ReturnType<typeof setTimeout> | undefined
  watch(
    () => shown.value && user.token,
    token => {
      clearTimeout(timer)
      const storedAt = readStorage<number>(tokenTimeStorageKey)
      if (!token || !storedAt) return
      const delay = storedAt + config.appInfo.tokenTime * 1000 - early - Date.now()
      timer = setTimeout(() => user.RefreshToken().catch(() => undefined), Math.max(0, delay))
    },
    { immediate: true },
  )
  onScopeDispose(() => clearTimeout(timer))
}
