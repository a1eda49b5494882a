/*
 * Measures orders with 200 lines on two pages: how soon a stocking order shows its first lines,
 * and how fast a tap on plus answers in a transfer. Both sign in first and then install the same
 * route, which enlarges each order detail on its way to the page. The first clicks from within the
 * browser and subtracts the call. The second uses real taps and lets a listener in the page note
 * each answer.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'

/** Repeats the first line of every order 200 times, because the sample orders have fewer lines. */
const withManyLines = page =>
  page.route('**/zentrik-aftersale/order/detail?*', async route => {
    const json = await (await route.fetch()).json()
    // Only the first line is used as the pattern. The suffixes '-0' to '-199' keep ids and codes
    // distinct.
    const [line] = json.data.orderItemList
    json.data.orderItemList = Array.from({ length: 200 }, (_, i) => ({
      ...line,
      id: `${line.id}-${i}`,
      pctCode: `${line.pctCode}-${i}`,
    }))
    await route.fulfill({ json })
  })

/** The time from a tap on the order's card until its first lines are visible, without the call. */
export async function stockingOrder() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'provider')
  await withManyLines(page)
  await page.goto('/pages/service-provider-inventory/portal-stocking/index')
  const times = []
  for (let run = 0; run < 6; run++) {
    // Found anew in each run, since the list has been left and entered again.
    const card = top().getByRole('article').filter({ hasText: '待发货' }).first()
    await card.waitFor()
    await page.waitForTimeout(1500)
    times.push(
      await card.evaluate(async element => {
        // Leaves only this run's requests, so the entry found below is the call of this tap.
        performance.clearResourceTimings()
        const start = performance.now()
        element.click()
        const frame = () => new Promise(resolve => requestAnimationFrame(resolve))
        while (!document.querySelector('.allocation-line')) await frame()
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        // The page cannot show lines before this call has ended, so its entry exists by now.
        const call = performance
          .getEntriesByType('resource')
          .find(({ name }) => name.includes('order/detail'))
        // The call's full duration is taken off, which leaves the page's own work before and after
        // it.
        return performance.now() - start - call.duration
      }),
    )
    await page.goBack()
  }
  report(
    'stocking order of 200 lines: first lines, beyond the backend',
    `${Math.round(median(times.slice(1)))} ms`,
    '400 ms',
  )
  await page.context().close()
}

/** The time from a tap on plus until the new quantity is visible. */
export async function transferQuantity() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'store')
  await withManyLines(page)
  await page.goto('/pages/service-portal-inventory/inventory-transfer/index')
  await top().getByText('待提交').first().tap()
  const plus = top().getByRole('button', { name: '增加' }).first()
  await plus.waitFor()
  // Installed only when the order is open, so the tap that opened it is not among the answers.
  await page.evaluate(() => {
    window.answers = []
    // An event's timestamp is on the same clock as performance.now(). The difference therefore
    // includes any time the tap waited for a busy page.
    const answered = ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.answers.push(performance.now() - timeStamp)))
    document.addEventListener('click', answered, true)
  })
  for (let i = 0; i < 12; i++) {
    await plus.tap()
    // Leaves time for the answer to be noted, and keeps one tap's work out of the next one's time.
    await page.waitForTimeout(400)
  }
  const answers = await page.evaluate(() => window.answers)
  report('plus in a transfer of 200 lines', `${Math.round(median(answers))} ms`, '50 ms')
  await page.context().close()
}
