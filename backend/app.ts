import { Hono, type Context } from 'hono'
import { failed, ok, post, Refusal, type Call, type Route } from './kit/calls'
import { asUser, people, type User } from './world/people'
import { client } from './kit/settings'
import { setTrouble, withTrouble, type Trouble } from './kit/switches'
import { read } from './kit/tokens'
import { agentOrderingCalls } from './areas/vehicles/agentOrdering.calls'
import { approvalFormCalls } from './areas/approval/approvalForms.calls'
import { downloads, files } from './areas/platform/files.calls'
import { menu } from './areas/platform/menu.calls'
import { dictionaryCalls } from './areas/platform/dictionaries.calls'
import { notices } from './areas/workbench/notices.calls'
import { allocationCalls } from './areas/stock/allocations.calls'
import { buyerCalls } from './areas/customers/buyers.calls'
import { cartCalls } from './areas/ordering/carts.calls'
import { catalogueCalls } from './areas/ordering/catalogue.calls'
import { customerCalls } from './areas/customers/customers.calls'
import { orderCalls } from './areas/ordering/orders.calls'
import { organisationCalls } from './areas/platform/organisation.calls'
import { cashier, paymentCalls } from './areas/ordering/payment.calls'
import { shipmentCalls } from './areas/ordering/shipments.calls'
import { stockCalls } from './areas/stock/stock.calls'
import { vehicleCalls } from './areas/ordering/vehicles.calls'
import { profile } from './areas/mine/profile.calls'
import { regions } from './areas/platform/regions.calls'
import { reportCalls } from './areas/mine/reports.calls'
import { account, signIn } from './areas/signin/signin.calls'
import { workbench } from './areas/workbench/workbench.calls'
import { workflowCalls } from './areas/approval/workflow.calls'

/** Calls that need nobody signed in. */
const open = [downloads, signIn, cashier]

const areas = [
  account,
  profile,
  reportCalls,
  menu,
  dictionaryCalls,
  regions,
  files,
  notices,
  organisationCalls,
  customerCalls,
  buyerCalls,
  catalogueCalls,
  vehicleCalls,
  cartCalls,
  orderCalls,
  paymentCalls,
  shipmentCalls,
  allocationCalls,
  stockCalls,
  agentOrderingCalls,
  workbench,
  workflowCalls,
  approvalFormCalls,
]

const tokenOf = (c: Context) => c.req.header('vexor-auth')?.replace(/^bearer /i, '') ?? ''

function userOf(c: Context): User {
  const claims = read(tokenOf(c), 'access')
  const person = people.find(({ id }) => id === claims?.person)
  const department = person?.departments.find(({ id }) => id === claims?.department)
  if (!claims || !person || !department) throw new Refusal(401, '登录状态已过期，请重新登录')
  return asUser(person, department, claims.session)
}

async function bodyOf(c: Context): Promise<unknown> {
  if (c.req.header('content-type')?.includes('form')) return c.req.parseBody()
  const text = await c.req.text()
  return text ? JSON.parse(text) : {}
}

const app = new Hono()

app.onError((error, c) => {
  if (error instanceof Refusal) return failed(error.code, error.message)
  console.error(c.req.method, c.req.path, error)
  return failed(500, '系统异常')
})
app.notFound(c => failed(404, `没有这个接口：${c.req.method} ${c.req.path}`))

const switchPath = '/vexor-sample/switch'

app.use(async (c, next) => {
  const header = c.req.header('x-sample')
  const asked = header ? decodeURIComponent(header) : c.req.query('x-sample')
  if (c.req.path === switchPath) return next()
  c.res = await withTrouble({ asked, token: tokenOf(c), path: c.req.path }, () => next().then(() => c.res))
})

app.use(async (c, next) => {
  const isApp = c.req.header('authorization') === `Basic ${btoa(client)}`
  return isApp || c.req.path.startsWith('/oss/') ? next() : failed(401, '客户端信息有误')
})

function serve(routes: Route[], needsUser: boolean) {
  for (const { method, path, handler } of routes) {
    app.on(method, path, async c => {
      if (needsUser) userOf(c)
      const call: Call<unknown> = {
        get user() {
          return userOf(c)
        },
        params: c.req.param(),
        query: c.req.query(),
        origin: new URL(c.req.url).origin,
        body: await bodyOf(c),
      }
      const data = await handler(call as never)
      return data instanceof Response ? data : ok(data)
    })
  }
}

serve(open.flat(), false)
serve(areas.flat(), true)
serve([post<Trouble>(switchPath, ({ user, body }) => setTrouble(user.session, body))], true)

export default app
