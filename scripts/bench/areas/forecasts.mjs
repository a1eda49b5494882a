/*
 * Measures taps in two lists of an agent, each filled with 200 rows made here. `answerWith` must
 * be set before the page is opened, as the page's own calls are what it replaces. `answerTo` then
 * taps one control eleven times and returns the median as text. Afterwards each measurement waits
 * for a total on the screen that fits only if the taps counted.
 */
import { median, report, signIn, takePhone } from '../phone.mjs'

const folder = '/pages/agent-provider-inventory'
const times = (count, make) => Array.from({ length: count }, (_, i) => make(i))

/** Replaces the rows of a call, all in one reply, because the sample data has fewer rows than a large agent. */
const answerWith = (page, call, records) =>
  page.route(`**/${call}`, route => {
    // All rows come with page 1; a later page gets none, while `total` stays the full count.
    const { current } = route.request().postDataJSON()
    const data = { records: current === 1 ? records : [], total: records.length }
    return route.fulfill({ json: { code: 200, success: true, data } })
  })

/** The time from a tap until its effect is visible. */
async function answerTo(page, control) {
  await control.waitFor()
  await page.evaluate(() => {
    window.answers = []
    const answered = ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.answers.push(performance.now() - timeStamp)))
    document.addEventListener('click', answered, true)
  })
  for (let i = 0; i < 11; i++) {
    await control.tap()
    await page.waitForTimeout(400)
  }
  return `${Math.round(median(await page.evaluate(() => window.answers)))} ms`
}

export async function forecastQuantity() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  const models = times(200, m => ({
    modelCode: `M${m}`,
    modelName: `L7 Pro ${m}`,
    globalCarStatus: '01',
    channelGuidePrice: 2199,
    products: times(4, p => ({ id: p, partCode: `P${m}-${p}`, color: '星空灰', productCategoryCode: 'A01' })),
  }))
  const draft = times(300, i => {
    // Numbers 0 to 199 take the first product of each model, and 200 to 299 the second product of
    // the first 100, so no product comes up twice.
    const { products, modelCode, globalCarStatus, channelGuidePrice } = models[i % 200]
    const { partCode, productCategoryCode } = products[Math.floor(i / 200)]
    return { partCode, modelCode, globalCarStatus, channelGuidePrice, productCategoryCode, demandQuantity: 5 }
  })
  // The draft has to be in storage before the submission page opens.
  await page.evaluate(
    text => localStorage.setItem('agent-forecast-submission-103-D320501', text),
    JSON.stringify(draft),
  )
  await answerWith(page, 'modelPredicateQueryPage', models)
  await page.goto(`${folder}/forecast-management/forecast-submission/index`)
  await top().getByText('L7 Pro 0').tap()
  // the app ignores taps on what has just moved
  await page.waitForTimeout(500)
  const time = await answerTo(page, top().getByRole('button', { name: '增加' }).first())
  // 300 quantities of 5 make 1,500, and the eleven taps add 1 each.
  await top().getByText('整车：1511').waitFor()
  report('a quantity among 200 models and 300 quantities', time, '50 ms')
  await page.context().close()
}

export async function tickAllInvoices() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  const invoices = times(200, i => ({
    sapInvoiceNo: `9000${1000 + i}`,
    orderNo: `ZC26${1000 + i}`,
    buyerTaxpayerName: '苏州新程电动车有限公司',
    invoiceAmount: '1299.10',
  }))
  await answerWith(page, 'invoicePage', invoices)
  await page.goto(`${folder}/invoice-management/pending-invoice/pending-list?type=0`)
  await top().getByText('ZC261000').waitFor()
  // The odd number of taps leaves the box ticked, which the wait for 200 selected orders relies
  // on.
  const time = await answerTo(page, top().getByRole('checkbox', { name: '全选' }))
  await top().getByText('已选 200 个订单').waitFor()
  report('the tick for all over 200 pending invoices', time, '100 ms')
  await page.context().close()
}
