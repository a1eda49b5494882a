/*
 * Measures two ordering screens: how soon the first catalogue rows follow a tap on the tile, and
 * how typing a quantity behaves in a cart of 200 lines. Both functions take their own phone and
 * sign in before they go further, each with its own role.
 */
import { median, report, signIn, takePhone, typeQuantity } from '../phone.mjs'
import { timeToShow } from '../timeToShow.mjs'

export async function catalogue() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'provider')
  const tile = top().getByText('备件下单').first()
  const times = []
  for (let run = 0; run < 6; run++) {
    await tile.waitFor()
    await page.waitForTimeout(1500)
    times.push(await timeToShow(tile, '[data-page$="item-list/index"] .product-item'))
    await page.goBack()
  }
  // Six runs leave five values for the median, because the first run is cut off.
  report('catalogue: first rows, beyond the backend', `${Math.round(median(times.slice(1)))} ms`, '400 ms')
  await page.context().close()
}

/** A cart with 200 lines, all ticked. */
export async function cart() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  await page.goto('/pages/service-provider-inventory/spare-parts/shop-cart/index')
  await top().locator('.all [role=checkbox]').tap()
  await typeQuantity(page, top().getByRole('article').nth(1).getByRole('textbox'), 'a cart of 200 lines')
}
