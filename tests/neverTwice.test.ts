// A lost or slow reply, followed by another step of the user: going back, reloading, choosing something else.
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { answer, listed, said, see, sheet, signIn, tap, top } from './phone'
import { openNode, openTaskList } from './steps/workThroughTaskList'
import { holdCall, loseAnswer, loseCall, loseNetwork, sentTo } from './network'
import { fill, row } from './forms'
import { openTask } from './steps/approve'

const provider = '/pages/service-provider-inventory'
async function checkOut(phone: Page, name: string) {
  await listed(phone, name).getByRole('checkbox').tap()
  await tap(phone, '结算')
  await answer(phone, '是否去结算')
  await top(phone)
    .getByRole('button', { name: /收货地址.*省/ })
    .waitFor()
}

test('a partial shipment goes out once, whatever follows its lost or slow answer', async () => {
  const [store, phone] = [await signIn('store'), await signIn('provider')]
  await store.goto('/pages/service-portal-inventory/spare-parts/shop-cart/index')
  await listed(store, '前碟刹刹车片').getByRole('textbox').fill('8')
  await checkOut(store, '前碟刹刹车片')
  await tap(store, '提交订单')
  const orderNo = await top(store)
    .getByText(/^SO\d+$/)
    .innerText()

  const sent = sentTo(phone, '/order/shipOrder')
  const card = listed(phone, orderNo)
  async function ship(quantity: string) {
    await card.getByRole('textbox').fill(quantity)
    await card.getByText('全选').tap()
    await tap(card, '发货')
    await tap(phone, '提交')
  }
  const leftIs = (quantity: string) =>
    expect.poll(() => card.getByRole('textbox').inputValue()).toBe(quantity)
  const succeeds = async () => {
    await said(phone, '发货成功')
    // the app's own way there would cancel the next one
    await phone.waitForURL('**/wholesale-outbound/index')
  }
  const choose = () => phone.goto(`${provider}/wholesale-outbound/outbound-detail/index`)

  await choose()
  await card.getByRole('textbox').fill('1')
  await tap(phone, '返回')
  await answer(phone, '放弃刚才填写的内容', '继续填写')
  await loseAnswer(phone, '/order/shipOrder')
  await ship('2')
  await succeeds()
  expect(sent).toHaveLength(1)

  // after a restart without a network, the next shipment is sent, and the question names the first
  await choose()
  await loseNetwork(phone, '/order/shipOrder')
  await ship('2')
  await answer(phone, '系统会先核对')
  await phone.context().setOffline(false)
  await choose()
  await leftIs('4')
  await ship('1')
  await see(sheet(phone), /2$|× 2/)
  await tap(sheet(phone), '不是，继续提交')
  await succeeds()
  expect(sent).toHaveLength(3)

  // the order is the store's, and the backend may refuse to show it
  await phone.route('**/order/detail*', route =>
    route.fulfill({ json: { code: 500, success: false, msg: '无权查看' } }),
  )
  await choose()
  await ship('1')
  await succeeds()
}, 120_000)

test('a draft keeps its address', async () => {
  const phone = await signIn('agent')
  const sent = sentTo(phone, '/order/submit')
  await phone.goto(`${provider}/spare-parts/shop-cart/index`)
  await checkOut(phone, '后鼓刹总成')
  const address = top(phone).getByRole('button', { name: '收货地址' })
  const usual = await address.innerText()
  await address.tap()
  await sheet(phone).getByRole('radio', { checked: false }).first().tap()
  await tap(sheet(phone), /确[定认]/)
  await expect.poll(() => address.innerText()).not.toBe(usual)
  const chosen = await address.innerText()
  await tap(phone, '保存草稿')
  await see(phone, /^SO\d+$/)
  await phone.reload()
  await tap(phone, '提交订单')
  await said(phone, '订单提交成功')
  expect(chosen).toContain(sent[0]!.detailAddr)
}, 120_000)

test('what a colleague has ordered from the cart is not ordered again', async () => {
  const [phone, colleague] = [await signIn('provider'), await signIn('provider')]
  const name = '前碟刹刹车片'
  for (const one of [phone, colleague]) {
    await one.goto(`${provider}/spare-parts/shop-cart/index`)
    await listed(one, name).waitFor()
  }
  await checkOut(colleague, name)
  await tap(colleague, '提交订单')
  await said(colleague, '订单提交成功')

  await listed(phone, name).getByRole('checkbox').tap()
  await tap(phone, '结算')
  await said(phone, '请选择要结算的商品')
  expect(await listed(phone, name).count()).toBe(0)
})

test('a part whose answer was lost is not added again without a question', async () => {
  const phone = await signIn('direct')
  const sent = sentTo(phone, /cart\/.*add/i)
  await phone.goto('/pages/service-portal-inventory/spare-parts/item-list/index')
  await loseAnswer(phone, /cart\/.*add/i)
  const add = listed(phone, '前碟刹刹车片').getByRole('button', { name: '加购' })
  await add.tap()
  await answer(phone, '可能已加入购物车')
  await add.tap()
  await answer(phone, /前碟刹刹车片.*可能已成功/, '取消')
  expect(sent).toHaveLength(1)
})

test('the cart asks its question although the answer to the page before comes at the same moment', async () => {
  const phone = await signIn('provider')
  await phone.goto(`${provider}/spare-parts/item-list/index`)
  const calls = [sentTo(phone, '/cart/merchant/addItem'), sentTo(phone, '/availableBalance')]
  const release = [
    await holdCall(phone, '/cart/merchant/addItem'),
    await holdCall(phone, '/availableBalance'),
  ]
  await tap(listed(phone, '前碟刹刹车片'), '加购')
  await expect.poll(() => calls[0]!.length).toBe(1)
  await tap(phone, /购物车/)
  await tap(phone, '更新余额')
  await expect.poll(() => calls[1]!.length).toBe(1)
  const busy = phone.evaluate(() => {
    for (const end = Date.now() + 1000; Date.now() < end;);
  })
  release.forEach(end => end())
  await busy
  await answer(phone, '可用余额', '取消')
})

test('a box whose signature got no answer is read again, and no longer offered', async () => {
  const phone = await signIn('provider')
  await phone.goto(`${provider}/zentrik-dispatch-orders/index`)
  const deliveryNo = await listed(phone, '运输中')
    .first()
    .getByText(/^DN\d+$/)
    .innerText()
  await phone.goto(`${provider}/my-orders/list/signDetail?boxNo=XT${deliveryNo.slice(2)}1`)
  await loseAnswer(phone, '/order/signBox')
  await tap(phone, '签收')
  await said(phone, '签收成功')
})

test('a record that is refused within a reply of code 200 cannot be approved', async () => {
  const phone = await signIn('maker')
  const sent = sentTo(phone, 'doActionV2')
  await phone.route('**/guide-priceapproval/detail*', route =>
    route.fulfill({ json: { code: 200, success: false, msg: '无权查看' } }),
  )
  await openTask(phone, 'ZD2025800102')
  await see(phone, '无权查看')
  await tap(phone, '同意')
  await said(phone, '数据加载失败')
  expect(sent).toEqual([])
})

test('a link with a code asks before it replaces the user, and takes what the tab kept of them', async () => {
  const phone = await signIn('store')
  await phone.evaluate(() => sessionStorage.setItem('handover report /pages/mine/pbi/detail', '{}'))
  const exchanges = sentTo(phone, /token|wechat/i)
  const link = '/pages/login/auth-redirect?code=provider&state=1'
  await phone.goto(link)
  await answer(phone, '改用此链接的账号', '取消')
  await phone.waitForURL('**/pages/index')
  expect(exchanges).toEqual([])

  await phone.goto(link)
  await answer(phone, '改用此链接的账号')
  await phone.waitForURL('**/pages/index')
  expect(await phone.evaluate(() => sessionStorage.length)).toBe(0)
})

test('a deposit whose answer was lost is taken once', async () => {
  const phone = await signIn('agent')
  const submission = 'tasklistinstance/submit'
  const sent = sentTo(phone, submission)
  await openTaskList(phone, 'shop-setup-task', '新程工业园区店')
  await openNode(phone, '装修押金缴纳')
  const amount = top(phone).getByLabel('扣款金额')
  await amount.fill('8000')
  await loseAnswer(phone, submission)
  phone.once('requestfailed', () => void loseCall(phone, 'query-node-detail'))
  await tap(phone, '提交')
  await see(phone, '任务详情')
  expect(sent).toHaveLength(1)
})

test('a report that was saved without an answer takes the corrections made since', async () => {
  const phone = await signIn('store')
  const list = '/pages/daily-management/pre-sales-problem-reporting/index'
  await phone.goto(list)
  await tap(phone, '新增售前问题')
  await fill(phone, 'VIN', 'LZTL72AB5RA400001')
  await fill(phone, '问题描述', '漆面划伤一处')
  await loseNetwork(phone, 'problem/submit')
  await tap(phone, '保存草稿')
  await answer(phone, '系统会先核对')
  await phone.context().setOffline(false)
  await fill(phone, '问题描述', '漆面划伤两处')
  await tap(phone, '保存草稿')
  await tap(sheet(phone), '是同一笔')
  await said(phone, '草稿已保存')
  await top(phone).getByText('反馈日期').first().click()
  await expect.poll(() => row(phone, '问题描述').locator('textarea').inputValue()).toBe('漆面划伤两处')
})
