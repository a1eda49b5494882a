import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { signIn, top } from './phone'

const folders = {
  provider: '/pages/service-provider-inventory',
  store: '/pages/service-portal-inventory',
}
type Side = keyof typeof folders

const battery = '锂电池 48V12Ah'
const tap = (phone: Page, name: string) => top(phone).getByRole('button', { name, exact: true }).tap()
const lineOf = (phone: Page, text: string) => top(phone).getByRole('article').filter({ hasText: text })

/** Puts the battery into the cart and orders it; gives the order's number. */
async function order(phone: Page, quantity: string) {
  await phone.goto(`${folders.store}/spare-parts/item-list/index`)
  await top(phone).getByPlaceholder('请输入商品名称').fill(battery)
  await phone.keyboard.press('Enter')
  await lineOf(phone, battery).getByRole('textbox').fill(quantity)
  await lineOf(phone, battery).getByRole('button', { name: '加购' }).tap()
  await phone.getByText('加购成功').waitFor()

  await top(phone).getByRole('button', { name: '购物车' }).tap()
  await lineOf(phone, battery).getByRole('checkbox').tap()
  await tap(phone, '结算')
  await phone.getByRole('button', { name: '确定' }).tap()
  await lineOf(phone, battery).getByText('不随车').tap()
  await tap(phone, '提交订单')
  await phone.getByText('订单提交成功').waitFor()
  return top(phone)
    .getByText(/^SO\d+$/)
    .innerText()
}

/** What the user's own stock holds of the battery. */
async function stockOf(phone: Page, side: Side) {
  await phone.goto(`${folders[side]}/inventory-management/index`)
  await top(phone).getByPlaceholder('搜索车架号/产品名').fill(battery)
  await phone.keyboard.press('Enter')
  const line = top(phone).getByRole('button', { name: battery })
  await expect.poll(() => line.count()).toBe(1)
  return Number(await line.getByRole('strong').innerText())
}

/** Opens what is to be shipped of the order. */
async function chooseLines(phone: Page, orderNo: string) {
  await phone.goto(`${folders.provider}/wholesale-outbound/index`)
  await tap(phone, '新建批发出库单')
  const card = lineOf(phone, orderNo)
  await card.waitFor()
  return card
}

test('a store orders, its merchant ships by serial number, the store signs, and both stocks follow', async () => {
  const [store, provider] = [await signIn('store'), await signIn('provider')]
  const before = { store: await stockOf(store, 'store'), provider: await stockOf(provider, 'provider') }
  const orderNo = await order(store, '3')

  const card = await chooseLines(provider, orderNo)
  await card.getByRole('button', { name: '增加' }).tap()
  await provider.getByText('发货数量不能超过需求数量').waitFor()
  await card.getByRole('button', { name: '减少' }).tap()
  await card.getByRole('checkbox', { name: battery }).tap()
  await card.getByRole('button', { name: '发货' }).tap()
  await tap(provider, '提交')
  await provider.getByText('商品 BT4812-L2 缺少SN码信息').waitFor()
  await lineOf(provider, battery).getByRole('button', { name: 'SN明细' }).tap()
  await provider.getByPlaceholder('请输入第 1 个SN码').fill('SN-A1')
  await provider.getByPlaceholder('请输入第 2 个SN码').fill('SN-A2')
  await provider.getByRole('dialog', { name: 'SN明细' }).getByRole('button', { name: '确定' }).tap()
  await lineOf(provider, '已录入 2/2').waitFor()
  await tap(provider, '提交')
  await provider.getByText('发货成功').waitFor()
  await lineOf(provider, orderNo).getByText('部分发货待签收').waitFor()

  await store.goto(`${folders.store}/spare-parts/order-sign-detail/index?orderNo=${orderNo}`)
  await top(store)
    .getByRole('button', { name: /^待签收/ })
    .tap()
  await tap(store, '签收')
  await store.getByText('签收完成').waitFor()

  expect(await stockOf(store, 'store')).toBe(before.store + 2)
  expect(await stockOf(provider, 'provider')).toBe(before.provider - 2)
  await top(store).getByRole('button', { name: battery }).tap()
  await store.getByRole('dialog', { name: battery }).getByText('SN-A1').waitFor()
  // the merchant's log tells of both sides, the latest first
  await provider.goto(`${folders.provider}/inventory-management/inventory-log/index`)
  await expect
    .poll(() => lineOf(provider, orderNo).getByRole('strong').allInnerTexts())
    .toEqual(['1', '1', '-2'])
})

test('a shipment whose answer was lost does not go out twice', async () => {
  const [store, provider] = [await signIn('store'), await signIn('provider')]
  const orderNo = await order(store, '2')
  const card = await chooseLines(provider, orderNo)
  await card.getByRole('button', { name: '减少' }).tap()
  await card.getByText('全选').tap()
  await card.getByRole('button', { name: '发货' }).tap()
  await lineOf(provider, battery).getByRole('button', { name: 'SN明细' }).tap()
  await provider.getByPlaceholder('请输入第 1 个SN码').fill('SN-B1')
  await provider.getByRole('dialog', { name: 'SN明细' }).getByRole('button', { name: '确定' }).tap()

  let sent = 0
  await provider.route('**/order/shipOrder', async route => {
    sent++
    await route.fetch()
    await route.abort()
  })
  await top(provider).getByRole('button', { name: '提交' }).dblclick()
  await provider.getByText('没有收到回复').waitFor()
  await provider.getByRole('button', { name: '确定' }).tap()
  await tap(provider, '提交')
  await provider.getByText('发货成功').waitFor()
  await lineOf(provider, orderNo).getByText('部分发货待签收').waitFor()
  expect(sent).toBe(1)
})
