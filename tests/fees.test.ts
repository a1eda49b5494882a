import type { Page } from 'playwright-core'
import { beforeAll, expect, test } from 'vitest'
import { inspect } from './inspect'
import { loseAnswer, loseCall, sentTo } from './network'
import { button, signIn, takePhone, top } from './phone'
import { agree, openTask } from './steps/approve'

const area = '/pages/after-sales-settlement-management'
let provider: Page, maker: Page, store: Page
let faults: Awaited<ReturnType<typeof inspect>>

beforeAll(async () => {
  provider = await takePhone()
  faults = await inspect(provider)
  await signIn('provider', provider)
  maker = await signIn('maker')
  store = await signIn('store')
})

const rows = (phone: Page) => top(phone).locator('tbody[data-index]')
const rowOf = (phone: Page, text: string) => rows(phone).filter({ hasText: text })
const table = (phone: Page, name: string) => top(phone).getByRole('region', { name, exact: true })
const openTab = (phone: Page, name: string) => top(phone).getByRole('tab', { name }).click()
const tick = (row: ReturnType<typeof rows>) => row.getByRole('checkbox').click()
const numberIn = async (row: ReturnType<typeof rows>, prefix: string) =>
  new RegExp(`${prefix}\\d+`).exec(await row.innerText())![0]
const answer = (phone: Page, name: string) =>
  phone
    .getByRole('dialog')
    .filter({ visible: true })
    .last()
    .getByRole('button', { name, exact: true })
    .click()

async function openList(status: string) {
  await provider.goto(`${area}/fee-settlement/settlement-list/index?status=${status}`)
  await rows(provider).first().waitFor()
}

/** Creates an application for the newest pending settlement. */
async function newApplication() {
  await openList('pending')
  await tick(rows(provider).first())
  await button(provider, '费用申请').click()
  await provider.waitForURL('**/expense-application/index?*')
  await top(provider).getByText('现金转账').click()
  return new URL(provider.url()).searchParams.get('expenseNumber')!
}

test('the first visit asks for a billing header, and a count leads to its settlements and their tables', async () => {
  await provider.goto(`${area}/fee-settlement/index`)
  const sheet = provider.getByRole('dialog', { name: '开票抬头' })
  await sheet.getByText('10200101').click()
  await sheet.getByRole('button', { name: '确定' }).click()
  await top(provider).getByRole('button', { name: '1 待结算记录' }).click()

  const asked = sentTo<{ current: number }>(provider, '/store-expense-settlement-detail/page')
  await loseCall(provider, '/store-settlement-cost-detail/page')
  await rows(provider).first().locator('.link').last().click()
  const costs = table(provider, '门店结算单明细-备件更换')
  await costs.getByText('获取门店结算单明细-备件更换失败').waitFor()
  await costs.getByRole('button', { name: '重试' }).click()
  await costs.getByText('更换电机').first().waitFor()

  const orders = table(provider, '门店结算明细-工单维度')
  await orders.scrollIntoViewIfNeeded()
  await expect
    .poll(async () => {
      await orders.locator('.data-table').evaluate(frame => frame.scrollTo(0, frame.scrollHeight))
      return asked.map(({ current }) => current)
    })
    .toContain(2)
})

test('a remark reaches the detail unchanged, also after a reload; a broken address shows no amounts', async () => {
  const remark = '考核系数 105% & "旺季补贴"另计，编号 A%20B'
  await openList('pending')
  await rowOf(provider, remark).locator('.link').first().click()
  await provider.waitForURL('**/expense-apply/index?*')
  await provider.reload()
  await top(provider).getByText(remark).waitFor()

  await provider.goto(provider.url().slice(0, -9))
  await top(provider).getByText('数据加载失败').waitFor()
  expect(await top(provider).innerText()).not.toContain('0.00')
})

test('from pending settlements to an approved application, which provider and store find settled', async () => {
  await openList('pending')
  await faults()
  await button(provider, '费用申请').click()
  await provider.getByText('请先选择订单').waitFor()
  const settlement = await numberIn(rows(provider).first(), 'FJ')
  await tick(rows(provider).nth(0))
  await tick(rows(provider).nth(1))
  await top(provider).getByText('已选2个订单').waitFor()
  await button(provider, '费用申请').dblclick()
  await top(provider).getByText('已选2个结算单').waitFor()
  const number = new URL(provider.url()).searchParams.get('expenseNumber')!

  await button(provider, '提交审批').click()
  await provider.getByText('请选择结算方式').first().waitFor()
  await top(provider).getByText('转备件款').click()
  await top(provider).getByPlaceholder('请输入报销说明').fill('十一月服务费')

  const opened = provider.context().waitForEvent('page')
  await button(provider, '上传/查看发票').click()
  const outside = await opened
  await outside.getByRole('button', { name: '上传发票' }).click()
  await outside.getByText('.pdf').waitFor()
  await outside.close()
  await table(provider, '发票明细').scrollIntoViewIfNeeded()
  await table(provider, '发票明细').getByText('校验通过').waitFor()

  const updates = sentTo(provider, '/after-sale-expense/update')
  await button(provider, '保存').click()
  await provider.getByText('保存成功').waitFor()
  expect(updates).toEqual([
    {
      id: expect.any(String),
      expenseNumber: number,
      settlementMethod: '2',
      reimbursementDescription: '十一月服务费',
      approvalStatus: '10',
    },
  ])
  await button(provider, '提交审批').click()
  await top(provider).getByText('已选0个订单').waitFor()
  await openTab(provider, '结算中记录')
  await rowOf(provider, settlement).waitFor()
  expect(await faults()).toEqual([])

  const actions = sentTo(maker, '/doActionV2')
  await openTask(maker, number)
  await top(maker).getByText('十一月服务费').waitFor()
  await table(maker, '发票明细').getByText('校验通过').waitFor()
  await agree(maker)
  expect(actions).toMatchObject([
    { data: { expenseNumber: number, settlementMethod: '2', companyName: '岚拓华东销售有限公司' } },
  ])

  await openTab(provider, '已结算记录')
  await rowOf(provider, settlement).waitFor()
  await provider.goto(`${area}/fee-settlement/expense-application/index?expenseNumber=${number}`)
  await top(provider).getByText('审批通过').waitFor()
  expect(await button(provider, '保存').count()).toBe(0)

  await store.goto(`${area}/store-settlement/index`)
  await top(store).getByRole('button', { name: '已结算记录' }).click()
  expect(await rowOf(store, settlement).innerText()).toContain('付款成功')
  await rowOf(store, settlement).locator('.link').click()
  await table(store, '门店结算列表-作业工单').getByText('结算完成').first().waitFor()
})

test('a returned application is submitted again in a batch, of which one is refused and stays ticked', async () => {
  const number = await newApplication()
  await button(provider, '提交审批').click()
  await provider.getByText('提交成功').waitFor()

  await openTask(maker, number)
  await table(maker, '服务商结算清单').getByText(number).waitFor()
  await button(maker, '退回').click()
  await maker.getByRole('dialog').locator('textarea').fill('请补充发票')
  await answer(maker, '确定')
  await maker.getByText('任务处理成功').waitFor()

  await openTab(provider, '已生成费用支出单')
  await rowOf(provider, number).getByRole('button', { name: number }).click()
  await top(provider).getByText('审批驳回').waitFor()
  await provider.goBack()
  await rowOf(provider, number).waitFor()
  const submitted = sentTo(provider, '/submit-approval')
  // six rows from four applications; one of these has an invalid invoice
  await top(provider).getByRole('checkbox', { name: '全选' }).click()
  await button(provider, '提交审批').click()
  await provider.getByText('成功3个，失败1个：发票校验未通过').waitFor()
  expect(submitted).toHaveLength(4)
  await expect.poll(() => rows(provider).count()).toBe(1)
  expect(await rows(provider).getByRole('checkbox').isChecked()).toBe(true)
})

test('the network is lost in a submit, a colleague submits too, and there is one approval', async () => {
  const number = await newApplication()
  const colleague = await signIn('provider')
  await colleague.goto(`${area}/fee-settlement/expense-application/index?expenseNumber=${number}`)
  await top(colleague).getByText('现金转账').click()
  const description = top(provider).getByPlaceholder('请输入报销说明')
  await description.fill('网络不好')
  const submitted = sentTo(provider, '/submit-approval')
  await loseAnswer(provider, '/submit-approval')
  await button(provider, '提交审批').click()
  await provider.getByText('没有收到回复').waitFor()
  await answer(provider, '确定')
  expect(await description.inputValue()).toBe('网络不好')

  await button(provider, '提交审批').click()
  await provider.getByText('提交成功').waitFor()
  expect(submitted).toMatchObject([{ expenseNumber: number, reimbursementDescription: '网络不好' }])

  const sent = sentTo(colleague, /submit-approval|expense\/update/)
  await button(colleague, '提交审批').click()
  await colleague.getByText('已有新的进展').waitFor()
  await answer(colleague, '确定')
  await button(colleague, '提交审批').waitFor({ state: 'hidden' })
  expect(sent).toEqual([])
})

test('after a generate without an answer, the settlement is found among the generated ones', async () => {
  await openList('pending')
  const settlement = await numberIn(rows(provider).first(), 'FJ')
  await tick(rows(provider).first())
  await loseAnswer(provider, '/generate-from-provider-settlement')
  await button(provider, '费用申请').click()
  await provider.getByText('没有收到回复').waitFor()
  await answer(provider, '确定')
  await rows(provider).first().waitFor()
  expect(await rowOf(provider, settlement).count()).toBe(0)
  await openTab(provider, '已生成费用支出单')
  await rowOf(provider, settlement).waitFor()
})

test('an application of a batch whose answer is lost counts as gone through', async () => {
  await openList('created')
  const number = await numberIn(rows(provider).first(), 'FY')
  await tick(rows(provider).first())
  const submitted = sentTo(provider, '/submit-approval')
  await loseAnswer(provider, '/submit-approval')
  await button(provider, '提交审批').click()
  await provider.getByText('提交审批成功').waitFor()
  await rowOf(provider, number).first().waitFor({ state: 'detached' })
  expect(submitted).toHaveLength(1)
})

test('a settlement that a colleague has used meanwhile is not used again, and leaves the list', async () => {
  await openList('pending')
  const settlement = await numberIn(rows(provider).first(), 'FJ')
  await tick(rows(provider).first())
  const colleague = await provider.context().newPage()
  await colleague.goto(provider.url())
  await rowOf(colleague, settlement).getByRole('checkbox').click()
  await button(colleague, '费用申请').click()
  await colleague.waitForURL('**/expense-application/**')

  const generated = sentTo(provider, '/generate-from-provider-settlement')
  await button(provider, '费用申请').click()
  await provider.getByText('这条记录已有新的进展').waitFor()
  await answer(provider, '确定')
  expect(generated).toEqual([])
  await rowOf(provider, settlement).waitFor({ state: 'detached' })
  expect(provider.url()).toContain('settlement-list')
})

test('an application without a settlement method cannot be approved', async () => {
  const actions = sentTo(maker, '/doActionV2')
  await openList('processing')
  const number = await numberIn(rows(provider).last(), 'FY')
  await openTask(maker, number)
  await table(maker, '服务商结算清单').getByText(number).waitFor()
  await table(maker, '发票明细').getByText('暂无数据').waitFor()
  await button(maker, '同意').click()
  await maker.getByText('请选择结算方式').waitFor()
  expect(actions).toEqual([])
})

test('the maker approves a bill, and the store finds it in its month', async () => {
  // there are also fines from bad reviews and task orders, whose number in this month depends on the day
  const figures = store.waitForResponse(/reward-punishment-bill\/statistics/)
  await store.goto(`${area}/settlement-management/index`)
  const { fineCount, fineAmount } = (await (await figures).json()).data

  const actions = sentTo<{ data: { billId: string } }>(maker, '/doActionV2')
  await openTask(maker, 'JS', '远途西湖文三路店，上门超时')
  await top(maker).getByText('超时 2 小时以上').waitFor()
  await agree(maker)
  const { data } = actions[0]!
  expect(data).toMatchObject({ amount: -100, approvalStatus: '20', storeSettlementDate: '' })
  expect(Object.keys(data)).toHaveLength(14)

  await store.goto(`${area}/settlement-management/index`)
  await button(store, '下个月').click()
  await store.getByText('不能选择未来月份').waitFor()
  await top(store)
    .getByRole('button', { name: `${fineCount + 1} 罚款记录` })
    .waitFor()

  await loseCall(store, '/reward-punishment-bill/statistics')
  await button(store, '上个月').click()
  await top(store).getByText('获取统计数据失败').waitFor()
  expect(await top(store).innerText()).not.toContain('¥')

  await button(store, '下个月').click()
  await top(store)
    .getByText(`¥${(Math.abs(fineAmount) + 100).toFixed(2)}`)
    .waitFor()
  await top(store).getByRole('button', { name: '罚款记录' }).click()
  await rowOf(store, data.billId).locator('.link').click()
  await store.waitForURL('**/settlement-management/detail/index?*')
  await top(store).getByText('审批通过').waitFor()
})
