/*
 * Builds a Hono app from the route lists of several files. A request first passes the middleware,
 * which applies a delay or failure asked for by header, query or session. The route then checks
 * access, gathers the request into a `Call` and wraps the handler's result with `ok`. A `Refusal`
 * thrown on the way becomes a reply in `onError`.
 */
import { Hono, type Context } from 'hono'
import { failed, ok, post, Refusal, type Call, type Route } from './calls'
import { personWith } from '../world/accounts'
import { asUser, type User } from '../world/people'
import { client } from './settings'
import { setTrouble, withTrouble, type Trouble } from './switches'
import { read } from './tokens'
import { routesOf } from './routes'

const tokenOf = (c: Context) => c.req.header('vexor-auth')?.replace(/^bearer /i, '') ?? ''

/**
 * The person is looked up at each use, so an account whose `userStatus` is no longer '1' gets 401
 * even with a token that has not expired.
 */
function userOf(c: Context): User {
  const claims = read(tokenOf(c), 'access')
  const person = personWith('id', claims?.person)
  const department = person?.departments.find(({ id }) => id === claims?.department)
  if (!claims || !person || !department) throw new Refusal(401, '登录状态已过期，请重新登录')
  return asUser(person, department, claims.session)
}

async function bodyOf(c: Context): Promise<unknown> {
  if (c.req.header('content-type')?.includes('form')) return c.req.parseBody()
  const text = await c.req.text()
  return text ? JSON.parse(text) : {}
}

/**
 * Guests may come without a token, but one that they send must be valid.
 */
function admit(c: Context, access: Route['access']) {
  if (access === 'browser') return
  if (c.req.header('authorization') !== `Basic ${btoa(client)}`) throw new Refusal(401, '客户端信息有误')
  if (access === 'users' || (access === 'guests' && tokenOf(c))) userOf(c)
}

const switchPath = '/vexor-sample/switch'
const switchCall = post<void, Trouble>(switchPath)(({ user, body }) => setTrouble(user.session, body))

/** Creates the backend with the calls in these files. */
export function serve(files: Record<string, { default?: Route[] }>) {
  const routes = routesOf({ ...files, 'kit/serve.ts': { default: [switchCall] } })
  const app = new Hono()

  app.onError((error, c) => {
    if (error instanceof Refusal) return failed(error.code, error.message)
    console.error(c.req.method, c.req.path, error)
    return failed(500, '系统异常')
  })
  app.notFound(c => failed(404, `没有这个接口：${c.req.method} ${c.req.path}`))

  app.use(async (c, next) => {
    const header = c.req.header('x-sample')
    // A header cannot carry Chinese text, so its value is percent-encoded. Hono has already
    // decoded the query.
    const asked = header ? decodeURIComponent(header) : c.req.query('x-sample')
    // Otherwise a session that is set to fail might be unable to turn this off, and the call could
    // use up one of the counted failures.
    if (c.req.path === switchPath) return next()
    c.res = await withTrouble({ asked, token: tokenOf(c), path: c.req.path }, () => next().then(() => c.res))
  })

  for (const { method, path, access, handler } of routes) {
    app.on(method, path, async c => {
      admit(c, access)
      const call: Call<unknown> = {
        // Evaluated only when a handler reads `user`. A handler open to guests can therefore run
        // without a token, and gets the 401 only if it asks for the user.
        get user() {
          return userOf(c)
        },
        isGuest: !tokenOf(c),
        params: c.req.param(),
        query: c.req.query(),
        headers: c.req.header(),
        origin: new URL(c.req.url).origin,
        body: await bodyOf(c),
      }
      const data = await handler(call as Call<never>)
      return data instanceof Response ? data : ok(data)
    })
  }

  return app
}
