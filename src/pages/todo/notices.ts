import dayjs from 'dayjs'
import type { NoticeRecord } from '@/api/resource'

export interface NoticeItem {
  id: string
  title: string
  content: string
  /** The formatted time. */
  time: string
  isRead: boolean
  isPinned: boolean
  /** The related page of the app. */
  mobileUrl: string
}

const isSet = (flag: unknown) => flag === true || String(flag) === '1'

export const toNotice = (record: NoticeRecord): NoticeItem => ({
  id: record.id,
  title: record.title ?? '',
  content: record.content ?? '',
  time: record.send_date ?? '',
  isRead: isSet(record.is_read),
  isPinned: isSet(record.is_sticky),
  mobileUrl: record.mobile_url ?? '',
})

const moment = ({ time }: NoticeItem) => dayjs(time || 0).valueOf() || 0

/** The notices without duplicates: pinned ones first, then the newest. */
export function inOrder(notices: NoticeItem[]): NoticeItem[] {
  const unique = [...new Map(notices.map(notice => [notice.id, notice])).values()]
  return unique.sort((a, b) => Number(b.isPinned) - Number(a.isPinned) || moment(b) - moment(a))
}
