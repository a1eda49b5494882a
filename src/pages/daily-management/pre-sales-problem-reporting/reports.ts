/** Shared by the list of reports and the form. */
import dayjs from 'dayjs'
import { shallowRef } from 'vue'
import {
  fetchPreSalesProblemList,
  fetchProblemReportConfigList,
  type ProblemReportConfig,
} from '@/api/beforesaleProblem'
import type { QueryItem } from '@/api/query'
import { t } from '@/locale'
import { onShow } from '@/shell/page'
import { quietly } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { queryItem, queryItems } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import type { StatusTone } from '@/utils/statusTones'

export const preSalesListPath = '/pages/daily-management/pre-sales-problem-reporting/index'
export const preSalesFormPath = '/pages/daily-management/pre-sales-problem-reporting/detail/index'

const statuses: [name: string, tone: StatusTone][] = [
  ['created', 'waiting'],
  ['pending', 'moving'],
  ['approving', 'moving'],
  ['approved', 'done'],
  ['rejected', 'refused'],
  ['invalid', 'over'],
]

export const statusOptions = () =>
  statuses.map(([name, tone], i) => ({
    value: i + 1,
    text: t(`preSalesProblemReporting.status.${name}`),
    tone,
  }))

export const statusOf = (code: unknown): { text?: string; tone?: StatusTone } =>
  statusOptions()[Number(code) - 1] ?? {}

/** The newest reports first. The service expects the type of the `scene` condition as text. */
export const findReports = (page: { current: number; size: number }, items: (QueryItem | undefined)[]) =>
  fetchPreSalesProblemList({
    ...page,
    sortField: 'reportNo',
    sortOrder: 'desc',
    items: queryItems([...items, queryItem('scene', '10', 'app')]),
  })

/** The service sends the rows with or without a page around them. */
export async function newestReports(size: number, ...items: (QueryItem | undefined)[]) {
  const found = dataOf(await findReports({ current: 1, size }, items))
  return Array.isArray(found) ? found : found?.records
}

const serviceDate = /^(\d{1,2})\/(\d{1,2})\/(\d{2,4}),\s*(\d{1,2}):(\d{2})\s*(AM|PM)?$/i

/**
 * Formats a time such as "5/7/24, 3:05 PM". It has no seconds, so they are taken from the creation time if possible.
 */
export function formatDate(reportDate?: string | null, createTime?: string | null): string {
  const text = String(reportDate ?? '').trim()
  const [created, reported] = [createTime, text].map(time =>
    time && dayjs(time).isValid() ? dayjs(time) : undefined,
  )
  const parts = serviceDate.exec(text)
  if (!parts) return (created ?? reported)?.format('YYYY-MM-DD HH:mm:ss') ?? (text || createTime || '')

  const [, month, day, year = '', clockHour, minute, half = ''] = parts
  let hour = Number(clockHour)
  if (/pm/i.test(half) && hour < 12) hour += 12
  if (/am/i.test(half) && hour === 12) hour = 0
  const two = (part: unknown) => String(part).padStart(2, '0')
  const date = `${year.length === 2 ? `20${year}` : year}-${two(month)}-${two(day)}`
  return `${date} ${two(hour)}:${minute}:${two(created?.second() ?? 0)}`
}

/** The categories of problems. If they cannot be loaded, a report shows its stored texts. */
export function useCategories() {
  const known = shallowRef<ProblemReportConfig[]>([])
  async function load() {
    if (!known.value.length) known.value = (await fetchProblemReportConfigList()).data.problemReportConfig
    return known.value
  }
  onShow(() => load().catch(quietly))

  const find = (stored?: string) =>
    stored ? known.value.find(({ type, id }) => type === stored || sameCode(id, stored)) : undefined
  return { load, find, label: (stored?: string) => find(stored)?.type ?? stored }
}
