import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { holdCall, loseAnswer, loseCall, sentTo } from './network'
import { signIn, top } from './phone'
import { agree, openTask } from './steps/approve'

const lists = {
  provider: '/pages/service-provider-inventory/my-orders/list/index',
  store: '/pages/service-portal-inventory/my-orders/list/index',
}

/** Opens the list of the user's orders with this status. */
async function openOrders(phone: Page, side: keyof typeof lists, status: string, tab = '备件订单') {
  await phone.goto(lists[side])
  await top(phone).getByRole('tab', { name: tab }).click()
  await top(phone).getByRole('button', { name: '筛选' }).click()
  const filter = phone.getByRole('dialog', { name: '筛选' })
  await filter.getByText(status, { exact: true }).click()
  await filter.getByRole('button', { name: '确定' }).click()
  await top(phone).getByPlaceholder('请输入订单号').fill('SO')
  await phone.keyboard.press('Enter')
  const orders = top(phone).getByRole('article').filter({ hasText: status })
  await expect.poll(() => top(phone).getByRole('article').filter({ hasNotText: 'SO' }).count()).toBe(0)
  await orders.first().waitFor()
  return orders
}

const numberOf = (order: ReturnType<Page['locator']>) => order.getByText(/^SO\d+$/).innerText()

/** The status of the order in the list. */
async function statusOf(phone: Page, side: keyof typeof lists, number: string, tab = '备件订单') {
  await phone.goto(lists[side])
  await top(phone).getByRole('tab', { name: tab }).click()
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
  await top(phone).getByRole('tab', { name: '签收明细' }).click()
  await top(phone).getByRole('button', { name: '签收', exact: true }).dblclick()
  await phone.getByText('签收完成').waitFor()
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
    await top(phone).getByRole('article').filter({ hasText: number }).locator('dl').click()
    await top(phone).getByRole('tab', { name: '签收明细' }).click()
  }
  await open()
  await phone.goBack()
  await open()
  expect(asked).toEqual([])

  await top(phone).getByRole('button', { name: '签收', exact: true }).click()
  await top(phone).getByText('全部签收').waitFor()
  await phone.goBack()
  // the list shows only orders that have not been signed for
  await expect.poll(() => top(phone).getByText(number).count()).toBe(0)
})

test('whoever goes back before an order is signed for stays there, and sees it signed', async () => {
  const phone = await signIn('store')
  const order = (await openOrders(phone, 'store', '全部发货待签收')).last()
  const number = await numberOf(order)
  await order.locator('dl').click()
  await top(phone).getByRole('tab', { name: '签收明细' }).click()
  const release = await holdCall(phone, '/order/sign')
  await top(phone).getByRole('button', { name: '签收', exact: true }).click()
  await phone.goBack()
  await top(phone).getByText(number).waitFor()
  release()
  await phone.getByText('签收完成').waitFor()
  // the list still has the filter for orders that have not been signed for
  await expect.poll(() => top(phone).getByText(number).count()).toBe(0)
})

test('several orders are signed for at once', async () => {
  const phone = await signIn('direct')
  const orders = await openOrders(phone, 'store', '全部发货待签收')
  const numbers = [await numberOf(orders.nth(0)), await numberOf(orders.nth(1))]
  await top(phone).getByRole('button', { name: '一键签收' }).click()
  await phone.getByText('请选择需要签收的订单').waitFor()
  for (const number of numbers) await top(phone).getByRole('checkbox', { name: number }).click()

  const signed = sentTo(phone, '/order/batchSign')
  await top(phone).getByRole('button', { name: '一键签收' }).click()
  const sheet = phone.getByRole('dialog', { name: '一键签收' })
  await sheet.getByText('2 单').waitFor()
  await sheet.getByRole('button', { name: '确定签收' }).dblclick()
  await phone.getByText('签收成功').waitFor()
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
  const scan = async () => {
    await top(phone).getByRole('button', { name: '扫描箱单码' }).click()
    await phone.getByPlaceholder('请输入二维码或条形码内容').fill(box)
    await phone.getByRole('button', { name: '确定' }).click()
    await top(phone).getByText('签收详情').waitFor()
  }
  await scan()
  await top(phone).getByText(box).waitFor()
  const signed = sentTo(phone, '/order/signBox')
  await top(phone).getByRole('button', { name: '签收', exact: true }).dblclick()
  await phone.getByText('签收成功').waitFor()
  await phone.waitForURL(`**${lists.provider}`)
  expect(signed).toHaveLength(1)

  await scan()
  await top(phone).getByText('没有该箱单，或已全部签收').waitFor()
  expect(await top(phone).getByRole('button', { name: '签收', exact: true }).count()).toBe(0)
})

test('a refund that is refused says why, and can be put right', async () => {
  const phone = await signIn('provider')
  const order = (await openOrders(phone, 'provider', '已支付', '衍生品')).first()
  const number = await numberOf(order)
  await order.locator('dl').click()
  await top(phone).getByRole('button', { name: '退款' }).click()
  const quantities = top(phone).getByRole('textbox', { name: '数量' })
  await quantities.first().waitFor()
  for (const quantity of await quantities.all()) await quantity.fill('0')
  await top(phone).getByRole('button', { name: '提交' }).click()
  const refusal = phone.getByRole('dialog').filter({ hasText: '请填写退货数量' })
  await refusal.getByRole('button').click()

  const refunds = sentTo(phone, '/order/refundOrder')
  await quantities.first().fill('2')
  await top(phone).getByRole('button', { name: '提交' }).dblclick()
  await phone.getByText('提交成功').waitFor()
  await phone.waitForURL(`**${lists.provider}`)
  expect(refunds).toEqual([expect.objectContaining({ srcOrderNo: number, orderType: 'Z011' })])
  expect((refunds as { orderAmount: number }[])[0]!.orderAmount).toBeGreaterThan(0)
  expect(await statusOf(phone, 'provider', number, '衍生品')).toBe('退款中')
})

test.each([
  ['refund', '已支付', '衍生品', ['退款', '提交'], '/order/refundOrder', '提交成功'],
  ['submit', '待提交', '备件订单', ['提交'], '/order/submit', '订单提交成功'],
])('a %s whose answer was lost is found, and not sent again', async (_, status, tab, buttons, call, done) => {
  const phone = await signIn('provider')
  await (await openOrders(phone, 'provider', status, tab)).first().locator('dl').click()
  const press = (name: string) => top(phone).getByRole('button', { name, exact: true }).click()
  const sent = sentTo(phone, call)
  await loseAnswer(phone, call)
  for (const name of buttons) await press(name)
  await phone.getByRole('dialog').filter({ hasText: '没有收到回复' }).getByRole('button').click()
  await press(buttons.at(-1)!)
  await phone.getByText(done).waitFor()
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
  const press = (whose: Page, name: string) =>
    top(whose).getByRole('button', { name, exact: true }).filter({ visible: true }).first().click()
  const note = async (whose: Page, line: number, text: string) => {
    await top(whose).getByRole('article').nth(line).getByRole('button', { name: '订单备注' }).click()
    await whose.getByRole('dialog').locator('textarea').fill(text)
    await whose.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  }
  const drafts = sentTo<{ orderItemSubmitDtoList: { itemMemo?: string }[] }>(colleague, '/order/draft')
  await top(colleague).getByText(number).waitFor()
  await note(phone, 0, '装在左侧')
  await press(phone, '保存草稿')
  await phone.getByText('保存草稿成功').waitFor()
  await press(colleague, '保存草稿')
  await colleague.getByText('保存草稿成功').waitFor()
  expect(drafts[0]!.orderItemSubmitDtoList[0]!.itemMemo).toBe('装在左侧')

  await loseAnswer(phone, '/order/submit')
  await press(phone, '提交')
  await phone.getByRole('dialog').filter({ hasText: '没有收到回复' }).getByRole('button').click()
  const saved = sentTo(phone, '/order/draft')
  await press(phone, '保存草稿')
  await phone.getByRole('dialog').filter({ hasText: '上一次提交已经成功' }).getByRole('button').click()
  await press(colleague, '提交')
  await colleague.getByText('已有新的进展').waitFor()
  expect([saved.length, drafts.length]).toEqual([0, 1])
  expect(await statusOf(phone, 'provider', number)).not.toBe('待提交')
})

test('whoever goes back during a refund is not offered it again', async () => {
  const phone = await signIn('direct')
  await (await openOrders(phone, 'store', '已支付', '衍生品')).first().locator('dl').click()
  await phone.waitForURL('**/order-sign-detail/**')
  const refund = top(phone).getByRole('button', { name: '退款', exact: true })
  await refund.click()
  const sent = sentTo(phone, '/order/refundOrder')
  const release = await holdCall(phone, '/order/refundOrder')
  await top(phone).getByRole('button', { name: '提交' }).click()
  await expect.poll(() => sent.length).toBe(1)
  await phone.goBack()
  await refund.waitFor()
  release()
  await refund.waitFor({ state: 'hidden' })
})

test('the list shows what was signed for although the answer was lost', async () => {
  const phone = await signIn('agent')
  const number = await numberOf((await openOrders(phone, 'provider', '全部发货待签收')).first())
  await top(phone).getByRole('checkbox', { name: number }).click()
  await top(phone).getByRole('button', { name: '一键签收' }).click()
  await loseAnswer(phone, '/order/batchSign')
  await phone.getByRole('button', { name: '确定签收' }).click()
  await phone.getByText('没有收到回复').waitFor()
  await expect.poll(() => top(phone).getByText(number).count()).toBe(0)
})

test('an order whose signature got no answer is read again, and counts as signed for', async () => {
  const phone = await signIn('agentstore')
  const order = (await openOrders(phone, 'store', '全部发货待签收')).first()
  await order.locator('dl').click()
  await top(phone).getByRole('tab', { name: '签收明细' }).click()
  const signed = sentTo(phone, '/order/sign')
  await loseAnswer(phone, '/order/sign')
  await top(phone).getByRole('button', { name: '签收', exact: true }).click()
  await phone.getByText('签收完成').waitFor()
  await phone.waitForURL(`**${lists.store}`)
  expect(signed).toHaveLength(1)
})

test('a status that comes as the number 16 counts as paid', async () => {
  const phone = await signIn('store')
  await phone.route('**/order/detail?*', route =>
    route.fulfill({ json: { code: 200, success: true, data: { orderNo: 'SO1', orderStatus: 16 } } }),
  )
  await phone.goto('/pages/service-portal-inventory/derivatives-ordering/payment/index?orderNo=SO1')
  await phone.getByText('支付成功').waitFor()
})

test('the maker approves a large order, and not before having seen it', async () => {
  const [provider, maker] = [await signIn('provider'), await signIn('maker')]
  const order = (await openOrders(provider, 'provider', '审核中')).last()
  const number = await numberOf(order)

  await loseCall(maker, '/order/detailByApplyCode')
  await openTask(maker, `SP${number.slice(2)}`)
  await top(maker).getByText('加载失败').waitFor()
  await top(maker).getByRole('button', { name: '同意', exact: true }).click()
  await maker.getByText('单据已加载，请查看后再处').waitFor()
  await top(maker).getByText(number).waitFor()
  await agree(maker)
  expect(await statusOf(provider, 'provider', number)).toMatch('发货')
})
