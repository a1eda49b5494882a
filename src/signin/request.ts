import { config } from '@/config'
import { t } from '@/locale'
import { buildAddress, type QueryInput } from '@/shell/address'
import { abnormal, errorCodeMessages, RequestError, tell, UnreadableReply } from './failure'
import { asEnvelope, type ApiResult } from './reply'
import { inSession } from './session'
import { storage, storageKeys } from './storage'

export { RequestError, type ApiResult }

/** The `data` of a paged list. */
export interface PageResult<Row> {
  records: Row[]
  total: number
  size?: number
  current?: number
}

export interface CallOptions {
  /** The path on the backend. */
  url: string
  params?: QueryInput
  /** `X-No-Toast`: the caller shows its own message. `X-Resolve-Error`: a failed call resolves with `success` false. */
  headers?: Record<string, string>
  /** In milliseconds. */
  timeout?: number
  /** false for the calls that sign a user in: they send no access token, and a 401 is an ordinary answer. */
  isToken?: boolean
  /** The user did not start this call, so its failure is not shown. */
  background?: boolean
}

export interface RequestOptions extends CallOptions {
  method?: string
  /** The JSON body, or a text that is sent as it is. A GET sends the fields in the query. */
  data?: object | string
  responseType?: 'json' | 'arraybuffer'
}

export const REQUEST_TIMEOUT = 10_000
/**
 * For a call that creates something or takes a step of a process. The backend may take long for it, and after a time-out
 * somebody has to find out whether it was carried out.
 */
export const patient = { timeout: 20_000 }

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

/** Drops the gaps that missing conditions leave in a list; JSON would send them as null. */
const withoutGaps = (_: string, value: unknown) =>
  Array.isArray(value) ? value.filter(entry => entry !== undefined) : value

/** For replies that are not an `ApiResult`: tokens, workflow answers, files. */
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
      // errors come as text even if bytes were requested
      const isBytes =
        responseType === 'arraybuffer' && !/json|html/.test(response.headers.get('content-type') ?? '')
      return { status: response.status, body: isBytes ? await response.arrayBuffer() : await response.text() }
    } catch (error) {
      // Safari calls a timeout an abort
      const isLate = /^(Timeout|Abort)Error$/.test((error as Error).name)
      throw new RequestError(0, t(isLate ? 'common.timeout' : 'common.networkError'))
    }
  })
}

interface Answer {
  status: number
  body: string | ArrayBuffer
}

type Send = (address: string, headers: Record<string, string>) => Promise<Answer>

/** Shared by requests and uploads. `send` rejects only with a `RequestError`. */
export async function call<Reply>(options: CallOptions, send: Send, isUpload = false): Promise<Reply> {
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
    // only the server knows what is wrong with the input, so a 400 is always shown
    if (!background && (!headers['X-No-Toast'] || error.code === 400)) tell(error)
    if (!headers['X-Resolve-Error']) throw error
    return (error.reply ?? { code: 0, success: false, msg: error.message, data: null }) as Reply
  }
}

/** The code in the reply decides. The HTTP status counts only if there is none. */
function read<Reply>({ status, body }: Answer, isUpload: boolean): Reply {
  const reply = typeof body === 'string' ? parse(body) : body
  const isError = status < 200 || status > 299
  if (reply === undefined || (isError && !body))
    throw isError
      ? new UnreadableReply(status, abnormal(status))
      : new UnreadableReply(0, t('common.networkError'))
  const { code, success, isOk, msg } = reply as Partial<ApiResult> & { isOk?: unknown }
  // the file storage sends 0 where others send no code
  const isBlank = isUpload && Number(code) === 0 && success !== false
  const hasCode = !isBlank && code !== undefined && code !== null && String(code) !== ''
  if (!hasCode) {
    if (isOk === undefined && isError) {
      const isOwn = success !== undefined
      throw new RequestError(status, msg || abnormal(status), isOwn ? reply : undefined)
    }
    return reply as Reply
  }
  const result = { ...(reply as object), code: Number(code) }
  if (result.code === 200) return result as Reply
  // a gateway may use this form too, to say that the backend has not answered; with 503, it has not even asked
  const isOwn = ![502, 504].includes(result.code)
  const error = new RequestError(
    result.code,
    errorCodeMessages[result.code]?.() || msg || abnormal(result.code),
    isOwn ? result : undefined,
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
