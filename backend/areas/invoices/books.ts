/*
 * Makes up the invoices and applications that one business line starts with, and holds the sums
 * and shapes that later applications share with the samples. Goods and buyers' headers become
 * invoices, and groups of invoices with one header become applications. An invoice in an
 * application is also in the list of invoices, with status "02". The amounts are a mix of numbers
 * and numeric strings, so they have to be added with the rounding sum here and not with a plain
 * plus.
 */
import type {
  BusinessLine,
  InvoiceApplyRow,
  InvoiceDelivery,
  InvoiceDeliveryItem,
  InvoiceHeaderInfo,
  PreInvoiceRow,
} from '@/api/invoices'
import { Collection } from '../../kit/collection'
import { hoursAgo, rows } from '../../kit/sample'
import { headers, type Header } from '../../world/buyers'
import { spareParts } from '../../world/goods'
import { departments } from '../../world/people'
import { sold } from '../vehicles/agentGoods'

/** The prepared invoices and the applications of a business line. */

export interface Invoice extends PreInvoiceRow {
  id: string
  merchantCode: string
  createTime: string
  /** "01": no application yet. "02": applied for. */
  invoiceStatus: '01' | '02'
  deliveries: (InvoiceDelivery & { orderDeliveryItemList: InvoiceDeliveryItem[] })[]
}

export interface Application extends InvoiceApplyRow, InvoiceHeaderInfo {
  merchantCode: string
  applyDate: string
  remark?: string
  /**
   * At least one, and all of the same customer, since the header details are held once for the
   * whole application.
   */
  invoices: Invoice[]
  /** The time of the application. Undefined for sample applications, whose status never changes. */
  sentAt?: number
}

/**
 * Converts each figure first, since "12.50" + 3 would otherwise join as text, then rounds to two
 * decimals to drop floating point noise. An empty list gives 0.
 */
export const total = <Row>(list: Row[], figure: (row: Row) => unknown) =>
  Math.round(list.reduce((sum, row) => sum + Number(figure(row)), 0) * 100) / 100

export const headerInfoOf = (header: Header) => ({
  sapCustomerCode: header.sapCustomerCode,
  billingType: Number(header.billingType),
  buyerTaxpayerName: header.customerName,
  buyerTaxpayerNo: header.taxpayerIdentificationNumber,
  buyerBankName: '中国工商银行人民路支行',
  buyerTel: header.registeredPhone,
  buyerSignAddress: header.registeredAddress,
  receiveUser: header.invoiceContact,
  receiveTel: header.invoiceContactPhone,
  receiveEmail: header.invoiceEmail,
})

/**
 * Indexed by the business line, so the order has to stay: vehicles at 0, spare parts at 1, yearly
 * fees at 2.
 */
const charged = [
  sold.map(model => ({ pctName: model.productModelName, categoryCode: model.category, price: model.price })),
  spareParts.map(part => ({ pctName: part.name, categoryCode: 'B01', price: part.price })),
  ['门店系统年费', '品牌授权年费', '培训服务年费'].map((pctName, i) => ({
    pctName,
    categoryCode: 'F01',
    price: 1200 + i * 800,
  })),
]

/**
 * In each group of seven, the first has many lines, the second covers two deliveries, and the fourth is a credit note.
 */
function sampleInvoice(line: BusinessLine, header: Header, serial: number, hours: number) {
  const number = `${line}${header.sapCustomerCode.slice(5, 6)}${String(serial).padStart(3, '0')}`
  const sapInvoiceNo = `900${number}`
  const place = serial % 7
  const sign = place === 3 && line !== 2 ? -1 : 1
  const goods = charged[line]!
  const deliveries = rows(place === 1 ? 2 : 1, d => ({
    deliveryNo: `800${number}${d}`,
    deliveryTime: hoursAgo(hours + 24 * (d + 1)),
    sapInvoiceNo,
    orderDeliveryItemList: rows(line === 2 ? 1 : place === 0 ? 7 : 1 + (serial % 3), i => {
      const { price, ...item } = goods[(serial * 5 + d * 3 + i) % goods.length]!
      // A fee is charged once. Other counts run from 1 to 6 and are negative on a credit note,
      // which makes its amounts negative too.
      const count = line === 2 ? 1 : sign * (1 + ((serial + i) % 6))
      const amount = (count * price).toFixed(2)
      // Every second line has its amount as a string and the others as a number, so readers have
      // to cope with both.
      return { ...item, count, amount: i % 2 ? amount : Number(amount) }
    }),
  }))
  const amount = total(
    deliveries.flatMap(delivery => delivery.orderDeliveryItemList),
    item => item.amount,
  )
  return {
    id: sapInvoiceNo,
    merchantCode: header.merchantCode,
    sapInvoiceNo,
    orderNo: `${['ZC', 'BJ', 'NF'][line]}26${number}`,
    sapCustomerCode: header.sapCustomerCode,
    buyerTaxpayerName: header.customerName,
    invoiceAmount: serial % 2 ? amount.toFixed(2) : amount,
    createTime: hoursAgo(hours),
    deliveries,
  }
}

/**
 * Shared by all business lines, so an application number is not given twice while the module stays
 * loaded. The first is KP260001.
 */
let lastApplication = 260000

/**
 * Expects at least one invoice, as the merchant is read from the first. The total is worked out
 * here and not kept up to date afterwards.
 */
export const applicationFor = (invoices: Invoice[], applyDate: string) => ({
  applyNo: `KP${++lastApplication}`,
  merchantCode: invoices[0]!.merchantCode,
  totalAmount: total(invoices, invoice => invoice.invoiceAmount),
  applyDate,
  invoices,
})

export function sampleBooks(line: BusinessLine) {
  const invoices: Invoice[] = []
  const applications: Omit<Application, 'id'>[] = []
  for (const agent of departments.filter(({ kind }) => kind === 'agent')) {
    const own = headers.rows.filter(header => header.merchantCode === agent.code)
    for (let i = 0; i < 26; i++)
      invoices.push({ ...sampleInvoice(line, own[i % 3 === 2 ? 1 : 0]!, i, i * 70), invoiceStatus: '01' })
    for (let i = 0; i < (line ? 6 : 23); i++) {
      const header = own[i % 2]!
      // These serials start at 105, clear of the open invoices' 0 to 25. As 105 is a multiple of
      // 7, the first invoice has place 0 and a second one place 1: for i = 1 they are 112 and 113.
      // So no credit note gets into a sample application.
      const applied = rows(1 + (i % 2), (n): Invoice => ({
        ...sampleInvoice(line, header, 105 + i * 7 + n, 30 + i * 100),
        invoiceStatus: '02',
      }))
      invoices.push(...applied)
      applications.push({
        ...headerInfoOf(header),
        ...applicationFor(applied, hoursAgo(6 + i * 100)),
        invoiceStatus: String(Math.min(i + 1, 3)),
        remark: i % 3 ? undefined : '请开具电子发票，发送至联系邮箱。',
      })
    }
  }
  return {
    invoices: new Collection<Invoice>(invoices),
    applications: new Collection<Application>(applications),
  }
}
