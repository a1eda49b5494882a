// The stand-in for the store-operations platform, in the page that hosts it.
import { resolve } from 'node:path'
import type { Frame, Page } from 'playwright-core'
import type { H5Reply } from '@/pages/webviewPage/protocol'
import { signIn, top } from '../phone'

declare global {
  interface Window {
    /** These four exist in the stand-in's pages. */
    ask(action: string, params?: object): Promise<H5Reply>
    heard: H5Reply[]
    tracks: MediaStreamTrack[]
    shared: ShareData
  }
}

export const entry = '/api/oauth/route/zentrik/embed/zentrikapp'
export const sample = (name: string) => resolve('backend/areas/storePlatform/samples', name)
export const picture = 'public/static/images/default.png'

export const at = (phone: Page, path: string, host = 'stores') =>
  `http://${host}.localhost:${new URL(phone.url()).port}${path}`
export const bridge = (url: string) => `/pages/webviewPage/index?url=${encodeURIComponent(url)}`
export const ask = (frame: Frame, action: string, params?: object) =>
  frame.evaluate(([action, params]) => window.ask(action, params), [action, params] as const)

/** The frame of the hosted page on top, after it has loaded. */
export async function hosted(phone: Page, heading = '门店运营平台') {
  await top(phone).frameLocator('iframe').getByRole('heading', { name: heading }).waitFor()
  const frame = (await (await top(phone).locator('iframe').elementHandle())!.contentFrame())!
  await frame.waitForFunction(() => 'x_sun' in window)
  return frame
}

export async function openEntry() {
  const phone = await signIn('store')
  await phone.goto('/pages/webviewPage/index')
  return { phone, frame: await hosted(phone) }
}
