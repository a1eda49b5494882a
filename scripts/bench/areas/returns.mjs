/*
 * Measures two return pages with far more rows than the samples hold: typing a quantity in a
 * reverse purchase of 200 lines, and scrolling through 1,000 old parts. Both go through withMore,
 * which lets the real reply pass and changes only its data. The route is set before the page is
 * opened, so the first reply is enlarged too.
 */
import { scrollThrough, signIn, takePhone, typeQuantity } from '../phone.mjs'

const folder = '/pages/service-provider-inventory'

/** Opens a phone where `grow` adds data to the replies of this call, because the sample data is too small. */
async function withMore(call, grow) {
  const phone = await takePhone()
  await signIn(phone, 'provider')
  await phone.page.route(`**${call}*`, async route => {
    const reply = await (await route.fetch()).json()
    await route.fulfill({ json: { ...reply, data: grow(reply.data) } })
  })
  return phone
}

/**
 * Cycles through the rows and gives each copy its index as key: with three rows, copy 3 is row 0
 * again, with the key '3'.
 */
const repeat = (rows, count, key) =>
  Array.from({ length: count }, (_, i) => ({ ...rows[i % rows.length], [key]: String(i) }))

export async function reversePurchase() {
  const { page, top } = await withMore('/returnOrder/detail', order => ({
    ...order,
    detailList: repeat(order.detailList, 200, 'detailRowCode'),
  }))
  await page.goto(`${folder}/return-exchange-business/index`)
  await top().getByRole('button', { name: '筛选' }).tap()
  const filter = page.getByRole('dialog', { name: '筛选' })
  await filter.getByRole('button', { name: '逆向采购' }).tap()
  await filter.getByRole('button', { name: '确定' }).tap()
  // The old list is still there just after the filter is confirmed. Once this other type is gone,
  // the tap below lands on a filtered card.
  await top().getByText('旧件返厂').first().waitFor({ state: 'hidden' })
  await top().getByRole('article').getByText('逆向采购').first().tap()
  // The total of 200 shows that the enlarged order has arrived, before any typing is measured.
  await top()
    .getByText(/共\s+200\s+件/)
    .waitFor()
  await typeQuantity(
    page,
    top().getByRole('article').first().getByRole('textbox'),
    'a reverse purchase of 200 lines',
  )
}

export async function oldPartLog() {
  // Every request gets the same 1,000 records, and the equal total tells the list that nothing is
  // left to load.
  const phone = await withMore('/oldPartsReturnFactoryDetail/page', page => ({
    records: repeat(page.records, 1000, 'id'),
    total: 1000,
  }))
  await phone.page.goto(`${folder}/core-return-details/index`)
  await scrollThrough(phone, '1,000 old parts', '.paged-list', '1500', 20)
}
