import {
  invoicePage,
  type BusinessLine,
  type InvoiceHeaderInfo,
  type InvoiceOrder,
  type PreInvoiceRow,
} from '@/api/invoices'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { t } from '@/locale'
import { oneOf } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import { sumBy } from '@/utils/decimal'

const folder = '/pages/agent-provider-inventory/invoice-management'
export const invoicePages = {
  pending: `${folder}/pending-invoice/pending-list`,
  selection: `${folder}/pending-invoice/order-list`,
  confirmation: `${folder}/pending-invoice/confirm-invoice`,
  progress: `${folder}/progress-invoice/index`,
  detail: `${folder}/progress-invoice/invoice-detail`,
  orders: `${folder}/progress-invoice/invoice-order-list`,
}

export const businessLines: { value: BusinessLine; label: string }[] = [
  { value: 0, label: 'invoiceMgt.tabs.vehicle' },
  { value: 1, label: 'invoiceMgt.tabs.spare' },
  { value: 2, label: 'invoiceMgt.tabs.year' },
]

/** The business line in the address's `type`, if it is valid. */
export const businessLineOf = (type: unknown) =>
  businessLines.find(({ value }) => sameCode(value, type))?.value

/** The prepared invoices that have not been applied for. */
export const pendingPage = (line: BusinessLine, page: { current: number; size: number }) =>
  invoicePage(line, { ...page, items: [oneOf('invoiceStatus', '01')] })

export const invoicesTotal = (invoices: PreInvoiceRow[]) => sumBy(invoices, 'invoiceAmount')

/** For spare parts, credit notes must not exceed the charges. */
const totalProblem = (line: BusinessLine, total: number) =>
  line === 1 && total < 0 ? 'invoiceMgt.toast.nonNegativeAmount' : undefined

/** Why these invoices cannot be in one application, as a text's key. */
export function invoicesProblem(line: BusinessLine, invoices: PreInvoiceRow[]) {
  const customers = new Set(invoices.map(invoice => invoice.sapCustomerCode))
  if (!customers.size) return 'invoiceMgt.toast.selectOrder'
  if (customers.size > 1) return 'invoiceMgt.toast.sameCustomer'
  return totalProblem(line, invoicesTotal(invoices))
}

/**
 * The invoice numbers and the total of an application for these orders. Each delivery repeats the number of its
 * invoice.
 */
export function applicationFor(line: BusinessLine, orders?: InvoiceOrder[] | null) {
  const deliveries = (orders ?? []).flatMap(order => order.orderDeliveryList ?? [])
  const numbers = deliveries.flatMap(delivery => delivery.sapInvoiceNo || [])
  const items = deliveries.flatMap(delivery => delivery.orderDeliveryItemList ?? [])
  const total = sumBy(items, 'amount')
  const problem = numbers.length ? totalProblem(line, total) : 'invoiceMgt.toast.selectDeliveryOrder'
  return { count: deliveries.length, numbers, total, problem }
}

/** A special invoice has different names in the confirmation and in the details. */
export const billingTypeFact = (special: 'special' | 'professional'): InfoRow<InvoiceHeaderInfo> => ({
  label: 'invoiceMgt.detail.billingType',
  value: ({ billingType }) => {
    const name = { 1: 'ordinary', 2: special }[String(billingType)]
    return name && t(`invoiceMgt.billingTypes.${name}`)
  },
})

export const taxpayerNoFact: InfoRow<InvoiceHeaderInfo> = {
  label: 'invoiceMgt.detail.taxpayerNo',
  field: 'buyerTaxpayerNo',
}

export const registrationFacts: InfoRow<InvoiceHeaderInfo>[] = [
  { label: 'invoiceMgt.detail.registeredPhone', field: 'buyerTel', as: 'code' },
  { label: 'invoiceMgt.detail.registeredAddress', field: 'buyerSignAddress' },
]

export const receiverFacts: InfoRow<InvoiceHeaderInfo>[] = [
  { label: 'invoiceMgt.detail.invoiceContact', field: 'receiveUser' },
  { label: 'invoiceMgt.detail.invoiceContactPhone', field: 'receiveTel', as: 'code' },
  { label: 'invoiceMgt.detail.invoiceEmail', field: 'receiveEmail' },
]
