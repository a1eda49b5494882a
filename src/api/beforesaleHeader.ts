import type { ChangeRecord } from './changeRecord'
import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

export interface HeaderNode {
  code: string
  name: string
  /** Only billing headers have this; the other nodes are groups. */
  isHeader?: boolean
  childList?: HeaderNode[]
}

export const queryCustomerHeaderByAccount = (account: string) =>
  get<HeaderNode>('/zentrik-beforesale/headerinfo/queryCustomerHeaderByAccount', { account })

/** A company that the maker invoices. */
export interface BillingHeader {
  id: string
  sapCustomerCode?: string
  customerCode?: string
  customerName?: string
  registeredAddress?: string
  registeredPhone?: string
  /** Account types: "40" pays for spare parts, "50" is a store's quota, "60" holds rebates. */
  accountDtoList?: HeaderAccount[] | null
  accountDto?: HeaderAccount | null
  /** 1 for the merchant's default header. */
  isDefaultHeader?: number | string
}

interface HeaderAccount {
  accountType: string
  accountBalance: number | string
}

export const fetchHeaderInfoPage = (query: PageQuery) =>
  post<PageResult<BillingHeader>>('/zentrik-beforesale/headerinfo/page', query)

/** The headers whose accounts the user may see. */
export const fetchHeaderInfoFinancePage = (query: PageQuery) =>
  post<PageResult<BillingHeader>>('/zentrik-beforesale/headerinfo/finance/page', query)

/** A document for an invoice title or a bank account. */
export interface AttachmentItem {
  id?: string
  /** Identifies an attachment that has not been stored yet. */
  uid?: string
  attachLink?: string
  attachName?: string
  originalName?: string
  extension?: string
  size?: number
  /** The type of document. Invoice titles and bank accounts use different codes. */
  attachType?: string | number
  /** The name of the group of documents, for an invoice title. */
  type?: string
  opType?: ChangeRecord<unknown>['opType']
}
/** Replies contain plain items; requests wrap each one in a `ChangeRecord`. */
export type Attachments = (AttachmentItem | ChangeRecord<AttachmentItem>)[] | null

/** A billing header in the customer's profile. */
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
  /** The attachments, under the name that some replies use. */
  attachmentList?: Attachments
  /** The header's codes in other systems: the first field in replies, the second in requests. */
  customerSystemCodeList?: object[] | null
  customerSystemHeaderList?: object[] | null
}

export const getHeaderInfoDetail = (id: string) =>
  get<InvoiceTitleRecord>('/zentrik-beforesale/headerinfo/detail', { id })
