import dayjs from 'dayjs'
import { t } from '@/locale'

const names = ['today', 'yesterday', 'dayBeforeYesterday']

/** The day of a time: 今天, 昨天 or 前天, or else a date such as 3.7. */
export function dayTitle(time: string): string {
  const day = dayjs(time)
  const name = names[dayjs().startOf('day').diff(day.startOf('day'), 'day')]
  return name ? t(`advicePopup.date.${name}`) : day.format('M.D')
}
