/*
 * Measures two agent pages with 200 items each: changing a quantity in a vehicle cart, and
 * collecting scanned units for a shipment. The calls that matter are answered by routes with
 * invented data in the shape built by reply, and these are set before the page is opened. Both run
 * the clock in the browser. Each checks the page's state as well, by the cart's total or the
 * number of collected units.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'

const ordering = '/pages/agent-provider-inventory/ordering-management'
const reply = data => ({ json: { code: 200, success: true, data } })

/** The time from a tap until its effect is visible, totals included, in a cart with 200 lines. */
export async function vehicleCart() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  // 20 models with ten products each make 200 lines. The cart ids, such as '3-7', are unique
  // across the models, and each line starts with a quantity of 1.
  const models = Array.from({ length: 20 }, (_, m) => ({
    id: `${m}`,
    modelCode: 'L7-1',
    modelName: `车型 ${m}`,
    productOriginLocation: '1',
    categoryCode: 'A01',
    products: Array.from({ length: 10 }, (_, i) => ({
      cartId: `${m}-${i}`,
      color: `颜色 ${i}`,
      pctQty: 1,
      channelPrice: 2199,
    })),
  }))
  await page.route('**/cartList*', route => route.fulfill(reply([{ finishedAutomobileDetailList: models }])))
  await page.route('**/updateCartNum', route => route.fulfill(reply('1')))
  await page.goto(`${ordering}/agent-ordering/cart?sapCode=10210101`)
  await top().getByRole('article').first().waitFor()
  await page.evaluate(() =>
    document.querySelectorAll('article [aria-expanded=false]').forEach(one => one.click()),
  )
  // The opened models may still be loading. Waiting for the last indicator to go keeps that work
  // out of the first tap.
  await page.waitForFunction(() => !document.querySelector('article .van-loading'))

  const times = []
  for (let i = 0; i < 12; i++) {
    await page.waitForTimeout(400)
    times.push(
      await page.evaluate(async () => {
        // This is the same button each time, so one line takes all 12 taps.
        const plus = document.querySelector('.quantity-box button:last-child')
        const start = performance.now()
        plus.click()
        await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
        return performance.now() - start
      }),
    )
  }
  // 200 lines of one unit plus 12 taps make 212, so this total appears only if every tap was
  // counted.
  await top().getByText('车辆合计：212').waitFor()
  report('a tap on a quantity in a vehicle cart of 200 lines', `${Math.round(median(times))} ms`, '50 ms')
  await page.context().close()
}

/** The time from Enter until the unit is visible, without the look-up. */
export async function collecting() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  // Sends the request's own fields back, so each scanned code returns as its own unit, with a
  // model and a colour added.
  await page.route('**/scanSnDetail', route =>
    route.fulfill(reply({ ...route.request().postDataJSON(), pctModelName: 'L7 Pro', color: '星空灰' })),
  )
  await page.goto(`${ordering}/shipment-sign/list`)
  await top().getByRole('button', { name: 'VIN/SN' }).tap()
  const times = await page.getByPlaceholder('请用手机扫码').evaluate(async field => {
    const frame = () => new Promise(resolve => requestAnimationFrame(resolve))
    // Does what a scanner does: it fills the field, announces the text and presses Enter. It does
    // not wait for the look-up.
    async function enter(code) {
      field.value = code
      field.dispatchEvent(new Event('input'))
      field.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
    }
    const shown = async count => {
      while (document.querySelectorAll('.collected').length < count) await frame()
    }
    // Fills the list with serials ending in 300000 to 300199, without a pause between them, then
    // waits until all 200 are there.
    for (let i = 0; i < 200; i++) await enter(`LZTL72AB5RA${300000 + i}`)
    await shown(200)

    const times = []
    // The counter is also the number of units expected: the first measured one, 300201, is
    // complete when 201 are shown. Nine units are measured.
    for (let i = 201; i < 210; i++) {
      await new Promise(resolve => setTimeout(resolve, 400))
      // Removes the entries of the earlier look-ups, so that the one found below belongs to this
      // unit.
      performance.clearResourceTimings()
      const start = performance.now()
      await enter(`LZTL72AB5RA${300000 + i}`)
      await shown(i)
      await new Promise(resolve => setTimeout(resolve))
      const lookup = performance
        .getEntriesByType('resource')
        .find(({ name }) => name.includes('scanSnDetail'))
      // Takes off the look-up, so 180 ms with a look-up of 100 ms counts as 80 ms.
      times.push(performance.now() - start - lookup.duration)
    }
    return times
  })
  report('the next of 200 collected units, beyond the backend', `${Math.round(median(times))} ms`, '100 ms')
  await page.context().close()
}
