import dayjs from 'dayjs'

export type Period = 'day' | 'week' | 'month'

/** From the first day of the period (a Monday for the week) to the end of today. */
export function periodUntilToday(period: Period): [string, string] {
  const today = dayjs()
  const daysBack = { day: 0, week: (today.day() + 6) % 7, month: today.date() - 1 }[period]
  return [today.subtract(daysBack, 'day').format('YYYY-MM-DD 00:00:00'), today.format('YYYY-MM-DD 23:59:59')]
}
