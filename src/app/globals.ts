import type { App } from 'vue'
import * as message from '@/shell/message'
import * as pages from '@/shell/pages'

/** Navigation for templates. */
export const $tab = {
  reLaunch: (address: string) => void pages.relaunch(address),
  switchTab: (address: string) => void pages.switchTab(address),
  redirectTo: (address: string) => void pages.replacePage(address),
  navigateTo: (address: string) => void pages.openPage(address),
  navigateBack: () => void pages.goBack(),
}

export const $modal = {
  msg: (text: string) => message.toast(text),
  msgError: message.toastError,
  msgSuccess: message.toastSuccess,
  hideMsg: message.hideMessage,
  alert: (text: string, title?: string) => void message.alert(text, title),
  /** Resolves only if the user agrees; otherwise it stays pending. */
  confirm: (text: string, title?: string) =>
    new Promise<true>(resolve => {
      message.confirm(text, { title }).then(
        () => resolve(true),
        () => undefined,
      )
    }),
  showToast: (notice: string | (Partial<message.Notice> & { text: string })) =>
    typeof notice === 'string' ? message.toast(notice) : message.toast(notice.text, notice),
  loading: message.showLoading,
  closeLoading: message.hideLoading,
}

export const globalPlugins = {
  install(app: App) {
    Object.assign(app.config.globalProperties, { $tab, $modal })
  },
}

declare module 'vue' {
  interface ComponentCustomProperties {
    $tab: typeof $tab
    $modal: typeof $modal
  }
}
