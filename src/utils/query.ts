import dayjs from 'dayjs'
import type { QueryItem } from '@/api/query'

/**
 * Conditions for list queries. The other functions return no condition for an empty value; `queryItem` always returns
 * one.
 */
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

/** From the start of one day to the end of another. Without `to`, it ends on the day `latest`, or stays open. */
export function dateRange(field: string, from?: string | null, to?: string | null, latest = '') {
  if (!from && !to) return undefined
  const at = (day: string, time: string) => (day.includes(':') ? day : `${day} ${time}`)
  return between(field, at(from || '', '00:00:00'), at(to || latest, '23:59:59'))
}

/** A period that the user has chosen: the last few months, or a first and a last day, of which one may be missing. */
export interface Period {
  months?: number
  from?: string
  to?: string
}

interface PeriodOptions {
  /**
   * If the earlier month has no such day (31 February): `overflow` goes on into the next month, `clamp` takes the last
   * day.
   */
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

/** The day this many months ago, and today. */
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

/** From the start of Monday to the end of Sunday. */
export function thisWeek(): Period {
  const today = dayjs()
  const monday = today.subtract((today.day() + 6) % 7, 'day')
  return {
    from: monday.format('YYYY-MM-DD 00:00:00'),
    to: monday.add(6, 'day').format('YYYY-MM-DD 23:59:59'),
  }
}

/** Leaves out missing conditions. Some calls expect `fieldQueryType` as text. */
export function queryItems(
  items: (QueryItem | undefined)[],
  codes: 'number' | 'text' = 'number',
): QueryItem[] {
  const given = items.filter(item => item !== undefined)
  return codes === 'number'
    ? given
    : given.map(item => ({ ...item, fieldQueryType: String(item.fieldQueryType) }))
}
