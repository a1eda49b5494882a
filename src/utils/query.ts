import dayjs from 'dayjs'
import type { QueryItem } from '@/api/query'

/** Conditions of a list query. What has no value makes no condition; `queryItem` makes one in every case. */
export const queryItem = (
  field: string,
  fieldQueryType: QueryItem['fieldQueryType'],
  fieldValue: QueryItem['fieldValue'],
): QueryItem => ({ field, fieldQueryType, fieldValue })

type Value = string | number | null | undefined
const isGiven = (value: Value): value is string | number =>
  value !== undefined && value !== null && value !== ''
const optional = (field: string, type: number, value: Value) =>
  isGiven(value) ? queryItem(field, type, value) : undefined

export const equals = (field: string, value: Value) => optional(field, 1, value)
export const contains = (field: string, text?: string | null) => optional(field, 3, text?.trim())
export const oneOf = (field: string, values: Value | readonly Value[]) =>
  optional(field, 10, Array.isArray(values) ? values.join() : (values as Value))
export const between = (field: string, from: Value, to: Value) =>
  optional(field, 12, isGiven(from) || isGiven(to) ? `${from ?? ''},${to ?? ''}` : '')

/** From the first second of one day to the last of another. An open side stays empty, or ends on the day `latest`. */
export function dateRange(field: string, from?: string | null, to?: string | null, latest = '') {
  if (!from && !to) return undefined
  const at = (day: string, time: string) => (day.includes(':') ? day : `${day} ${time}`)
  return between(field, at(from || '', '00:00:00'), at(to || latest, '23:59:59'))
}

/** A span that the user chose: the last months, or two days of which one may be open. */
export interface Period {
  months?: number
  from?: string
  to?: string
}

interface PeriodOptions {
  /** Where the earlier month lacks today's date: on into the month after it, or back to its last day. */
  monthEnd?: 'overflow' | 'clamp'
  latest?: string
}

export function periodItem(
  field: string,
  { months, from, to }: Period,
  { monthEnd, latest }: PeriodOptions = {},
) {
  return months ? dateRange(field, ...lastMonths(months, monthEnd)) : dateRange(field, from, to, latest)
}

/** The day so many months before today, and today. */
export function lastMonths(
  months: number,
  monthEnd: PeriodOptions['monthEnd'] = 'overflow',
): [string, string] {
  const today = dayjs()
  const from =
    monthEnd === 'clamp'
      ? today.subtract(months, 'month')
      : dayjs(new Date(today.year(), today.month() - months, today.date()))
  return [from.format('YYYY-MM-DD'), today.format('YYYY-MM-DD')]
}

/** From Monday's first second to Sunday's last. */
export function thisWeek(): Period {
  const today = dayjs()
  const monday = today.subtract((today.day() + 6) % 7, 'day')
  return {
    from: monday.format('YYYY-MM-DD 00:00:00'),
    to: monday.add(6, 'day').format('YYYY-MM-DD 23:59:59'),
  }
}

/** The conditions that there are. Some calls expect their codes as text. */
export function queryItems(
  items: (QueryItem | undefined)[],
  codes: 'number' | 'text' = 'number',
): QueryItem[] {
  const given = items.filter(item => item !== undefined)
  return codes === 'number'
    ? given
    : given.map(item => ({ ...item, fieldQueryType: String(item.fieldQueryType) }))
}
