/*
 * Answers the calls for a store's queue: listing and counting visits, looking up a work order,
 * taking a number, and calling, arranging or passing over customers. Each call works on the store
 * of the signed-in user, and fails for a user without one. A new number goes through `arrive`, and
 * the other changes go through `move`, which checks the right, the day and the present status.
 * Importing `./seeds` fills the queue when this module loads.
 */
import type * as api from '@/api/aftersaleQueue'
import { fail, get, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import { now } from '../../kit/sample'
import { dictionaries } from '../../world/dictionaries'
import { buttons } from '../../world/menu'
import type { User } from '../../world/people'
import { labelIn } from '../workOrders/codes'
import { isOpen, workOrders } from '../workOrders/orders'
import { arrive, rowOf, status, storeOf, today, visitsOf } from './queue'
import './seeds'

const list = '/zentrik-aftersale/zentrik/callNumberQueue'
const portal = '/zentrik-aftersale/zentrik/callNumberQueuePortal'

/** The user's store. Fails if the user does not have this right for the queue. */
function storeWithRight(user: User, right: string) {
  const store = storeOf(user)
  // The same group of buttons must be meant for this kind of user and contain the right.
  const isGranted = buttons.some(group => group.for.includes(user.kind) && group.codes.includes(right))
  return isGranted ? store : fail(500, '没有该操作的权限')
}

/**
 * An order of another store gives the same message as one that does not exist.
 */
function orderOf(user: User, orderCode?: string | null) {
  const store = storeOf(user)
  if (!orderCode) fail(500, '请输入服务工单号')
  return (
    workOrders.rows.find(order => order.store === store && order.orderCode === orderCode) ??
    fail(500, '未查询到本门店的该工单')
  )
}

/** Changes the status of all these visits, or of none. */
function move(user: User, right: string, ids: string[] | undefined, queueStatus: string) {
  const own = visitsOf(storeWithRight(user, right))
  if (!ids?.length) fail(500, '请选择一条数据')
  // All ids are resolved here and all visits checked in the loop below before the first one
  // changes. A failure halfway therefore leaves every visit as it was.
  const visits = ids.map(id => own.find(visit => visit.id === String(id)) ?? fail(500, '排队记录不存在'))
  // Inside this loop, `queueStatus` is the visit's present status and hides the parameter of the
  // same name, which is the new status.
  for (const { serviceCode, arrivalTime, queueStatus } of visits) {
    if (!arrivalTime.startsWith(today())) fail(500, `服务码${serviceCode}不是今天的号码`)
    // A called visit can be called again. One that is in service, passed over or done can no
    // longer be moved here.
    if (![status.waiting, status.called].includes(queueStatus))
      fail(
        500,
        `服务码${serviceCode}当前为“${labelIn('queue_status', queueStatus) || '异常'}”，不能执行该操作`,
      )
  }
  // Calling leaves the waiting time running, because `rowOf` counts up to the present while
  // `waitedUntil` is undefined. The other changes stop it now.
  const waitedUntil = queueStatus === status.called ? undefined : now()
  return visits.map(visit => Object.assign(visit, { queueStatus, waitedUntil }))
}

export default [
  post<typeof api.fetchQueuePage>(`${list}/page`)(({ user, body }) => {
    const items = (body.items ?? []).filter(item => !!item)
    const valueOf = (field: string) => items.find(item => item.field === field)?.fieldValue
    // Only '1' selects `arrivalDate`. Without `isToday`, or with another value, the list shows
    // today.
    const day = String(valueOf('isToday')) === '1' ? String(valueOf('arrivalDate') ?? '') : today()
    // `isToday` and `arrivalDate` have already chosen the day and are not fields of a row, so they
    // are removed before the general filter runs.
    return pageOf(
      visitsOf(storeOf(user), day).map(rowOf),
      { ...body, items: items.filter(({ field }) => !['isToday', 'arrivalDate'].includes(field)) },
      { orderCodeOrSvcCode: row => [row.serviceCode, row.svcOrderNo] },
    )
  }),

  get<typeof api.fetchQueueCounts>(`${list}/queueStatus`)(({ user }) => {
    // A visit whose status is not in the dictionary counts in the first entry only.
    const visits = visitsOf(storeOf(user), today())
    return [
      { queueStatus: '-1', queueStatusLable: '全部', count: visits.length },
      ...dictionaries.get('queue_status')!.map(({ dictKey, dictValue }) => ({
        queueStatus: dictKey,
        queueStatusLable: dictValue,
        count: visits.filter(visit => visit.queueStatus === dictKey).length,
      })),
    ]
  }),

  get<typeof api.fetchReservation>(`${portal}/reservation`)(({ user, query }) => {
    const { orderCode, richOrderCode, orderStatus, store, customer, slot } = orderOf(user, query.orderCode)
    return {
      orderCode,
      richOrderCode,
      orderStatus,
      storeCode: store!.code,
      serviceStore: store!.name,
      userName: customer.userName,
      bookingDate: slot?.date,
    }
  }),

  post<typeof api.takeSvcNumber>(`${portal}/takeSvcNumber`)(({ user, body }) => {
    const store = storeWithRight(user, 'storeRecord:take')
    const order = orderOf(user, body.orderCode)
    // The order was found by its code alone, so this rejects a reservation whose other details
    // belong to a different store or order.
    if (body.storeCode !== store.code || body.richOrderCode !== order.richOrderCode)
      fail(500, '预约信息与工单不符')
    if (!isOpen(order)) fail(500, `工单${labelIn('work_order_status', order.orderStatus)}，不能取号`)
    // An order keeps its number for the day, unless it was passed over. Only today's visits are
    // searched, so a number from yesterday is not reused.
    const earlier = visitsOf(store, today()).find(
      visit => visit.order === order && visit.queueStatus !== status.passedOver,
    )
    const customerName = order.customer.userName
    const visit =
      earlier ?? arrive({ store, order, customerName, queueStatus: status.waiting, arrivalTime: now() })
    // `isTakeStatus` is '1' if the order already had this number, and '0' if it was issued now.
    return { number: visit.serviceCode, queueTypeName: '售后服务', isTakeStatus: earlier ? '1' : '0' }
  }),

  post<typeof api.callNumber>(`${portal}/callNumber`)(({ user, body }) =>
    move(user, 'storeRecord:call', body.ids, status.called).map(({ serviceCode }) => ({
      svcCode: serviceCode,
      callNumberContent: '请#号顾客到服务台',
      callNumberTimes: 2,
    })),
  ),
  post<typeof api.arrangeSvc>(`${portal}/arrangeSvc`)(
    ({ user, body }) => void move(user, 'storeRecord:arrange', body.ids, status.inService),
  ),
  post<typeof api.crossingNumber>(`${portal}/crossingNumber`)(
    ({ user, body }) => void move(user, 'storeRecord:next', body.ids, status.passedOver),
  ),
]
