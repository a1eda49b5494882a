/*
 * Times two steps of one path for customer accounts: from the app page to the account rows, then
 * from there to the picker with its ticked customers. Both steps are measured in the same run, so
 * each run has to undo both before the next one starts.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'
import { timeToShow } from '../timeToShow.mjs'

/** For the maker's staff, 500 customers are chosen at the start. */
export async function customerAccounts() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'maker')
  await page.goto('/pages/home/apps/index')
  const [overview, picker] = [[], []]
  for (let run = 0; run < 6; run++) {
    await page.waitForTimeout(1500)
    overview.push(
      await timeToShow(top().getByRole('button', { name: '客户对账' }).first(), '.paged-list [data-index]'),
    )
    await page.waitForTimeout(1500)
    picker.push(await timeToShow(top().locator('.party-box .tap-field'), '[role=dialog] [data-index]'))
    // The first step back closes the picker and the second leaves the accounts page. The wait
    // between them keeps the second from coming while the dialog is still there.
    await page.goBack()
    await page.getByRole('dialog', { name: '客户查询' }).waitFor({ state: 'hidden' })
    await page.goBack()
  }
  const time = times => `${Math.round(median(times.slice(1)))} ms`
  report('customer accounts: card and first rows, beyond the backend', time(overview), '400 ms')
  report('picker with 500 ticked customers, beyond the backend', time(picker), '150 ms')
  await page.context().close()
}
