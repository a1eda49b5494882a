/*
 * Measures a store profile in two ways: how soon its first tab appears from the list, and how
 * typing behaves on a tab with all its panels open. The list is narrowed by a search first, so
 * that the wanted store can be found in each run. The second part opens the same store directly in
 * edit mode.
 */
import { median, report, signIn, takePhone, timeUntil, typeQuantity } from '../phone.mjs'

export async function storeProfile() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'agent')
  await page.goto('/pages/store-profile/list/index')
  await top().getByPlaceholder('请输入门店名称').fill('观前街')
  await page.keyboard.press('Enter')
  const opening = []
  for (let run = 0; run < 6; run++) {
    await top().getByText('MD320508').waitFor()
    await page.waitForTimeout(1500)
    opening.push(await timeUntil(page, '*', '新程姑苏观前街店', '.form-row', 'store/archive/user/page'))
    await page.goBack()
  }
  report(
    'store profile: first tab, beyond the backend',
    `${Math.round(median(opening.slice(1)))} ms`,
    '400 ms',
  )

  await page.goto('/pages/store-profile/detail/index?id=MD320508&mode=edit')
  // the app ignores taps on what has just moved
  await page.waitForLoadState('networkidle')
  await top().getByRole('tab', { name: '电商平台' }).click()
  await top().getByRole('button', { name: '全部展开' }).click()
  // Opening all panels is work too. The pause keeps it out of the typing times.
  await page.waitForTimeout(1000)
  await typeQuantity(
    page,
    page.getByPlaceholder('请输入京东门店编码'),
    'a platform, with all nine panels open',
  )
}
