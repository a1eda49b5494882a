// Every page of every sample user's menu, and what the first row of its list leads to. A page joins by its menu
// entry. ROUTES, a regular expression, chooses among the entries' paths.
import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { groups, tabs } from '../backend/world/menu'
import { people, type Kind } from '../backend/world/people'
import { tabPages } from '../src/app/routes'
import { inspect } from './inspect'
import { signIn, takePhone, top } from './phone'

const wanted = new RegExp(process.env.ROUTES ?? '')
const entries = [...tabs, ...tabs.flatMap(tab => tab.children ?? []), ...groups.flatMap(group => group.tiles)]

const pagesOf = (kind: Kind) =>
  ['/pages/index', ...entries.filter(entry => entry.for.includes(kind)).map(entry => entry.path)].filter(
    path => wanted.test(path),
  )

/** Taps the first row on its words, and not on one of the small buttons in it. Says whether there was a row. */
const openFirstRow = (phone: Page) =>
  top(phone).evaluate(page => {
    const row = page.querySelector<HTMLElement>('.paged-list [data-index], .data-table tbody tr:has(.cell)')
    if (!row) return false
    const words = [...row.querySelectorAll<HTMLElement>('*')].find(element => {
      const control = element.closest<HTMLElement>('button, a, label, [role=checkbox]')
      const isSmallControl = control && control.offsetWidth < row.offsetWidth / 2
      return !element.children.length && element.textContent.trim() && !isSmallControl
    })
    ;(words ?? row).click()
    return true
  })

/** A page that loads nothing, from which the others are opened. */
const ground = '/pages/error-page/404'

/**
 * Opens a page as the phone's "forward" does, which takes a fraction of the time of starting the app anew. That is left
 * for tab pages, which would stay as they were, and for when the last page has left a message or a sheet behind.
 */
async function open(phone: Page, path: string) {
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

const walks = people
  .map(({ account, departments }) => ({ account, paths: pagesOf(departments[0]!.kind) }))
  .filter(({ paths }) => paths.length)
  .flatMap(({ account, paths }) =>
    (['whole', 'fail', 'sparse'] as const).map(replies => [account, replies, paths] as const),
  )

test.concurrent.for(walks)(
  'the pages of %s stand, with replies: %s',
  { timeout: 600_000 },
  async ([account, replies, paths], { expect, onTestFinished }) => {
    const phone = await takePhone()
    // several phones share the machine
    phone.setDefaultTimeout(60_000)
    onTestFinished(() => phone.context().close())
    const answer = (how: typeof replies) =>
      phone.setExtraHTTPHeaders(how === 'whole' ? {} : { 'x-sample': how })
    const faults = await inspect(phone)
    if (replies === 'sparse') await answer('sparse')
    await signIn(account, phone)

    const found = await faults()
    for (const path of paths) {
      await answer(replies)
      await open(phone, path)
      found.push(...(await faults()))
      if (replies === 'fail') {
        // a list that failed has no row to open
        await answer('whole')
        await open(phone, path)
        found.push(...(await faults()))
        await answer('fail')
      }
      if (await openFirstRow(phone)) found.push(...(await faults()))
    }
    expect([...new Set(found)]).toEqual([])
  },
)
