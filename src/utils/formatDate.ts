import dayjs from 'dayjs'

/**
 * Formats a date with the letters y (year), M (month), d (day), H (hour), m (minute), s (second), q (quarter) and S
 * (millisecond). Returns null for no value, and a text that is not a date unchanged.
 */
export function formatDate(value?: string | number | Date | null, pattern = 'yyyy-MM-dd'): string | null {
  if (!value) return null
  const date = dayjs(value)
  if (!date.isValid()) return String(value)
  const parts: Record<string, number> = {
    M: date.month() + 1,
    d: date.date(),
    H: date.hour(),
    m: date.minute(),
    s: date.second(),
    q: Math.floor(date.month() / 3) + 1,
    S: date.millisecond(),
  }
  return pattern.replace(/y+|M+|d+|H+|m+|s+|q+|S/g, run =>
    run[0] === 'y'
      ? String(date.year()).slice(-run.length)
      : String(parts[run[0]!]).padStart(Math.min(run.length, 2), '0'),
  )
}
