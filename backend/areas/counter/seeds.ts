import dayjs, { type Dayjs } from 'dayjs'
import { people, type Department } from '../../world/people'
import { isOpen, workOrders } from '../workOrders/orders'
import '../workOrders/seeds'
import { arrive, status, visitsOf } from './queue'

const firstStoreOf = (account: string) => people.find(person => person.account === account)!.departments[0]!
const written = (time: Dayjs) => time.format('YYYY-MM-DD HH:mm:ss')
const walkIns = ['陆文婷', '顾建华', '沈一鸣', '唐悦']

/** Work orders that have no queue number yet. README.md lists them. */
const withoutNumber = ['GD2561001', 'GD2561002', 'GD2561003']

/** Adds a customer for each status. The last one arrives shortly before `end`. */
function fillDay(store: Department, end: Dayjs, statuses: string) {
  const orders = workOrders.rows
    .filter(order => order.store === store && !withoutNumber.includes(order.orderCode))
    .reverse()
  const [open, closed] = [orders.filter(isOpen), orders.filter(order => !isOpen(order))]
  // shortly after midnight, the customers arrive at shorter intervals, so that all are on the same day
  const gap = Math.min(9 * 60, end.diff(end.startOf('day'), 'second') / statuses.length)
  for (const [i, queueStatus] of [...statuses].entries()) {
    const waits = [status.waiting, status.called].includes(queueStatus)
    const order = (waits || queueStatus === status.inService ? open : closed).shift()
    const arrival = end.subtract(Math.floor(gap * (statuses.length - i)), 'second')
    arrive({
      store,
      order,
      customerName: order?.customer.userName ?? walkIns[i % walkIns.length],
      queueStatus,
      arrivalTime: written(arrival),
      waitedUntil: waits ? undefined : written(arrival.add(Math.floor(gap / (1 + (i % 3))), 'second')),
    })
  }
}

// the dev server reloads this file after a change, and must not add the visits again
if (!visitsOf(firstStoreOf('store')).length) {
  for (const [i, statuses] of ['44344', '443444', '4434'].entries())
    fillDay(
      firstStoreOf('store'),
      dayjs()
        .subtract(3 - i, 'day')
        .hour(17),
      statuses,
    )
  // "9" is not in the dictionary of statuses
  fillDay(firstStoreOf('store'), dayjs(), '443422131094420430200000')
  fillDay(firstStoreOf('agentstore'), dayjs(), '4100')
}
