// Every page of every sample user's menu, and what the first row of its list leads to. A page joins by its menu
// entry. ROUTES, a regular expression, chooses among the entries' paths.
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

/** Users of one kind differ only in their records, and a failed or empty reply has none. */
const repliesFor = (person: Person) =>
  people.find(other => kindOf(other) === kindOf(person)) === person
    ? (['whole', 'fail', 'sparse'] as const)
    : (['whole'] as const)

/** Sparse replies count no accounts, and for a user without any this page is meant to show only its header. */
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
    expect([...new Set(found)].filter(fault => replies !== 'sparse' || fault !== withoutAccounts)).toEqual([])
  },
)
