// @vitest-environment node
import dayjs from 'dayjs'
import { afterEach, expect, test, vi } from 'vitest'
import type { InvoiceApplyRow, InvoiceHeaderInfo, InvoicePreview, PreInvoiceRow } from '@/api/invoices'
import type { PageResult } from '@/signin/request'
import { signIn } from '../../testing'

/**
 * Only the parts line is used, apart from one request that is meant to miss its books.
 */
const parts = '/zentrik-aftersale'
const agent = await signIn('agent')
/**
 * The size is well above the 26 open sample invoices of an agent, so one page holds them all.
 */
const waiting = { size: 100, items: [{ field: 'invoiceStatus', fieldQueryType: 10, fieldValue: '01' }] }
const rowsOf = async <Row>(path: string, query = {}) =>
  (await agent.post<PageResult<Row>>(parts + path, query)).data.records
const pending = () => rowsOf<PreInvoiceRow>('/sapInvoice/merchant/invoicePage', waiting)
/**
 * Relies on the list starting with the latest application.
 */
const newest = async () => (await rowsOf<InvoiceApplyRow>('/orderInvoiceApply/merchant/invoiceApplyPage'))[0]!
const month = dayjs().format('YYYY-MM')
const summary = async () =>
  (await agent.post<InvoicePreview>(`${parts}/sapInvoice/invoiceInfoPreview`, { month })).data

/**
 * The header is fetched by the agent even when another user applies, so a refusal comes from the
 * application itself and not from the header call.
 */
async function apply(invoices: PreInvoiceRow[], { service = parts, user = agent } = {}) {
  const header = await agent.get<InvoiceHeaderInfo>(
    `${service}/sapInvoice/bankHeaderInfo?sapCustomerCode=${invoices[0]!.sapCustomerCode}`,
  )
  const sapInvoiceNoList = invoices.map(invoice => invoice.sapInvoiceNo)
  return user.post(`${service}/orderInvoiceApply/submitInvoiceApply`, { ...header.data, sapInvoiceNoList })
}

// The first test moves the clock, which would otherwise stay moved for the tests after it.
afterEach(() => vi.useRealTimers())

test('an application takes each invoice once, and is invoiced in two steps', async () => {
  const [invoice] = await pending()
  const before = await summary()
  // Sends the same number twice. The total checked below is that of a single invoice.
  expect((await apply([invoice!, invoice!])).success).toBe(true)
  expect(await pending()).not.toContainEqual(invoice)
  expect(await newest()).toMatchObject({ invoiceStatus: '1', totalAmount: Number(invoice!.invoiceAmount) })

  // One second more than a step takes. The second move starts from the moved clock, so together
  // they make 62 seconds.
  vi.setSystemTime(Date.now() + 31_000)
  expect((await newest()).invoiceStatus).toBe('2')
  // Step 2 does not count as invoiced yet.
  expect((await summary()).invoicedAmount).toBe(before.invoicedAmount)
  vi.setSystemTime(Date.now() + 31_000)
  expect((await newest()).invoiceStatus).toBe('3')
  expect(Number((await summary()).invoicedAmount)).toBeCloseTo(
    Number(before.invoicedAmount) + Number(invoice!.invoiceAmount),
  )
})

test('an application is refused whole', async () => {
  const [taken, ...others] = await pending()
  // Both finds need open invoices of two customers, which the samples have because every third one
  // goes to a second header.
  const same = others.find(one => one.sapCustomerCode === taken!.sapCustomerCode)!
  const foreign = others.find(one => one.sapCustomerCode !== taken!.sapCustomerCode)!
  await apply([taken!])

  // The message names just the invoice that was taken, not the one sent along with it.
  expect((await apply([same, taken!])).msg).toBe(`预制发票 ${taken!.sapInvoiceNo} 已申请开票`)
  expect((await apply([same, foreign])).msg).toContain('同一客户')
  // Each service has its own books, so a number of the parts line is unknown here.
  expect((await apply([same], { service: '/zentrik-sale' })).msg).toContain('不存在')
  expect((await apply([same], { user: await signIn('agentstore') })).msg).toContain('不存在')
  // Shows that the refused requests left their invoices open.
  expect(await pending()).toEqual(others)
})

test('an application is read only by its agent', async () => {
  const path = `${parts}/orderInvoiceApply/merchant/invoiceApply?id=${(await newest()).id}`
  expect((await agent.get(path)).success).toBe(true)
  expect((await (await signIn('agentstore')).get(path)).success).toBe(false)
})
