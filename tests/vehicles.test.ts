import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { holdCall, loseAnswer, loseCall, loseNetwork, refuse, sentTo } from './network'
import { answer, said, scan, see, sheet, signIn, takePhone, tap, top } from './phone'
import { enterCode, goods, more, newest, ordering } from './steps/orderAndSellVehicles'

/** Adds a vehicle of this model to the cart, and opens the cart. */
async function fillCart(phone: Page, modelCode: string, sapCode = '10210101') {
  await phone.goto(`${ordering}/agent-ordering/detail?modelCode=${modelCode}&sapCode=${sapCode}&baseCode=1`)
  await more(phone, '星空灰')
  await tap(phone, '加入购物车')
  await phone.waitForURL('**/pages/index')
  await phone.goto(`${ordering}/agent-ordering/cart?sapCode=${sapCode}`)
}

async function submit(phone: Page) {
  await see(phone, /幢仓库/)
  await tap(phone, /提交审核/)
  await tap(sheet(phone, '温馨提示'), '确定')
}

it("ships from a store's order to that store, once a running lookup has answered", async () => {
  const phone = await signIn('agent')
  // an order names its store, and there may be two with this name
  await phone.route('**/allStoreListByServiceRange*', async route => {
    const reply = await (await route.fetch()).json()
    const { storeName } = reply.data.find((store: { storeCode: string }) => store.storeCode === 'MD320508')
    await route.fulfill({ json: { ...reply, data: [...reply.data, { storeName, storeCode: 'MD320599' }] } })
  })
  await phone.goto(`${ordering}/order-shipment/order-detail?orderNo=MO3102510068`)
  await tap(phone, '待发货')
  const release = await holdCall(phone, '/order/scanPct')
  await enterCode(phone, 'BAT26200006')
  await tap(sheet(phone, '扫码'), '确定')
  release()
  await phone.waitForURL('**/shipment-detail?mode=distribution')
  const sent = sentTo(phone, '/order/distributionOrder')
  await see(phone, '确认发货')
  await tap(phone, '确认发货')
  await said(phone, '请选择门店')
  expect(sent).toEqual([])
  await top(phone).getByText('请选择门店').tap()
  await phone.getByRole('radio', { name: '新程姑苏观前街店' }).first().tap()
  await tap(phone, '确认发货')
  await answer(phone, /不在订单 MO3102510068 中.*石墨烯电池.* × 1/, '发货')
  await phone.waitForURL('**/order-detail?*')
  const items = [{ pctCode: 'E160V20AhT', modelCode: 'E1', pctNum: 1, vinList: ['BAT26200006'] }]
  expect(sent).toEqual([{ storeId: '3102', storeCode: 'MD320508', items }])
  await phone.context().close()
})

it('asks before it ships again after a lost answer, also to another store', async () => {
  const phone = await signIn('agent')
  await phone.goto(`${ordering}/order-shipment/order-detail?orderNo=MO3102510068`)
  await tap(phone, '待发货')
  await enterCode(phone, 'BAT26200007')
  await tap(sheet(phone, '扫码'), '确定')
  await see(phone, '新程姑苏观前街店')
  const sent = sentTo(phone, '/order/distributionOrder')
  await loseAnswer(phone, '/order/distributionOrder')
  await tap(phone, '确认发货')
  await answer(phone, '不在订单', '发货')
  await answer(phone, '服务器无响应')
  // the goods are compared only with an order of the same store
  await top(phone).getByText('新程姑苏观前街店').tap()
  await phone.getByRole('radio', { name: '新程工业园区店' }).tap()
  await tap(phone, '确认发货')
  await answer(phone, /新程姑苏观前街店.*可能已成功/, '取消')
  expect(sent).toHaveLength(1)
  await phone.context().close()
})

it('opens a shipment by its scanned number, unless it is signed for', async () => {
  const phone = await signIn('agent')
  await phone.goto(`${ordering}/shipment-sign/list`)
  await tap(phone, '扫描运单号')
  await scan(phone, 'YD880036')
  await said(phone, '该运单不可签收')
  await tap(phone, '扫描运单号')
  await scan(phone, 'YD880044')
  await phone.waitForURL('**/sign-detail?tmsShipNo=YD880044')
  await tap(phone, '签收')
  await see(sheet(phone, '运单号签收'), '6 台')
  await phone.context().close()
})

it('signs for units of any shipment, and then for all that is left', async () => {
  const phone = await signIn('agent')
  await phone.goto(`${ordering}/shipment-sign/list`)
  await tap(phone, 'VIN/SN')
  await enterCode(phone, 'LZTM52AB5RA200521')
  await said(phone, '不属于当前代理商')
  await enterCode(phone, 'LZTM52AB5RA200281')
  await enterCode(phone, 'LZTM52AB5RA200282')
  await see(phone, 'VIN/SN：LZTM52AB5RA200282')
  await tap(sheet(phone, '扫码'), '确定')
  // on a weak connection, one of many answers is always lost
  await loseCall(phone, '/scanSnDetail')
  // the list of units only tells whether a colleague was faster
  await refuse(phone, '/pageDeliveryItemSn', '无权限')
  await tap(sheet(phone, '扫码签收'), '确认签收')
  await said(phone, '签收成功')
  const shipment = top(phone).getByRole('row').filter({ hasText: 'YD880044' })
  await see(shipment, '部分签收')

  const colleague = await signIn('agent')
  await colleague.goto(`${ordering}/shipment-sign/sign-detail?tmsShipNo=YD880043`)
  await tap(colleague, '签收')

  await tap(phone, '一键签收')
  await see(sheet(phone, '一键签收'), '8 单')
  await loseAnswer(phone, /oneKeySign$/)
  await tap(sheet(phone, '一键签收'), '确认签收')
  await see(shipment, '已签收')

  await tap(phone, '一键签收')
  await tap(sheet(phone, '一键签收'), '确认签收')
  await said(phone, '没有待签收的运单')
  await phone.context().close()

  await tap(sheet(colleague, '运单号签收'), '确认签收')
  await answer(colleague, '该记录已更新')
  await colleague.context().close()
})

it('refuses a payment for want of money, and lets the order be cancelled', async () => {
  const phone = await signIn('agent')
  await fillCart(phone, 'M5-1', '10210102')
  await tap(phone, '结算')
  await submit(phone)
  await phone.waitForURL('**/my-order/index')
  await tap(newest(phone), '支付')
  await tap(sheet(phone, '支付失败'), '确定')
  await tap(newest(phone), '取消')
  await answer(phone, '确认取消订单')
  await see(newest(phone), '已失效')
  await newest(phone).getByText('支付').waitFor({ state: 'hidden' })
  await tap(phone, '返回')
  await see(phone, /去加购/)
  await phone.context().close()
})

it('neither loses nor doubles an order when the network goes at submit', async () => {
  const phone = await signIn('agent')
  await fillCart(phone, 'K3-1')
  await tap(phone, '结算')
  await top(phone).getByPlaceholder('点击添加订单备注').fill('周五前送到')
  const sent = sentTo(phone, '/order/submitSettle')
  await loseCall(phone, '/order/submitSettle')
  await submit(phone)
  await answer(phone, '本次未提交成功')

  await loseNetwork(phone, '/order/submitSettle')
  await tap(sheet(phone, '温馨提示'), '确定')
  await answer(phone, '系统会先核对')
  await phone.context().setOffline(false)
  await tap(sheet(phone, '温馨提示'), '确定')
  await see(sheet(phone), /已收到一笔“¥[\d,.]+”/)
  await tap(sheet(phone), '是同一笔，不再提交')
  await phone.waitForURL('**/my-order/index')
  await see(newest(phone), 'K3 亲子版，星空灰')
  await see(top(phone).getByRole('article').nth(1), '已失效')
  expect(sent).toMatchObject([{ orderMemo: '周五前送到' }, { orderMemo: '周五前送到' }])
  await phone.context().close()
})

it('brings a quantity back that was not stored, runs out of time across a reload, and deletes', async () => {
  const phone = await takePhone()
  await phone.clock.install()
  await signIn('agent', phone)
  await fillCart(phone, 'M3-1')
  await tap(phone, /M3 轻享版/)
  await loseCall(phone, '/cart/updateCartNum')
  const release = await holdCall(phone, '/cart/updateCartNum')
  await more(phone, '星空灰')
  await see(phone, /车辆合计：2/)
  release()
  await see(phone, /车辆合计：1/)
  await more(phone, '星空灰')
  await more(phone, '四季出行包')
  await goods(phone, '四季出行包').getByRole('checkbox').tap()
  await see(phone, /电池&配件合计：4/)

  await tap(phone, '结算')
  await see(phone, /提交审核/)
  // does not run the timers, because running calls would time out
  const pass = async (ms: number) => phone.clock.setSystemTime((await phone.evaluate(() => Date.now())) + ms)
  await pass(200_000)
  await phone.reload()
  await see(phone, /提交审核（(\d\d|100)秒）/)
  await top(phone).getByPlaceholder('点击添加订单备注').fill('周五前送到')
  await pass(100_000)
  await tap(phone, '返回购物车重新下单')
  await see(phone, /车辆合计：2/)
  await see(phone, /电池&配件合计：4/)

  await tap(phone, '删除')
  await answer(phone, '删除')
  await see(phone, /去加购/)
  await phone.context().close()
})
