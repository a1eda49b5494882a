import type { User } from '../world/people'
import type { BodyOf, DataOf, ReplyWith, RightNames, Written } from './contract'

export interface Call<Body> {
  /** The signed-in user. Reading this field refuses the call when nobody is signed in. */
  user: User
  /** The call carries no token. */
  isGuest: boolean
  /** The named parts of the path. */
  params: Record<string, string>
  query: Record<string, string>
  /** By their names in lower case. */
  headers: Record<string, string>
  /** Where the app called: for addresses that have to be whole. */
  origin: string
  /** The JSON body, or the fields of a form. */
  body: Body
}

/**
 * Who may call. `users`: whoever is signed in. `guests`: also those who send no token; one that is sent must count.
 * `app`: the app, whatever its token. `browser`: anybody, even without the app's credentials.
 */
type Access = 'users' | 'guests' | 'app' | 'browser'

export interface Route {
  method: string
  path: string
  access: Access
  handler: (call: Call<never>) => unknown
}

/** A handler whose reply is checked against the field names of `Data`. */
export type Handler<Body, Reply, Data> = ((call: Call<Body>) => Reply) &
  NoInfer<RightNames<Awaited<Reply>, Data>>

// Two steps, since the checker infers the handler's reply only in a call that is given no types.
const route =
  (method: string) =>
  <Endpoint = never, Body = BodyOf<Endpoint>>(path: string) =>
  <Reply extends ReplyWith<DataOf<Endpoint>>>(
    handler: Handler<Body, Reply | Promise<Reply>, DataOf<Endpoint>>,
  ): Route => ({ method, path, access: 'users', handler })

/**
 * One call of the backend: `get<typeof fetchOrder>(path)(handler)`. The function of src/api gives the types of
 * reply and body. What the handler returns is the reply's `data`, unless it is a whole reply.
 */
export const get = route('GET')
export const post = route('POST')
export const put = route('PUT')
export const del = route('DELETE')

/** These calls need nobody signed in. */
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

/** Ends the call with an error that the app shows to the user. */
export function fail(code: number, message: string): never {
  throw new Refusal(code, message)
}

/** A reply without the usual envelope. */
export const bare = <Reply>(reply: Reply) => Response.json(reply) as Written<Reply>

/** Only needed for a message of its own: a handler may just return its data. */
export const ok = <Data = null>(data?: Data, msg = '操作成功') =>
  Response.json({ code: 200, success: true, msg, data: data ?? null }) as Written<Data>

export const failed = (code: number, msg: string) => Response.json({ code, success: false, msg, data: null })
