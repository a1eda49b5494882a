import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

export interface Contract {
  id: string
  contractNo?: string
  /** The contract's number is in one of these five fields. */
  contractNoOa?: string
  oaContractCode?: string
  contract_no_oa?: string
  oaContractNo?: string
  contractNoOA?: string
  contractName?: string
  templateName?: string
  signDate?: string
  contractStatus?: string
  contractAmount?: number | string
  province?: string
  city?: string
  county?: string
  contractDescribe?: string
  startTime?: string
  endTime?: string
  approvalTime?: string
}

export const fetchContractPage = (query: PageQuery) =>
  post<PageResult<Contract>>('/zentrik-beforesale/contract/page', query)

/** A contract during its approval. */
export interface SubmittedContract extends Contract {
  applicantName?: string
  submissionTime?: string
  customerName?: string
  /** The company that the maker invoices. */
  headerName?: string
}

export const fetchContractByFlowNo = (flowNo: string) =>
  get<SubmittedContract | null>('/zentrik-beforesale/contract/detail-by-flowno', { flowNo })
