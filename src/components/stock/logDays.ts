import dayjs from 'dayjs'
import { t } from '@/locale'
import { monthDays, monthKey } from '@/utils/month'

/** The period of a log. */
export interface LogPeriod {
  /** The first and the last day. */
  days: [from: string, to: string]
  /** The month's key, if the user has chosen a month. */
  month?: string
}

export const wholeMonth = (month = monthKey()): LogPeriod => ({ month, days: monthDays(month) })

/** "2025.06" or "2025.06.01-2025.06.15". */
export const periodText = ({ month, days }: LogPeriod) =>
  month ?? days.map(day => day.replaceAll('-', '.')).join('-')

export const dayOf = (time: string) => dayjs(time).format('YYYY-MM-DD')

/** Sorts entries by day, newest first. The order within a day does not change. */
export const byDay = <Entry extends { createTime: string }>(entries: Entry[]) =>
  entries
    .map(entry => ({ entry, day: dayOf(entry.createTime) }))
    .sort((a, b) => b.day.localeCompare(a.day))
    .map(({ entry }) => entry)

/** The heading of a day: "today", "yesterday" or the date. */
export function dayHeading(day: string, format = 'YYYY-MM-DD') {
  const age = dayjs().startOf('day').diff(day, 'day')
  if (age === 0) return t('inventoryLog.today')
  return age === 1 ? t('inventoryLog.yesterday') : dayjs(day).format(format)
}
