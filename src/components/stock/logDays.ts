import dayjs from 'dayjs'
import { t } from '@/locale'
import { monthDays, monthKey } from '@/utils/month'

/** What a log is asked for. */
export interface LogPeriod {
  /** The first and the last day. */
  days: [from: string, to: string]
  /** Its key, when a month was chosen and not a span of days. */
  month?: string
}

export const wholeMonth = (month = monthKey()): LogPeriod => ({ month, days: monthDays(month) })

/** 2025.06, or 2025.06.01-2025.06.15. */
export const periodText = ({ month, days }: LogPeriod) =>
  month ?? days.map(day => day.replaceAll('-', '.')).join('-')

export const dayOf = (time: string) => dayjs(time).format('YYYY-MM-DD')

/** The newest day first, each day once; the entries of a day keep their order. */
export const byDay = <Entry extends { createTime: string }>(entries: Entry[]) =>
  entries
    .map(entry => ({ entry, day: dayOf(entry.createTime) }))
    .sort((a, b) => b.day.localeCompare(a.day))
    .map(({ entry }) => entry)

/** The heading of a day's entries: today and yesterday go by their names. */
export function dayHeading(day: string, format = 'YYYY-MM-DD') {
  const age = dayjs().startOf('day').diff(day, 'day')
  if (age === 0) return t('inventoryLog.today')
  return age === 1 ? t('inventoryLog.yesterday') : dayjs(day).format(format)
}
