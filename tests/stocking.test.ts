/*
 * Walks stock orders and stock adjustments through the phone pages, from the first draft to the
 * signature or the changed stock. Where several people take part, each has a phone of their own,
 * and the order number read from one phone is used to find the same order on another. Helpers do
 * the steps that recur, such as picking a part, saving a draft or signing. Recorded requests are
 * compared with what the pages show, above all where a call or its answer is lost on purpose.
 * Recorders and faults have to be set up before the tap that sends the request.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { choose, save, tab } from './forms'
import { loseAnswer, loseCall, sentTo } from './network'
import {
  answer,
  button,
  listed,
  said,
  see,
  sheet,
  signIn,
  signInFor,
  swipeLeft,
  takePhone,
  tap,
  top,
} from './phone'

/**
 * The names stand in the order of the array, so SP is '/pages/service-provider-inventory'. The
 * cast is needed because map gives a plain array, whose items would count as possibly undefined.
 */
const [SP, SS, AP, AS] = ['service-provider', 'service-portal', 'agent-provider', 'agent-portal'].map(
  side => `/pages/${side}-inventory`,
) as [string, string, string, string]

const battery = '锂电池 48V12Ah'
const pads = '前碟刹刹车片'

/**
 * This reads the labels at once and does not wait for any, so the page must have settled before
 * the call. An empty list means that the bar offers nothing or is not there.
 */
const buttons = (phone: Page) => top(phone).locator('.order-bar .van-button').allInnerTexts()

/** Searches in the open picker and ticks the only result. */
async function tick(phone: Page, box: string, text: string, part = text) {
  await sheet(phone).getByPlaceholder(box).fill(text)
  await phone.keyboard.press('Enter')
  // Waiting for a single row keeps the tap from landing on a result of the previous search. Rows
  // inside an inert list do not count, and a text that matches two parts fails here.
  await expect.poll(() => sheet(phone).locator('.rows:not([inert]) .pick-row').count()).toBe(1)
  // The name may differ from the text searched for: a search by the code 'BR2201-A' is ticked by
  // the name of the part.
  await sheet(phone).getByRole('checkbox', { name: part }).tap()
}

/** Opens the order from the visible list. */
async function open(phone: Page, orderNo: string) {
  await tap(listed(phone, orderNo), '打开')
  // The heading with the number proves that the detail page is there, so that buttons read next
  // are not those of the list.
  await top(phone).getByRole('heading', { name: orderNo, level: 2 }).waitFor()
}
/**
 * An order that is not yet saved has no number to show, so this waits until a heading with one
 * appears.
 */
const shownNumber = async (phone: Page) =>
  (
    await top(phone)
      .getByRole('heading', { name: /(DB|CK)\d+/, level: 2 })
      .innerText()
  ).trim()

async function saveDraft(phone: Page) {
  // The message comes before the number is read, since the heading is filled by the save.
  await tap(phone, '保存草稿')
  await said(phone, '保存草稿成功')
  return shownNumber(phone)
}

/** Taps a button, then waits until the list shows the order with this status. */
async function finish(phone: Page, name: string, orderNo: string, status: string) {
  await tap(phone, name)
  await see(listed(phone, orderNo), status)
}

async function enterSerials(phone: Page, ...serials: string[]) {
  // The pattern has to match a single button, so this suits orders in which one line takes serial
  // numbers. The serials go into the boxes from the top, and there must be at least as many boxes
  // as serials.
  await tap(phone, /^SN明细/)
  for (const [i, serial] of serials.entries()) await sheet(phone).getByRole('textbox').nth(i).fill(serial)
  await save(sheet(phone), '确定')
}

async function sign(phone: Page, list: string, orderNo: string) {
  // The list is passed in because the receiver signs in the list where the order was made, which
  // may lie under the other side's address.
  await phone.goto(`${list}/index`)
  await open(phone, orderNo)
  // The receiver has no button in the bar; signing is reached through the tab with the details.
  expect(await buttons(phone)).toEqual([])
  await tab(phone, '签收明细')
  await tap(phone, '签收')
  await said(phone, '签收完成')
}

async function stockOf(phone: Page, side: string, part: string) {
  // This leaves the page the phone was on, so a caller has to open its next page afterwards.
  await phone.goto(`${side}/inventory-management/index`)
  await top(phone).getByPlaceholder('搜索车架号/产品名').fill(part)
  await phone.keyboard.press('Enter')
  const line = top(phone).getByRole('button', { name: /编码|[A-Z]{2}\d{4}/ })
  // The number is read once a single line is left; before the search has taken effect it could
  // belong to another part.
  await expect.poll(() => line.count()).toBe(1)
  return Number(await line.getByRole('strong').innerText())
}

async function swipeAway(phone: Page, part: string) {
  await swipeLeft(listed(phone, part), 60)
  // The tap is confined to the cell of this part, as other lines may have a delete button too.
  await tap(top(phone).locator('.van-swipe-cell', { hasText: part }), '删除')
}

test('a provider stocks a store, takes a line out and ships; the store signs, and both stocks follow', async () => {
  const [provider, store] = [await signIn('provider'), await signIn('store')]
  // Both stocks are taken beforehand and compared by their difference, so the test does not depend
  // on what they hold at the start.
  const before = [await stockOf(provider, SP, battery), await stockOf(store, SS, battery)]
  await provider.goto(`${SP}/portal-stocking/index`)
  await tap(provider, '新建铺货单')
  await tap(provider, '添加物料')
  // The picker stays shut until a store is chosen, because its query carries the code of that
  // store.
  await said(provider, '请先选择调入门店')
  await choose(provider, '调入门店', /文三路店/)
  const asked = sentTo(provider, 'queryPartRefundable')
  // The battery is picked in both rounds. The second pick raises the line to 'x 2' and adds no
  // second line, while the pads stay from the first round.
  for (const parts of [[pads, battery], [battery]]) {
    await tap(provider, '添加物料')
    for (const part of parts) await tick(provider, '请输入商品名称', part)
    await save(sheet(provider), '确定')
  }
  expect(asked[0]).toMatchObject({ isMerchant: 2, isDistribution: 1, storeCode: 'MD330106' })
  await see(listed(provider, battery), 'x 2')

  await choose(provider, '调入门店', /良渚店/)
  // Another store would empty the lines. Cancelling keeps them and the first store, whose staff
  // sign the order further down.
  await answer(provider, '需要清空已选择的商品明细项', '取消')
  const orderNo = await saveDraft(provider)
  await finish(provider, '提交', orderNo, '待发货')

  await open(provider, orderNo)
  await tap(provider, '发货')
  // Two batteries need two serial numbers, and none has been entered yet.
  await said(provider, `${battery}SN录入不完整`)
  await enterSerials(provider, 'PH-1', 'PH-2')
  await tap(provider, '返回')
  // Going back with serials not yet sent asks first; the answer chosen here stays on the page.
  await answer(provider, '放弃刚才填写的内容', '继续填写')
  await swipeAway(provider, pads)
  // The changed lines never get their answer, so the change is still open after the dialog.
  await loseCall(provider, 'allocate/update')
  await tap(provider, '提交')
  await answer(provider, '服务器无响应')
  // Shipping is not offered while the change is unsaved; it comes back once the second attempt has
  // updated the order.
  expect(await buttons(provider)).toEqual(['提交'])
  await tap(provider, '提交')
  await said(provider, '订单更新成功')
  await finish(provider, '发货', orderNo, '全部发货待签收')

  await sign(store, `${SP}/portal-stocking`, orderNo)
  await see(listed(store, orderNo), '全部签收')
  const after = [await stockOf(provider, SP, battery), await stockOf(store, SS, battery)]
  // Two batteries moved, so a provider with 10 and a store with 3 would end with 8 and 5.
  expect(after).toEqual([before[0]! - 2, before[1]! + 2])
  // The signature also has to leave a movement in the store's own list, with the serial numbers
  // that were shipped.
  await store.goto(`${SS}/inventory-adjustment/index`)
  await listed(store, orderNo).getByText('调拨入库').tap()
  await listed(store, 'PH-2').waitFor()
})

test('a store’s return whose answer was lost is made once, and its provider signs', async () => {
  const [store, provider] = [await signIn('store'), await signIn('provider')]
  await store.goto(`${SS}/portal-return/index`)
  await tap(store, '新建退货单')
  await tap(store, '提交')
  // An order without lines is refused before anything is made.
  await said(store, '订单明细为空')
  await tap(store, '添加物料')
  await tick(store, '请输入商品名称', pads)
  await save(sheet(store), '确定')

  const submits = sentTo<{ orderNo: string }>(store, 'allocate/submit')
  // The order is saved but the page does not hear of it, and it still has to report success and go
  // on with that order.
  await loseAnswer(store, 'allocate/draft')
  await tap(store, '保存草稿')
  await said(store, '保存草稿成功')
  await tap(store, '提交')
  await said(store, '提交成功')
  // the draft was found and then submitted
  const { orderNo } = submits[0]!
  // The number is taken from the submit request, which shows that the page had learnt it in spite
  // of the lost answer.
  expect(orderNo).toMatch(/^DB/)
  await open(store, orderNo)
  await finish(store, '发货', orderNo, '全部发货待签收')
  await sign(provider, `${SS}/portal-return`, orderNo)
})

test('the next new order after a draft is not taken for it', async () => {
  const provider = await signIn('provider')
  const orders = sentTo<{ orderNo?: string }>(provider, /allocate\/(draft|submit)/)
  // The first round ends with a saved draft; the second leaves its order unsaved, to be submitted
  // after the loop.
  for (const store of [/文三路店/, /良渚店/]) {
    await provider.goto(`${SP}/portal-stocking/index`)
    await tap(provider, '新建铺货单')
    await choose(provider, '调入门店', store)
    await tap(provider, '添加物料')
    await tick(provider, '请输入商品名称', pads)
    await save(sheet(provider), '确定')
    // Nothing has been recorded in the first round alone, since the draft saved there is the first
    // entry.
    if (!orders.length) {
      const orderNo = await saveDraft(provider)
      // The draft has to survive a reload, so the page keeps track of it, and the next new order
      // must not pick up that trace.
      await provider.reload()
      await see(provider, orderNo)
    }
  }
  await tap(provider, '提交')
  await said(provider, '提交成功')
  // Neither the draft nor the later submit carries a number, so both are new orders. The number of
  // the first in the second place would mean that the draft was overwritten.
  expect(orders.map(({ orderNo }) => orderNo ?? '')).toEqual(['', ''])
})

test('an order that was deleted meanwhile cannot be worked on, nor can somebody else’s', async () => {
  const [provider, other] = [await signIn('provider'), await signIn('provider')]
  await provider.goto(`${SP}/portal-stocking/index`)
  const draft = listed(provider, '待提交').first()
  // The number is read now because the locator is looked up afresh at each use: once this draft is
  // gone, it would stand for the next one in the list.
  const orderNo = (await draft.getByRole('heading').innerText()).trim()
  await other.goto(`${SP}/portal-stocking/detail/index?orderNo=${orderNo}`)
  // The other phone must have loaded the order before it is deleted, or it would not be working on
  // an outdated page.
  await button(other, '提交').waitFor()

  await tap(provider, '删除')
  // With no order ticked, the delete button asks for a choice and removes nothing.
  await said(provider, '请选择要删除的订单')
  await draft.getByRole('checkbox').tap()
  await tap(provider, '删除')
  await answer(provider, '确定删除选中的订单')
  await listed(provider, orderNo).waitFor({ state: 'detached' })

  await tap(other, '提交')
  await see(top(other).getByRole('alert'), /订单不存在或已删除/)
  // After the refusal the page withdraws its buttons, so the deleted order cannot be tried again
  // from there.
  expect(await buttons(other)).toEqual([])

  // This order belongs to others, so the page fails to load it and offers nothing to do.
  await other.goto(`${AP}/inventory-transfer/detail/index?orderNo=DB21011200`)
  await see(top(other).getByRole('alert'), /获取订单详情失败/)
  expect(await buttons(other)).toEqual([])
})

test('a line that a colleague takes out is not shipped, nor is one serial number for two batteries', async () => {
  const [provider, colleague] = [await signIn('provider'), await signIn('provider')]
  await provider.goto(`${SP}/portal-stocking/index`)
  await tap(provider, '新建铺货单')
  await choose(provider, '调入门店', /文三路店/)
  await tap(provider, '添加物料')
  for (const part of [pads, battery]) await tick(provider, '请输入商品名称', part)
  await save(sheet(provider), '确定')
  // The second pick makes two batteries of one, which gives the serial sheet its two boxes.
  await tap(provider, '添加物料')
  await tick(provider, '请输入商品名称', battery)
  await save(sheet(provider), '确定')
  const orderNo = await saveDraft(provider)
  await finish(provider, '提交', orderNo, '待发货')

  // The colleague loads the order while it still has both lines; the provider takes the pads out
  // only afterwards.
  await colleague.goto(`${SP}/portal-stocking/detail/index?orderNo=${orderNo}`)
  await tap(colleague, /^SN明细/)
  for (const i of [0, 1]) await sheet(colleague).getByRole('textbox').nth(i).fill('PH-1')
  await tap(sheet(colleague), '确定')
  // The sheet stays open with what was typed, so correcting the second box is enough.
  await see(colleague, /SN码重复录入：PH-1/)
  await sheet(colleague).getByRole('textbox').nth(1).fill('PH-2')
  await save(sheet(colleague), '确定')

  await open(provider, orderNo)
  await swipeAway(provider, pads)
  await tap(provider, '提交')
  await said(provider, '订单更新成功')
  const shipped = sentTo<{ shipItems: unknown[] }>(colleague, 'shipOrder')
  await tap(colleague, '发货')
  // The first tap ships nothing: it reports the change and loads the order again, now without the
  // pads.
  await answer(colleague, '该记录已更新')
  await listed(colleague, pads).waitFor({ state: 'detached' })
  await tap(colleague, '发货')
  await said(colleague, '发货成功')
  // One number in the list means one shipment was sent, and its value 1 means that it held the
  // battery line alone.
  expect(shipped.map(({ shipItems }) => shipItems.length)).toEqual([1])
})

test('a store asks another for parts from two searches, and gets them', async () => {
  const store = await signIn('store')
  await store.goto(`${SS}/inventory-transfer/index`)
  await tap(store, '新建调拨单')
  await choose(store, '调出门店', /江南大道店/)
  await tap(store, '添加物料')
  await tick(store, '请输入商品名称', '锂电池 60V')
  await save(sheet(store), '确定')
  await tap(listed(store, '锂电池 60V'), '减少')
  // The quantity stands at 1 and stays there, so the tap on the plus that follows makes it 2.
  await said(store, '数量不能小于1')
  await tap(listed(store, '锂电池 60V'), '增加')
  await tap(store, '添加物料')
  await tick(store, '请输入商品名称', '真空胎 14')
  await save(sheet(store), '确定')
  const orderNo = await saveDraft(store)

  await store.goBack()
  // Opening the order again from the list shows what was saved, not what the form still held.
  await open(store, orderNo)
  const quantities = await top(store).getByRole('textbox', { name: '数量' }).all()
  // The battery was raised from 1 to 2. The tyres were not touched, so their 10 is the quantity
  // that the pick itself sets.
  expect(await Promise.all(quantities.map(box => box.inputValue()))).toEqual(['2', '10'])
  expect(await buttons(store)).toEqual(['保存草稿', '删除', '提交'])
  await finish(store, '提交', orderNo, '待发货')

  const sender = await signInFor('manager', /江南大道店/)
  await sender.goto(`${SS}/inventory-transfer/index`)
  await tab(sender, '调出')
  await open(sender, orderNo)
  // Two serials are needed because the quantity of the battery is 2.
  await enterSerials(sender, 'DB-1', 'DB-2')
  await finish(sender, '发货', orderNo, '全部发货待签收')
  await sign(store, `${SS}/inventory-transfer`, orderNo)
})

test('the maker’s staff move parts from one provider to another', async () => {
  const maker = await signIn('maker')
  await maker.goto(`${SP}/inventory-transfer/index`)
  await tap(maker, '新建调拨单')
  await tap(maker, '添加物料')
  await said(maker, '请先选择调入代理商')
  await choose(maker, '调出服务商', /南京捷行/)
  // The same provider may be chosen on both sides; the order is refused at the submit and not at
  // the choice.
  await choose(maker, '调入服务商', /南京捷行/)
  await tap(maker, '添加物料')
  await tick(maker, '请输入物料编码', 'BR2201-A', pads)
  await save(sheet(maker), '确定')
  await tap(maker, '提交')
  await said(maker, '调出方和调入方不能相同')
  // The new choice replaces the receiver and keeps the line already picked, so the draft can be
  // saved at once.
  await choose(maker, '调入服务商', /杭州远途/)
  const drafts = sentTo(maker, 'allocate/draft')
  const orderNo = await saveDraft(maker)
  // The draft carries the codes of the providers, and the receiver is the second one chosen.
  expect(drafts).toMatchObject([{ outMerchantCode: 'F320101', inMerchantCode: 'F330101' }])
  await finish(maker, '提交', orderNo, '待发货')

  const sender = await signIn('partner')
  await sender.goto(`${SP}/inventory-transfer/detail/index?orderNo=${orderNo}`)
  await tap(sender, '发货')
  await said(sender, '发货成功')
  await sign(await signIn('provider'), `${SP}/inventory-transfer`, orderNo)
})

test('an agent’s transfer is withdrawn, submitted again, shipped in two goes and signed', async () => {
  const agent = await signIn('agent')
  await agent.goto(`${AP}/inventory-transfer/index`)
  await tap(agent, '新建派发单')
  await choose(agent, '调出服务商', /上海驰悦/)
  await choose(agent, '调入服务商', /苏州新程/)
  await tap(agent, '添加物料')
  for (const part of [battery, pads]) await tick(agent, '请输入物料编码', part)
  await save(sheet(agent), '确定')
  const orderNo = await saveDraft(agent)
  await finish(agent, '提交', orderNo, '待发货')
  await open(agent, orderNo)
  // A withdrawn order is a draft again, which is why it can be deleted or submitted a second time.
  await finish(agent, '撤回', orderNo, '待提交')
  await open(agent, orderNo)
  await tap(agent, '删除')
  // The deletion is cancelled, and the submit that follows proves that the order is still there.
  await answer(agent, '确认删除', '取消')
  await finish(agent, '提交', orderNo, '待发货')

  const sender = await signInFor('partner', /上海驰悦/)
  const shipments = sentTo<{ shipItems: { shipQty: number }[] }>(sender, 'shipOrder')
  await sender.goto(`${AP}/inventory-transfer/index`)
  await tab(sender, '调出')
  await open(sender, orderNo)
  expect(await buttons(sender)).toEqual(['撤回'])
  // This locator finds the rows of whichever sheet is open, so it serves for the second shipment
  // as well.
  const rows = sheet(sender).getByRole('article')
  await tap(sender, '添加物料')
  await rows.first().waitFor()
  await save(sheet(sender), '确定')
  await tap(sender, '发货')
  // Confirming the picker with no quantity is allowed, but shipping nothing is not.
  await said(sender, '请选择数量')
  await tap(sender, '添加物料')
  await rows.filter({ hasText: pads }).getByRole('textbox').fill('5')
  // The search hides the pads after their 5 was typed; the shipment below shows that hidden rows
  // keep their quantity.
  await sheet(sender).getByPlaceholder('请输入物料编码').fill('BT4812')
  await sender.keyboard.press('Enter')
  await expect.poll(() => rows.count()).toBe(1)
  await tap(rows, '增加')
  await tap(rows, '增加')
  // One battery was ordered, so the first tap gives 1 and the second is refused and leaves it at
  // 1.
  await said(sender, '发货数量不能大于需求数量')
  await save(sheet(sender), '确定')
  // The goods go out but the answer is lost; the page still has to reach the right status without
  // sending them twice.
  await loseAnswer(sender, 'shipOrder')
  await finish(sender, '发货', orderNo, '部分发货')

  await open(sender, orderNo)
  await tap(sender, '添加物料')
  // more than is left is not shipped again
  await rows.filter({ hasText: pads }).getByRole('textbox').fill('20')
  await said(sender, '发货数量不能超过待发货数量')
  await save(sheet(sender), '确定')
  await finish(sender, '发货', orderNo, '全部发货')
  // Two goes make two requests, so the lost answer caused no repeat. The first sends 1 battery and
  // 5 pads; in the second no battery is left, and the 20 typed for the pads is cut to the 15 that
  // remain.
  expect(shipments.map(({ shipItems }) => shipItems.map(({ shipQty }) => shipQty))).toEqual([
    [1, 5],
    [0, 15],
  ])

  await sign(agent, `${AP}/inventory-transfer`, orderNo)
  await top(agent)
    .getByRole('button', { name: /^已签收/ })
    .waitFor()
  expect(await buttons(agent)).toEqual([])
})

test('serial numbers outlast a refused shipment, and a withdrawn order can no longer be shipped', async () => {
  const [receiver, sender] = [await signIn('agentstore'), await signInFor('partner', /观前街店/)]
  await receiver.goto(`${AS}/inventory-transfer/index`)
  await tap(receiver, '新建调拨单')
  await choose(receiver, '调出门店', /观前街店/)
  await tap(receiver, '添加物料')
  await tick(receiver, '请输入物料编码', battery)
  await tick(receiver, '请输入物料编码', '气门嘴')
  await save(sheet(receiver), '确定')
  const orderNo = await saveDraft(receiver)
  await finish(receiver, '提交', orderNo, '待发货')

  await sender.goto(`${AS}/inventory-transfer/detail/index?orderNo=${orderNo}`)
  await enterSerials(sender, 'GQ-1')
  // The wait starts before the tap, as the reload may be over by the time the message has been
  // read.
  const loadedAgain = sender.waitForResponse(/order\/detail/)
  await tap(sender, '发货')
  await said(sender, '库存不足')
  await loadedAgain
  // The page has fetched the order again after the refusal, and the serial typed before is still
  // counted as 1 of 1.
  await button(sender, /已录入 1\/1/).waitFor()

  await open(receiver, orderNo)
  await finish(receiver, '撤回', orderNo, '待提交')
  // The sender's page still shows the order as it was before the withdrawal, so the button is
  // there to tap and the refusal has to come afterwards.
  await tap(sender, '发货')
  await top(sender).getByRole('alert').waitFor()
  expect(await buttons(sender)).toEqual([])
})

test('an adjustment whose submit fails once leaves one order and one movement', async () => {
  // a phone in a time zone where the date differs from UTC
  const timezoneId = new Date().getUTCHours() < 11 ? 'Etc/GMT+12' : 'Etc/GMT-14'
  // The sign in these zone names is reversed: 'Etc/GMT+12' is twelve hours behind UTC. At 09:00
  // UTC it is 21:00 of the day before there, and at 11:00 UTC it is already 01:00 of the next day
  // in 'Etc/GMT-14'.
  const provider = await signIn('provider', await takePhone({ timezoneId }))
  const before = await stockOf(provider, SP, pads)
  await provider.goto(`${SP}/inventory-adjustment/index`)
  await tab(provider, '出库业务')
  await tap(provider, '新建库存调整单')
  await tap(provider, '添加')
  await see(provider, /请选择仓库/)
  async function chooseWarehouse() {
    await tap(provider, /^仓库/)
    await sheet(provider).getByText('W200102').tap()
    await save(sheet(provider), '确定')
  }
  await chooseWarehouse()
  await tap(provider, '添加')
  await tick(provider, '输入名称', pads)
  await tap(sheet(provider), '确定')
  // A ticked part without a quantity is refused by name, and the sheet stays open for the number.
  await said(provider, `请选择数量 ${pads}`)
  await sheet(provider).getByRole('textbox', { name: '数量' }).fill('3')
  // A search without results empties the list, yet the pads with their 3 are still taken over on
  // confirming.
  await sheet(provider).getByPlaceholder('序列号').fill('none')
  await see(sheet(provider), '暂无数据')
  await save(sheet(provider), '确定')
  // Choosing the same warehouse again must not clear the line; the stock at the end shows that it
  // was kept.
  await chooseWarehouse()

  const saves = sentTo<{ id?: string; outBoundDate: string }>(provider, 'createOrUpdate')
  const submits = sentTo(provider, 'stockOutIn/submit')
  const refusal = provider.waitForResponse(/stockOutIn\/submit/)
  await tap(provider, '提交')
  // The order is saved before it is submitted, so this refusal leaves a saved order with a number
  // behind.
  expect(await (await refusal).json()).toMatchObject({ msg: '请选择调整类型' })
  const number = await shownNumber(provider)
  await choose(provider, '出库类型', /盘点/)
  await loseAnswer(provider, 'stockOutIn/submit')
  await tap(provider, '提交')
  await see(provider, /已完成/)

  // The first save makes the order and has no id; the second has one and so changes that same
  // order.
  expect(saves.map(({ id }) => !!id)).toEqual([false, true])
  // The date has to be that of the phone, not of UTC. The 'sv' locale writes it as year-month-day,
  // the form the request uses.
  expect(saves[0]!.outBoundDate).toBe(new Date().toLocaleDateString('sv', { timeZone: timezoneId }))
  // Both submits name the same order: the first was refused and the second lost its answer. A
  // third would mean that the page had blindly sent it again.
  expect(submits).toEqual([{ outInBoundCode: number }, { outInBoundCode: number }])
  await provider.goBack()
  await see(listed(provider, number), '已完成')
  // One movement takes 3 from the stock; a doubled one would take 6.
  expect(await stockOf(provider, SP, pads)).toBe(before - 3)
})

test('goods that a colleague takes out of a saved adjustment stay in the stock', async () => {
  const [store, colleague] = [await signIn('store'), await signIn('store')]
  await store.goto(`${SS}/inventory-adjustment/wholesale-outbound-order/index`)
  await choose(store, '出库类型', /盘点/)
  await tap(store, /^仓库/)
  await sheet(store).getByText('W300102').tap()
  await save(sheet(store), '确定')
  for (const part of [pads, '前大灯总成 LED']) {
    await tap(store, '添加')
    await tick(store, '输入名称', part)
    await tap(sheet(store), '增加')
    await save(sheet(store), '确定')
  }
  // The order is saved first and only the submit is lost, so afterwards there is a number by which
  // a colleague can open it.
  const submitUnheard = async (phone: Page) => {
    await loseCall(phone, 'stockOutIn/submit')
    await tap(phone, '提交')
    await answer(phone, '本次未提交成功')
  }
  await submitUnheard(store)
  // The page for a new order opens a saved one if its number is added to the address.
  await colleague.goto(`${store.url()}?orderNo=${await shownNumber(store)}`)
  await tap(listed(colleague, pads), '删除')
  // This attempt saves the order without the pads, though the submit itself is lost again.
  await submitUnheard(colleague)

  const saves = sentTo<{ details: unknown[] }>(store, 'createOrUpdate')
  await tap(store, '提交')
  await answer(store, '该记录已更新')
  await listed(store, pads).waitFor({ state: 'detached' })
  // The first tap must save nothing, as the store's outdated lines would put the pads back.
  expect(saves).toEqual([])
  await tap(store, '提交')
  await see(store, /已完成/)
  // After the reload one save is sent, and it holds one line, the headlight.
  expect(saves.map(({ details }) => details.length)).toEqual([1])
})

test('an adjustment that was saved without an answer is found, and not made again', async () => {
  const agent = await signIn('agent')
  await agent.goto(`${AP}/inventory-adjustment/wholesale-outbound-order/index`)
  await choose(agent, '出库类型', /销售/)
  await tap(agent, /^仓库/)
  await sheet(agent).getByText('W210104').tap()
  await save(sheet(agent), '确定')
  // the second tap comes before the picker covers the button
  await button(agent, '添加').evaluate((add: HTMLElement) => [add.click(), add.click()])
  await tick(agent, '输入名称', pads)
  // Two clicks in one go must open a single picker.
  expect(await agent.getByPlaceholder('输入名称').count()).toBe(1)
  await tap(sheet(agent), '增加')
  await save(sheet(agent), '确定')

  const saves = sentTo<{ id?: string }>(agent, 'createOrUpdate')
  // The save reaches the server, but the page does not learn the id that the order got.
  await loseAnswer(agent, 'createOrUpdate')
  await tap(agent, '提交')
  await said(agent, '提交成功')
  // The second save carries an id, so the page found the order by itself and changed it in place
  // of making another.
  expect(saves.map(({ id }) => !!id)).toEqual([false, true])
})

test('the stock log’s own span is still there when its sheet is opened again', async () => {
  const store = await signIn('store')
  await store.goto(`${SS}/inventory-management/inventory-log/index`)
  await tap(store, /^\d{4}\.\d\d/)
  await tab(store, '自定义')
  await tap(sheet(store), /3个月|三个月/)
  await save(sheet(store), '确定')
  await tap(store, /^\d{4}\.\d\d/)
  // The reopened sheet starts on another tab; asking for an unselected one makes sure of that
  // before the tap.
  await store.getByRole('tab', { name: '自定义', selected: false }).tap()
  // The shortcut is still pressed, so the span was kept and not just the dates it led to.
  await sheet(store)
    .getByRole('button', { name: /3个月|三个月/, pressed: true })
    .waitFor()
})
