import type { Page } from 'playwright-core'
import { beforeAll, expect, test } from 'vitest'
import { tab } from './forms'
import { inspect } from './inspect'
import { holdCall, loseAnswer, loseCall, sentTo } from './network'
import { answer, button, listed, said, see, sheet, signIn, takePhone, tap, top } from './phone'
import { agree, openTask, sendBack } from './steps/approve'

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

const rows = (phone: Page) => top(phone).locator('[data-index]')
const table = (phone: Page, name: string) => top(phone).getByRole('region', { name, exact: true })
const tick = (row: ReturnType<typeof rows>) => row.getByRole('checkbox').click()
const numberIn = async (row: ReturnType<typeof rows>, prefix: string) =>
  new RegExp(`${prefix}\\d+`).exec(await row.innerText())![0]

async function openList(status: string) {
  await provider.goto(`${area}/fee-settlement/settlement-list/index?status=${status}`)
  await rows(provider).first().waitFor()
}

/** Creates an application for the newest pending settlement. */
async function newApplication() {
  await openList('pending')
  await tick(rows(provider).first())
  await tap(provider, '费用申请')
  await provider.waitForURL('**/expense-application/index?*')
  await top(provider).getByText('现金转账').click()
  return new URL(provider.url()).searchParams.get('expenseNumber')!
}

test('the first visit asks for a billing header, and a count leads to its settlements and their tables', async () => {
  await provider.goto(`${area}/fee-settlement/index`)
  const header = sheet(provider, '开票抬头')
  await header.getByText('10200101').click()
  await tap(header, '确定')
  await tap(provider, '1 待结算记录')

  const asked = sentTo<{ current: number }>(provider, '/store-expense-settlement-detail/page')
  await loseCall(provider, '/store-settlement-cost-detail/page')
  await listed(provider, 'FJ').first().click()
  const costs = table(provider, '门店结算单明细-备件更换')
  await see(costs, /获取门店结算单明细-备件更换失败/)
  await tap(costs, '重试')
  await see(costs, '更换电机')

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
  await listed(provider, remark).click()
  await provider.waitForURL('**/expense-apply/index?*')
  await provider.reload()
  await see(provider, remark)

  await provider.goto(provider.url().slice(0, -9))
  await see(provider, '数据加载失败')
  expect(await top(provider).innerText()).not.toContain('0.00')
})

test('from pending settlements to an approved application, which provider and store find settled', async () => {
  await openList('pending')
  await faults()
  await tap(provider, '费用申请')
  await said(provider, '请先选择订单')
  const settlement = await numberIn(rows(provider).first(), 'FJ')
  await tick(rows(provider).nth(0))
  await tick(rows(provider).nth(1))
  await see(provider, '已选2个订单')
  await button(provider, '费用申请').dblclick()
  await see(provider, '已选2个结算单')
  const number = new URL(provider.url()).searchParams.get('expenseNumber')!

  await tap(provider, '提交审批')
  await see(provider, '请选择结算方式')
  await top(provider).getByText('转备件款').click()
  await top(provider).getByPlaceholder('请输入报销说明').fill('十一月服务费')

  const opened = provider.context().waitForEvent('page')
  await tap(provider, '上传/查看发票')
  const outside = await opened
  await outside.getByRole('button', { name: '上传发票' }).click()
  await outside.getByText('.pdf').waitFor()
  await outside.close()
  await table(provider, '发票明细').scrollIntoViewIfNeeded()
  await see(table(provider, '发票明细'), '校验通过')

  const updates = sentTo(provider, '/after-sale-expense/update')
  await tap(provider, '保存')
  await said(provider, '保存成功')
  expect(updates).toEqual([
    {
      id: expect.any(String),
      expenseNumber: number,
      settlementMethod: '2',
      reimbursementDescription: '十一月服务费',
      approvalStatus: '10',
    },
  ])
  await provider.route(
    '**/after-sale-expense/update',
    route => route.fulfill({ json: { code: 200, success: false, msg: '发票正在校验' } }),
    { times: 1 },
  )
  await tap(provider, '提交审批')
  await said(provider, '发票正在校验')
  await tap(provider, '提交审批')
  await see(provider, '已选0个订单')
  await tab(provider, '结算中记录')
  await listed(provider, settlement).waitFor()
  expect(await faults()).toEqual([])

  const actions = sentTo(maker, '/doActionV2')
  await openTask(maker, number)
  await see(maker, '十一月服务费')
  await see(table(maker, '发票明细'), '校验通过')
  await agree(maker)
  expect(actions).toMatchObject([
    { data: { expenseNumber: number, settlementMethod: '2', companyName: '岚拓华东销售有限公司' } },
  ])

  await tab(provider, '已结算记录')
  await listed(provider, settlement).waitFor()
  await provider.goto(`${area}/fee-settlement/expense-application/index?expenseNumber=${number}`)
  await see(provider, '审批通过')
  expect(await button(provider, '保存').count()).toBe(0)

  await store.goto(`${area}/store-settlement/index`)
  await tap(store, /已结算记录$/)
  await tap(rows(store).first(), '展开')
  await see(listed(store, settlement), '付款成功')
  await listed(store, settlement).click()
  await see(table(store, '门店结算列表-作业工单'), '结算完成')
})

test('a returned application is submitted again in a batch, of which one is refused and stays ticked', async () => {
  const number = await newApplication()
  await tap(provider, '提交审批')
  await said(provider, '提交成功')

  await openTask(maker, number)
  await see(table(maker, '服务商结算清单'), number)
  await sendBack(maker, '请补充发票')

  await tab(provider, '已生成费用支出单')
  await tap(listed(provider, number), number)
  await see(provider, '审批驳回')
  await provider.goBack()
  await listed(provider, number).waitFor()
  const submitted = sentTo(provider, '/submit-approval')
  // six rows from four applications; one of these has an invalid invoice
  await top(provider).getByRole('checkbox', { name: '全选' }).click()
  await tap(provider, '提交审批')
  await said(provider, '成功3个，失败1个：发票校验未通过')
  expect(submitted).toHaveLength(4)
  await expect.poll(() => rows(provider).count()).toBe(1)
  expect(await rows(provider).getByRole('checkbox').isChecked()).toBe(true)
})

test('what is submitted is what the user sees, once, whatever a colleague and the network do', async () => {
  const number = await newApplication()
  const colleague = await signIn('provider')
  await colleague.goto(`${area}/fee-settlement/expense-application/index?expenseNumber=${number}`)
  const sent = sentTo(provider, /expense\/update|submit-approval/)
  const choose = (phone: Page, name: string) => top(phone).getByText(name, { exact: true }).click()
  async function save(phone: Page) {
    const saved = phone.waitForResponse('**/after-sale-expense/update')
    await tap(phone, '保存')
    await saved
    await said(phone, '保存成功')
  }
  for (const method of ['现金转账', '转备件款']) {
    await choose(provider, method)
    await save(provider)
  }
  await choose(provider, '现金转账')

  await top(colleague).getByPlaceholder('请输入报销说明').fill('十二月')
  await save(colleague)
  await tap(provider, '提交审批')
  await answer(provider, '该记录已更新')
  expect(sent).toHaveLength(2)

  await loseAnswer(provider, '/after-sale-expense/update')
  await loseAnswer(provider, '/submit-approval')
  await tap(provider, '提交审批')
  await said(provider, '提交成功')
  const { settlementMethod } = sent[0]!
  expect(sent[1]!.settlementMethod).not.toBe(settlementMethod)
  expect(sent.slice(2)).toMatchObject(Array(2).fill({ settlementMethod, reimbursementDescription: '十二月' }))

  const late = sentTo(colleague, /submit-approval|expense\/update/)
  await tap(colleague, '提交审批')
  await answer(colleague, '该记录已更新')
  await button(colleague, '提交审批').waitFor({ state: 'hidden' })
  expect(late).toEqual([])
})

test('after a generate without an answer, the settlement is found among the generated ones', async () => {
  await openList('pending')
  const settlement = await numberIn(rows(provider).first(), 'FJ')
  await tick(rows(provider).first())
  await loseAnswer(provider, '/generate-from-provider-settlement')
  await tap(provider, '费用申请')
  await provider.waitForURL('**/expense-application/index?expenseNumber=*')
  await provider.goBack()
  await rows(provider).first().waitFor()
  expect(await listed(provider, settlement).count()).toBe(0)
  await tab(provider, '已生成费用支出单')
  await listed(provider, settlement).waitFor()
})

test('an application of a batch needs a settlement method, and counts as submitted if its answer is lost', async () => {
  await openList('created')
  const number = await numberIn(rows(provider).first(), 'FY')
  await tick(rows(provider).first())
  const submitted = sentTo(provider, '/submit-approval')
  await tap(provider, '提交审批')
  await said(provider, '请选择结算方式')
  await tap(listed(provider, number).first(), number)
  await top(provider).getByText('现金转账').click()
  await tap(provider, '保存')
  await said(provider, '保存成功')
  await provider.goBack()
  await listed(provider, number).first().waitFor()
  expect(submitted).toEqual([])

  await loseAnswer(provider, '/submit-approval')
  await tap(provider, '提交审批')
  await said(provider, '提交审批成功')
  await listed(provider, number).first().waitFor({ state: 'detached' })
  expect(submitted).toHaveLength(1)
})

test('a settlement that a colleague has used meanwhile is not used again, and leaves the list', async () => {
  await openList('pending')
  const settlement = await numberIn(rows(provider).first(), 'FJ')
  await tick(rows(provider).first())
  const colleague = await provider.context().newPage()
  await colleague.goto(provider.url())
  await listed(colleague, settlement).getByRole('checkbox').click()
  const sent = colleague.waitForRequest('**/generate-from-provider-settlement')
  const release = await holdCall(colleague, '/generate-from-provider-settlement')
  await tap(colleague, '费用申请')
  await sent
  release()
  await see(colleague, /FY\d+/)

  const generated = sentTo(provider, '/generate-from-provider-settlement')
  await tap(provider, '费用申请')
  await answer(provider, '该记录已更新')
  expect(generated).toEqual([])
  await listed(provider, settlement).waitFor({ state: 'detached' })
  expect(provider.url()).toContain('settlement-list')
})

test('an application without a settlement method cannot be approved', async () => {
  const actions = sentTo(maker, '/doActionV2')
  const list = provider.waitForResponse(/provider-settlement\/list/)
  await openList('processing')
  const number = (await (await list).json()).data.records.at(-1).expensePaymentCode
  await openTask(maker, number)
  await see(table(maker, '服务商结算清单'), number)
  await see(table(maker, '发票明细'), '暂无数据')
  await tap(maker, '同意')
  await said(maker, '请选择结算方式')
  expect(actions).toEqual([])
})

test('the maker approves a bill, and the store finds it in its month', async () => {
  // there are also fines from bad reviews and task orders, whose number in this month depends on the day
  const figures = store.waitForResponse(/reward-punishment-bill\/statistics/)
  await store.goto(`${area}/settlement-management/index`)
  const { fineCount, fineAmount } = (await (await figures).json()).data

  const actions = sentTo<{ data: { billId: string } }>(maker, '/doActionV2')
  await openTask(maker, 'JS', '远途西湖文三路店，上门超时')
  await see(maker, '超时 2 小时以上')
  await agree(maker)
  const { data } = actions[0]!
  expect(data).toMatchObject({ amount: -100, approvalStatus: '20', storeSettlementDate: '' })
  expect(Object.keys(data)).toHaveLength(14)

  await store.goto(`${area}/settlement-management/index`)
  await tap(store, '下个月')
  await said(store, '不能选择未来月份')
  await top(store)
    .getByRole('button', { name: `${fineCount + 1} 罚款记录` })
    .waitFor()

  await loseCall(store, '/reward-punishment-bill/statistics')
  await tap(store, '上个月')
  await see(store, /获取统计数据失败/)
  expect(await top(store).innerText()).not.toContain('¥')

  await tap(store, '下个月')
  await see(store, `¥${(Math.abs(fineAmount) + 100).toFixed(2)}`)
  await tap(store, /罚款记录$/)
  await listed(store, data.billId).click()
  await store.waitForURL('**/settlement-management/detail/index?*')
  await see(store, '审批通过')
})
