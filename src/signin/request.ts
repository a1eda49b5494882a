import { config } from '@/app/config'
import { t } from '@/locale'
import { goingOn } from '@/shell/acting'
import { buildAddress, type QueryInput } from '@/shell/address'
import { abnormal, errorCodeMessages, RequestError, tell, UnreadableReply } from './failure'
import { asEnvelope, type ApiResult } from './reply'
import { inSession } from './session'
import { storage, storageKeys } from './storage'

export { RequestError, type ApiResult }

/** The `data` of a list that comes page by page. */
export interface PageResult<Row> {
  records: Row[]
  total: number
  size?: number
  current?: number
}

export interface CallOptions {
  /** Path on the backend. */
  url: string
  params?: QueryInput
  /** `X-No-Toast`: the caller words the failure. `X-Resolve-Error`: a failure resolves, without `success`. */
  headers?: Record<string, string>
  /** In milliseconds. */
  timeout?: number
  /** false for a call that signs somebody in: it carries no access token, and takes a 401 for an answer. */
  isToken?: boolean
  /** The user did not ask for this call, so they are not told when it fails. */
  background?: boolean
}

export interface RequestOptions extends CallOptions {
  method?: string
  /** The JSON body, or one already written; a GET takes its fields into the query. */
  data?: object | string
  responseType?: 'json' | 'arraybuffer'
}

export const REQUEST_TIMEOUT = 10_000

export const request = async <T = unknown>(options: RequestOptions) =>
  asEnvelope<T>(await exchange<Partial<ApiResult<T>>>(options))

type Extras = Omit<RequestOptions, 'url' | 'method' | 'params' | 'data'>

export const get = <T = unknown>(url: string, params?: QueryInput, options?: Extras) =>
  request<T>({ ...options, url, params })

export const post = <T = unknown>(
  url: string,
  data?: object,
  options?: Extras & Pick<RequestOptions, 'params'>,
) => request<T>({ ...options, url, method: 'POST', data })

export const del = <T = unknown>(url: string, params?: QueryInput, options?: Extras) =>
  request<T>({ ...options, url, method: 'DELETE', params })

/** A condition that was not given leaves a gap in its list, which JSON would turn into a null. */
const withoutGaps = (_: string, value: unknown) =>
  Array.isArray(value) ? value.filter(entry => entry !== undefined) : value

/** For the replies that come without the usual envelope: tokens, workflow answers, files. */
export function exchange<Reply>({ method = 'GET', data, responseType, ...options }: RequestOptions) {
  const isGet = method.toUpperCase() === 'GET'
  const params = isGet ? { ...options.params, ...(data as QueryInput) } : options.params
  const isText = typeof data === 'string'
  const body = isGet || isText ? undefined : JSON.stringify(data, withoutGaps)
  return call<Reply>({ ...options, params }, async (address, headers) => {
    try {
      const response = await fetch(address, {
        method: method.toUpperCase(),
        headers: { ...(body && { 'Content-Type': 'application/json' }), ...headers },
        body: isText ? data : body,
        signal: AbortSignal.timeout(options.timeout || REQUEST_TIMEOUT),
      })
      // an error comes as text, whatever was asked for
      const isBytes =
        responseType === 'arraybuffer' && !/json|html/.test(response.headers.get('content-type') ?? '')
      return { status: response.status, body: isBytes ? await response.arrayBuffer() : await response.text() }
    } catch (error) {
      throw new RequestError(
        0,
        t((error as Error).name === 'TimeoutError' ? 'common.timeout' : 'common.networkError'),
      )
    }
  })
}

interface Answer {
  status: number
  body: string | ArrayBuffer
}

type Send = (address: string, headers: Record<string, string>) => Promise<Answer>

/** What requests and uploads have in common. Sending rejects only with a `RequestError`. */
export const call = <Reply>(options: CallOptions, send: Send, isUpload = false) =>
  goingOn(answerTo<Reply>(options, send, isUpload))

async function answerTo<Reply>(options: CallOptions, send: Send, isUpload: boolean): Promise<Reply> {
  const { url, params, headers = {}, isToken = true, background } = options
  try {
    const attempt = async (token: string) => {
      const answer = await send(config.baseUrl + buildAddress(url, params), {
        Authorization: `Basic ${btoa(`${config.appInfo.clientId}:${config.appInfo.clientSecret}`)}`,
        'Accept-Language': storage.get<string>(storageKeys.language) || 'zh-CN',
        ...headers,
        ...(token && { 'Vexor-Auth': `bearer ${token}` }),
      })
      return read<Reply>(answer, isUpload)
    }
    return await inSession(attempt, { isToken, background, isUpload })
  } catch (error) {
    if (!(error instanceof RequestError) || error.claimed) throw error
    const resolves = !!headers['X-Resolve-Error']
    if (!background) tell(error, { noToast: !!headers['X-No-Toast'], errorPage: !isUpload && !resolves })
    if (!resolves) throw error
    return (error.reply ?? { code: 0, success: false, msg: error.message, data: null }) as Reply
  }
}

/** The reply's own code decides, whatever the HTTP status; only a reply without one is judged by the status. */
function read<Reply>({ status, body }: Answer, isUpload: boolean): Reply {
  const reply = typeof body === 'string' ? parse(body) : body
  const { code, success, isOk, msg } = (reply ?? {}) as Partial<ApiResult> & { isOk?: unknown }
  // the file storage has a 0 where others have no code
  const isBlank = isUpload && Number(code) === 0 && success !== false
  const hasCode = !isBlank && code !== undefined && code !== null && String(code) !== ''
  if (!hasCode) {
    if (isOk === undefined && (status < 200 || status > 299))
      throw new RequestError(status, msg || abnormal(status))
    if (reply === undefined) throw new UnreadableReply(0, t('common.networkError'))
    return reply as Reply
  }
  const result = { ...(reply as object), code: Number(code) }
  if (result.code === 200) return result as Reply
  const error = new RequestError(
    result.code,
    errorCodeMessages[result.code]?.() || msg || abnormal(result.code),
    result,
  )
  throw result.code === 429 ? error.claim() : error
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text || '{}') ?? {}
  } catch {
    return undefined
  }
}
