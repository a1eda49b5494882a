import { createPinia } from 'pinia'
import { createApp } from 'vue'
import App from './App.vue'
import { approvalForms, prepareApprovals } from './approvalForms'
import { directives } from './directives'
import { globalPlugins } from './globals'
import { host } from './guard'
import { entryPage } from './routes'
import { businessForms } from '@/components/approval/businessForm'
import { i18n, startLocale } from '@/locale'
import { Cancelled } from '@/shell/message'
import { startPages, topPage } from '@/shell/pages'
import { heedSecondTaps } from '@/shell/secondTap'
import { giveUp, RequestError } from '@/signin/failure'
import { detectLocale } from '@/signin/storage'

export async function createAppInstance() {
  heedSecondTaps()
  const app = createApp(App)
  app.use(createPinia()).use(i18n).use(globalPlugins).provide(businessForms, approvalForms)
  for (const [name, directive] of Object.entries(directives)) app.directive(name, directive)

  /** Deals with an error that no other code has caught, unless it is a fault of the app. */
  function settles(error: unknown) {
    if (error instanceof RequestError) giveUp(error)
    return error instanceof RequestError || error instanceof Cancelled
  }
  app.config.errorHandler = error => {
    if (!settles(error)) console.error(error)
  }
  window.addEventListener('unhandledrejection', event => {
    if (settles(event.reason)) event.preventDefault()
  })

  prepareApprovals()
  await Promise.all([startLocale(detectLocale()), startPages(host, entryPage)])
  // if the page got lost, the splash screen stays and starts the app again
  if (topPage.value) app.mount('#app')
  return app
}
