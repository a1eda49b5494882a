import type { AbnormalReport } from '@/api/beforesaleAbnormal'
import { personOf } from './owners'
import { Collection } from '../../kit/collection'
import { picture } from '../../kit/pictures'
import { hoursAgo, now, rows } from '../../kit/sample'
import { startApproval } from '../../world/approvals'
import type { Person } from '../../world/people'
import { archive } from '../../world/storeArchive'

interface Closure extends AbnormalReport {
  id: string
  abnormalNumber: string
}

export const closures = new Collection<Closure>([])

let lastNumber = 260000

export const newClosure = (report: AbnormalReport, by: Person, createTime = now()) =>
  closures.insert({
    ...report,
    abnormalNumber: `YC${++lastNumber}`,
    handleStatus: 1,
    createUserName: by.name,
    createTime,
  })

export function submitClosure(closure: Closure, by: Person, submitTime = now()) {
  Object.assign(closure, { handleStatus: 2, submitTime })
  startApproval(
    {
      pageKey: 'abnormalOpsReportsDetail',
      urlQuery: { taskId: closure.abnormalNumber },
      subject: `${closure.storeName}，${closure.closureStartTime?.slice(0, 10)} 起歇业`,
      by,
      onEnd: approved => Object.assign(closure, { handleStatus: approved ? 3 : 4, approvalTime: now() }),
    },
    { createTime: submitTime },
  )
}

// ---- sample data

const reasons = ['门前道路施工，车辆无法进出', '店内电路改造', '店员集中参加厂家培训', '门头翻新']
const midnightIn = (days: number) => `${hoursAgo(-24 * days).slice(0, 10)} 00:00:00`

for (const by of ['agentstore', 'store'].map(personOf)) {
  const store = archive.user.rows.find(({ storeCode }) => storeCode === by.departments[0]!.code)!
  const ranges = String(store.serviceRange).split(',')
  // the oldest first
  const statuses = [...rows(20, i => [3, 4, 5, 3][i % 4]!), 2, 1]
  for (const [i, handleStatus] of statuses.entries()) {
    const daysAgo = (statuses.length - 1 - i) * 3
    const time = hoursAgo(daysAgo * 24 + 3)
    const report: AbnormalReport = {
      storeCode: store.storeCode,
      storeName: store.storeName,
      agentCode: store.belongCustomerGroupCode,
      agentName: store.belongCustomerGroupName,
      serviceRange: ranges[i % ranges.length],
      abnormalType: i % 5 === 3 ? '2' : '1',
      closureStartTime: midnightIn(7 - daysAgo),
      closureEndTime: midnightIn(9 - daysAgo),
      description: reasons[i % reasons.length],
      fileList:
        i % 2
          ? []
          : [{ fileName: '通知.png', filePath: picture('document', `closure ${i}`), uploadTime: time }],
    }
    const closure = newClosure(report, by, time)
    if (handleStatus === 2) submitClosure(closure, by, time)
    if (handleStatus > 2)
      Object.assign(closure, { handleStatus, submitTime: time, approvalTime: hoursAgo(daysAgo * 24) })
  }
}
