/*
 * Lists Power BI reports and gives out what is needed to embed one. Every report belongs to one of
 * three user types, and a user's kind of department decides which type applies. Both calls go
 * through the same narrowed collection, so a user can open just the reports that the list can
 * show.
 */
import type { assemblePowerBiEmbed, fetchPowerBiReports, Report, ReportAccess } from '@/api/reports'
import { fail, post } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import type { Kind, User } from '../../world/people'
import { hoursAgo, rows } from '../../kit/sample'

const subjects = [
  '销量日报',
  '库存周转',
  '备件满足率',
  '工单时效',
  '返利进度',
  '旧件返厂',
  '客户回访',
  '门店达成',
]
const regions = ['全国', '华东', '华南', '华北', '西南', '华中']
const roles = ['渠道经理', '仓库管理员', '店长']

/**
 * The numbers have to match those given to the reports below, which run from 1 to 3.
 */
const userType: Record<Kind, number> = {
  maker: 1,
  provider: 2,
  agent: 2,
  store: 3,
  directStore: 3,
  agentStore: 3,
}

const reports = new Collection<Report>(
  rows(3 * subjects.length * regions.length, (i): Omit<Report, 'id'> => {
    // Three rows in a row share a subject, one for each user type. Row 7 has type 7 % 3 + 1 = 2
    // and subject 2, which makes the name 华南备件满足率. There are 144 rows, 48 for each type.
    const userCustomType = (i % 3) + 1
    const subject = Math.floor(i / 3)
    return {
      reportName: `${regions[subject % regions.length]}${subjects[subject % subjects.length]}`,
      userCustomType,
      userRole: roles[userCustomType - 1],
      powerBiWorkspaceId: `9f1c2b7e-0000-4000-8000-00000000000${userCustomType}`,
      powerBiReportId: `4b6d8e2a-0000-4000-8000-${String(i).padStart(12, '0')}`,
      powerBiAccount: `report${userCustomType}@zentrik.example`,
      createTime: hoursAgo(30 + i * 31),
    }
  }),
)
const of = (user: User) => reports.where(({ userCustomType }) => userCustomType === userType[user.kind])

export default [
  post<typeof fetchPowerBiReports>('/vexor-system/system/powerBiBind/reports')(({ user, body }) =>
    of(user).page(body),
  ),
  post<typeof assemblePowerBiEmbed>('/vexor-system/system/powerBiBind/assemble')(
    ({ user, body }): ReportAccess => {
      // A report of another user type fails just like an unknown id.
      const report =
        of(user).rows.find(({ powerBiReportId }) => powerBiReportId === body.powerBiReportId) ??
        fail(500, '报表不存在或已取消授权')
      // The address needs both ids: the report's own and that of the workspace it lies in.
      const { powerBiReportId: id, powerBiWorkspaceId } = report
      return {
        token: 'sample',
        report: {
          id,
          embedUrl: `https://app.powerbi.com/reportEmbed?reportId=${id}&groupId=${powerBiWorkspaceId}`,
        },
      }
    },
  ),
]
