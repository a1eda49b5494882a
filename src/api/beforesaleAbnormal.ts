import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

/** A store's report that it will be closed for a while. */
export interface AbnormalReport {
  id?: string
  abnormalNumber?: string
  storeCode?: string
  storeName?: string
  agentCode?: string
  agentName?: string
  /** One business range, or all of the store's, joined by commas, if none has been chosen. */
  serviceRange?: string
  serviceRangeLabel?: string
  /** "1" a temporary closure, "2" a rectification. */
  abnormalType?: string
  abnormalTypeLabel?: string
  closureStartTime?: string
  closureEndTime?: string
  description?: string
  /** 1 draft, 2 in approval, 3 approved, 4 returned, 5 voided. */
  handleStatus?: number | string
  handleStatusLabel?: string
  approvalTime?: string
  createUserName?: string
  createTime?: string
  submitTime?: string
  fileList?: { fileName?: string; filePath?: string; uploadTime?: string }[] | null
}

const reports = '/zentrik-beforesale/store/operate/abnormal/app'
const flow = '/zentrik-beforesale/storeOperateAbnormal/flow'

export const fetchAbnormalReportPage = (query: PageQuery) =>
  post<PageResult<AbnormalReport>>(`${reports}/page`, query)

export const fetchAbnormalReport = (id: string) => get<AbnormalReport | null>(`${reports}/details`, { id })

export const fetchAbnormalReportInApproval = (bussKey: string) =>
  get<AbnormalReport | null>(`${flow}/getDetailByApplyCode`, { bussKey })

export const addAbnormalReport = (report: AbnormalReport) => post(`${reports}/add`, report, patient)
export const updateAbnormalReport = (report: AbnormalReport) => post(`${reports}/update`, report)
export const submitAbnormalReport = (report: AbnormalReport) => post(`${flow}/submit`, report, patient)

// The backend expects GETs for these two changes.
export const deleteAbnormalReport = (id: string) => get(`${reports}/delete`, { id })
export const voidAbnormalReport = (id: string) => get(`${reports}/voided`, { id })
