// Opens pages, for journeys through many of them.
import type { Page } from 'playwright-core'
import { tabPages } from '../src/app/routes'

/** A page without calls. The others are opened above it. */
const ground = '/pages/error-page/404'

/**
 * Opens a page like the browser's "forward", which is much faster than restarting the app. The app is only restarted
 * for tab pages, which would otherwise not reload, and if the last page has left a message or a sheet open.
 */
export async function open(phone: Page, path: string) {
  if (tabPages.includes(path)) return void (await phone.goto(path))
  // going back would only give up a page that is still on its way
  await phone.locator('.page-progress').waitFor({ state: 'detached' })
  if (!(await phone.evaluate(backToGround, ground))) await phone.goto(ground)
  await phone.locator(`[data-page="${ground}"]:not([inert])`).waitFor()
  await phone.evaluate(address => {
    history.pushState({ depth: 2, address }, '', address)
    dispatchEvent(new PopStateEvent('popstate', { state: history.state }))
  }, path)
  await phone.locator(`[data-page="${ground}"][inert]`).waitFor({ state: 'attached' })
}

/** Runs in the browser: goes back to the `ground` page if possible. */
function backToGround(ground: string) {
  const popups = [...document.querySelectorAll('.van-popup')]
  if (!document.querySelector(`[data-page="${ground}"]`) || popups.some(popup => popup.checkVisibility()))
    return false
  // a page may have several entries in the history
  const below = navigation.entries().slice(0, navigation.currentEntry!.index + 1)
  navigation.traverseTo(below.findLast(({ url }) => url?.endsWith(ground))!.key)
  return true
}
