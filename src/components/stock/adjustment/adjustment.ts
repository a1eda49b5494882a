import { userKind } from '@/signin/currentUser'
import dayjs from 'dayjs'
import type { StockOutInLine, StockOutInOrder } from '@/api/stockOutIn'
import type { ExtraInfo } from '@/signin/tokens'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'
import type { StatusTone } from '@/utils/statusTones'

export const key = (name: string) => `serviceInventoryMgt.adjustment.${name}`
/** In the catalogue, these labels end with a colon, which must not appear here. */
export const plainLabel = (name: string) => t(key(`labels.${name}`)).replace(/[:：]\s*$/, '')

const types = [
  'storeInbound',
  'serviceProviderInbound',
  'transferInbound',
  'workOrderOutbound',
  'workOrderOutboundOffWarranty',
  'adjustmentSales',
  'adjustmentAudit',
  'transferOutbound',
  'wholesaleOutbound',
]
const optionsOf = (codes: number[]) =>
  codes.map(value => ({ value, label: t(key(`orderType.${types[value - 1]}`)) }))

export const inboundTypeOptions = () => optionsOf([1, 2, 3])
export const outboundTypeOptions = () => optionsOf([4, 5, 6, 7, 8, 9])
/** The two types of order that users create by hand. */
export const adjustmentTypeOptions = () => optionsOf([6, 7])

/** Values of `stockAdjustStatus`, also that of a retail sale. */
export const adjustmentStage = { draft: 1, completed: 2 }
export const isCompleted = ({ stockAdjustStatus }: StockOutInOrder) =>
  sameCode(stockAdjustStatus, adjustmentStage.completed)

/** For a `StatusTag`. Empty for an order without a status. */
export function statusOf(order: StockOutInOrder): { text: string; tone: StatusTone }[] {
  if (!Number(order.stockAdjustStatus)) return []
  if (isCompleted(order)) return [{ text: t(key('status.completed')), tone: 'done' }]
  return [
    {
      text: t(
        key(
          `status.${sameCode(order.stockAdjustStatus, adjustmentStage.draft) ? 'awaitingSubmit' : 'pending'}`,
        ),
      ),
      tone: 'waiting',
    },
  ]
}

/** In a line from the picker, `totalQty` is the stock and `pctQty` the chosen quantity. */
export interface AdjustmentLine extends StockOutInLine {
  pctQty?: number
}
export const quantityOf = ({ pctQty, totalQty }: AdjustmentLine) => pctQty || totalQty

export interface Adjustment extends StockOutInOrder {
  details: AdjustmentLine[]
}

interface Operator {
  user_id?: string
  user_name?: string
  extraInfo?: ExtraInfo
}
export const isMerchant = ({ extraInfo }: Operator) => sameCode(extraInfo?.zentrikType, userKind.merchant)

export function newAdjustment(user: Operator): Adjustment {
  const own = user.extraInfo ?? {}
  return {
    // the backend expects these three fixed values
    workNo: 24,
    outInBoundType: 0,
    serviceStore: 0,
    wareHouseCode: '',
    outBoundDate: dayjs().format('YYYY-MM-DD'),
    merchantId: own.merchantDeptId,
    merchantCode: own.merchantDeptCode,
    merchantName: own.merchantDeptName,
    ...(!isMerchant(user) && {
      storeId: own.storeDeptId,
      storeCode: own.storeDeptCode,
      storeName: own.storeDeptName,
    }),
    shopAssistantId: user.user_id,
    shopAssistantName: user.user_name,
    details: [],
  }
}

export const adjustmentOf = (stored: StockOutInOrder): Adjustment => ({
  ...stored,
  outBoundDate: stored.outBoundDate || stored.updateTime,
  details: stored.details ?? [],
})

export const adjustmentBody = (order: Adjustment, user: Operator): StockOutInOrder => ({
  ...order,
  locCode: order.locCode ?? '1',
  wareHouseType: isMerchant(user) ? 1 : 2,
  details: order.details.map(line => ({ ...line, totalQty: quantityOf(line) })),
})
