/** Invoices for vehicles, spare parts and annual fees. The three services have the same calls. */
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

const services = ['/zentrik-sale', '/zentrik-aftersale', '/zentrik-beforesale'] as const

/** 0 vehicles, 1 spare parts, 2 annual fees. */
export type BusinessLine = 0 | 1 | 2

type Figure = number | string | null

export interface InvoicePreview {
  invoicedAmount?: Figure
  remainedInvoicedAmount?: Figure
  invoiceApplyCount?: Figure
  invoicingOrderCount?: Figure
}

/** `month` as in "2024-05". */
export const invoiceInfoPreview = (line: BusinessLine, query: { month: string }) =>
  post<InvoicePreview | null>(`${services[line]}/sapInvoice/invoiceInfoPreview`, query)

/** An invoice that the maker has prepared. It is issued when the agent applies for it. */
export interface PreInvoiceRow {
  sapInvoiceNo: string
  orderNo?: string | null
  buyerTaxpayerName?: string | null
  invoiceAmount?: Figure
  sapCustomerCode?: string | null
}

export const invoicePage = (line: BusinessLine, query: PageQuery) =>
  post<PageResult<PreInvoiceRow>>(`${services[line]}/sapInvoice/merchant/invoicePage`, query)

export interface InvoiceDeliveryItem {
  pctName?: string | null
  categoryCode?: string | null
  count?: Figure
  amount?: Figure
}

export interface InvoiceDelivery {
  deliveryNo?: string | null
  deliveryTime?: string | null
  /** The number of the prepared invoice. */
  sapInvoiceNo?: string | null
  orderDeliveryItemList?: InvoiceDeliveryItem[] | null
}

export interface InvoiceOrder {
  orderNo?: string | null
  orderDeliveryList?: InvoiceDelivery[] | null
}

export interface InvoicingDetail {
  sapCustomerCode?: string | null
  orderList?: InvoiceOrder[] | null
}

export const invoicingDetailList = (line: BusinessLine, sapInvoiceNos: string[]) =>
  post<InvoicingDetail>(`${services[line]}/sapInvoice/invoicingDetailList`, sapInvoiceNos)

export interface InvoiceHeaderInfo {
  /** 1 an ordinary invoice, 2 a special one. */
  billingType?: number | null
  buyerTaxpayerName?: string | null
  buyerTaxpayerNo?: string | null
  buyerBankName?: string | null
  buyerTel?: string | null
  buyerSignAddress?: string | null
  receiveUser?: string | null
  receiveTel?: string | null
  receiveEmail?: string | null
}

export const bankHeaderInfo = (line: BusinessLine, query: { sapCustomerCode: string }) =>
  get<InvoiceHeaderInfo>(`${services[line]}/sapInvoice/bankHeaderInfo`, query)

/** An application. The header's fields are sent back unchanged. */
export interface InvoiceApplication extends InvoiceHeaderInfo {
  remark?: string
  sapInvoiceNoList: string[]
}

export const submitInvoiceApply = (line: BusinessLine, application: InvoiceApplication) =>
  post(`${services[line]}/orderInvoiceApply/submitInvoiceApply`, application, patient)

export interface InvoiceApplyRow {
  id: string
  applyNo: string
  buyerTaxpayerName?: string | null
  totalAmount?: Figure
  applyDate?: string | null
  /** "1" submitted, "2" partly invoiced, "3" fully invoiced. */
  invoiceStatus?: string | null
}

export const invoiceApplyPage = (line: BusinessLine, query: PageQuery) =>
  post<PageResult<InvoiceApplyRow>>(`${services[line]}/orderInvoiceApply/merchant/invoiceApplyPage`, query)

export interface AppliedInvoice {
  orderNo?: string | null
  totalCount?: Figure
  totalAmount?: Figure
  sapInvoiceNo?: string | null
}

export interface InvoiceApplyDetail extends InvoiceHeaderInfo {
  id: string
  totalAmount?: Figure
  orderCount?: Figure
  invoiceStatus?: string | null
  remark?: string | null
  applyInvoiceList?: AppliedInvoice[] | null
}

type ApplicationKey = { id: string; applyNo: string }

export const invoiceApply = (line: BusinessLine, query: ApplicationKey) =>
  get<InvoiceApplyDetail>(`${services[line]}/orderInvoiceApply/merchant/invoiceApply`, query)

export const invoiceApplyOrderDetailList = (line: BusinessLine, query: ApplicationKey) =>
  get<InvoiceOrder[]>(`${services[line]}/orderInvoiceApply/invoiceApplyOrderDetailList`, query)
