/*
 * Measures a repair order in two phases on one phone: opening the service tab with 30 part lines,
 * then typing a serial number on the order that the last run left open. The tab's time is taken in
 * the browser by timeTab, and repairs subtracts the backend's share afterwards. In the typing
 * phase, both the delay after each key and the number of validation requests are recorded.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'

/**
 * The calls whose waiting time is taken off the tab's time. Other requests stay in the result.
 */
const lists = /partChange\/list|nonRepairOtherDetail|giftdistribution\/list|partJudgment\/detail/

/** Runs in the browser: the time from a tap on the tab until the lines of the parts card are drawn. */
async function timeTab() {
  // Drops the entries of earlier requests, so that the calls returned below belong to this tap.
  performance.clearResourceTimings()
  const top = [...document.querySelectorAll('.page-host:not([inert])')].at(-1)
  const frame = () => new Promise(resolve => requestAnimationFrame(resolve))
  const card = () => [...top.querySelectorAll('.fold-card')].find(one => one.textContent.includes('转订单'))
  const start = performance.now()
  ;[...top.querySelectorAll('[role=tab]')].find(tab => tab.textContent.includes('服务信息')).click()
  while (!card()) await frame()
  card().querySelector('.toggle').click()
  // The count matches the 30 parts that the route in repairs supplies. With fewer lines this loop
  // would not end.
  while (top.querySelectorAll('.line-row').length < 30) await frame()
  await frame().then(() => new Promise(resolve => setTimeout(resolve)))
  // Performance entries keep their values in getters, which do not survive the way out of the
  // browser, so they are turned into plain objects.
  const calls = performance.getEntriesByType('resource').map(call => call.toJSON())
  return { time: performance.now() - start, calls }
}

export async function repairs() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'store')
  // 30 parts; the sample order has only ten
  await page.route(/partChange\/list/, async route => {
    const reply = await (await route.fetch()).json()
    // Goes round the sample rows: with ten of them, part 10 is a copy of row 0. The index as id
    // keeps the copies apart.
    const data = Array.from({ length: 30 }, (_, i) => ({
      ...reply.data[i % reply.data.length],
      id: String(i),
    }))
    await route.fulfill({ json: { ...reply, data } })
  })
  await page.goto('/pages/work-order/my-tickets/index')
  await top().getByRole('searchbox').fill('GD2560311')
  await page.keyboard.press('Enter')
  const times = []
  for (let run = 0; run < 6; run++) {
    // The first run starts on the list already; the later ones must first leave the order.
    if (run) await page.goBack()
    // the app ignores taps on what has just appeared
    await page.waitForTimeout(1000)
    await top().locator('tr:visible', { hasText: 'GD2560311' }).tap()
    await top().locator('.band').waitFor()
    await page.waitForTimeout(1500)
    const { time, calls } = await page.evaluate(timeTab)
    // Only the longest wait is subtracted, so calls that overlap are not counted twice: 900 ms
    // with waits of 300 and 500 ms gives 400 ms. The 0 covers a run without a matching call, where
    // the maximum would be minus infinity.
    const backend = calls
      .filter(({ name }) => lists.test(name))
      .map(call => call.responseStart - call.requestStart)
    times.push(time - Math.max(0, ...backend))
  }
  report('service tab: 30 lines, beyond the backend', `${Math.round(median(times.slice(1)))} ms`, '200 ms')

  let validations = 0
  page.on('request', request => request.url().includes('snValidate') && validations++)
  await top().getByRole('button', { name: '添加 备件更换明细' }).tap()
  await top().getByPlaceholder('请扫码或输入').first().tap()
  await page.evaluate(() => {
    window.answers = []
    const answered = ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.answers.push(performance.now() - timeStamp)))
    // Listening in the capture phase sees the key before the field's own handlers run.
    document.addEventListener('keydown', answered, true)
  })
  await page.keyboard.type('BT72450001', { delay: 150 })
  await top().getByText('BT7245-G3').first().waitFor()
  report(
    'typing a serial number',
    `${Math.round(median(await page.evaluate(() => window.answers)))} ms`,
    '50 ms',
  )
  // The ten typed characters should lead to a single request, not to one for each key.
  report('typing a serial number: validations', validations, '1')
  await page.context().close()
}
