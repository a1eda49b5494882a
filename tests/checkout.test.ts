import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { holdCall, refuse } from './network'
import { answer, listed, said, see, sheet, signIn, tap, top } from './phone'

const provider = '/pages/service-provider-inventory'
const store = '/pages/service-portal-inventory'
/** The amount after a label, such as "¥1,234.00". */
const amount = async (phone: Page, label: string) =>
  (await top(phone).getByText(label).last().innerText()).match(/¥[\d,.]+/)?.[0]

async function checkOut(phone: Page, ...names: string[]) {
  for (const name of names) await listed(phone, name).getByRole('checkbox').tap()
  await tap(phone, '结算')
  await answer(phone, '是否去结算')
  await phone.waitForURL('**/checkout/index')
  await listed(phone, names[0]!).waitFor()
  await top(phone).getByRole('button', { name: '收货地址' }).filter({ hasText: '省' }).waitFor()
}

test('a merchant orders parts with a discount, and the cart lets them go', async () => {
  const phone = await signIn('agent')
  const first = () => top(phone).getByRole('article').first().innerText()
  await phone.goto(`${provider}/spare-parts/shop-cart/index`)
  await refuse(phone, 'activityDiscountList', '优惠服务繁忙')
  await checkOut(phone, '前碟刹刹车片', '前大灯总成')
  await tap(phone, '提交订单')
  await answer(phone, '优惠服务繁忙', '取消')
  await phone.unrouteAll()
  await tap(phone, /加载失败/)
  // 20 × 12.50 minus 5 %, and 5 × 128.00; the list prices are 15.63 and 160.00
  await expect.poll(() => amount(phone, '折后合计')).toBe('¥877.50')
  expect(await amount(phone, '共减')).toBe('¥235.10')

  await tap(phone, '提交订单')
  await said(phone, '订单提交成功')
  const number = await top(phone)
    .getByText(/^SO\d+$/)
    .innerText()
  await phone.waitForURL('**/my-orders/list/index')
  await expect.poll(first).toContain(number)

  await phone.goBack()
  await expect.poll(first).toContain('后鼓刹总成')

  // nobody leaves an order that is being sent
  await checkOut(phone, '后鼓刹总成')
  const release = await holdCall(phone, '/order/submit')
  const sent = phone.waitForRequest(/order\/submit/)
  await tap(phone, '提交订单')
  await sent
  await phone.goBack()
  release()
  await said(phone, '订单提交成功')
  await phone.waitForURL('**/my-orders/list/index')
  await phone.goBack()
  await expect.poll(first).toContain('后视镜')
})

test('a store pays for derivatives', async () => {
  const phone = await signIn('newcomer')
  await phone.goto(`${store}/derivatives-ordering/shop-cart/index`)
  await checkOut(phone, '智能 U 型锁')
  // the phone may close the app while the user is in another one
  const memo = top(phone).getByPlaceholder('点击添加订单备注')
  await memo.fill('请周五前发货')
  await phone.reload()
  await expect.poll(() => memo.inputValue()).toBe('请周五前发货')
  await tap(phone, '提交订单')
  await phone.waitForURL('**/payment/index?orderNo=SO*')
  await see(phone, '¥139.32')
  await see(phone, /^00:29:\d\d$/)

  const [cashier] = await Promise.all([phone.context().waitForEvent('page'), tap(phone, '确认付款')])
  await cashier.getByRole('button', { name: '付款' }).tap()
  await said(phone, '支付成功')
  await phone.waitForURL('**/checkout/index')
  await see(phone, '已支付')
})

test('a refused order says why, and can be put right', async () => {
  const phone = await signIn('direct')
  await phone.goto(`${provider}/spare-parts/shop-cart/index`)
  const quantity = listed(phone, '快速充电器').getByRole('textbox')
  await quantity.fill('9000')
  await checkOut(phone, '快速充电器')
  await tap(phone, '提交订单')
  await answer(phone, /^账户余额不足：余额 ¥[\d,.]+，本单 ¥[\d,.]+$/)

  await phone.goBack()
  await quantity.fill('2')
  await tap(phone, '结算')
  const release = await holdCall(phone, /address/i)
  await answer(phone, '是否去结算')
  // the default address comes after the user has begun to type
  const consignee = top(phone).getByLabel('收货人')
  await consignee.fill('王小明')
  release()
  await see(phone, /省.*市/)
  expect(await consignee.inputValue()).toBe('王小明')
  await tap(phone, '提交订单')
  await said(phone, '订单提交成功')
})

test('an order whose answer is lost is neither lost nor placed twice', async () => {
  const phone = await signIn('direct')
  await phone.goto(`${provider}/derivatives-ordering/shop-cart/index`)
  await checkOut(phone, '防水鞋套')
  let sent = 0
  await phone.route('**/order/submit', async route => {
    sent++
    await route.fetch()
    await phone.context().setOffline(true)
    await route.abort()
  })
  await tap(phone, '提交订单')
  await answer(phone, '系统会先核对')

  // the user may think that the app hangs, and restart it
  await phone.context().setOffline(false)
  await phone.reload()
  await tap(phone, '提交订单')
  await tap(sheet(phone), '是同一笔')
  await said(phone, '订单提交成功')
  await phone.waitForURL('**/payment/index?orderNo=SO*')
  expect(sent).toBe(1)
})
