import dayjs from 'dayjs'
import { pastRepairs } from '../../world/pastRepairs'
import type { User } from '../../world/people'
import { isVisible } from '../../world/stock'
import { models, repaired } from '../../world/vehicles'
import { later, rate } from '../reviews/evaluations'
import type { WorkOrder } from '../workOrders/orders'
import { minutesToComplete, tell } from '../workOrders/seeds'
import { replace, vehicleOf } from './seeds'

/** Creates the work order of a past repair if it has this number and the user can see it. */
export function recall(user: User, orderCode: string) {
  const repair = pastRepairs.get(orderCode)
  if (!repair || !isVisible(user)({ owner: repair.store })) return
  pastRepairs.delete(orderCode)

  const { store, time, engineerName, part } = repair
  const model = models.find(({ modelCode }) => part?.goods.models.includes(modelCode))
  const monthsOld = part?.isCovered === false ? 72 : 1
  const vehicle = vehicleOf(repaired.length + 1, dayjs().diff(time, 'month', true) + monthsOld, model)
  function then(order: WorkOrder) {
    rate(order, 5, later(time, 30))
    if (!part) return
    const serials = { oldPartSn: part.oldSerial, newPartSn: part.newSerial }
    replace(order, part.goods.code, { detailLineStatus: '1' }, serials)
  }
  tell({
    until: '4',
    orderCode,
    store,
    vehicle,
    engineerName,
    then,
    time: later(time, -60 * minutesToComplete),
  })
}
