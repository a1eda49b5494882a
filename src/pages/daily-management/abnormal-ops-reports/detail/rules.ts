import dayjs from 'dayjs'
import type { AbnormalReport } from '@/api/beforesaleAbnormal'
import type { DictionaryItem } from '@/api/system'
import { isBlank, type Fault, type ReportAttachment } from '@/components/daily/reportForm'
import { sameCode } from '@/utils/sameCode'

export type AbnormalDraft = AbnormalReport & { attachments: ReportAttachment[] }

export const emptyReport = (): AbnormalDraft => ({
  abnormalNumber: '',
  storeName: '',
  agentName: '',
  serviceRange: '',
  abnormalType: '',
  closureStartTime: '',
  closureEndTime: '',
  description: '',
  handleStatus: '',
  approvalTime: '',
  attachments: [],
})

export const hasPeriod = ({ abnormalType }: AbnormalReport) => ['1', '2'].includes(String(abnormalType))

export function firstFault(report: AbnormalReport, now = dayjs()): Fault | undefined {
  const tomorrow = now.add(1, 'day').startOf('day')
  const [start, end] = [dayjs(report.closureStartTime), dayjs(report.closureEndTime)]
  const closes = hasPeriod(report)
  const checks: [fails: boolean, field: keyof AbnormalReport, text: string][] = [
    [!report.storeName, 'storeName', 'fillInStoreName'],
    [!report.agentName, 'agentName', 'fillInAgentName'],
    [!report.serviceRange, 'serviceRange', 'selectBusinessScope'],
    [!report.abnormalType, 'abnormalType', 'selectAbnormalType'],
    [closes && !report.closureStartTime, 'closureStartTime', 'selectClosureStartTime'],
    [closes && !report.closureEndTime, 'closureEndTime', 'selectClosureEndTime'],
    [closes && start.isBefore(tomorrow), 'closureStartTime', 'earliestStartTime'],
    [closes && end.isAfter(start.add(30, 'day')), 'closureEndTime', 'endTimeNotExceed30Days'],
    [closes && start.isAfter(tomorrow.add(30, 'day')), 'closureStartTime', 'latestStartTime'],
    [closes && !end.isAfter(start), 'closureEndTime', 'endTimeGreaterThanStartTime'],
    [isBlank(report.description), 'description', 'fillInAbnormalDescription'],
  ]
  const failed = checks.find(([fails]) => fails)
  return failed && { field: failed[1], message: `abnormalOpsReports.detail.validateText.${failed[2]}` }
}

/**
 * The first and last selectable days for both dates, and where the wheels start. The last day passes the checks at
 * midnight.
 */
export function periodBounds(start?: string, now = dayjs()) {
  const day = (from: dayjs.Dayjs, days: number) => from.add(days, 'day').format('YYYY-MM-DD')
  const afterStart = start ? { min: day(dayjs(start), 1), max: day(dayjs(start), 30) } : {}
  return {
    start: { min: day(now, 1), max: day(now, 31), proposed: `${day(now, 1)} 00:00:00` },
    end: { ...afterStart, proposed: `${day(now, 2)} 00:00:00` },
  }
}

/**
 * The names that are stored beside the codes: those of the dictionaries, whatever the user's language. An unchanged
 * code keeps its stored name if the dictionary could not be loaded.
 */
export function storedLabels(
  report: AbnormalReport,
  items: (dictionary: string) => DictionaryItem[],
  stored: AbnormalReport = {},
) {
  function label(dictionary: string, field: 'serviceRange' | 'abnormalType' | 'handleStatus') {
    const item = items(dictionary).find(({ dictKey }) => sameCode(dictKey, report[field]))
    const known = sameCode(stored[field], report[field]) ? stored[`${field}Label`] : ''
    return item?.dictValue ?? known ?? ''
  }
  return {
    serviceRangeLabel: label('store_service_range', 'serviceRange'),
    abnormalTypeLabel: label('abnormal_type', 'abnormalType'),
    handleStatusLabel: label('handle_status', 'handleStatus'),
  }
}

export const payloadOf = ({ attachments, ...report }: AbnormalDraft): AbnormalReport => ({
  ...report,
  fileList: attachments.map(({ fileName, fileUrl, uploadTime }) => ({
    fileName,
    filePath: fileUrl,
    uploadTime,
  })),
})
