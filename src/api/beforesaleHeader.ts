import type { ChangeRecord } from './changeRecord'
import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

export interface HeaderNode {
  code: string
  name: string
  /** Set on billing headers; the other nodes group them. */
  isHeader?: boolean
  childList?: HeaderNode[]
}

export const queryCustomerHeaderByAccount = (account: string) =>
  get<HeaderNode>('/zentrik-beforesale/headerinfo/queryCustomerHeaderByAccount', { account })

/** Whom the maker invoices. */
export interface BillingHeader {
  id: string
  sapCustomerCode?: string
  customerCode?: string
  customerName?: string
  registeredAddress?: string
  registeredPhone?: string
  /** Types: "40" pays for spare parts, "50" is a store's quota, "60" holds rebates. */
  accountDtoList?: HeaderAccount[] | null
  accountDto?: HeaderAccount | null
  /** 1 for the merchant's default. */
  isDefaultHeader?: number | string
}

interface HeaderAccount {
  accountType: string
  accountBalance: number | string
}

export const fetchHeaderInfoPage = (query: PageQuery) =>
  post<PageResult<BillingHeader>>('/zentrik-beforesale/headerinfo/page', query)

/** The headers whose accounts the user may read. */
export const fetchHeaderInfoFinancePage = (query: PageQuery) =>
  post<PageResult<BillingHeader>>('/zentrik-beforesale/headerinfo/finance/page', query)

/** A document of an invoice title or of a bank account. */
export interface AttachmentItem {
  id?: string
  /** Tells apart the attachments that are not stored yet. */
  uid?: string
  attachLink?: string
  attachName?: string
  originalName?: string
  extension?: string
  size?: number
  /** Which document it is; titles and accounts each have their own codes. */
  attachType?: string | number
  /** The name of a title's group of documents. */
  type?: string
  opType?: ChangeRecord<unknown>['opType']
}
/** Replies have bare items; requests wrap each in a change record. */
export type Attachments = (AttachmentItem | ChangeRecord<AttachmentItem>)[] | null

/** A billing header as the customer's profile knows it. */
export interface InvoiceTitleRecord extends Partial<BillingHeader> {
  customerBasicInfoId?: string
  customerAbbreviation?: string
  customerCategoryList?: string[]
  filingType?: string
  isDefaultAgentHeader?: number | string
  saleDeposit?: number | string
  afterSalesDeposit?: number | string
  legalPerson?: string
  legalPersonPhone?: string
  legalPersonIdcard?: string
  legalPersonIdcardFront?: string
  legalPersonIdcardBack?: string
  taxpayerIdentificationNumber?: string
  businessLicenseName?: string
  businessLicense?: string
  businessAddress?: string
  registeredPhone?: string
  registeredCapital?: number | string
  billingType?: string
  isMailed?: number
  isSelfInvoice?: number
  invoiceContact?: string
  invoiceContactPhone?: string
  invoiceEmail?: string
  invoiceMailingAddress?: string
  electronicSignatureContact?: string
  electronicSignaturePhone?: string
  electronicSignatureIdcard?: string
  electronicSignatureEmail?: string
  customerBasicAttachList?: Attachments
  /** The attachments, as some replies name them. */
  attachmentList?: Attachments
  /** The title's codes in other systems. Replies have them in this field; requests send them in the next one. */
  customerSystemCodeList?: object[] | null
  customerSystemHeaderList?: object[] | null
}

export const getHeaderInfoDetail = (id: string) =>
  get<InvoiceTitleRecord>('/zentrik-beforesale/headerinfo/detail', { id })
