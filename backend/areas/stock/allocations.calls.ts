import type {
  AllocateParams,
  deleteAllocates,
  fetchMerchantAllocateInPage,
  fetchMerchantAllocateOutPage,
  fetchStockingPage,
  fetchStoreAllocateInPage,
  fetchStoreAllocateOutPage,
  fetchStoreReturnPage,
  saveAllocateDraft,
  submitAllocate,
  updateAllocate,
} from '@/api/aftersaleAllocate'
import type { SubmitVerdict } from '@/api/aftersaleOrder'
import { fail, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { transferLine } from '../ordering/checkout'
import { goodsOf } from '../../world/goods'
import { nextNumber, orders, type Order } from '../ordering/orders'
import { pageOfOrders, summaryOf, visibleTo } from '../ordering/orderViews'
import { merchants, stores } from '../../world/buyers'
import type { Department, User } from '../../world/people'
import type { PageQuery } from '../../kit/query'
import { now } from '../../kit/sample'
import { findFor } from '../ordering/orders.calls'

/** Transfers between merchants, between stores, and between merchants and their stores. */

/** The fields for both sides, and the side that writes the order. */
const kinds: Record<
  string,
  {
    from: 'outStoreId' | 'outMerchantId'
    to: 'inStoreId' | 'inMerchantId'
    writer: (from: Department, to: Department, user: User) => boolean
  }
> = {
  X002: { from: 'outStoreId', to: 'inStoreId', writer: (_, to, { department }) => to === department },
  X003: {
    from: 'outMerchantId',
    to: 'inMerchantId',
    writer: (from, to, { kind, department }) =>
      kind === 'maker' || (to === department && kind === 'agent' && from.kind === 'agent'),
  },
  X004: {
    from: 'outMerchantId',
    to: 'inStoreId',
    writer: (from, to, { department }) => from === department && to.merchant === from,
  },
  X005: {
    from: 'outStoreId',
    to: 'inMerchantId',
    writer: (from, to, { department }) => from === department && from.merchant === to,
  },
}

const linesOf = ({ orderItemSubmitDtoList = [] }: Pick<AllocateParams, 'orderItemSubmitDtoList'>) =>
  orderItemSubmitDtoList.map((line, i) =>
    transferLine(
      goodsOf(line.pctCode) ?? fail(500, `没有商品 ${line.pctCode}`),
      Number(line.orderQty) || 0,
      i,
    ),
  )

/** The order's sender and receiver, or a message if they are invalid. */
function partiesOf(body: AllocateParams): [Department, Department] | string {
  const { from, to } = kinds[body.orderType] ?? fail(500, '订单类型有误')
  const [sender, receiver] = [from, to].map(field =>
    (field.endsWith('StoreId') ? stores : merchants).find(({ id }) => id === String(body[field])),
  )
  if (!sender || !receiver) return '请选择调出方和调入方'
  return sender === receiver ? '调出方和调入方不能相同' : [sender, receiver]
}

function write(user: User, body: AllocateParams): Order {
  const existing = body.orderNo ? findFor('draft', user, body.orderNo) : undefined
  const parties = partiesOf(body)
  const [sender, receiver] = typeof parties === 'string' ? fail(500, parties) : parties
  if (!kinds[body.orderType]!.writer(sender, receiver, user)) fail(500, '没有权限为该调入方或调出方创建单据')
  const order: Omit<Order, 'id'> = {
    orderNo: existing ? existing.orderNo : nextNumber('DB', user.department, 1200),
    orderType: body.orderType,
    accessoryType: 1,
    orderStatus: '01',
    createTime: existing ? existing.createTime : now(),
    owner: user.department,
    sender,
    receiver,
    delivery: {},
    lines: linesOf(body),
    shipped: [],
  }
  return existing ? orders().update(existing.id, order) : orders().insert(order)
}

function submit(user: User, body: AllocateParams): SubmitVerdict {
  const parties = partiesOf(body)
  if (typeof parties === 'string') return { submitResult: false, mainErrorMessages: [parties] }
  if (!linesOf(body).some(({ orderQty }) => orderQty > 0))
    return { submitResult: false, mainErrorMessages: ['订单明细为空'] }
  Object.assign(write(user, body), { orderStatus: '02', submitTime: now() })
  return { submitResult: true }
}

const isOpen = ({ orderStatus }: Order) => ['01', '02'].includes(orderStatus)

/** Lists orders of this type where the user is on this side. */
const list =
  (orderType: string, side: 'sender' | 'receiver' | 'either') =>
  ({ user, body }: { user: User; body: PageQuery }) =>
    pageOfOrders(
      visibleTo(user).where(
        order =>
          order.orderType === orderType &&
          (side === 'either' || user.kind === 'maker' || order[side] === user.department),
      ),
      body,
      summaryOf,
    )

export default [
  post<typeof saveAllocateDraft>('/zentrik-aftersale/allocate/draft')(({ user, body }) => {
    const { orderNo, orderStatus, orderType } = write(user, body)
    return { orderNo, orderStatus, orderType }
  }),
  post<typeof submitAllocate>('/zentrik-aftersale/allocate/submit')(({ user, body }) => submit(user, body)),
  // removes lines from an order that has not been shipped
  post<typeof updateAllocate>('/zentrik-aftersale/allocate/update')(({ user, body }) => {
    const order = visibleTo(user).rows.find(({ orderNo }) => orderNo === body.orderNo)
    if (order?.owner !== user.department) fail(500, '订单不存在或已删除')
    if (!isOpen(order)) failAsRepeat(500, '当前状态下不能修改')
    order.lines = linesOf(body)
  }),
  post<typeof deleteAllocates>('/zentrik-aftersale/allocate/delete')(({ user, query }) => {
    const own = visibleTo(user).where(order => order.owner === user.department && isOpen(order))
    const numbers = (query.orderNos ?? '').split(',')
    const found = own.rows.filter(({ orderNo }) => numbers.includes(orderNo))
    if (found.length < numbers.length) fail(500, '当前状态下不能删除')
    own.remove(found.map(({ id }) => id))
  }),
  post<typeof fetchStockingPage>('/zentrik-aftersale/allocate/merchant/store/page')(list('X004', 'either')),
  post<typeof fetchStoreReturnPage>('/zentrik-aftersale/allocate/store/merchant/page')(
    list('X005', 'either'),
  ),
  post<typeof fetchMerchantAllocateInPage>('/zentrik-aftersale/allocate/merchant/in/page')(
    list('X003', 'receiver'),
  ),
  post<typeof fetchMerchantAllocateOutPage>('/zentrik-aftersale/allocate/merchant/out/page')(
    list('X003', 'sender'),
  ),
  post<typeof fetchStoreAllocateInPage>('/zentrik-aftersale/allocate/store/in/page')(
    list('X002', 'receiver'),
  ),
  post<typeof fetchStoreAllocateOutPage>('/zentrik-aftersale/allocate/store/out/page')(
    list('X002', 'sender'),
  ),
]
