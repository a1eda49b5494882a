/** What a reply brings, for the pieces that take either a call of `api/` or a function of a page's own. */
import { RequestError, tell } from './failure'
import { t } from '@/locale'

/** What the backend answers; 200 is success. */
export interface ApiResult<T = unknown> {
  code: number
  success: boolean
  msg: string
  /** Some services put their message here instead of in `msg`. */
  message?: string
  data: T
}

export type DataOf<Reply> = Reply extends ApiResult<infer Data> ? Data : Reply

/** A backend leaves out what it has no value for. `request` knows that its replies are envelopes, and completes them. */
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

/** A record that did not come is a failure: an empty one could be saved or approved in its place. */
export function needed<Found>(record: Found | null) {
  // an answer may be `false`
  if (record === null || record === undefined) throw new RequestError(200, t('app.noData'))
  return record
}

/** The data of an envelope; anything else as it is. An envelope without success is a refusal, whatever its code. */
export function dataOf<Reply>(reply: Reply) {
  if (!isEnvelope(reply)) return reply as DataOf<Reply>
  if (reply.success) return reply.data as DataOf<Reply>
  const error = new RequestError(reply.code, reply.msg || t('app.refused'), reply)
  tell(error)
  throw error
}
