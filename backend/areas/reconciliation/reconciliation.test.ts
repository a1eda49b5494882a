/*
 * Checks that accounts, letters and payments agree with the orders, fees and approvals behind
 * them, and that users only reach their own. Requests go through signed-in callers, while some
 * events, such as paying an order or agreeing to a task, are triggered by calling the domain
 * functions directly. These events change the shared sample data, so the tests read a value first
 * and then compare against it instead of expecting fixed balances.
 */
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import type { AccountDocument, AccountRow } from '@/api/financeAccount'
import type { Letter } from '@/api/financeLetter'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'
import { handle, tasks } from '../../world/approvals'
import { departments, people } from '../../world/people'
import { expenses } from '../fees/expenses'
import { amountOf } from '../fees/settlements'
import { amountOf as orderAmountOf, type Order } from '../ordering/orders'
import { cancel, duesOf, ordersOf, pay } from '../vehicles/agentOrders'
import { sum } from './accounts'

const finance = '/zentrik-finance'
const statement = `${finance}/reconciliation-statement`
type Caller = Awaited<ReturnType<typeof signIn>>

/**
 * The tests look at a single page, so the size has to exceed the number of rows they expect.
 */
const query = (conditions: Record<string, unknown>) => ({
  size: 5000,
  items: Object.entries(conditions).map(([field, fieldValue]) => ({ field, fieldQueryType: 10, fieldValue })),
})
const list = async <Row>(user: Caller, path: string, conditions: Record<string, unknown> = {}) =>
  (await user.post<PageResult<Row>>(finance + path, query(conditions))).data.records
/**
 * dayjs counts months from 0, hence the + 1.
 */
const thisMonth = { year: dayjs().year(), month: dayjs().month() + 1 }
/**
 * Returns the whole reply, so that a test can check a refusal through success as well as the data.
 */
const read = (user: Caller, { statementNumber }: Letter) =>
  user.get<Letter>(`${statement}/get-by-statement-number?statementNumber=${statementNumber}`)

test.each([
  ['maker', [true, true], [true, true]],
  ['agent', [true, true], [true, false]],
  ['provider', [false, true], [false, true]],
  ['store', [false, false], [false, true]],
  ['agentstore', [false, false], [true, false]],
  ['newcomer', [false, false], [false, false]],
])('%s has the accounts of their kind', async (account, ofHeaders, ofStores) => {
  const user = await signIn(account)
  // Turns each count into a boolean, so the table above only states which account types exist. The
  // pairs depend on the key order of the reply.
  const held = async (whose: string) =>
    Object.values((await user.get<object>(`${finance}/account/count/account-types/${whose}`)).data).map(
      Boolean,
    )
  expect([await held('merchant'), await held('store')]).toEqual([ofHeaders, ofStores])
})

test.each(['agent', 'service', 'experience_store', 'service_store'])(
  'the months of %s accounts add up',
  async kind => {
    const months = await list<Record<keyof AccountRow, number>>(
      await signIn('maker'),
      `/account/overview/list/${kind}`,
    )
    expect(months.length).toBeGreaterThan(12)
    // Rows come in blocks of twelve months, latest first, so a month opens with the book value of
    // the row after it. Row 11 is not compared with row 12, because that one starts the next
    // block.
    months.forEach((row, i) => {
      expect(sum([row.openingBalance, row.income, row.expense])).toBe(row.bookValue)
      expect(sum([row.bookValue, row.blockedAmount, row.creditLine])).toBe(row.accountBalance)
      if (i % 12 < 11) expect(row.openingBalance).toBe(months[i + 1]!.bookValue)
    })
  },
)

test("paying for vehicles, and cancelling, show in the agent's account and leave its opening balance alone", async () => {
  const agent = await signIn('agent')
  const order = ordersOf(departments.find(({ code }) => code === 'D320501')!).rows.find(
    one => one.orderStatus === '12' && one.header.isDefaultHeader,
  )!
  // Only the first due is followed; the conditions below narrow the overview to the account it is
  // charged to.
  const { account, amount } = duesOf(order)[0]!
  const which = {
    customerCode: order.header.sapCustomerCode,
    accountType: '10',
    salesCompanyId: account!.saleCompany,
  }
  // A function, because the same row is fetched again after the payment.
  const row = async () =>
    (await list<AccountRow>(agent, '/account/overview/list/agent', { ...which, ...thisMonth }))[0]!
  const before = await row()

  expect(pay(order)).toBe(true)
  expect(await row()).toMatchObject({
    openingBalance: before.openingBalance,
    accountBalance: sum([Number(before.accountBalance), -amount]),
  })
  cancel(order)
  const booked = await list<AccountDocument>(agent, '/account/detail/list/agent', {
    ...which,
    documentNumber: order.orderNo,
  })
  // Matching an array also checks its length: exactly two documents may exist, with the
  // cancellation listed before the payment.
  expect(booked).toMatchObject([{ income: amount }, { expense: -amount }])
})

test("fees that are settled into the parts account raise the closing balance of the provider's letter", async () => {
  const provider = await signIn('provider')
  const expense = expenses.rows.find(one => one.approvalStatus === '20' && one.settlementMethod === '2')!
  const [letter] = await list<Letter>(provider, '/reconciliation-statement/page', {
    ...thisMonth,
    customerCode: expense.header.sapCustomerCode,
    salesCompanyId: 'N129',
  })
  // Has to be read before the task is handled, since the approval is what moves the closing
  // balance.
  const before = (await read(provider, letter!)).data

  // Picks the task of this expense that nobody has decided yet.
  const task = tasks.rows.find(one => one.instance.bizKey === expense.expenseNumber && !one.approveStatus)!
  handle(task, { action: 'agree' }, people[0]!)
  expect((await read(provider, letter!)).data).toMatchObject({
    goodsTobOpeningBalance: before.goodsTobOpeningBalance,
    goodsTobClosingBalance: sum([Number(before.goodsTobClosingBalance), amountOf(expense.settlements)]),
  })
})

test('only its merchant answers a letter, and only until it is submitted', async () => {
  const [agent, provider, maker] = [await signIn('agent'), await signIn('provider'), await signIn('maker')]
  const [letter] = await list<Letter>(agent, '/reconciliation-statement/page', thisMonth)
  const answer = { ...letter, hasObjection: 1, objectionRemark: '金额不符' }
  // Tries all three write calls and is true if at least one succeeds, so false means that each was
  // refused.
  const writes = async (user: Caller) => {
    const replies = ['update', 'update-objection', 'submit'].map(call =>
      user.post(`${statement}/${call}`, answer),
    )
    return (await Promise.all(replies)).some(({ success }) => success)
  }
  // The maker may read the letter but not answer it; the provider may not even read it.
  expect([await writes(provider), await writes(maker), (await read(provider, letter!)).success]).toEqual([
    false,
    false,
    false,
  ])

  await agent.post(`${statement}/submit`, answer)
  expect((await read(maker, letter!)).data).toMatchObject({
    subStatus: 1,
    pubStatus: 3,
    objectionRemark: '金额不符',
  })
  // The same merchant whose submission was just accepted is now refused as well.
  expect(await writes(agent)).toBe(false)
})

test("another merchant's account, quota or payment is refused", async () => {
  const [agent, provider] = [await signIn('agent'), await signIn('provider')]
  // Taken from the provider's own list, so the payment exists and the agent's refusal is about
  // access.
  const [payment] = await list<{ paymentCode: string }>(provider, '/payment-recognition/page')
  const replies = await Promise.all([
    agent.post(`${finance}/account/statistics/service`, { customerCodes: ['10200101'] }),
    agent.post(`${finance}/account/detail/list/service`, query({ customerCode: '10200101' })),
    agent.post(`${finance}/account/detail/list/service_store`, query({ storeCode: 'MD330106' })),
    agent.post(`${finance}/payment-recognition/detail?paymentCode=${payment!.paymentCode}`),
  ])
  for (const reply of replies)
    expect(reply).toMatchObject({ success: false, msg: expect.stringContaining('无权') })
})

test('an order with a discount costs whole cents: the documents show an amount as it is', () => {
  // In floating point 0.3 - 0.1 is 0.19999999999999998, so toBe(0.2) fails unless the amount is
  // rounded to cents.
  const lines = [{ pctFee: 0.3, activityDiscountFee: 0.1 }] as Order['lines']
  expect(orderAmountOf({ lines })).toBe(0.2)
})
