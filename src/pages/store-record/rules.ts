import dayjs from 'dayjs'
import type { CallRecord } from '@/api/aftersaleQueue'
import { contains, oneOf, queryItems } from '@/utils/query'

export const allStatuses = '-1'
export const allEngineers = 'all'

export const currentDay = () => dayjs().format('YYYY-MM-DD')

/** The filter of the queue. */
export interface Narrowing {
  keyword: string
  statuses: string[]
  /** Undefined for today. */
  day?: string
  engineerCode: string
}

export function queueConditions({ keyword, statuses, day, engineerCode }: Narrowing, today: string) {
  const otherDay = day === today ? undefined : day
  return queryItems(
    [
      contains('orderCodeOrSvcCode', keyword),
      statuses.includes(allStatuses) ? undefined : oneOf('queueStatus', statuses),
      contains('arrivalDate', otherDay),
      engineerCode === allEngineers ? undefined : oneOf('engineerCode', engineerCode),
      // despite the name, the backend expects "0" for today
      contains('isToday', otherDay ? '1' : '0'),
    ],
    'text',
  )
}

/** The chosen statuses after a tap. "All" excludes the others. */
export function toggleStatus(chosen: string[], status: string): string[] {
  if (status === allStatuses) return [allStatuses]
  const others = chosen.filter(one => one !== allStatuses && one !== status)
  return chosen.includes(status) ? others : [...others, status]
}

/** All sentences to speak, including repetitions. If the backend sends no text, only the number is called. */
export const announcementsOf = (records: CallRecord[] | null): string[] =>
  (records ?? []).flatMap(({ svcCode, callNumberContent, callNumberTimes }) => {
    const text = (callNumberContent || '#').replace('#', () => svcCode ?? '')
    return text ? Array.from({ length: callNumberTimes ?? 1 }, () => text) : []
  })
