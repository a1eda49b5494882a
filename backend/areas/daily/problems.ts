import dayjs from 'dayjs'
import type { PreSalesProblemReport, ProblemReportConfig } from '@/api/beforesaleProblem'
import { personOf } from './owners'
import { findVehicle, productOf } from './vehicles'
import { fail } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { picture } from '../../kit/pictures'
import { hoursAgo, now, rows } from '../../kit/sample'
import { startApproval } from '../../world/approvals'
import { spareParts } from '../../world/goods'
import type { Department, Person } from '../../world/people'
import { notActivated } from '../../world/vehicles'

export interface Problem extends PreSalesProblemReport {
  id: string
  reportNo: string
  owner: Department
}

export const problems = new Collection<Problem>([], { scene: () => 'app' })

export const categories: (ProblemReportConfig & { hours?: number })[] = [
  { id: '1', type: '运损外观类、缺整个附件包', isSystemProcessing: 1, hours: 48 },
  { id: '2', type: '车辆/附件包内-缺件错件类', isSystemProcessing: 1, hours: 720 },
  { id: '3', type: '车辆功能故障类', isSystemProcessing: 0 },
  { id: '4', type: '合格证问题类', isSystemProcessing: 0 },
]

let lastNumber = 260000

export const newProblem = (report: PreSalesProblemReport, owner: Department, createTime = now()) =>
  problems.insert({
    ...report,
    reportNo: `SQ${++lastNumber}`,
    owner,
    createTime,
    reportDate: dayjs(createTime).format('M/D/YY, h:mm A'),
  })

export function checkSubmission({ vin, problemType }: PreSalesProblemReport) {
  const { activateTime, signDate } = findVehicle(vin) ?? fail(500, 'VIN 或者 SN 不存在')
  if (activateTime) fail(500, '此车辆已激活，无法提交售前问题')
  if (!signDate) fail(500, '车辆尚未签收')
  const limit = categories.find(({ id, type }) => problemType === type || problemType === id)?.hours
  if (limit && dayjs().diff(signDate, 'hour', true) >= limit) fail(500, `已超出处理时效（${limit} 小时）`)
}

const approversFields = [
  'responsibleDept',
  'internalProblemType',
  'logisticsCompany',
  'trackingNumber',
  'factoryDisposalPlan',
  'finalDisposalPlan',
]

/** Starts the two reviews of a report. A report that is already under review starts with the second. */
export function review(problem: Problem, by: Person, createTime = now()) {
  const steps = [
    { nodeId: 'review', name: '工厂处理' },
    { nodeId: 'confirm', name: '售后确认' },
  ]
  startApproval<Record<string, unknown>>(
    {
      pageKey: 'preSalesDetail',
      urlQuery: { taskId: problem.reportNo },
      subject: `${problem.projectName}，${problem.partName}`,
      by,
      steps: steps.slice(problem.approvalStatus === 3 ? 1 : 0),
      onAction({ result, data = {} }) {
        Object.assign(
          problem,
          Object.fromEntries(Object.entries(data).filter(([name]) => approversFields.includes(name))),
        )
        if (result === 'agree') problem.approvalStatus = 3
      },
      onEnd: approved => (problem.approvalStatus = approved ? 4 : 5),
    },
    { createTime },
  )
}

// ---- sample data

const descriptions = [
  '拆箱后发现右侧护板有约 5 厘米划痕',
  '附件包内缺少该配件',
  '通电后无反应，PN 码 2026-0418',
  '合格证型号与实车不符',
]

function sample(i: number, approvalStatus: number, by: Person): PreSalesProblemReport {
  // the first three have been signed for before the oldest report
  const { vin, vehicleSn, model, signDate } = notActivated[i % 3]!
  const part = spareParts.filter(({ models }) => models.includes(model.modelCode))[i % 5]!
  const isDecided = approvalStatus > 2
  return {
    approvalStatus,
    vin,
    sn: vehicleSn,
    signDate,
    modelCode: model.modelCode,
    seriesCode: model.seriesCode,
    partCode: part.code,
    partName: part.name,
    partOneTypeName: part.category[0],
    partTwoTypeName: part.category[1],
    projectName: productOf(model).productName,
    problemType: categories[i % 4]!.type,
    problemDesc: descriptions[i % 4],
    reporterName: by.name,
    reporterNo: by.account,
    linkMan: by.name,
    registeredPhone: by.phone,
    additionalPartNum: '1',
    mailingAddress: `${by.departments[0]!.name}（前台收）`,
    submitDeptCode: by.departments[0]!.code,
    ...(approvalStatus === 3 ? { needAssist: 1, assistDept: '质量部' } : { needAssist: 0 }),
    biz: approvalStatus > 1 ? '许文涛' : undefined,
    factoryDisposalPlan: isDecided ? '已核对出厂记录' : undefined,
    finalDisposalPlan: { 4: '补发配件一件，三日内寄出', 5: '照片无法确认问题，请重新上报', 6: '非出厂问题' }[
      approvalStatus
    ],
    attachList: [{ fileName: '现场照片.png', filePath: picture(part.shape, `problem ${i}`) }],
  }
}

for (const by of ['agentstore', 'store'].map(personOf)) {
  const owner = by.departments[0]!
  // the oldest first; the newest are a draft and two in approval
  const statuses = [...rows(20, i => [4, 4, 5, 6, 1][i % 5]!), 3, 2, 1]
  for (const [i, status] of statuses.entries()) {
    const time = hoursAgo((statuses.length - i) * 11)
    const problem = newProblem(sample(i, status, by), owner, time)
    if (status === 2 || status === 3) review(problem, by, time)
    // two records with the same report number
    if (i === 15) problems.insert({ ...problem, problemDesc: `${problem.problemDesc}（已补充照片）` })
  }
}
