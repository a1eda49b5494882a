// @vitest-environment node
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { BillStatistics, RewardPunishmentBill } from '@/api/financeBill'
import type { AfterSaleExpense } from '@/api/financeExpense'
import type { CostLine, OwnStoreSettlement, ProviderSettlement, WorkOrderLine } from '@/api/financeSettlement'
import type { BpmPage, BpmTaskRow } from '@/api/workflow'
import type { PageResult } from '@/signin/request'
import { call, signIn } from '../../testing'
import { handle, tasks } from '../../world/approvals'
import { defaultHeader } from '../../world/buyers'
import { people } from '../../world/people'
import { partsOf } from '../repairs/parts'
import { workOrders } from '../workOrders/orders'
import { serviceStores } from '../workOrders/stores'
import { total } from './settlements'

const header = defaultHeader('F330101')!
const lastMonth = dayjs().subtract(1, 'month')

async function as(account: string) {
  const user = await signIn(account)
  const get = <Data>(path: string) => user.get<Data>(`/zentrik-finance${path}`)
  const post = <Data>(path: string, body: unknown) => user.post<Data>(`/zentrik-finance${path}`, body)
  async function list<Row>(path: string, asked: Record<string, unknown>) {
    const items = Object.entries(asked).map(([field, fieldValue]) => ({
      field,
      fieldQueryType: '3',
      fieldValue,
    }))
    return (await post<PageResult<Row>>(path, { size: 9999, items })).data.records
  }
  return {
    user,
    get,
    post,
    list,
    settlements: (asked: Record<string, unknown>) =>
      list<ProviderSettlement>('/provider-settlement/list', {
        customerSapCode: header.sapCustomerCode,
        ...asked,
      }),
    generate: (...some: ProviderSettlement[]) =>
      post<AfterSaleExpense>('/after-sale-expense/generate-from-provider-settlement', {
        ids: some.map(one => one.providerSettlementNumber),
      }),
    submit: (expense: AfterSaleExpense) => post('/afterSaleExpenseFlow/submit-approval', expense),
  }
}

function decide(number: unknown, action: string) {
  const task = tasks.rows.find(({ instance, approveStatus }) => instance.bizKey === number && !approveStatus)!
  handle(task, { action }, people[0]!)
}

test('the repairs that a store completed in past months are each in its settlement once', async () => {
  const { list } = await as('store')
  const lines = await list<WorkOrderLine>('/store-expense-settlement-detail/page', {})
  const store = serviceStores[0]
  const repairs = workOrders.rows.filter(
    order =>
      order.store === store &&
      order.orderStatus === '4' &&
      dayjs(order.orderCompletedTime).isBefore(dayjs(), 'month'),
  )
  expect(repairs.length).toBeGreaterThan(0)
  for (const { orderCode, engineer } of repairs)
    expect(lines.filter(line => line.workOrderId === orderCode)).toMatchObject([
      { engineer: engineer!.engineerName },
    ])
})

test('lines and bills add up to the store settlements, those to the provider settlement, and that to the home', async () => {
  const { get, list, settlements } = await as('provider')
  const { providerSettlementNumber: number, invoiceAmount } = (
    await settlements({ settlementStatus: '1' })
  )[0]!
  const lines = await list<WorkOrderLine>('/store-expense-settlement-detail/page', {
    providerSettlementNumber: number,
  })
  const bills = await list<RewardPunishmentBill>('/reward-punishment-bill/page', {
    providerSettlementId: number,
  })
  const shares = await list<OwnStoreSettlement>('/store-settlement/listApp/2', {
    providerSettlementId: number,
  })
  expect(lines.length).toBeGreaterThan(100)
  expect(total([...lines.map(line => line.settlementAmount), ...bills.map(bill => bill.amount)])).toBe(
    invoiceAmount,
  )
  expect(total(shares.map(share => share.settlementAmount))).toBe(invoiceAmount)

  const month = `year=${lastMonth.year()}&month=${lastMonth.month() + 1}`
  const home = await get(`/after-sale-expense/statistics?sapCustomerCode=${header.sapCustomerCode}&${month}`)
  expect(home.data).toMatchObject({
    totalPaymentAmount: invoiceAmount,
    pendingSettlementCount: 1,
    paidCount: 1,
  })
})

test('status and expense type must both hold, though both are asked for with "1"', async () => {
  const rows = await (await as('provider')).settlements({ settlementStatus: '1', expenseType: '1' })
  expect(new Set(rows.map(row => `${row.settlementStatus} ${row.expenseType}`))).toEqual(new Set(['1 1']))
})

test('the home of the bills agrees with their list, and fines come negative', async () => {
  const { post, list } = await as('store')
  const [year, month] = dayjs().format('YYYY MM').split(' ')
  const home = await post<BillStatistics>('/reward-punishment-bill/statistics/3', { year, month })
  const asked = { direction: '2', settlementYear: year, settlementMonth: month }
  const fines = await list<RewardPunishmentBill>('/reward-punishment-bill/pageForApp/3', asked)
  expect(home.data).toMatchObject({
    fineCount: fines.length,
    fineAmount: total(fines.map(bill => bill.amount)),
  })
  expect(home.data.fineAmount).toBeLessThan(0)
  expect(new Set(fines.map(bill => bill.storeCode))).toEqual(new Set(['MD330106']))
})

test('only the provider generates, from pending settlements of one header, and all or nothing', async () => {
  const provider = await as('provider')
  const pending = (await provider.settlements({ settlementStatus: '1' }))[0]!
  const [frozen] = await provider.settlements({ settlementStatus: '2' })
  const [ofBranch] = await provider.settlements({ customerSapCode: '10200102' })
  const refused = [
    await provider.generate(),
    await provider.generate(pending, frozen!),
    await provider.generate(pending, ofBranch!),
    await (await as('store')).generate(pending),
    await (await as('maker')).generate(pending),
  ]
  for (const reply of refused) expect(reply).toMatchObject({ code: 200, success: false })
  expect((await provider.settlements({ settlementStatus: '1' }))[0]).toEqual(pending)
})

test('an application takes its settlements and bills along: submitted, returned, approved into the account', async () => {
  const { post, list, settlements, generate, submit } = await as('provider')
  const settlement = (await settlements({ settlementStatus: '1' }))[0]!
  const number = settlement.providerSettlementNumber
  async function statuses() {
    const [own] = await settlements({ providerSettlementNumber: number })
    const [share] = await list<OwnStoreSettlement>('/store-settlement/listApp/2', {
      providerSettlementId: number,
    })
    const [bill] = await list<RewardPunishmentBill>('/reward-punishment-bill/page', {
      providerSettlementId: number,
    })
    return [own!.settlementStatus, share!.settlementStatus, share!.paymentStatus, bill!.settlementStatus]
  }
  const balance = () => Number(header.accountDtoList![0]!.accountBalance)
  const before = balance()

  const { data: expense } = await generate(settlement)
  expect(expense).toMatchObject({
    approvalStatus: '10',
    serviceFee: settlement.invoiceAmount,
    cloudBoxFee: 0,
  })
  await submit(expense)
  expect(await statuses()).toEqual(['4', '2', '0', '20'])
  for (const reply of [await submit(expense), await post('/after-sale-expense/update', expense)])
    expect(reply).toMatchObject({ code: 200, success: false })

  decide(expense.expenseNumber, 'reject')
  expect(await statuses()).toEqual(['3', '1', '0', '10'])
  await post('/after-sale-expense/update', { ...expense, settlementMethod: '2' })
  await submit(expense)
  decide(expense.expenseNumber, 'agree')
  expect(await statuses()).toEqual(['5', '3', '3', '30'])
  expect(balance()).toBe(total([before, settlement.invoiceAmount]))
})

test("another provider's application is refused, with its settlements and invoices", async () => {
  const [foreign] = await (await as('newcomer')).settlements({ customerSapCode: '', settlementStatus: '3' })
  const fieldValue = foreign!.expensePaymentCode
  const { get, post } = await as('provider')
  const replies = [
    await get(`/after-sale-expense/query/${fieldValue}`),
    await post('/provider-settlement/list', { items: [{ field: 'expensePaymentCode', fieldValue }] }),
    await post('/settlement-invoice-detail/page', {
      items: [{ field: 'afterSaleExpenseNumber', fieldValue }],
    }),
    await post('/settlement-invoice-detail/gx/get-ticket-page-url', { barcode: fieldValue }),
  ]
  for (const reply of replies) expect(reply).toMatchObject({ success: false, data: null })
})

test('only the page given to the provider adds an invoice, which is reported once', async () => {
  const [provider, maker] = [await as('provider'), await as('maker')]
  const barcode = (await provider.settlements({ settlementStatus: '3' }))[0]!.expensePaymentCode
  async function uploadAs({ post }: typeof maker) {
    const { data } = await post<{ data: string }>('/settlement-invoice-detail/gx/get-ticket-page-url', {
      barcode,
    })
    await call(data.data, { method: 'POST' })
  }
  const status = async () => (await provider.get(`/settlement-invoice-detail/${barcode}/status`)).data
  await uploadAs(maker)
  expect(await status()).toEqual({ hasUpdate: false })
  await uploadAs(provider)
  expect([await status(), await status()]).toEqual([{ hasUpdate: true }, { hasUpdate: false }])
})

test('made-up approvals show a sample application with its settlements, and a sample bill', async () => {
  const { user, get, list } = await as('store')
  async function madeUp(prefix: string) {
    const applied = await user.post(
      `/vexor-vexorbpm/bpm/my/applyTaskListV2?offset=0&limit=1&bizKey=${prefix}`,
    )
    return (applied as unknown as BpmPage<BpmTaskRow>).rows[0]!.bizKey
  }
  const [expenseNumber, applyCode] = [await madeUp('FY'), await madeUp('JC')]
  expect((await get(`/after-sale-expense/query/${expenseNumber}`)).data).toMatchObject({ expenseNumber })
  expect(await list('/provider-settlement/list', { expensePaymentCode: expenseNumber })).toHaveLength(1)
  const bill = await get(`/reward-punishment-bill/get-by-apply-code?applyCode=${applyCode}`)
  expect(bill.data).toMatchObject({ applyCode, amount: 200 })
})

test('a repair completed today is on this month’s settlement once, with what was done in warranty', async () => {
  const [store, { user, list, settlements, generate }] = await Promise.all([as('store'), as('provider')])
  const order = workOrders.rows.find(({ orderCode }) => orderCode === 'GD2560311')!
  const { richOrderCode, orderCode: workOrderId } = order
  const path = '/zentrik-aftersale/zentrik/workOrder'
  const complete = async () =>
    expect(await store.user.post(`${path}/complete`, { richOrderCode, completedMode: 1 })).toMatchObject({
      success: true,
    })
  const reopen = async () =>
    expect(await user.post(`${path}/return`, { richOrderCode })).toMatchObject({ success: true })
  const lines = () => list<WorkOrderLine>('/store-expense-settlement-detail/page', { workOrderId })
  const saved = partsOf(order).filter(({ fields }) => fields.detailLineStatus === '0')
  await store.user.post(`${path}/partChange/remove`, { idList: saved.map(({ id }) => id) })

  await complete()
  await reopen()
  expect(await lines()).toEqual([])

  await complete()
  const [running] = await settlements({})
  expect(running).toMatchObject({ year: dayjs().year(), month: dayjs().month() + 1, settlementStatus: '1' })
  expect(await lines()).toMatchObject([
    { providerSettlementNumber: running!.providerSettlementNumber, settlementAmount: running!.invoiceAmount },
  ])
  const covered = partsOf(order).filter(
    ({ fields }) => fields.detailLineStatus === '1' && fields.approvalWarrantyStatus === '1',
  )
  const costs = await list<CostLine>('/store-settlement-cost-detail/page', { workOrderId, documentType: '1' })
  expect(covered.length).toBeGreaterThan(0)
  expect(costs.map(cost => cost.treatmentMethod)).toEqual(
    covered.map(({ fields }) => fields.repairActionName),
  )

  // after the provider has applied for the fee, it can neither be withdrawn nor paid again
  await generate(running!)
  await reopen()
  await complete()
  expect(await lines()).toMatchObject([{ providerSettlementNumber: running!.providerSettlementNumber }])
})
