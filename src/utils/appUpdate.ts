import { shallowRef } from 'vue'
import { fetchVersionInfo, type VersionInfo } from '@/api/entry'
import { openPage, topPage } from '@/shell/pages'
import { installedVersion, platform } from '@/shell/system'
import { getAccessToken } from '@/signin/storage'

const updatePage = '/pages/login/hot-update'

/** The version that the update page offers: what the backend answered, never what an address says. */
export const newVersion = shallowRef<VersionInfo>()

/** A package comes over a safe connection, or through a store. */
const isSafe = (address: string) => /^(https|itms-[a-z]+|market):/i.test(address)

/** True from the version check until the update page opens, since the app may come to the front again meanwhile. */
let pending = false

/** Looks whether a newer version of the app is published. The user hears of it a little later, and only then. */
export class AppUpdater {
  platform = platform()
  version = installedVersion()

  async AppUpdateInfo(): Promise<void> {
    if (pending || !getAccessToken()) return
    pending = true
    const info = await this.ask()
    if (info?.needUpdate !== 1 || !isSafe(info.downLoadUrl)) {
      pending = false
      return
    }
    setTimeout(() => {
      pending = false
      newVersion.value = info
      if (topPage.value?.path !== updatePage) void openPage(updatePage)
    }, 6000)
  }

  /** A version check that fails counts as "no update". */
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
