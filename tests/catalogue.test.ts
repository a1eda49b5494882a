import { expect, test } from 'vitest'
import { listed, said, scan, see, signIn, tap, top } from './phone'

const catalogue = '/pages/service-provider-inventory/spare-parts/item-list/index'

test('a storekeeper finds a part that fits a scanned vehicle, and puts it into the cart', async () => {
  const phone = await signIn('provider')
  await phone.goto(catalogue)
  const cart = top(phone).getByRole('button', { name: '购物车' })
  await see(cart, /^\d+$/)
  const before = Number(await cart.getByText(/^\d+$/).innerText())

  await top(phone).getByPlaceholder('请输入商品名称').tap()
  await top(phone).getByRole('heading', { name: '搜索', exact: true }).waitFor()
  // ends the search but does not leave the page
  await tap(phone, '返回')
  await top(phone).getByRole('heading', { name: '下单' }).waitFor()

  await tap(phone, '扫一扫')
  await scan(phone, 'LZTT62AB5RA100345')
  await top(phone).getByPlaceholder('请输入商品名称').fill('胎')
  await tap(phone, '搜索')

  const part = listed(phone, '加强胎 3.75-12')
  await part.waitFor()
  // the other tyres do not fit the vehicle
  expect(await top(phone).getByRole('article').count()).toBe(1)
  await tap(part, '增加')
  await tap(part, '加购')
  await said(phone, '加购成功')
  await cart.getByText(String(before + 1), { exact: true }).waitFor()

  await cart.tap()
  await phone.waitForURL('**/shop-cart/index')
  await listed(phone, '加强胎 3.75-12').waitFor()
  await phone.goBack()
  await expect.poll(() => part.getByRole('textbox').inputValue()).toBe('7')
})

test('without a network the list stays, and goes on where it was once there is one', async () => {
  const phone = await signIn('provider')
  await phone.goto(catalogue)
  const parts = top(phone).getByRole('article')
  const add = (part: number) => tap(parts.nth(part), '加购')
  await add(1)
  await said(phone, '加购成功')
  await phone.context().setOffline(true)
  await add(2)
  await said(phone, '网络错误')

  const search = top(phone).getByPlaceholder('请输入商品名称')
  await search.fill('电池')
  await search.press('Enter')
  await top(phone).getByRole('alert').waitFor()
  await phone.context().setOffline(false)
  await tap(phone, '重试')
  await parts.filter({ hasText: '锂电池 60V20Ah' }).waitFor()
})
