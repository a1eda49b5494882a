// Opens every page in every sample user's menu, and the first row of its list. New menu entries are included
// automatically. ROUTES, a regular expression, selects entries by their path.
import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { groups, tabs } from '../backend/world/menu'
import { people, type Kind, type Person } from '../backend/world/people'
import { inspect } from './inspect'
import { open } from './open'
import { signIn, takePhone, top } from './phone'

const wanted = new RegExp(process.env.ROUTES ?? '')
const entries = [...tabs, ...tabs.flatMap(tab => tab.children ?? []), ...groups.flatMap(group => group.tiles)]

const kindOf = ({ departments }: Person) => departments[0]!.kind
const pagesOf = (kind: Kind) =>
  ['/pages/index', ...entries.filter(entry => entry.for.includes(kind)).map(entry => entry.path)].filter(
    path => wanted.test(path),
  )

/** Taps the text of the first row, not one of its buttons. Returns whether there is a row. */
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

/**
 * The kinds of replies to try. Failed and empty replies are the same for all users of a kind, so only the first gets
 * them.
 */
const repliesFor = (person: Person) =>
  people.find(other => kindOf(other) === kindOf(person)) === person
    ? (['whole', 'fail', 'sparse'] as const)
    : (['whole'] as const)

/** Sparse replies contain no accounts, and for a user without accounts this page only shows its header. */
const withoutAccounts = '/pages/customer-reconciliation-management/index is blank'

const walks = people
  .flatMap(person =>
    repliesFor(person).map(replies => [person.account, replies, pagesOf(kindOf(person))] as const),
  )
  .filter(([, , paths]) => paths.length)

test.concurrent.for(walks)(
  'the pages of %s stand, with replies: %s',
  { timeout: 600_000 },
  async ([account, replies, paths], { expect, onTestFinished }) => {
    const phone = await takePhone()
    // longer, because several phones share the machine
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
        // a failed list has no row to open, so it is opened with normal replies first
        await answer('whole')
        await open(phone, path)
        found.push(...(await faults()))
        // the page's own calls have to end before the backend fails
        await phone.waitForLoadState('networkidle')
        await answer('fail')
      }
      if (await openFirstRow(phone)) found.push(...(await faults()))
    }
    expect([...new Set(found)].filter(fault => replies !== 'sparse' || fault !== withoutAccounts)).toEqual([])
  },
)
