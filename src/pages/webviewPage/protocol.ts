/** The messages between a hosted page and the app: a request and its reply. */
import { Cancelled } from '@/shell/message'

export type Params = Record<string, unknown>
export type Actions = Record<string, (params: Params) => unknown>

export interface H5Request {
  action: string
  params: Params
  requestId: string
  type: 'H5'
}

export interface H5Reply {
  action: string
  requestId: string
  success: boolean
  result?: unknown
  error?: string | { errMsg: string }
}

/** An error with a text of the bridge. The hosted page gets the text; for other errors it gets a failure record. */
export class BridgeError extends Error {}

export const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

export const failureRecord = (action: string, error: unknown) => ({
  errMsg: `${action}:fail ${error instanceof Cancelled ? 'cancel' : messageOf(error)}`,
})

export const isRecord = (value: unknown): value is Params =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const isPlain = (value: unknown) => typeof value === 'string' || typeof value === 'number'

/** Each reads a value, or returns undefined if it has the wrong type. Pages send numbers as texts, and texts as numbers. */
const kinds = {
  text: (value: unknown) => (isPlain(value) ? String(value) : undefined),
  number: (value: unknown) => (isPlain(value) && Number(value) >= 0 ? Number(value) : undefined),
  record: (value: unknown) => (isRecord(value) ? value : undefined),
}

/** A parameter of the request, or undefined if it is missing. The request fails if it has the wrong type. */
export function param<Kind extends keyof typeof kinds>(params: Params, name: string, kind: Kind) {
  const value = params[name] ?? undefined
  const read = kinds[kind](value) as ReturnType<(typeof kinds)[Kind]>
  if (value !== undefined && read === undefined) throw new BridgeError(`参数 ${name} 的类型不正确`)
  return read
}

export function requiredText(params: Params, name: string, missing = `缺少 ${name} 参数`): string {
  const text = param(params, name, 'text')
  if (!text) throw new BridgeError(missing)
  return text
}

/** Handles a message and returns the reply. Returns undefined if the message is not a request. Never rejects. */
export async function serve(message: unknown, actions: Actions): Promise<H5Reply | undefined> {
  const [request] = isRecord(message) ? [message.data].flat() : []
  if (!isRecord(request) || request.type !== 'H5') return undefined
  const { action, requestId } = request as Params & H5Request
  try {
    const name = typeof action === 'string' ? action : JSON.stringify(action)
    if (!Object.hasOwn(actions, name)) throw new BridgeError(`未知 action：${name}`)
    const result = await actions[name]!(param(request, 'params', 'record') ?? {})
    return { action, requestId, success: true, ...(result !== undefined && { result }) }
  } catch (error) {
    const failure =
      error instanceof BridgeError
        ? error.message
        : failureRecord(typeof action === 'string' ? action : '', error)
    return { action, requestId, success: false, error: failure }
  }
}
