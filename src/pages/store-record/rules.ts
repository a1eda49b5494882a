import dayjs from 'dayjs'
import type { CallRecord } from '@/api/aftersaleQueue'
import { contains, oneOf, queryItems } from '@/utils/query'

export const allStatuses = '-1'
export const allEngineers = 'all'

export const currentDay = () => dayjs().format('YYYY-MM-DD')

/** What the queue is narrowed by. */
export interface Narrowing {
  keyword: string
  statuses: string[]
  /** None: today, whichever day that is by now. */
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
      // whatever its name suggests, the backend takes "0" for today
      contains('isToday', otherDay ? '1' : '0'),
    ],
    'text',
  )
}

/** The chip for all statuses goes with no other. */
export function toggleStatus(chosen: string[], status: string): string[] {
  if (status === allStatuses) return [allStatuses]
  const others = chosen.filter(one => one !== allStatuses && one !== status)
  return chosen.includes(status) ? others : [...others, status]
}

/** Every sentence to speak, repeats included. Where the backend gives no wording, the bare code is called. */
export const announcementsOf = (records: CallRecord[] | null): string[] =>
  (records ?? []).flatMap(({ svcCode, callNumberContent, callNumberTimes }) => {
    const text = (callNumberContent || '#').replace('#', () => svcCode ?? '')
    return text ? Array.from({ length: callNumberTimes ?? 1 }, () => text) : []
  })
