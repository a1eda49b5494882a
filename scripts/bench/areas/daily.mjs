/*
 * Measures two daily tasks of a store: verifying a scanned coupon and typing in a problem report.
 * Both drive the app from outside up to the point of interest, then time the step inside the
 * browser, so that the driver's delay is not counted. `coupon` uses the backend's replies and
 * takes their duration off, while `preSalesTyping` answers the detail call itself.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'

/** The time from the scanned code until the order has its verify button, without its two calls. */
export async function coupon() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'store')
  await page.goto('/pages/order-management/o2o-order/list/index')
  const times = []
  for (let run = 0; run < 6; run++) {
    await top().getByRole('button', { name: '扫码核销' }).click()
    // the app ignores taps on what has just appeared
    await page.waitForTimeout(1500)
    await page.locator('.tools button:has(.tabler-icon-keyboard)').click()
    await page.locator('form.middle input').fill('QM3001012')
    await page.waitForTimeout(1000)
    times.push(
      await page.locator('form.middle').evaluate(async form => {
        performance.clearResourceTimings()
        const start = performance.now()
        form.requestSubmit()
        const frame = () => new Promise(resolve => requestAnimationFrame(resolve))
        while (!document.querySelector('.totals + .van-button')) await frame()
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        const calls = performance.getEntriesByType('resource').filter(({ name }) => name.includes('/coupon/'))
        // Takes the duration of each coupon call off the whole: 900 ms with calls of 300 and 250
        // ms leave 350. This counts on calls that follow one another.
        return calls.reduce((time, { duration }) => time - duration, performance.now() - start)
      }),
    )
    await page.goBack()
  }
  report('a scanned coupon, beyond the backend', `${Math.round(median(times.slice(1)))} ms`, '400 ms')
  await page.context().close()
}

/** The time from a keystroke until it is visible, with more files than any sample report has. */
export async function preSalesTyping() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'store')
  const attachList = Array.from({ length: 9 }, (_, i) => ({
    fileName: `${i}.png`,
    filePath: `/oss/sample/part/${i}.svg`,
  }))
  // Set before the page is opened, or its detail call would go to the backend.
  await page.route('**/problem/detail?*', route =>
    route.fulfill({ json: { code: 200, success: true, data: { approvalStatus: 1, attachList } } }),
  )
  await page.goto('/pages/daily-management/pre-sales-problem-reporting/detail/index?status=detail&reportNo=1')
  const times = await top()
    .locator('.form-row', { hasText: '问题描述' })
    .locator('textarea')
    .evaluate(async field => {
      const times = []
      for (const letter of '右侧护板有一道划痕') {
        // The pause lies before `start`, so it is not measured.
        await new Promise(resolve => setTimeout(resolve, 400))
        const start = performance.now()
        field.value += letter
        // A value set from a script fires no event, so one is sent by hand for the app to notice
        // the letter.
        field.dispatchEvent(new Event('input'))
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        times.push(performance.now() - start)
      }
      return times
    })
  report('a keystroke in a pre-sales report with nine files', `${Math.round(median(times))} ms`, '50 ms')
  await page.context().close()
}
