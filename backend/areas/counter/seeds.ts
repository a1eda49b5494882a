import dayjs, { type Dayjs } from 'dayjs'
import { people, type Department } from '../../world/people'
import { isOpen, workOrders } from '../workOrders/orders'
import '../workOrders/seeds'
import { arrive, status, visitsOf } from './queue'

const firstStoreOf = (account: string) => people.find(person => person.account === account)!.departments[0]!
const written = (time: Dayjs) => time.format('YYYY-MM-DD HH:mm:ss')
const walkIns = ['陆文婷', '顾建华', '沈一鸣', '唐悦']

/** README.md names these as orders to take a number for. */
const withoutNumber = ['GD2561001', 'GD2561002', 'GD2561003']

/** One customer for each of the statuses; the last of them came a little before `end`. */
function fillDay(store: Department, end: Dayjs, statuses: string) {
  const orders = workOrders.rows
    .filter(order => order.store === store && !withoutNumber.includes(order.orderCode))
    .reverse()
  const [open, closed] = [orders.filter(isOpen), orders.filter(order => !isOpen(order))]
  // shortly after midnight the customers come closer together, so that all of them arrive on this day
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

// the dev server loads this file again after a change: the visits must not be added twice
if (!visitsOf(firstStoreOf('store')).length) {
  for (const [i, statuses] of ['44344', '443444', '4434'].entries())
    fillDay(
      firstStoreOf('store'),
      dayjs()
        .subtract(3 - i, 'day')
        .hour(17),
      statuses,
    )
  // "9" is a status that the dictionary lacks
  fillDay(firstStoreOf('store'), dayjs(), '443422131094420430200000')
  fillDay(firstStoreOf('agentstore'), dayjs(), '4100')
}
