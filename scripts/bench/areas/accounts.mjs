/*
 * Opens a tree of stores seven times, timing in the browser how long its first row takes to appear
 * and then how long a tick at the root takes to reach a leaf, and reports the median of each.
 */
import { gallery, median, report, takePhone } from '../phone.mjs'

/** The time from a tap on the button until `awaited` is in the document. */
const timeTap = (button, awaited) =>
  button.evaluate(async (element, awaited) => {
    const start = performance.now()
    element.click()
    while (!document.querySelector(awaited)) {
      if (performance.now() > start + 5000) throw new Error(`${awaited} did not appear`)
      await new Promise(setTimeout)
    }
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
    return performance.now() - start
  }, awaited)

export async function tree() {
  const { page, top } = await takePhone()
  await page.goto(gallery('Choosing'))
  await top().getByText('3000 家门店').waitFor()
  const [opening, ticking] = [[], []]
  for (let run = 0; run < 7; run++) {
    opening.push(await timeTap(top().getByRole('button', { name: '3000 家门店' }), '.tree-row'))
    await page.waitForTimeout(600)
    ticking.push(
      await timeTap(page.getByRole('checkbox', { name: '全部' }), '.tree-row .leaf[aria-checked=true]'),
    )
    await page.goBack()
    // `timeTap` looks through the whole document, so a row left from this run would end the next
    // one at once.
    await page.locator('.tree-row').first().waitFor({ state: 'detached' })
  }
  report('a tree of 3,000 stores opens unfolded', `${Math.round(median(opening))} ms`, '200 ms')
  report('its root is ticked', `${Math.round(median(ticking))} ms`, '100 ms')
  await page.context().close()
}
