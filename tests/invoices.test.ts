import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { inspect } from './inspect'
import { loseAnswer, loseCall, overtake, sentTo } from './network'
import { answer, said, see, signIn, signInFor, takePhone, tap, top } from './phone'

const folder = '/pages/agent-provider-inventory/invoice-management'
const tickOf = (phone: Page, name: string) => top(phone).getByRole('checkbox', { name })
const [many, twoDeliveries, otherCustomer, credit] = ['90011000', '90011001', '90011002', '90011003']

async function goOn(phone: Page, page: string) {
  await tap(phone, '申请开票')
  await phone.waitForURL(new RegExp(`/${page}\\?`))
}

async function confirmationFor(phone: Page, ...numbers: string[]) {
  for (const number of numbers) await tickOf(phone, number).tap()
  await goOn(phone, 'order-list')
  await goOn(phone, 'confirm-invoice')
  await see(phone, '普通发票')
}

test('two invoices are applied for once, although a colleague had them ticked as well', async () => {
  const phone = await takePhone()
  const faults = await inspect(phone)
  await signIn('agent', phone)
  const manager = await signInFor('manager', '苏州新程电动车有限公司')
  await manager.goto(`${folder}/pending-invoice/pending-list?type=1`)
  await confirmationFor(manager, many, twoDeliveries, '90011004')

  await phone.goto(`${folder}/pending-invoice/index?type=1`)
  await see(phone, /¥\d/)
  const tile = top(phone).getByRole('button', { name: '开票进度查询' })
  const applications = async () => parseInt(await tile.innerText()) || 0
  const before = await applications()
  await goOn(phone, 'pending-list')
  await confirmationFor(phone, many, twoDeliveries)
  expect(await faults()).toEqual([])

  const sent = sentTo(phone, '/zentrik-aftersale/orderInvoiceApply/submitInvoiceApply')
  await top(phone).getByPlaceholder('请输入备注').fill('请于月底前开出')
  await loseCall(phone, '/submitInvoiceApply')
  await tap(phone, '确认开票')
  await answer(phone, '本次未提交成功')
  await loseAnswer(phone, '/submitInvoiceApply')
  await tap(phone, '确认开票')
  await phone.waitForURL('**/progress-invoice/index')
  expect(sent).toHaveLength(2)
  expect(sent[1]).toMatchObject({
    billingType: 1,
    remark: '请于月底前开出',
    sapInvoiceNoList: [many, twoDeliveries, twoDeliveries],
  })

  await top(phone).getByRole('tab', { name: '备件', selected: false }).tap()
  await expect.poll(() => top(phone).getByText('已提交').count()).toBe(2)
  await top(phone).getByText('已提交').first().tap()
  await see(phone, '请于月底前开出')
  expect(await faults()).toEqual([])
  await tap(phone, '查看详情')
  const rows = top(phone).getByRole('article').first().getByRole('row')
  await expect.poll(() => rows.count()).toBe(1 + 5)
  await top(phone).getByText('共7件物料，全部 展开').tap()
  await expect.poll(() => rows.count()).toBe(1 + 7)
  expect(await faults()).toEqual([])

  for (const below of ['invoice-detail', 'progress-invoice/index', 'pending-list']) {
    await phone.goBack()
    await top(phone)
      .and(phone.locator(`[data-page$="${below}"]`))
      .waitFor()
  }
  await tickOf(phone, many).waitFor({ state: 'detached' })
  await see(phone, '已选 0 个订单')
  await phone.goBack()
  await expect.poll(applications).toBe(before + 1)

  await tap(manager, '确认开票')
  await answer(manager, '已被申请开票')
  await manager.goBack()
  await see(manager, /交货单号/)
  await manager.goBack()
  await see(manager, '已选 1 个订单')
  expect(await tickOf(manager, many).count()).toBe(0)
})

test("a colleague's application for the same invoice does not count as one's own", async () => {
  const phone = await signIn('agent')
  await phone.goto(`${folder}/pending-invoice/pending-list?type=2`)
  await confirmationFor(phone, '90021001')
  await top(phone).getByPlaceholder('请输入备注').fill('请于月底前开出')
  await overtake(phone, '/submitInvoiceApply', { remark: '下月再开' })
  await tap(phone, '确认开票')
  await answer(phone, '已被申请开票')
})

test('what cannot be applied for together is said, and the tick for all follows the rows', async () => {
  const phone = await signIn('agent')
  await phone.goto(`${folder}/pending-invoice/pending-list?type=1`)
  for (const [number, complaint] of [
    [credit, '开票金额不能小于0'],
    [otherCustomer, '请选择同一客户主体订单'],
  ] as const) {
    await tickOf(phone, number).tap()
    await tap(phone, '申请开票')
    await said(phone, complaint)
  }
  await tickOf(phone, '全选').tap()
  expect(await tickOf(phone, '全选').isChecked()).toBe(true)
  await tickOf(phone, credit).tap()
  expect(await tickOf(phone, '全选').isChecked()).toBe(false)
})

test('an address without a business line asks nothing and closes', async () => {
  const phone = await signIn('agent')
  const asked = sentTo(phone, /sapInvoice\//)
  await phone.goto(`${folder}/pending-invoice/order-list?type=3&sapInvoiceNo=${many}`)
  await said(phone, '缺少必要参数')
  await phone.waitForURL('**/pages/index')
  expect(asked).toEqual([])
})
