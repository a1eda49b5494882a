/*
 * Measures an agent's stock pages: how soon the vehicle list shows its rows, and how fast a search
 * filters 2,000 units. The list uses the real reply and subtracts the call's duration, while the
 * search gets an invented reply and times only the work in the page. Both keep the clock inside
 * the browser, so the test driver's own delay is not counted.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'

const stock = '/pages/agent-provider-inventory/inventory-list'

/** The time from a tap on the tile until the first rows are visible, without the call. */
export async function vehicleStock() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  await page.goto('/pages/home/apps/index')
  const times = []
  for (let run = 0; run < 6; run++) {
    const tile = top().getByText('库存查询', { exact: true }).last()
    await tile.waitFor()
    await page.waitForTimeout(1500)
    times.push(
      await tile.evaluate(async element => {
        // Without this, the search for the call below could find the entry of an earlier run.
        performance.clearResourceTimings()
        const start = performance.now()
        element.click()
        const frame = () => new Promise(resolve => requestAnimationFrame(resolve))
        while (!document.querySelector('.data-table td .link')) await frame()
        // A timeout set in a frame callback runs after that callback, normally once the frame is
        // drawn, so drawing the rows is included.
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        const call = performance
          .getEntriesByType('resource')
          .find(({ name }) => name.includes('stock/app/page'))
        // With 700 ms until the rows are drawn and a call of 300 ms, the result is 400 ms.
        return performance.now() - start - call.duration
      }),
    )
    await page.goBack()
  }
  report(
    'vehicle stock: first rows, beyond the backend',
    `${Math.round(median(times.slice(1)))} ms`,
    '400 ms',
  )
  await page.context().close()
}

/** The time from a keystroke until the filtered units are visible, with more units than any sample product has. */
export async function vinSearch() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  // The serial numbers end in 300000 to 301999, which the search texts below rely on.
  const stockSerialList = Array.from({ length: 2000 }, (_, i) => ({
    serialNumber: `LZTM52AB5RA${300000 + i}`,
    createTime: '2025-06-01 09:30:00',
  }))
  await page.route('**/stock/app/detail', route =>
    route.fulfill({ json: { code: 200, success: true, data: { goodsName: 'M5', stockSerialList } } }),
  )
  await page.goto(`${stock}/detail?goodsCode=M5&warehouseType=1`)
  await top().getByText('LZTM52AB5RA300000').waitFor()
  const times = await top()
    .getByPlaceholder('VIN/SN')
    .evaluate(async field => {
      const times = []
      // The texts grow, shrink and change, so the number of matches varies widely: '30' occurs in
      // all 2,000 serials, '3012' in 100 and '30123' in ten.
      for (const text of ['301', '3012', '30123', '3017', '3005', '30', '3019', '30198', '3008']) {
        // Lets the work of the previous text settle, outside the measured time.
        await new Promise(resolve => setTimeout(resolve, 400))
        const start = performance.now()
        field.value = text
        // Setting the value from a script fires no event, so the page would not notice the new
        // text without this.
        field.dispatchEvent(new Event('input'))
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        times.push(performance.now() - start)
      }
      return times
    })
  // The last text, '3008', occurs in 300800 to 300899, so this waits for a unit that belongs to
  // the final result.
  await top().getByText('LZTM52AB5RA300800').waitFor()
  report('a keystroke in the VINs of 2,000 units', `${Math.round(median(times))} ms`, '100 ms')
  await page.context().close()
}
