import dayjs from 'dayjs'
import type * as api from '@/api/aftersaleWorkOrderItems'
import type { fetchAvailableBenefitsPage, fetchUnavailableBenefitsPage } from '@/api/benefits'
import { fail, get, post, type Call } from '../../kit/calls'
import { pageOf, type PageQuery } from '../../kit/query'
import { now } from '../../kit/sample'
import { changeOrder, openStatuses, readOrder, workOrdersOf, type WorkOrder } from '../workOrders/orders'
import { productOf } from '../workOrders/views'
import { anyStatus } from './access'
import { tripItems } from './catalogue'
import { freeRight, rightsOf, usages, usageView } from './rights'

const path = '/zentrik-aftersale/zentrik/workOrder/equityUsage'
const benefits = '/zentrik-benefits/zentrik/benefits'

const usagesOf = (order: WorkOrder) => usages.where(usage => usage.order === order)
const waitingIn = (order: WorkOrder) =>
  usagesOf(order).rows.filter(({ recordStatus }) => recordStatus === '1')

/** A page of rights. Mileage is only offered for home visits and towings. */
function rightsPage({ user, body: { items = [], ...page } }: Call<PageQuery>) {
  const asked = (name: string) => items.find(({ field }) => field === name)?.fieldValue
  const uid = workOrdersOf(user)
    .map(({ vehicle }) => productOf(vehicle).currentOwnerUid)
    .find(owner => owner === asked('uid'))
  const isTrip = tripItems.some(({ nonRepairCode }) => nonRepairCode === asked('repairCode'))
  return pageOf(
    rightsOf(uid).filter(({ status, mileage }) => status !== 3 && (isTrip || !mileage)),
    { ...page, items: items.filter(({ field }) => field === 'keyword') },
    { keyword: ({ benefitsName, benefitsCode }) => [benefitsName, benefitsCode] },
  )
}

export default [
  post<typeof fetchAvailableBenefitsPage>(`${benefits}/pageAvailableBenefits`)(rightsPage),
  post<typeof fetchUnavailableBenefitsPage>(`${benefits}/pageUnAvailableBenefits`)(rightsPage),

  get<typeof api.fetchEquityUsageList>(`${path}/list`)(({ user, query }) =>
    usagesOf(readOrder(user, query.orderNo)).rows.map(usageView).reverse(),
  ),
  get<typeof api.fetchEquityUsageDetail>(`${path}/detail`)(({ user, query }) => {
    const usage = usages.get(query.id)
    readOrder(user, usage.order.orderCode)
    return usageView(usage)
  }),
  post<typeof api.removeEquityUsage>(`${path}/remove`)(({ user, body }) => {
    const own = usagesOf(changeOrder(user, body.richOrderNo, openStatuses, 'rights:delete'))
    for (const id of body.idList) freeRight(own.get(id).lineId)
  }),

  post<typeof api.generateEquityVerifyCode>(`${path}/verifyCode/generate`)(({ user, body }) => {
    const order = changeOrder(user, body.richOrderNo, anyStatus, 'rightsConfirm')
    const asked = waitingIn(order).filter(({ id }) => body.idList.includes(id))
    if (!asked.length) fail(500, '没有待核销的权益')
    for (const usage of asked)
      Object.assign(usage, { verificationCodeCreator: user.name, verificationCodeCreateTime: now() })
  }),
  post<typeof api.verifyEquityUsage>(`${path}/verify`)(({ user, body }) => {
    const waiting = waitingIn(changeOrder(user, body.richOrderNo, anyStatus, 'rightsUsage'))
    if (!waiting.length) fail(500, '没有待核销的权益')
    const confirmed = waiting.filter(
      ({ verificationCodeCreateTime: sent }) => sent && dayjs().diff(sent, 'second') <= 600,
    )
    if (!confirmed.length) fail(500, '核销码未发送或已过期，请重新发起确认')
    if (body.verifyCode !== '123456') fail(500, '核销码错误')
    for (const usage of confirmed)
      Object.assign(usage, { recordStatus: '2', verifier: user.name, verificationTime: now() })
  }),
]
