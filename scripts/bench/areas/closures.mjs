/*
 * Times the opening of a store closure from its list, then edits the same closure and times typing
 * in its reason field, all in one signed-in page.
 */
import { median, report, signIn, takePhone, timeUntil, typeQuantity } from '../phone.mjs'

export async function storeClosure() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'provider')
  await page.goto('/pages/store-close/list/index')
  const opening = []
  for (let run = 0; run < 6; run++) {
    await top().getByText('BD2025600128').waitFor()
    await page.waitForTimeout(1500)
    opening.push(await timeUntil(page, '*', 'BD2025600128', '.attachments', 'store/closure/apply/page'))
    await page.goBack()
  }
  report(
    'store closure of 50 assets, 30 materials and 10 files, beyond the backend',
    `${Math.round(median(opening.slice(1)))} ms`,
    '400 ms',
  )

  await top().getByText('BD2025600128').click()
  await top().getByRole('button', { name: '编辑', exact: true }).click()
  await top().getByRole('tab', { name: '明细查询' }).click()
  // The pattern is anchored at the start, so a row that merely mentions these words later in its
  // text does not match.
  const reason = top()
    .locator('label.form-row', { hasText: /^闭店原因/ })
    .locator('textarea')
  await page.waitForTimeout(1000)
  await typeQuantity(page, reason, 'the reason of that closure')
}
