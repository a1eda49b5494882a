/** Reads replies, for components that accept both calls from `api/` and a page's own functions. */
import { RequestError, tell } from './failure'
import { t } from '@/locale'

/** The backend's usual reply. Code 200 means success. */
export interface ApiResult<T = unknown> {
  code: number
  success: boolean
  msg: string
  /** Some services put their message here instead of in `msg`. */
  message?: string
  data: T
}

export type DataOf<Reply> = Reply extends ApiResult<infer Data> ? Data : Reply

/** Fills in the fields that the backend has left out. */
export function asEnvelope<Data>(reply: Partial<ApiResult<Data | null>>) {
  const { code = 200, success, msg, data } = reply
  return {
    ...reply,
    code,
    success: success ?? code === 200,
    msg: msg ?? '',
    data: data ?? null,
  } as ApiResult<Data>
}

const isEnvelope = (reply: unknown): reply is ApiResult =>
  !!reply && typeof reply === 'object' && ['code', 'success', 'data'].every(key => key in reply)

/** Treats a missing record as a failure, because an empty one could be saved or approved by mistake. */
export function needed<Found>(record: Found | null) {
  // `false` is a valid answer
  if (record === null || record === undefined) throw tell(new RequestError(200, t('app.noData')))
  return record
}

/** A copy without the fields that are null, to lay over a record that may have them. */
export const withoutNulls = <T extends object>(record: T): T =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null)) as T

/** The data of an `ApiResult`, or anything else as it is. Throws if `success` is false, whatever the code. */
export function dataOf<Reply>(reply: Reply) {
  if (!isEnvelope(reply)) return reply as DataOf<Reply>
  if (reply.success) return reply.data as DataOf<Reply>
  throw tell(new RequestError(reply.code, reply.msg || t('app.refused'), reply))
}
