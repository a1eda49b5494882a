// The customers' rights, and their use in lines.
import type { EquityUsage } from '@/api/aftersalePartChange'
import type { BenefitRecord } from '@/api/benefits'
import { fail } from '../../kit/calls'
import { Collection } from '../../kit/collection'
import { hoursAgo } from '../../kit/sample'
import { nextId, type WorkOrder } from '../workOrders/orders'
import { productOf } from '../workOrders/views'
import { rescueFeeFor } from './catalogue'

export const cents = (amount: number) => Math.round(amount * 100) / 100

const kinds: BenefitRecord[] = [
  { benefitsName: '50元维修代金券', benefitsType: 1, eventsName: '会员周年礼', amount: 50 },
  { benefitsName: '20元服务代金券', benefitsType: 1, eventsName: '签到有礼', amount: 20 },
  { benefitsName: '免费保养一次', benefitsType: 2, eventsName: '购车礼包', amount: null },
  { benefitsName: '10公里道路救援', benefitsType: 4, eventsName: '安心骑行', amount: null, mileage: 10 },
  { benefitsName: '50公里道路救援', benefitsType: 4, eventsName: '安心骑行', amount: null, mileage: 50 },
  { benefitsName: '30元配件代金券', benefitsType: 1, eventsName: '以旧换新', amount: 30 },
  { benefitsName: '10元洗车券', benefitsType: 1, eventsName: '推荐有礼', amount: 10 },
  // reserved from the start, although no sample work order uses it
  { benefitsName: '100元换电池代金券', benefitsType: 1, eventsName: '续航焕新', amount: 100, status: 5 },
]

interface Usage extends EquityUsage {
  id: string
  order: WorkOrder
  lineId: string
  equityDiscount: number
  right: BenefitRecord
}

export const usages = new Collection<Usage>([])

export const usageOf = (lineId?: string | null) => usages.rows.find(usage => usage.lineId === lineId)

const statusOf = ({ recordStatus }: Usage) => (recordStatus === '2' ? 3 : 5)

/** The rights of a customer: one of each kind. */
export const rightsOf = (uid?: string | null): BenefitRecord[] =>
  (uid ? kinds : []).map((kind, i) => {
    const benefitsCode = `QY${uid!.slice(1)}${i + 1}`
    const usage = usages.rows.find(({ equityId }) => equityId === benefitsCode)
    return {
      id: benefitsCode,
      benefitsCode,
      benefitsSource: '会员中心',
      proportion: 0.8,
      status: 2,
      endTime: hoursAgo(-24 * (60 + i * 30)),
      whetherToUse: usage?.recordStatus === '2' ? '1' : '0',
      ...kind,
      ...(usage && { status: statusOf(usage), occupiedItemNo: usage.order.orderCode }),
    }
  })

export const customerRights = (order: WorkOrder) => rightsOf(productOf(order.vehicle).currentOwnerUid)

/**
 * The right for a line, if the line can use it. Call this before changing the line, so that a refusal changes nothing.
 */
export function rightFor(order: WorkOrder, lineId: string | null | undefined, code?: string | null) {
  const own = usageOf(lineId)
  if (own && own.equityId === code) return own.right
  if (own?.recordStatus === '2') fail(500, '权益已核销，不能更改')
  if (!code) return undefined
  const right = customerRights(order).find(one => one.benefitsCode === code) ?? fail(500, '该用户没有此权益')
  return right.status === 2 ? right : fail(500, `该权益已被 ${right.occupiedItemNo} 占用`)
}

export function freeRight(lineId?: string | null) {
  const usage = usageOf(lineId)
  if (usage?.recordStatus === '2') fail(500, '权益已核销，不能删除')
  if (usage) usages.remove([usage.id])
}

interface Use {
  lineId: string
  relatedCode?: string | null
  usageType: '1' | '2' | '3'
  fee: number
  isSubmitted: boolean
}

/** Reserves the right for the line and releases its previous one. */
export function useRight(order: WorkOrder, right: BenefitRecord | undefined, use: Use) {
  const { fee, isSubmitted, ...line } = use
  if (usageOf(use.lineId)?.equityId !== right?.benefitsCode) freeRight(use.lineId)
  if (!right) return
  const worth = use.usageType === '3' ? rescueFeeFor(right.mileage) : Number(right.amount ?? fee)
  const earlier = usageOf(use.lineId)
  usages.save({
    id: earlier?.id,
    order,
    right,
    ...line,
    equityUsageCode: earlier?.equityUsageCode ?? `QS${nextId()}`,
    equityId: right.benefitsCode,
    equityDiscount: Math.min(fee, worth),
    recordStatus: earlier?.recordStatus === '2' ? '2' : isSubmitted ? '1' : '0',
  })
}

export const rightFields = ({ right, equityDiscount }: Usage) => ({
  equityId: right.benefitsCode,
  equityName: right.benefitsName,
  equityType: right.eventsName,
  equitySource: right.benefitsSource,
  equityFaceValue: right.amount,
  equityDiscount,
})

export const usageView = (usage: Usage): EquityUsage => ({
  ...rightFields(usage),
  id: usage.id,
  orderNo: usage.order.orderCode,
  equityUsageCode: usage.equityUsageCode,
  recordStatus: usage.recordStatus,
  usageType: usage.usageType,
  relatedCode: usage.relatedCode,
  storeSettleFactor: usage.right.proportion,
  equityUsageStatus: String(statusOf(usage)),
  verificationCodeCreator: usage.verificationCodeCreator,
  verificationCodeCreateTime: usage.verificationCodeCreateTime,
  verifier: usage.verifier,
  verificationTime: usage.verificationTime,
})

/** The customer's payment for a line. */
export function paymentOf(lineId: string | null | undefined, fee: number, isCovered: boolean) {
  const usage = usageOf(lineId)
  return { usedEquity: usage ? '1' : '0', userPay: isCovered ? 0 : cents(fee - (usage?.equityDiscount ?? 0)) }
}
