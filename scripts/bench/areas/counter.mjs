/*
 * Measures the visit queue in two ways, each on a newly taken phone signed in as a store.
 * `queueOpens` enters it from the work page six times and drops the first run. `queueTicks`
 * enlarges the replies to 200 visits, then times the tick of a single row and the one for all.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'
import { timeToShow } from '../timeToShow.mjs'

export async function queueOpens() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'store')
  await page.goto('/pages/work/index')
  const times = []
  for (let run = 0; run < 6; run++) {
    const entry = top().getByText('到店记录').first()
    await entry.waitFor()
    await page.waitForTimeout(1500)
    times.push(await timeToShow(entry, '.data-table td .tick'))
    await page.waitForTimeout(500)
    await page.goBack()
  }
  report('queue: first rows, beyond the backend', `${Math.round(median(times.slice(1)))} ms`, '400 ms')
  await page.context().close()
}

/** Runs in the browser: the time from a tap until the tick is drawn. */
async function timeTick(box) {
  // The state before the click is kept so that a click without effect fails instead of giving a
  // good time.
  const before = box.ariaChecked
  const start = performance.now()
  box.click()
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  if (box.ariaChecked === before) throw new Error('The tick did not change')
  return performance.now() - start
}

export async function queueTicks() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'store')
  // more visits than in the sample data, all in the first reply
  await page.route(/callNumberQueue\/page/, async route => {
    const json = await (await route.fetch()).json()
    const { records } = json.data
    // The new `id` stands after the spread and so replaces the copied one: with 3 records, row 4
    // repeats record 1 as `row4`. Unique ids keep the copies apart.
    const many = Array.from({ length: 200 }, (_, i) => ({ ...records[i % records.length], id: `row${i}` }))
    await route.fulfill({ json: { ...json, data: { records: many, total: many.length } } })
  })
  await page.goto('/pages/store-record/index')
  await top().locator('td .tick').first().waitFor()
  for (const [what, selector] of [
    ['a tick', 'td .tick'],
    ['"select all"', 'th .tick'],
  ]) {
    const times = []
    for (let run = 0; run < 8; run++) {
      await page.waitForTimeout(400)
      times.push(await top().locator(selector).first().evaluate(timeTick))
    }
    report(`queue of 200: ${what}`, `${Math.round(median(times))} ms`, '50 ms')
  }
  await page.context().close()
}
