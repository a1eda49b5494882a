import type { User } from '../world/people'
import type { PageQuery } from './query'

export interface Call<Body> {
  user: User
  /** The named parts of the path. */
  params: Record<string, string>
  query: Record<string, string>
  /** Where the app called: for addresses that have to be whole. */
  origin: string
  /** The JSON body, or the fields of a form. */
  body: Body
}

type Handler<Body> = (call: Call<Body>) => unknown

export interface Route {
  method: string
  path: string
  handler: Handler<never>
}

const route =
  (method: string) =>
  <Body = PageQuery>(path: string, handler: Handler<Body>): Route => ({ method, path, handler })

/** One call of the backend. What the handler returns is the reply's `data`, unless it is a whole reply. */
export const get = route('GET')
export const post = route('POST')
export const put = route('PUT')

export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message)
  }
}

/** Ends the call with an error that the app shows to the user. */
export function fail(code: number, message: string): never {
  throw new Refusal(code, message)
}

/** Only needed for a message of its own: a handler may just return its data. */
export const ok = (data: unknown = null, msg = '操作成功') =>
  Response.json({ code: 200, success: true, msg, data })

export const failed = (code: number, msg: string) => Response.json({ code, success: false, msg, data: null })

interface WorkflowReply {
  isOk?: boolean
  msg?: string
  data?: unknown
  rows?: unknown[]
  total?: number
}

/** A reply of the workflow service, which has no `code`. */
export const workflow = (reply: WorkflowReply) => Response.json({ isOk: true, msg: '操作成功', ...reply })
