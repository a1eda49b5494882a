import { shallowRef } from 'vue'
import { fetchVersionInfo, type VersionInfo } from '@/api/entry'
import { actionsEnded, openPage, topPage } from '@/shell/pages'
import { getInstaller } from '@/shell/installer'
import { installedVersion, platform } from '@/shell/system'
import { getAccessToken } from '@/signin/storage'

const updatePage = '/pages/login/hot-update'

/** The version that the update page offers. It comes from the backend, never from the page's address. */
export const newVersion = shallowRef<VersionInfo>()

/** Accepts packages only over https or from an app store. */
const isSafe = (address: string) => /^(https|itms-[a-z]+|market):/i.test(address)

/** True from the version check until the update page opens, since the app may come to the front again in between. */
let pending = false

/** Checks whether there is a newer version of the app. If so, the update page opens a little later. */
export class AppUpdater {
  platform = platform()
  version = installedVersion()

  async AppUpdateInfo(): Promise<void> {
    if (pending || !getAccessToken()) return
    pending = true
    const info = await this.ask()
    // a browser cannot install it, so one offer is enough there
    const known = getInstaller() ? undefined : newVersion.value
    const isKnown = known && known.currentVersion === info?.currentVersion
    if (info?.needUpdate !== 1 || !isSafe(info.downLoadUrl) || isKnown) {
      pending = false
      return
    }
    setTimeout(async () => {
      // it must not cover a page whose action goes on there
      await actionsEnded()
      pending = false
      newVersion.value = info
      if (topPage.value?.path !== updatePage) void openPage(updatePage)
    }, 6000)
  }

  /** A failed version check counts as "no update". */
  private async ask(): Promise<VersionInfo | undefined> {
    const clientType = { ios: 0, android: 1, other: 2 } as const
    try {
      return (await fetchVersionInfo({ clientVersion: this.version, clientType: clientType[this.platform] }))
        .data
    } catch {
      return undefined
    }
  }
}
