import { ref } from 'vue'
import { config } from '@/app/config'
import { t } from '@/locale'
import { alert, toast, toastError } from '@/shell/message'
import { authorize, getWeComSdk } from '@/shell/messenger'
import { relaunch } from '@/shell/pages'
import { useUserStore } from '@/signin/user'

/** Outlives the page, which may be built anew while the user is in the messenger. */
const isLoggingIn = ref(false)

/** Signing in through the enterprise messenger; `available` only where the app's shell brings it along. */
export function useMessengerLogin() {
  const user = useUserStore()
  const messenger = getWeComSdk()

  messenger?.register({
    ...config.messenger,
    success: () => undefined,
    fail: () => toastError(t('app.logIn.messengerFailed')),
  })

  async function handleWeChatWorkLogin() {
    if (!messenger?.isInstall()) return alert(t('app.logIn.messengerMissing'), t('app.logIn.notice'))
    isLoggingIn.value = true
    try {
      const authorization = await authorize(messenger).catch(() => toast(t('index.authFailed')))
      if (!authorization) return
      await user.loginByQrWechatAppPlus(authorization)
      await relaunch('/pages/index')
    } finally {
      isLoggingIn.value = false
    }
  }

  return { available: !!messenger, isLoggingIn, handleWeChatWorkLogin }
}
