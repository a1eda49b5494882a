/** Applications to close some or all business scopes of a customer. */
import type { GroupHeader } from './beforesaleStore'
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

const base = '/zentrik-beforesale'
/**
 * The same code may be 12 in one reply and "12" in another as far as this type tells, so convert
 * both sides to text before comparing them with ===.
 */
type Code = string | number
/**
 * A single code can stand here without a list. Check with Array.isArray before looping, because
 * iterating over the lone text "12" yields "1" and "2".
 */
type Codes = Code[] | Code | null

export interface CustomerGroupEntry {
  id?: Code
  customerBasicInfoId?: string
  merchantCode?: string
  merchantName?: string
}

export interface ClosureHeader extends GroupHeader {
  customerAbbreviation?: string
  name?: string
  headerName?: string
}

/**
 * List rows, details and submissions share this shape. Every field is optional, so even `id` needs
 * a check.
 */
export interface CustomerClosureApplication {
  id?: string
  applyNo?: string
  approvalStatus?: Code
  merchantName?: string
  merchantCode?: string
  customerBasicInfoId?: string
  headerIdList?: Codes
  headerList?: ClosureHeader[] | null
  /** The scopes to close. */
  customerCategoryList?: Codes
  closureReason?: string
  closureMethod?: string
  successorMerchantName?: string
  successorMerchantCode?: string
  successorCustomerBasicInfoId?: string
  successorHeaderId?: Code
  successorHeader?: ClosureHeader | null
  remark?: string
  createTime?: string
}

export const fetchCustomerBasicInfoList = (body: { search: string }) =>
  post<CustomerGroupEntry[] | null>(`${base}/customerbasicinfo/list`, body)

export const fetchCustomerClosureApplyPage = (query: PageQuery) =>
  post<PageResult<CustomerClosureApplication>>(`${base}/customerclosureapply/page`, query)

/**
 * The data may be null, so test it before reading fields.
 */
export const fetchCustomerClosureApplyDetail = (id: string) =>
  get<CustomerClosureApplication | null>(`${base}/customerclosureapply/detail`, { id })

/**
 * Sends the whole application, passing `patient` as the request options.
 */
export const submitCustomerClosureApplyFlow = (application: CustomerClosureApplication) =>
  post(`${base}/customerclosureapplyflow/submit`, application, patient)
