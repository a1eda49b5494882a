import type { PageQuery } from './query'
import { del, get, patient, post, type PageResult } from '@/signin/request'

/** A problem that a store has found on a vehicle before its sale. */
export interface PreSalesProblemReport {
  id?: string
  reportNo?: string
  /** In some list rows, this is the report's number, and `productName` is the product. */
  code?: string
  productName?: string
  /** 1 draft, 2 waiting, 3 under review, 4 approved, 5 returned, 6 unfounded. */
  approvalStatus?: number
  vin?: string
  sn?: string
  projectName?: string
  modelCode?: string
  seriesCode?: string
  signDate?: string
  /** A text such as "5/7/24, 3:05 PM". */
  reportDate?: string
  createTime?: string
  partName?: string
  partCode?: string
  partOneTypeName?: string
  partTwoTypeName?: string
  reporterName?: string
  reporterNo?: string
  /** The name of a category, or its id. */
  problemType?: string
  isSystemProcessing?: number | null
  problemDesc?: string
  additionalPartNum?: string
  linkMan?: string
  registeredPhone?: string
  mailingAddress?: string
  /** 1 if the approver does not have to give a final plan. */
  needAssist?: number | string
  assistDept?: string
  responsibleDept?: string
  internalProblemType?: string
  biz?: string
  bizCode?: string
  logisticsCompany?: string
  trackingNumber?: string
  factoryDisposalPlan?: string
  finalDisposalPlan?: string
  submitDeptCode?: string
  attachList?: { fileName?: string; filePath?: string }[] | null
}

export interface ProblemReportConfig {
  id: string
  type: string
  isSystemProcessing?: number | null
}

const problems = '/zentrik-beforesale/beforesale/problem'

export const fetchPreSalesProblemList = (query: PageQuery) =>
  post<PageResult<PreSalesProblemReport> | PreSalesProblemReport[]>(`${problems}/getList`, query)

export const fetchPreSalesProblemDetail = (reportNo: string) =>
  get<PreSalesProblemReport | null>(`${problems}/detail`, { reportNo })

/** Saves a draft or submits, depending on `approvalStatus`. The form shows its own error message. */
export const submitPreSalesProblem = (report: PreSalesProblemReport) =>
  post<{ reportNo?: string } | null>(`${problems}/submit`, report, {
    ...patient,
    headers: { 'X-No-Toast': '1' },
  })

export const deletePreSalesProblem = (reportNo: string) => del(`${problems}/delete`, { reportNo })

type ConfigPage = { records?: ProblemReportConfig[] | null }
type ConfigReply = ConfigPage & { data?: ConfigPage | null; problemReportConfig?: ProblemReportConfig[] }

/** All categories. The backend uses several formats for the list. */
export async function fetchProblemReportConfigList() {
  const reply = await post<ProblemReportConfig[] | ConfigReply | null>(`${problems}/config/getList`, {
    size: 1000,
    current: 1,
  })
  const { data } = reply
  const found = Array.isArray(data)
    ? data
    : (data?.problemReportConfig ?? data?.records ?? data?.data?.records)
  return { ...reply, data: { problemReportConfig: found ?? [] } }
}
