import { expect, test } from 'vitest'
import { button, signIn, top } from './phone'
import { chooseLines, folders, lineOf, order, stockOf } from './steps/orderParts'

const battery = '锂电池 48V12Ah'

test('a store orders, its merchant ships by serial number, the store signs, and both stocks follow', async () => {
  const [store, provider] = [await signIn('store'), await signIn('provider')]
  const before = {
    store: await stockOf(store, 'store', battery),
    provider: await stockOf(provider, 'provider', battery),
  }
  const orderNo = await order(store, battery, '3')

  const card = await chooseLines(provider, orderNo)
  await card.getByRole('button', { name: '增加' }).tap()
  await provider.getByText('发货数量不能超过需求数量').waitFor()
  await card.getByRole('button', { name: '减少' }).tap()
  await card.getByRole('checkbox', { name: battery }).tap()
  await card.getByRole('button', { name: '发货' }).tap()
  await button(provider, '提交').tap()
  await provider.getByText('商品 BT4812-L2 缺少SN码信息').waitFor()
  await lineOf(provider, battery).getByRole('button', { name: 'SN明细' }).tap()
  await provider.getByPlaceholder('请输入第 1 个SN码').fill('SN-A1')
  await provider.getByPlaceholder('请输入第 2 个SN码').fill('SN-A2')
  await provider.getByRole('dialog', { name: 'SN明细' }).getByRole('button', { name: '确定' }).tap()
  await lineOf(provider, '已录入 2/2').waitFor()
  await button(provider, '提交').tap()
  await provider.getByText('发货成功').waitFor()
  await lineOf(provider, orderNo).getByText('部分发货待签收').waitFor()

  await store.goto(`${folders.store}/spare-parts/order-sign-detail/index?orderNo=${orderNo}`)
  await top(store).getByRole('tab', { name: '签收明细' }).tap()
  await button(store, '签收').tap()
  await store.getByText('签收完成').waitFor()

  expect(await stockOf(store, 'store', battery)).toBe(before.store + 2)
  expect(await stockOf(provider, 'provider', battery)).toBe(before.provider - 2)
  await top(store).getByRole('button', { name: battery }).tap()
  await store.getByRole('dialog', { name: battery }).getByText('SN-A1').waitFor()
  // the merchant's log contains both sides, latest first
  await provider.goto(`${folders.provider}/inventory-management/inventory-log/index`)
  await expect
    .poll(() => lineOf(provider, orderNo).getByRole('strong').allInnerTexts())
    .toEqual(['1', '1', '-2'])
})

test('a shipment whose answer was lost does not go out twice', async () => {
  const [store, provider] = [await signIn('store'), await signIn('provider')]
  const orderNo = await order(store, battery, '2')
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
  await button(provider, '提交').tap()
  await provider.getByText('发货成功').waitFor()
  await lineOf(provider, orderNo).getByText('部分发货待签收').waitFor()
  expect(sent).toBe(1)
})
