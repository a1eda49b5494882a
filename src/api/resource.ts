import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'
import { upload } from '@/signin/upload'

/** The file's address is in one of three fields. */
export interface UploadResult {
  link?: string
  url?: string
  fileUrl?: string
  name?: string
  /** With its extension. */
  originalName?: string
  attachId?: string | number
}

export const uploadToOss = (options: {
  file: File
  timeout?: number
  onProgress?: (percent: number) => void
}) => upload<UploadResult>({ url: '/vexor-resource/oss/endpoint/put-file', ...options })

/** A message to the user. Flags are "1" or "0", or sometimes numbers or true. */
export interface NoticeRecord {
  id: string
  title?: string
  content?: string
  send_date?: string
  is_read?: unknown
  is_sticky?: unknown
  is_public?: unknown
  source?: string
  /** The related page of the app. */
  mobile_url?: string
}

export const fetchNoticePage = (page: PageQuery) =>
  post<PageResult<NoticeRecord | null>>('/vexor-resource/message/notification/page', {
    ...page,
    sortOrder: 'desc',
    sortField: 'send_time',
    items: [],
  })

export const setNoticeSticky = (id: string, sticky: boolean) =>
  post('/vexor-resource/message/top', { id, is_sticky: sticky ? '1' : '0' })

export const markNoticeRead = (id: string) => post('/vexor-resource/message/markRead', { id, is_read: '1' })

export const removeNotice = (id: string) => post('/vexor-resource/message/remove', { ids: id })

export const markNoticesRead = (ids: string[]) => get('/vexor-resource/message/allRead', { ids: ids.join() })
