/*
 * Derives from a fetched order what its detail page can verify and display. `verificationOf` picks
 * the item and code that `useCoupon` submits, and its undefined result also tells that page that
 * nothing is left to verify. The fact lists describe rows as data: each names a field or computes
 * a value, and some add a condition or a fallback. Order and item statuses are different code
 * sets, so the two tone maps and the two status checks can't be swapped.
 */
import type { O2oOrderDetail, O2oOrderItem } from '@/api/coupons'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { t } from '@/locale'
import { sameCode } from '@/utils/sameCode'
import type { StatusTone } from '@/utils/statusTones'

/**
 * An order that can still be verified is 0 or 15 here, whereas an open item is 1 in the map below.
 */
export const orderTones: Record<string, StatusTone> = { 0: 'waiting', 15: 'moving', 10: 'done' }
export const itemTones: Record<string, StatusTone> = { 1: 'waiting', 10: 'done', 25: 'moving', 32: 'refused' }

export const isOpen = (item: O2oOrderItem) => sameCode(item.verifyStatus, 1)
const isVerified = (order: O2oOrderDetail) => sameCode(order.verifyStatus, 10)

/** The item that the verify button would verify. Undefined if there is no such button. */
export function verificationOf(order: O2oOrderDetail | undefined, scannedCode: string | undefined) {
  // The first item that is both flagged and open wins; an open item without the flag is passed
  // over.
  const item = order?.orderDetailVoList?.find(one => one.flag && isOpen(one))
  // All three conditions have to hold. With a scanned code and a flagged open item, an order in
  // status 15 gives a result, but one in status 10 or 20 gives undefined, as does an order opened
  // without a code.
  if (!scannedCode || !item || ![0, 15].some(status => sameCode(order?.verifyStatus, status)))
    return undefined
  // The category decides the next step: a vehicle needs its details entered first, other goods are
  // confirmed directly.
  const isVehicle = sameCode(item.categoryType, 1)
  return {
    detailId: item.detailId,
    couponCode: item.couponCode || scannedCode,
    modelCode: item.managementReportModel ?? '',
    isVehicle,
    button: isVehicle ? 'orderDetail.addCarDetails' : 'orderDetail.confirmVerify',
  }
}

/** The totals of an order. From the verified tab, they include only verified items. */
export const totalsOf = (order: O2oOrderDetail, tabFrom?: string) =>
  tabFrom === '10'
    ? { amount: order.pageActualTotalAmount, quantity: order.pageTotalQuantity ?? 0 }
    : { amount: order.payAmount, quantity: order.totalQuantity ?? 0 }

/**
 * Zero, a missing amount and text that is no number all give an empty string, so 0 never appears
 * as "¥0" from here; the order amount row supplies that as its fallback.
 */
const moneyText = (amount?: number) => (Number(amount) ? `¥${amount}` : '')
const labelKey = (name: string) => `orderDetail.labels.${name}`

/**
 * `tabFrom` is captured when the rows are built, so the rows have to be built again if it changes.
 */
export const orderFacts = (tabFrom?: string): InfoRow<O2oOrderDetail>[] => [
  { label: labelKey('orderSource'), field: 'channel', dict: 'channel' },
  ...(['isNeedAddOfflineFee', 'isSupportChoosingStore', 'isSupportSameCityVerify'] as const).map(field => ({
    label: labelKey(field),
    field,
    // the backend sends these words instead of codes
    options: [
      { value: '是', label: t('app.yes') },
      { value: '否', label: t('app.no') },
    ],
  })),
  { label: labelKey('platformOrderId'), field: 'outOrderNo', as: 'code' },
  {
    label: labelKey('orderAmount'),
    // Goes through `totalsOf`, so from tab "10" this is the page's actual total and otherwise the
    // amount paid for the order.
    value: order => moneyText(totalsOf(order, tabFrom).amount),
    as: 'amount',
    fallback: '¥0',
  },
  { label: labelKey('payTime'), field: 'payTime' },
  { label: labelKey('actualVerifyTime'), field: 'verifyTime' },
  { label: labelKey('orderPhone'), value: order => order.receiverPhone || order.customerId },
  { label: labelKey('pickupStore'), field: 'storeName', fallback: t('orderDetail.noStoreInfo') },
  {
    label: labelKey('verifyStore'),
    field: 'verifyStoreName',
    fallback: t('orderDetail.noStoreInfo'),
    when: isVerified,
  },
  { label: labelKey('orderRemark'), field: 'remark' },
]

/**
 * Takes the order besides the item because the VIN/SN row depends on the status of the whole
 * order, not on that of the item in the row.
 */
export const itemFacts = (order: O2oOrderDetail): InfoRow<O2oOrderItem>[] => [
  { label: labelKey('platformProductName'), field: 'thirdProductName' },
  { label: labelKey('systemProductName'), field: 'productName' },
  { label: labelKey('color'), field: 'color' },
  { label: 'orderDetail.table.unitPrice', value: item => moneyText(item.payAmount), as: 'amount' },
  { label: labelKey('areaPrice'), field: 'areaPrice', as: 'amount' },
  { label: 'orderDetail.table.quantity', field: 'quantity', fallback: '0' },
  { label: 'VIN/SN', field: 'vehicleSn', as: 'code', when: () => isVerified(order) },
  { label: labelKey('couponCode'), field: 'couponCode', as: 'code', when: item => !!item.couponCode },
  { label: labelKey('status'), field: 'verifyStatus' },
]
