import dayjs from 'dayjs'
import { dateRange } from './query'

/** A month's key, such as "2025.03"; without a day, the key of the current month. Keys can be compared as text. */
export const monthKey = (day?: dayjs.ConfigType) => dayjs(day).format('YYYY.MM')

export const isMonthKey = (text: unknown): text is string =>
  typeof text === 'string' && /^\d{4}\.(0[1-9]|1[0-2])$/.test(text)

export function monthParts(key: string) {
  const [year = 0, month = 0] = key.split('.').map(Number)
  return { year, month }
}

/** The first and the last day of the month. */
export function monthDays(key: string): [from: string, to: string] {
  const first = `${key.replace('.', '-')}-01`
  return [first, dayjs(first).endOf('month').format('YYYY-MM-DD')]
}

/** A query condition: `field` is in this month. */
export const monthItem = (field: string, key: string) => dateRange(field, ...monthDays(key))

/** The current month and the ones before it, newest first. */
export const recentMonths = (count: number) =>
  Array.from({ length: count }, (_, back) => monthKey(dayjs().subtract(back, 'month')))
