import { median, report, signIn, takePhone, typeQuantity } from '../phone.mjs'

/** The backend's own time is what passes while its calls are under way. */
export async function catalogue() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'provider')
  const tile = top().getByText('备件下单').first()
  const times = []
  for (let run = 0; run < 6; run++) {
    await tile.waitFor()
    await page.waitForTimeout(1500)
    times.push(
      await page.evaluate(async () => {
        performance.clearResourceTimings()
        const tiles = [...document.querySelectorAll('.page-host:not([inert]) *')]
        const start = performance.now()
        tiles.findLast(element => element.textContent.trim() === '备件下单').click()
        const frame = () => new Promise(resolve => requestAnimationFrame(resolve))
        while (!document.querySelector('[data-page$="item-list/index"] .product-item')) await frame()
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        const end = performance.now()
        const calls = performance
          .getEntriesByType('resource')
          .filter(({ name, startTime }) => name.includes('/zentrik-') && startTime >= start)
          .sort((a, b) => a.startTime - b.startTime)
        let [waited, until] = [0, start]
        for (const { startTime, responseEnd } of calls) {
          waited += Math.max(0, Math.min(responseEnd, end) - Math.max(startTime, until))
          until = Math.max(until, responseEnd)
        }
        return end - start - waited
      }),
    )
    await page.goBack()
  }
  report('catalogue: first rows, beyond the backend', `${Math.round(median(times.slice(1)))} ms`, '400 ms')
  await page.context().close()
}

/** All of its 200 lines are ticked. */
export async function cart() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  await page.goto('/pages/service-provider-inventory/spare-parts/shop-cart/index')
  await top().locator('.all [role=checkbox]').tap()
  await typeQuantity(page, top().getByRole('article').nth(1).getByRole('textbox'), 'a cart of 200 lines')
}
