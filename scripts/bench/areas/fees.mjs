/*
 * Measures the settlement pages with rows copied from the sample data. `inflate` is set up before
 * `openPending` loads the list, since only later calls pass through it. `settlementDetail`
 * enlarges the tables behind a settlement and times their first rows; `settlementTick` enlarges
 * the pending list itself, scrolls to its end and times ticks there.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'
import { timeToShow } from '../timeToShow.mjs'

const home = '/pages/after-sales-settlement-management/fee-settlement/index'
const tables = /store-settlement\/list$|-detail\/page$|reward-punishment-bill\/page$/

/** Returns `total` rows from these calls, by repeating those of the sample data. */
const inflate = (page, call, total) =>
  page.route(call, async route => {
    const { current, size } = route.request().postDataJSON()
    // The backend is asked for page 1, whatever page the app wants, so that there are rows to
    // copy.
    const response = await route.fetch({ postData: { ...route.request().postDataJSON(), current: 1 } })
    const reply = await response.json()
    const { records } = reply.data
    const copies = Array.from({ length: size }, (_, i) => {
      // Each page gets its own range of numbers: with a size of 20, page 1 runs from 20 to 39
      // above 1e12 and page 2 from 40 to 59, so no id occurs twice.
      const id = String(1e12 + current * size + i)
      return { ...records[i % records.length], id, providerSettlementNumber: id }
    })
    await route.fulfill({ json: { ...reply, data: { records: copies, total } } })
  })

async function openPending({ page, top }) {
  await signIn({ page, top }, 'provider')
  await page.goto(home)
  await page.getByRole('dialog').getByRole('radio').first().tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await top().getByText('待结算记录').tap()
  await top().locator('article .arrow').first().waitFor()
}

export async function settlementDetail() {
  const { page, top } = await takePhone()
  await inflate(page, tables, 100)
  await openPending({ page, top })
  const times = []
  for (let run = 0; run < 6; run++) {
    await page.waitForTimeout(1500)
    times.push(await timeToShow(top().locator('article .arrow').first(), '.table-card [data-index]'))
    await page.goBack()
  }
  report('settlement: first rows, beyond the backend', `${Math.round(median(times.slice(1)))} ms`, '400 ms')
  await page.context().close()
}

export async function settlementTick() {
  const { page, top } = await takePhone()
  await inflate(page, /provider-settlement\/list$/, 200)
  await openPending({ page, top })
  // Scrolls on until the last of the 200 rows, index 199, is in the document.
  while (!(await top().locator('[data-index="199"]').count())) {
    await top()
      .locator('.scroller')
      .first()
      .evaluate(page => page.scrollTo(0, page.scrollHeight))
    await page.waitForTimeout(300)
  }
  await page.evaluate(() => {
    window.answers = []
    const answered = ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.answers.push(performance.now() - timeStamp)))
    document.addEventListener('click', answered, true)
  })
  // Rows 199 down to 191 make nine ticks, which the text awaited below confirms.
  for (let row = 199; row > 190; row--) {
    await top().locator(`[data-index="${row}"] [role=checkbox]`).click()
    await page.waitForTimeout(400)
  }
  await top().getByText('已选9个订单').waitFor()
  const answers = await page.evaluate(() => window.answers)
  report('ticking one of 200 settlements', `${Math.round(median(answers))} ms`, '50 ms')
  await page.context().close()
}
