import { expect, test } from 'vitest'
import { tab } from './forms'
import { button, listed, said, see, sheet, signIn, tap } from './phone'
import { chooseLines, folders, order, stockOf } from './steps/orderParts'

const battery = '锂电池 48V12Ah'

test('a store orders, its merchant ships by serial number, the store signs, and both stocks follow', async () => {
  const [store, provider] = [await signIn('store'), await signIn('provider')]
  const before = {
    store: await stockOf(store, 'store', battery),
    provider: await stockOf(provider, 'provider', battery),
  }
  const orderNo = await order(store, battery, '3')

  const card = await chooseLines(provider, orderNo)
  await tap(card, '增加')
  await said(provider, '发货数量不能超过需求数量')
  await tap(card, '减少')
  await card.getByRole('checkbox', { name: battery }).tap()
  await tap(card, '发货')
  await tap(provider, '提交')
  await said(provider, '商品 BT4812-L2 缺少SN码信息')
  await tap(listed(provider, battery), /^SN明细/)
  await provider.getByPlaceholder('请输入第 1 个SN码').fill('SN-A1')
  await provider.getByPlaceholder('请输入第 2 个SN码').fill('SN-A2')
  await tap(sheet(provider, 'SN明细'), '确定')
  await listed(provider, '已录入 2/2').waitFor()
  await tap(provider, '提交')
  await said(provider, '发货成功')
  await see(listed(provider, orderNo), '部分发货待签收')

  await store.goto(`${folders.store}/spare-parts/order-sign-detail/index?orderNo=${orderNo}`)
  await tab(store, '签收明细')
  await tap(store, '签收')
  await said(store, '签收完成')
  // the app's own way there would cancel the next one
  await store.waitForURL('**/my-orders/list/**')

  expect(await stockOf(store, 'store', battery)).toBe(before.store + 2)
  expect(await stockOf(provider, 'provider', battery)).toBe(before.provider - 2)
  await tap(store, new RegExp(battery))
  await see(sheet(store, battery), /SN-A1/)
  // the merchant's log contains both sides, latest first
  await provider.goto(`${folders.provider}/inventory-management/inventory-log/index`)
  await expect
    .poll(() => listed(provider, orderNo).getByRole('strong').allInnerTexts())
    .toEqual(['1', '1', '-2'])
})

test('a shipment whose answer was lost does not go out twice', async () => {
  const [store, provider] = [await signIn('store'), await signIn('provider')]
  const orderNo = await order(store, battery, '2')
  const card = await chooseLines(provider, orderNo)
  await tap(card, '减少')
  await card.getByText('全选').tap()
  await tap(card, '发货')
  await tap(listed(provider, battery), /^SN明细/)
  await provider.getByPlaceholder('请输入第 1 个SN码').fill('SN-B1')
  await tap(sheet(provider, 'SN明细'), '确定')

  let sent = 0
  await provider.route('**/order/shipOrder', async route => {
    sent++
    await route.fetch()
    await route.abort()
  })
  await button(provider, '提交').dblclick()
  await said(provider, '发货成功')
  await see(listed(provider, orderNo), '部分发货待签收')
  expect(sent).toBe(1)
})
