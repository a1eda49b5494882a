import { onScopeDispose, watch } from 'vue'
import { tokenTimeStorageKey } from './storage'
import { useUserStore } from './user'
import { config } from '@/app/config'
import { usePageShown } from '@/shell/page'
import { readStorage } from '@/shell/storage'

/** How long before their end the tokens are renewed, in milliseconds. */
const early = 120_000

/** Renews the tokens in good time for as long as the page is shown. Where it fails, the next call tries again. */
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
