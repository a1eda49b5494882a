/*
 * Measures a store application twice: how soon the first tab of an existing one appears, and how
 * typing behaves in a new one when much of the form is loaded. The second part opens the form in
 * add mode, with values in the address, and builds up the load before it types.
 */
import { median, report, signIn, takePhone, timeUntil, typeQuantity } from '../phone.mjs'

export async function storeApplication() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  await page.goto('/pages/store-application/list/index')
  const opening = []
  for (let run = 0; run < 6; run++) {
    await top().getByText('JD2025300102').waitFor()
    await page.waitForTimeout(1500)
    opening.push(await timeUntil(page, '*', '新程张家港建设路店', '.form-row', 'store/apply/detail'))
    await page.goBack()
  }
  report(
    'store application: first tab, beyond the backend',
    `${Math.round(median(opening.slice(1)))} ms`,
    '400 ms',
  )

  await page.goto(
    '/pages/store-application/detail/index?mode=add&bossName=石玉梅&bossPhone=13905712149&businessScopeList=1',
  )
  const tabs = top().getByRole('tab')
  // Visits all eight tabs and ends on the fourth, which leaves that one open for the button below.
  for (const at of [0, 1, 2, 4, 5, 6, 7, 3]) await tabs.nth(at).click()
  await top().getByRole('button', { name: '新增营业执照' }).click()
  await page.waitForTimeout(1000)
  await typeQuantity(
    page,
    page.getByPlaceholder('请输入注册资金'),
    'the licence sheet, with all eight tabs opened',
  )
}
