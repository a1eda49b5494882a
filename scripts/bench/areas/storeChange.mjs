import { report, signIn, takePhone, typeQuantity } from '../phone.mjs'
import { timeToShow } from '../timeToShow.mjs'

export async function storeChange() {
  const { page, top } = await takePhone()
  await signIn({ page, top }, 'provider')
  await page.goto('/pages/store-change/detail/index?mode=add&changeClass=4')
  await top().getByText('模糊查询选择').click()
  await page.getByPlaceholder('请输入门店名称').fill('仓前')
  await page.waitForTimeout(1500)
  // the store's data needs eleven calls, more than the browser sends at once, so the backend's time includes all of
  // them
  const filling = await timeToShow(top().getByText('远途余杭仓前旗舰店').last(), '.child-list table')
  report('store change: a relocation filled, beyond the backend', `${Math.round(filling)} ms`, '400 ms')
  await page.waitForTimeout(1000)
  await typeQuantity(page, top().getByPlaceholder('请输入法人电话'), 'a relocation with twelve warehouses')
}
