import dayjs from 'dayjs'
import { t } from '@/locale'

const names = ['today', 'yesterday', 'dayBeforeYesterday']

/** The day of a time as people call it: 今天, 昨天, 前天, else 3.7. */
export function dayTitle(time: string): string {
  const day = dayjs(time)
  const name = names[dayjs().startOf('day').diff(day.startOf('day'), 'day')]
  return name ? t(`advicePopup.date.${name}`) : day.format('M.D')
}
