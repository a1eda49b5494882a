import dayjs from 'dayjs'

/** Formats a time. A value that is not a time is shown as it is. */
export function showTime(value: unknown, format = 'YYYY-MM-DD HH:mm'): string {
  const time = value ? dayjs(value as string) : undefined
  return time?.isValid() ? time.format(format) : String(value ?? '')
}

/** The stored last day of something that never ends. */
export const longTermDay = '9999-12-31'
