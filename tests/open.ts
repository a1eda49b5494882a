// Opening a page, for journeys that walk through many pages.
import type { Page } from 'playwright-core'
import { tabPages } from '../src/app/routes'

/** A page that loads nothing, from which the others are opened. */
const ground = '/pages/error-page/404'

/**
 * Opens a page as the phone's "forward" does, which takes a fraction of the time of starting the app anew. That is left
 * for tab pages, which would stay as they were, and for when the last page has left a message or a sheet behind.
 */
export async function open(phone: Page, path: string) {
  if (tabPages.includes(path)) return void (await phone.goto(path))
  if (!(await phone.evaluate(backToGround, ground))) await phone.goto(ground)
  await phone.locator(`[data-page="${ground}"]:not([inert])`).waitFor()
  await phone.evaluate(address => {
    history.pushState({ depth: 2, address }, '', address)
    dispatchEvent(new PopStateEvent('popstate', { state: history.state }))
  }, path)
  await phone.locator(`[data-page="${ground}"][inert]`).waitFor({ state: 'attached' })
}

/** Runs in the browser. */
function backToGround(ground: string) {
  const popups = [...document.querySelectorAll('.van-popup')]
  if (!document.querySelector(`[data-page="${ground}"]`) || popups.some(popup => popup.checkVisibility()))
    return false
  history.go(1 - history.state.depth)
  return true
}
