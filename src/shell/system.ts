import { chooseOption, toastError } from './message'
import { phoneText } from './texts'
import { version } from '../../package.json'
import { t } from '@/locale'

export const installedVersion = () => version

export function platform(): 'ios' | 'android' | 'other' {
  const { userAgent, maxTouchPoints } = navigator
  if (/android/i.test(userAgent)) return 'android'
  // an iPad identifies itself as a Mac
  return /iPhone|iPad|iPod/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1)
    ? 'ios'
    : 'other'
}

/** "wifi", "4g", "3g", "2g", "none", or "unknown" if the browser does not tell. */
export function networkType(): string {
  if (!navigator.onLine) return 'none'
  const { type, effectiveType } =
    (navigator as { connection?: { type?: string; effectiveType?: string } }).connection ?? {}
  if (type === 'wifi' || type === 'ethernet') return type
  return effectiveType?.replace('slow-', '') ?? 'unknown'
}

/** Address schemes that install an app or open an app store. */
const installers = ['itms-services:', 'itms-apps:', 'itms-appss:', 'market:']

/**
 * Opens a web address in the browser. With `installer`, also an address that installs an app. Refuses any other
 * address, because it may come from outside.
 */
export async function openInBrowser(address: string, { installer = false } = {}): Promise<boolean> {
  const url = webAddress(address)
  if (url && (openTab(url) || (await openAfterTap(url)))) return true
  if (installer && installers.some(scheme => address.startsWith(scheme))) {
    location.href = address
    return true
  }
  toastError(t('app.openFailed'))
  return false
}

/**
 * Opens a new tab, which cannot reach the app. Returns false if the browser blocks it: it has to follow a tap soon, and
 * on an iPhone at once, before any call.
 */
export function openTab(url: string): boolean {
  const tab = window.open(url)
  if (tab) tab.opener = null
  return !!tab
}

async function openAfterTap(url: string) {
  await chooseOption([phoneText('openOutside')])
  return openTab(url)
}

/** The full address, if it is a web address or one of the app's own documents. */
export function webAddress(address: string): string | undefined {
  if (!/^(https?:\/\/|\/)/i.test(address)) return
  try {
    return new URL(address, location.href).href
  } catch {
    return undefined
  }
}

export function follow(href: string, attributes: Partial<HTMLAnchorElement>) {
  Object.assign(document.createElement('a'), { href, ...attributes }).click()
}
