import dayjs from 'dayjs'

/** A time as people read it; what is none shows as it came. */
export function showTime(value: unknown, format = 'YYYY-MM-DD HH:mm'): string {
  const time = value ? dayjs(value as string) : undefined
  return time?.isValid() ? time.format(format) : String(value ?? '')
}

/** How records write that something never ends. */
export const longTermDay = '9999-12-31'
