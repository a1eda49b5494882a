/**
 * The requests that the app sends for a hosted page. They do not use `request` or `upload`, which would add the user's
 * token.
 */
import { BridgeError, failureRecord, isRecord, param, type Params } from './protocol'
import { tempFiles } from './tempFiles'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { isServed } from '@/utils/storePlatform'

const timeLimit = 60_000

/** The platform's files may be anywhere, but without https only on an origin that the bridge serves. */
function target(url: string): URL {
  const address = new URL(url)
  if (address.protocol === 'https:' || (address.protocol === 'http:' && isServed(address.origin)))
    return address
  throw new Error('url not allowed')
}

const send = (address: URL, init?: RequestInit) =>
  fetch(address, { ...init, credentials: 'omit', signal: AbortSignal.timeout(timeLimit) })

const asText = (value: unknown) => (typeof value === 'object' ? JSON.stringify(value) : String(value))
const fieldsOf = (record: Params) =>
  Object.entries(record)
    .filter(([, value]) => value != null)
    .map(([name, value]): [string, string] => [name, asText(value)])

function parsed(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Sends a request, or an upload if there are `file` and `formData`. Returns the reply with any status. */
async function bridgeRequest(params: Params) {
  const path = param(params, 'file', 'text')
  const formData = param(params, 'formData', 'record')
  const name = param(params, 'name', 'text') || 'file'
  let method = param(params, 'method', 'text')?.toUpperCase() || 'GET'
  const headers = new Headers(fieldsOf(param(params, 'headers', 'record') ?? {}))
  const address = target(param(params, 'url', 'text') ?? '')
  const data = params.data ?? {}
  let body: FormData | string | undefined

  if (path && formData) {
    const file = tempFiles.get(path)
    if (!file) throw new Error('file not found')
    method = 'POST'
    body = new FormData()
    for (const [field, value] of fieldsOf(formData)) body.append(field, value)
    body.append(name, file)
    // the browser has to set this header, because it contains the boundary between the fields
    headers.delete('content-type')
  } else if (method === 'GET' || method === 'HEAD') {
    const query = new URLSearchParams(isRecord(data) ? fieldsOf(data) : asText(data))
    address.search = [address.search, String(query)].filter(Boolean).join('&')
  } else {
    body = asText(data)
    if (!headers.has('content-type')) headers.set('content-type', 'application/json')
  }

  const answer = await send(address, { method, headers, body })
  return {
    status: answer.status,
    body: parsed(await answer.text()),
    headers: Object.fromEntries(answer.headers),
  }
}

/**
 * Never rejects: the platform recognises a failure by the content of the result. The toast also appears if the hosted page
 * has opened the next one meanwhile.
 */
export async function directUpload(params: Params): Promise<unknown> {
  try {
    const answer = await bridgeRequest(params)
    if (answer.status < 200 || answer.status > 299) return answer
    const body = isRecord(answer.body) ? answer.body : {}
    if (body.code === 200) {
      toast(t('app.files.uploaded'), { kind: 'success' })
      return body
    }
    toast(t('app.files.uploadFailed'))
    return body.message || '上传失败'
  } catch (error) {
    if (error instanceof BridgeError) throw error
    return failureRecord('directUpload', error)
  }
}

export async function download(url: string): Promise<File> {
  const address = target(url)
  const answer = await send(address)
  if (answer.status !== 200) throw new BridgeError(`下载失败，状态码：${answer.status}`)
  const content = await answer.blob()
  return new File([content], nameIn(address), { type: content.type })
}

function nameIn({ pathname }: URL): string {
  const name = pathname.split('/').at(-1) || 'download'
  try {
    return decodeURIComponent(name)
  } catch {
    return name
  }
}
