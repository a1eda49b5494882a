import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

const path = '/vexor-system/system/powerBiBind'

/** The data that selects a user's report. */
interface ReportKey {
  /** 1 maker's staff, 2 customers, 3 stores. */
  userCustomType?: number | string
  userRole?: string
  powerBiWorkspaceId?: string
  powerBiReportId?: string
}

export interface Report extends ReportKey {
  id: string
  reportName?: string
  powerBiAccount?: string
  createTime?: string
}

export const fetchPowerBiReports = (query: PageQuery) => post<PageResult<Report>>(`${path}/reports`, query)

/** A short-lived token and the address, to show the report. */
export interface ReportAccess {
  token?: string
  report?: { embedUrl?: string; id?: string }
}

export const assemblePowerBiEmbed = (key: ReportKey) => post<ReportAccess | null>(`${path}/assemble`, key)
