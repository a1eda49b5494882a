/*
 * Checks which invoices and orders can go into one application, and its count, numbers and total.
 * Amounts come as numbers and as texts, and some cases are chosen so that plain floating-point
 * sums would fail them.
 */
import { expect, test } from 'vitest'
import { applicationFor, businessLineOf, invoicesProblem } from './invoices'

test('only 0, 1 and 2 name a business line', () => {
  expect(['0', 1, '2'].map(businessLineOf)).toEqual([0, 1, 2])
  for (const type of [undefined, '', '3', '1.0', 'length', '../x'])
    expect(businessLineOf(type)).toBeUndefined()
})

const invoice = (sapCustomerCode: string, invoiceAmount: number | string) => ({
  sapInvoiceNo: '',
  sapCustomerCode,
  invoiceAmount,
})

// The customers are compared before the amounts: -5 and 1 of two customers give `sameCustomer`. In
// plain floating point, 0.3 - 0.1 - 0.2 is slightly below 0 and would be refused.
test.each([
  [1, [], 'selectOrder'],
  [1, [invoice('a', -5), invoice('b', 1)], 'sameCustomer'],
  [1, [invoice('a', '-5'), invoice('a', 1)], 'nonNegativeAmount'],
  [1, [invoice('a', 0.3), invoice('a', -0.1), invoice('a', -0.2)], undefined],
  [0, [invoice('a', -5)], undefined],
  [2, [invoice('a', -5)], undefined],
] as const)('in line %d, the invoices %j: %s', (line, invoices, problem) => {
  expect(invoicesProblem(line, [...invoices])).toBe(problem && `invoiceMgt.toast.${problem}`)
})

const delivery = (sapInvoiceNo: string | null, ...amounts: (number | string)[]) => ({
  sapInvoiceNo,
  orderDeliveryItemList: amounts.map(amount => ({ amount })),
})

test('an application names an invoice for each of its deliveries', () => {
  const orders = [
    { orderDeliveryList: [delivery('1', 0.1), delivery('1', '0.2', 'none')] },
    { orderDeliveryList: null },
    { orderDeliveryList: [delivery(null), delivery('2')] },
  ]
  // The delivery without a number counts, but adds none: 4 deliveries, 3 numbers. The amount
  // 'none' adds nothing to 0.1 + 0.2.
  expect(applicationFor(1, orders)).toEqual({ count: 4, numbers: ['1', '1', '2'], total: 0.3 })
})

test('orders without deliveries, or spare parts below 0, make no application', () => {
  const credit = [{ orderDeliveryList: [delivery('1', -1)] }]
  expect(applicationFor(0, [{ orderDeliveryList: [] }]).problem).toMatch(/selectDeliveryOrder/)
  expect(applicationFor(1, credit).problem).toMatch(/nonNegativeAmount/)
  expect(applicationFor(0, credit).problem).toBeUndefined()
})
