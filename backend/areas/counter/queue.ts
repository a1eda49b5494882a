import dayjs from 'dayjs'
import type { QueueRow } from '@/api/aftersaleQueue'
import { fail } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import type { Department, User } from '../../world/people'
import { isOpen, type WorkOrder } from '../workOrders/orders'

/** A customer in a store's queue. */
interface Visit {
  id: string
  store: Department
  serviceCode: string
  customerName?: string | null
  /** The work order of the visit. Undefined in agents' stores. */
  order?: WorkOrder
  queueStatus: string
  arrivalTime: string
  /** When the customer was assigned to an engineer or skipped. */
  waitedUntil?: string
}

export const status = { waiting: '0', called: '1', inService: '2', passedOver: '3', done: '4' }

const visits = new Collection<Visit>([])

export const today = () => now().slice(0, 10)

export const storeOf = (user: User) => user.store ?? fail(500, '当前账号不属于任何门店')

/** A store's visits, in the order of arrival. */
export const visitsOf = (store: Department, day?: string) =>
  visits.rows.filter(visit => visit.store === store && visit.arrivalTime.startsWith(day ?? '')).reverse()

/** Adds a visit with the next number of the day. */
export function arrive(visit: Omit<Visit, 'id' | 'serviceCode'>) {
  const place = visitsOf(visit.store, visit.arrivalTime.slice(0, 10)).length + 1
  return visits.insert({ ...visit, serviceCode: `A${String(place).padStart(3, '0')}` })
}

const present = [status.waiting, status.called, status.inService]

/** Ends the customer's visit when the work order is closed, and resumes it when that is reopened. */
export function followOrder(order: WorkOrder) {
  const [from, queueStatus] = isOpen(order) ? [[status.done], status.inService] : [present, status.done]
  for (const visit of visits.rows)
    if (visit.order === order && from.includes(visit.queueStatus))
      Object.assign(visit, { queueStatus, waitedUntil: visit.waitedUntil ?? now() })
}

export function rowOf(visit: Visit): QueueRow & { engineerCode?: string } {
  const { id, serviceCode, customerName, queueStatus, order, store } = visit
  const minutes = dayjs(visit.waitedUntil).diff(visit.arrivalTime, 'minute')
  return {
    id,
    serviceCode,
    customerName,
    queueStatus,
    svcOrderNo: order?.orderCode,
    waitTime: `${minutes >= 60 ? `${Math.floor(minutes / 60)}小时` : ''}${minutes % 60}分钟`,
    engineerCode: order?.engineer?.engineerCode,
    engineerName: order?.engineer?.engineerName,
    storeName: store.name,
  }
}
