import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { tab } from './forms'
import { loseAnswer, loseCall, sentTo } from './network'
import { answer, button, listed, said, scan, see, sheet, signIn, tap, top } from './phone'
import { agree, openTask } from './steps/approve'
import { chooseHeader } from './steps/orderParts'

const lists = {
  provider: '/pages/service-provider-inventory/my-orders/list/index',
  store: '/pages/service-portal-inventory/my-orders/list/index',
}

/** Opens the list of the user's orders with this status. */
async function openOrders(phone: Page, side: keyof typeof lists, status: string, kind = '备件订单') {
  await phone.goto(lists[side])
  await tab(phone, kind)
  await tap(phone, '筛选')
  const filter = sheet(phone, '筛选')
  await filter.getByText(status, { exact: true }).click()
  await tap(filter, '确定')
  await top(phone).getByPlaceholder('请输入订单号').fill('SO')
  await phone.keyboard.press('Enter')
  const orders = listed(phone, status)
  await expect.poll(() => top(phone).getByRole('article').filter({ hasNotText: 'SO' }).count()).toBe(0)
  await orders.first().waitFor()
  return orders
}

const numberOf = (order: ReturnType<Page['locator']>) => order.getByText(/^SO\d+$/).innerText()

/** The status of the order in the list. */
async function statusOf(phone: Page, side: keyof typeof lists, number: string, kind = '备件订单') {
  await phone.goto(lists[side])
  await tab(phone, kind)
  await top(phone).getByPlaceholder('请输入订单号').fill(number)
  await phone.keyboard.press('Enter')
  const orders = top(phone).getByRole('article')
  await expect.poll(() => orders.count()).toBe(1)
  return orders.locator('.status-tag').innerText()
}

test('a store signs for an order, however often it taps', async () => {
  const phone = await signIn('store')
  const order = (await openOrders(phone, 'store', '全部发货待签收')).first()
  const number = await numberOf(order)
  await order.locator('dl').click()
  const signed = sentTo(phone, '/order/sign')
  await tab(phone, '签收明细')
  await button(phone, '签收').dblclick()
  await said(phone, '签收完成')
  await phone.waitForURL(`**${lists.store}`)
  expect(signed).toHaveLength(1)
  expect(await statusOf(phone, 'store', number)).toBe('全部签收')
})

test('the list follows what was done above it, and is left alone when nothing was', async () => {
  const phone = await signIn('provider')
  const order = (await openOrders(phone, 'provider', '全部发货待签收')).last()
  const number = await numberOf(order)
  const asked = sentTo(phone, '/order/merchant/page')
  const open = async () => {
    await listed(phone, number).locator('dl').click()
    await tab(phone, '签收明细')
  }
  await open()
  await phone.goBack()
  await open()
  expect(asked).toEqual([])

  await tap(phone, '签收')
  await see(phone, '全部签收')
  await phone.goBack()
  // the list shows only orders that have not been signed for
  await expect.poll(() => top(phone).getByText(number).count()).toBe(0)
})

test('several orders are signed for at once', async () => {
  const phone = await signIn('direct')
  const orders = await openOrders(phone, 'store', '全部发货待签收')
  const numbers = [await numberOf(orders.nth(0)), await numberOf(orders.nth(1))]
  await tap(phone, '一键签收')
  await said(phone, '请选择需要签收的订单')
  for (const number of numbers) await top(phone).getByRole('checkbox', { name: number }).click()

  const signed = sentTo(phone, '/order/batchSign')
  await tap(phone, '一键签收')
  const asking = sheet(phone, '一键签收')
  await see(asking, '2 单')
  await button(asking, '确定签收').dblclick()
  await said(phone, '签收成功')
  expect(signed).toEqual([numbers])
  for (const number of numbers) expect(await statusOf(phone, 'store', number)).toBe('全部签收')
})

test('a merchant signs for a box by its code', async () => {
  const phone = await signIn('provider')
  await phone.goto('/pages/service-provider-inventory/zentrik-dispatch-orders/index')
  const delivery = top(phone).getByRole('article').filter({ hasNotText: '已签收' }).first()
  const deliveryNo = await delivery.getByText(/^DN\d+$/).innerText()
  const box = `XT${deliveryNo.slice(2)}1`

  await phone.goto(lists.provider)
  const scanBox = async () => {
    await tap(phone, '扫描箱单码')
    await scan(phone, box)
    await see(phone, '签收详情')
  }
  await scanBox()
  await see(phone, box)
  const signed = sentTo(phone, '/order/signBox')
  await button(phone, '签收').dblclick()
  await said(phone, '签收成功')
  await phone.waitForURL(`**${lists.provider}`)
  expect(signed).toHaveLength(1)

  await scanBox()
  await see(phone, '没有该箱单，或已全部签收')
  expect(await button(phone, '签收').count()).toBe(0)
})

test('a refund that is refused says why, and can be put right', async () => {
  const phone = await signIn('provider')
  const order = (await openOrders(phone, 'provider', '已支付', '衍生品')).first()
  const number = await numberOf(order)
  await order.locator('dl').click()
  // some pieces were refunded before
  await phone.route('**/order/detail*', async route => {
    const reply = await (await route.fetch()).json()
    reply.data.orderItemList[0].pendShipQty = 3
    await route.fulfill({ json: reply })
  })
  await tap(phone, '退款')
  const quantities = top(phone).getByRole('textbox', { name: '数量' })
  await expect.poll(() => quantities.first().inputValue()).toBe('3')
  expect(await button(phone, '增加').first().isDisabled()).toBe(true)
  for (const quantity of await quantities.all()) await quantity.fill('0')
  await quantities.last().blur()
  await see(phone, '¥0.00')
  await tap(phone, '提交')
  await answer(phone, '请填写退货数量')

  const refunds = sentTo(phone, '/order/refundOrder')
  await quantities.first().fill('2')
  await tap(phone, '提交')
  // they have not read yet how much is paid back
  await said(phone, '请查看后再处理')
  expect(refunds).toEqual([])
  await button(phone, '提交').dblclick()
  await said(phone, '提交成功')
  await phone.waitForURL(`**${lists.provider}`)
  expect(refunds).toEqual([expect.objectContaining({ srcOrderNo: number, orderType: 'Z011' })])
  expect((refunds as { orderAmount: number }[])[0]!.orderAmount).toBeGreaterThan(0)
  expect(await statusOf(phone, 'provider', number, '衍生品')).toBe('退款中')
})

test('a draft whose frame number was deleted is neither submitted nor left without a question', async () => {
  const phone = await signIn('provider')
  await (await openOrders(phone, 'provider', '待提交')).first().locator('dl').click()
  await top(phone).getByLabel('车架号').first().fill('')
  await tap(phone, '提交')
  await said(phone, '请完善配件信息')
  await tap(phone, '返回')
  await answer(phone, '放弃刚才填写的内容', '放弃')
  await phone.waitForURL(`**${lists.provider}`)
})

test.each([
  ['refund', '已支付', '衍生品', ['退款', '减少', '提交'], '/order/refundOrder', '提交成功'],
  ['submit', '待提交', '备件订单', ['提交'], '/order/submit', '订单提交成功'],
])('a %s whose answer was lost is found, and not sent again', async (_, status, tab, buttons, call, done) => {
  const phone = await signIn('provider')
  await (await openOrders(phone, 'provider', status, tab)).first().locator('dl').click()
  const sent = sentTo(phone, call)
  await loseAnswer(phone, call)
  for (const name of buttons) await tap(phone, name)
  await said(phone, done)
  expect(sent).toHaveLength(1)
})

test('two who work on one draft keep what each of them noted, and neither undoes its submit', async () => {
  const [phone, colleague] = [await signIn('provider'), await signIn('provider')]
  const order = (await openOrders(phone, 'provider', '待提交')).first()
  const number = await numberOf(order)
  await order.locator('dl').click()
  await colleague.goto(
    `/pages/service-provider-inventory/spare-parts/order-sign-detail/index?orderNo=${number}`,
  )
  const note = async (whose: Page, line: number, text: string) => {
    await tap(top(whose).getByRole('article').nth(line), '订单备注')
    await sheet(whose).locator('textarea').fill(text)
    await tap(sheet(whose), '确定')
  }
  const drafts = sentTo<{ orderItemSubmitDtoList: { itemMemo?: string }[] }>(colleague, '/order/draft')
  await see(colleague, number)
  await note(phone, 0, '装在左侧')
  await tap(phone, '保存草稿')
  await said(phone, '保存草稿成功')
  await tap(colleague, '保存草稿')
  await said(colleague, '保存草稿成功')
  expect(drafts[0]!.orderItemSubmitDtoList[0]!.itemMemo).toBe('装在左侧')

  await chooseHeader(colleague, 1)
  await tap(colleague, '保存草稿')
  await said(colleague, '保存草稿成功')
  await tap(phone, '提交')
  await answer(phone, '该记录已更新')

  await loseAnswer(phone, '/order/submit')
  await tap(phone, '提交')
  await said(phone, '订单提交成功')
  await tap(colleague, '提交')
  await answer(colleague, '该记录已更新')
  expect(drafts).toHaveLength(2)
  expect(await statusOf(phone, 'provider', number)).not.toBe('待提交')
})

test('the list shows what was signed for although the answer was lost', async () => {
  const phone = await signIn('agent')
  const number = await numberOf((await openOrders(phone, 'provider', '全部发货待签收')).first())
  await top(phone).getByRole('checkbox', { name: number }).click()
  await tap(phone, '一键签收')
  await loseAnswer(phone, '/order/batchSign')
  await tap(sheet(phone, '一键签收'), '确定签收')
  await said(phone, '签收成功')
  await expect.poll(() => top(phone).getByText(number).count()).toBe(0)
})

test('an order whose signature got no answer is read again, and counts as signed for', async () => {
  const phone = await signIn('agentstore')
  const order = (await openOrders(phone, 'store', '全部发货待签收')).first()
  await order.locator('dl').click()
  await tab(phone, '签收明细')
  const signed = sentTo(phone, '/order/sign')
  await loseAnswer(phone, '/order/sign')
  await tap(phone, '签收')
  await said(phone, '签收完成')
  await phone.waitForURL(`**${lists.store}`)
  expect(signed).toHaveLength(1)
})

test('a status that comes as the number 16 counts as paid', async () => {
  const phone = await signIn('store')
  await phone.route('**/order/detail?*', route =>
    route.fulfill({ json: { code: 200, success: true, data: { orderNo: 'SO1', orderStatus: 16 } } }),
  )
  await phone.goto('/pages/service-portal-inventory/derivatives-ordering/payment/index?orderNo=SO1')
  await said(phone, '支付成功')
})

test('the maker approves a large order, and not before having seen it', async () => {
  const [provider, maker] = [await signIn('provider'), await signIn('maker')]
  const order = (await openOrders(provider, 'provider', '审核中')).last()
  const number = await numberOf(order)

  await loseCall(maker, '/order/detailByApplyCode')
  await openTask(maker, `SP${number.slice(2)}`)
  await see(maker, '加载失败')
  await tap(maker, '同意')
  await said(maker, '请查看后再处理')
  await see(maker, number)
  await agree(maker)
  expect(await statusOf(provider, 'provider', number)).toMatch('发货')
})
