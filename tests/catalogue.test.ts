import { expect, test } from 'vitest'
import { signIn, top } from './phone'

const catalogue = '/pages/service-provider-inventory/spare-parts/item-list/index'

test('a storekeeper finds a part that fits a scanned vehicle, and puts it into the cart', async () => {
  const phone = await signIn('provider')
  await phone.goto(catalogue)
  const cart = top(phone).getByRole('button', { name: '购物车' })
  await cart.getByText(/^\d+$/).waitFor()
  const before = Number(await cart.getByText(/^\d+$/).innerText())

  await top(phone).getByPlaceholder('请输入商品名称').tap()
  await top(phone).getByRole('heading', { name: '搜索', exact: true }).waitFor()
  // ends the search but does not leave the page
  await top(phone).getByRole('button', { name: '返回' }).tap()
  await top(phone).getByRole('heading', { name: '下单' }).waitFor()

  await top(phone).getByRole('button', { name: '扫一扫' }).tap()
  await phone.getByPlaceholder('请输入二维码或条形码内容').fill('LZTT62AB5RA100345')
  await phone.getByRole('button', { name: '确定' }).tap()
  await top(phone).getByPlaceholder('请输入商品名称').fill('胎')
  await top(phone).getByRole('button', { name: '搜索', exact: true }).tap()

  const part = top(phone).getByRole('article').filter({ hasText: '加强胎 3.75-12' })
  await part.waitFor()
  // the other tyres do not fit the vehicle
  expect(await top(phone).getByRole('article').count()).toBe(1)
  await part.getByRole('button', { name: '增加' }).tap()
  await part.getByRole('button', { name: '加购' }).tap()
  await phone.getByText('加购成功').waitFor()
  await cart.getByText(String(before + 1), { exact: true }).waitFor()

  await cart.tap()
  await phone.waitForURL('**/shop-cart/index')
  await top(phone).getByRole('article').filter({ hasText: '加强胎 3.75-12' }).waitFor()
  await phone.goBack()
  await expect.poll(() => part.getByRole('textbox').inputValue()).toBe('7')
})

test('without a network the list stays, and goes on where it was once there is one', async () => {
  const phone = await signIn('provider')
  await phone.goto(catalogue)
  const parts = top(phone).getByRole('article')
  const add = (part: number) => parts.nth(part).getByRole('button', { name: '加购' }).tap()
  await add(1)
  await phone.getByText('加购成功').waitFor()
  await phone.context().setOffline(true)
  await add(2)
  await phone.getByText('网络错误').waitFor()

  const search = top(phone).getByPlaceholder('请输入商品名称')
  await search.fill('电池')
  await search.press('Enter')
  await top(phone).getByRole('alert').waitFor()
  await phone.context().setOffline(false)
  await top(phone).getByRole('button', { name: '重试' }).tap()
  await parts.filter({ hasText: '锂电池 60V20Ah' }).waitFor()
})
