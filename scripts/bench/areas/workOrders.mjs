import { median, report, signIn, takePhone } from '../phone.mjs'

/** The calls that load a work order. */
const record = /workOrder\/detail\/(head|\?|roadRescue|nonRepair)|consumerbilldetail|thirdpartinvoice/

/**
 * Runs in the browser: the time from a tap on the element with this text until everything in `wanted` has been drawn.
 */
async function timeTap({ within, words, wanted }) {
  performance.clearResourceTimings()
  const top = () => [...document.querySelectorAll('.page-host:not([inert])')].at(-1)
  const target = [...top().querySelectorAll(within)].find(element => element.textContent.includes(words))
  const start = performance.now()
  target.click()
  const isDrawn = selector => [...top().querySelectorAll(selector)].some(one => one.checkVisibility())
  while (!wanted.every(isDrawn)) await new Promise(resolve => requestAnimationFrame(resolve))
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  return { start, end: performance.now() }
}

export async function workOrder() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'store')
  await page.goto('/pages/work-order/my-tickets/index')
  const [openings, changes, waiting] = [[], [], []]
  for (let run = 0; run < 6; run++) {
    await top().getByText('GD2561005').waitFor()
    await page.waitForTimeout(1500)
    const { start, end } = await page.evaluate(timeTap, {
      within: 'td',
      words: 'GD2561005',
      wanted: ['.service-choice', '.bottom .van-button'],
    })
    await page.waitForTimeout(1500)
    const calls = (
      await page.evaluate(() => performance.getEntriesByType('resource').map(call => call.toJSON()))
    ).filter(({ name }) => record.test(name))
    const asked = Math.min(...calls.map(call => call.startTime))
    const answers = calls.map(call => call.responseEnd)
    // the screen only needs the head and the details
    const needed = calls.filter(({ name }) => /detail\/(head|\?)/.test(name)).map(call => call.responseEnd)
    openings.push(end - start - (Math.max(...needed) - asked))
    waiting.push(calls.filter(call => call.startTime >= Math.min(...answers)).length)

    for (const [words, drawn] of [
      ['处理信息', '[role=tabpanel] textarea'],
      ['基本信息', '.service-choice'],
    ]) {
      const change = await page.evaluate(timeTap, { within: '[role=tab]', words, wanted: [drawn] })
      changes.push(change.end - change.start)
      await page.waitForTimeout(500)
    }
    await page.goBack()
  }
  const firstShown = changes.filter((_, place) => place % 2 === 0)
  report(
    'work order: details and bar, beyond the backend',
    `${Math.round(median(openings.slice(1)))} ms`,
    '300 ms',
  )
  report('work order: calls that wait for another', Math.max(...waiting), '0')
  report('work order: a tab shown for the first time', `${Math.round(median(firstShown))} ms`, '100 ms')
  report(
    'work order: a tab shown again',
    `${Math.round(median(changes.filter((_, place) => place % 2)))} ms`,
    '100 ms',
  )
  await page.context().close()
}
