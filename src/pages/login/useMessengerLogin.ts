import { ref } from 'vue'
import { config } from '@/config'
import { t } from '@/locale'
import { alert, toast, toastError } from '@/shell/message'
import { authorize, getWeComSdk } from '@/shell/messenger'
import { startWork, useUserStore } from '@/signin/user'

/** Outside of the component, since the page may be created again while the user is in the messenger. */
const isLoggingIn = ref(false)

/** Signs in through the enterprise messenger. `available` is only true if the app shell supports it. */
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
      await startWork()
    } finally {
      isLoggingIn.value = false
    }
  }

  return { available: !!messenger, isLoggingIn, handleWeChatWorkLogin }
}
