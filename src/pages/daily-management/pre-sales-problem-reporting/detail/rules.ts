import dayjs from 'dayjs'
import type { PreSalesProblemReport } from '@/api/beforesaleProblem'
import { isBlank, type Fault, type ReportAttachment } from '@/components/daily/reportForm'
import { isEmpty } from '@/components/form/field'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'

export type PreSalesDraft = PreSalesProblemReport & { attachments: ReportAttachment[] }

/** The catalogue key of a text in the form. */
export const key = (name: string) => `preSalesProblemReporting.detail.${name}`

/**
 * The hours allowed after the sign date, by category. The backend has only the category's text, in one of two
 * languages.
 */
export const timeLimits = new Map([
  ['运损外观类、缺整个附件包', 48],
  ['Transport appearance / missing full accessory pack', 48],
  ['车辆/附件包内-缺件错件类', 720],
  ['Vehicle/accessory pack — missing/wrong parts', 720],
])

/** In the order of the checks, with the name of the label. */
const required = {
  vin: 'vin',
  sn: 'sn',
  projectName: 'productName',
  partName: 'sparePartName',
  partCode: 'sparePartCode',
  reporterName: 'feedbackUser',
  problemType: 'problemCategory',
  problemDesc: 'problemDescription',
  additionalPartNum: 'extraCount',
  linkMan: 'contact',
  registeredPhone: 'phone',
  mailingAddress: 'address',
}

const fillIn = (label: string) => t(key('confirm.firstErrorFillPrefix'), { label: t(key(`labels.${label}`)) })

function getFirstRequiredError(report: PreSalesDraft): Fault | undefined {
  for (const [field, label] of Object.entries(required)) {
    const value = report[field as keyof typeof required]
    if (isBlank(value)) return { field, message: fillIn(label) }
    if (field === 'registeredPhone' && String(value).replace(/\D/g, '').length !== 11)
      return { field, message: t(key('confirm.invalidPhone')) }
  }
  return report.attachments.length
    ? undefined
    : { field: 'attachments', message: t(key('confirm.needAttachment')) }
}

/** The first error in a report. The time limit for drafts is checked by the backend. */
export function firstFault(report: PreSalesDraft, isNew: boolean, now = dayjs()): Fault | undefined {
  const hours = report.signDate ? now.diff(report.signDate, 'hour', true) : NaN
  if (!(hours >= 0)) return { field: 'signDate', message: t(key('confirm.needSignBeforeSubmit')) }
  if (isNew && hours >= (timeLimits.get(report.problemType ?? '') ?? Infinity))
    return { field: 'problemType', message: t(key('submit.timeout')) }
  return getFirstRequiredError(report)
}

/** The first missing field that the approver has to fill in. */
export function approverFault(report: PreSalesProblemReport): Fault | undefined {
  const plans = [
    'factoryDisposalPlan',
    ...(sameCode(report.needAssist, 1) ? [] : ['finalDisposalPlan' as const]),
  ] as const
  const field = plans.find(plan => isBlank(report[plan]))
  return field && { field, message: fillIn(field) }
}

/** The loaded report with the user's changes. An empty field is sent only if it clears a loaded value. */
export function payloadOf(
  { attachments, ...draft }: PreSalesDraft,
  loaded: PreSalesProblemReport,
): PreSalesProblemReport {
  const given = Object.entries(draft).filter(
    ([name, value]) => !isEmpty(value) || !isEmpty(loaded[name as keyof PreSalesProblemReport]),
  )
  return {
    ...loaded,
    ...Object.fromEntries(given),
    needAssist: Number(draft.needAssist) || 0,
    isSystemProcessing: isEmpty(draft.isSystemProcessing) ? null : Number(draft.isSystemProcessing),
    attachList: attachments.map(({ fileName, fileUrl }) => ({ fileName, filePath: fileUrl })),
  }
}
