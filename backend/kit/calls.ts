import type { User } from '../world/people'
import type { BodyOf, DataOf, ReplyWith, RightNames, Written } from './contract'

export interface Call<Body> {
  /** The signed-in user. Reading this field refuses the call if nobody is signed in. */
  user: User
  /** The call has no token. */
  isGuest: boolean
  /** The named parts of the path. */
  params: Record<string, string>
  query: Record<string, string>
  /** By their names in lower case. */
  headers: Record<string, string>
  /** The app's origin, for full addresses. */
  origin: string
  /** The JSON body, or the fields of a form. */
  body: Body
}

/**
 * Who can call. `users`: signed-in users. `guests`: also calls without a token, but not with an invalid one. `app`: the
 * app, with any token. `browser`: everybody, even without the app's credentials.
 */
type Access = 'users' | 'guests' | 'app' | 'browser'

export interface Route {
  method: string
  path: string
  access: Access
  handler: (call: Call<never>) => unknown
}

/** A handler. The field names in its reply are checked against `Data`. */
export type Handler<Body, Reply, Data> = ((call: Call<Body>) => Reply) &
  NoInfer<RightNames<Awaited<Reply>, Data>>

// Two steps, because TypeScript infers the handler's reply only in a call without explicit types.
const route =
  (method: string) =>
  <Endpoint = never, Body = BodyOf<Endpoint>>(path: string) =>
  <Reply extends ReplyWith<DataOf<Endpoint>>>(
    handler: Handler<Body, Reply | Promise<Reply>, DataOf<Endpoint>>,
  ): Route => ({ method, path, access: 'users', handler })

/**
 * A call of the backend: `get<typeof fetchOrder>(path)(handler)`. The function of src/api determines the types of the
 * reply and the body. The handler returns the `data` of the reply, or a whole reply.
 */
export const get = route('GET')
export const post = route('POST')
export const put = route('PUT')
export const del = route('DELETE')

/** Lets these calls work without a sign-in. */
export const openTo = (access: Exclude<Access, 'users'>, routes: Route[]): Route[] =>
  routes.map(one => ({ ...one, access }))

export class Refusal extends Error {
  constructor(
    readonly code: number,
    message: string,
  ) {
    super(message)
  }
}

/** Ends the call with an error message for the user. */
export function fail(code: number, message: string): never {
  throw new Refusal(code, message)
}

/** A reply that is not an `ApiResult`. */
export const bare = <Reply>(reply: Reply) => Response.json(reply) as Written<Reply>

/** A reply with its own message. Without one, a handler can just return the data. */
export const ok = <Data = null>(data?: Data, msg = '操作成功') =>
  Response.json({ code: 200, success: true, msg, data: data ?? null }) as Written<Data>

export const failed = (code: number, msg: string) => Response.json({ code, success: false, msg, data: null })
