/** The labels of codes for orders, transfers and returns. They are getters, so they follow the current language. */
import type { StatusTone } from '@/utils/statusTones'
import { t } from '@/locale'

const option = <Value extends string | number>(value: Value, key: string) => ({
  value,
  get label() {
    return t(key)
  },
})

type Labels = Readonly<Record<string | number, string | undefined>>

/** Labels by code; undefined for unknown codes. */
const labelsOf = (options: { value: string | number; label: string }[]): Labels =>
  Object.defineProperties(
    {},
    Object.fromEntries(options.map(one => [one.value, { get: () => one.label, enumerable: true }])),
  )

const orderTypes = (
  [
    ['Z001', 'storeSpareParts'],
    ['Z002', 'storeWorkOrder'],
    ['Z003', 'serviceProviderSpareParts'],
    ['Z004', 'serviceProviderEmergencyPurchase'],
    ['Z005', 'standardSales'],
    ['Z006', 'zeroSales'],
    ['Z011', 'storeDistribution'],
    ['X002', 'storeTransferApplication'],
    ['X003', 'serviceTransferApplication'],
    ['X004', 'businessTransferApplication'],
    ['X005', 'storeBusinessTransferApplication'],
    ['Z010', 'derivativeRefund'],
  ] as const
).map(([code, name]) => option(code, `orderStatusMap.orderType.${name}`))

export const orderTypeMap = labelsOf(orderTypes)

/** The order types that each side can filter by. */
export const orderTypeOptions = {
  provider: orderTypes,
  store: orderTypes.filter(({ value }) => /Z001|Z002|Z010|^X/.test(value)),
}

export const accessoryTypeMap = labelsOf([
  option(1, 'orderStatusMap.accessoryType.spareParts'),
  option(2, 'orderStatusMap.accessoryType.derivatives'),
])

const orderStatuses: [code: string, name: string, tone: StatusTone][] = [
  ['01', 'pendingSubmit', 'waiting'],
  ['02', 'pendingShipment', 'moving'],
  ['03', 'partiallyShippedPendingReceipt', 'moving'],
  ['04', 'fullyShippedPendingReceipt', 'moving'],
  ['05', 'partiallyReceived', 'moving'],
  ['06', 'fullyReceived', 'done'],
  ['10', 'underReview', 'moving'],
  ['11', 'rejected', 'refused'],
  ['12', 'pendingPayment', 'waiting'],
  ['13', 'refunding', 'waiting'],
  ['14', 'refunded', 'waiting'],
  ['15', 'completed', 'done'],
  ['16', 'paid', 'done'],
  ['31', 'submitted', 'done'],
  ['99', 'cancelled', 'over'],
]

export const orderStatusOptions = orderStatuses.map(([code, name, tone]) =>
  Object.assign(option(code, `orderStatusMap.orderStatus.${name}`), { tone }),
)

/** For a `StatusTag`. An unknown code is shown as it is. */
const statusIn =
  (options: typeof orderStatusOptions) =>
  (code?: string | number | null): { text: string; tone?: StatusTone } => {
    const status = options.find(({ value }) => value === String(code))
    return { text: status?.label ?? String(code ?? ''), tone: status?.tone }
  }

export const sparePartsOrderStatus = statusIn(orderStatusOptions)

const portalStatuses: typeof orderStatuses = [
  ['01', 'pendingSubmit', 'waiting'],
  ['02', 'pendingDelivery', 'moving'],
  ['03', 'partialShip', 'moving'],
  ['04', 'allShip', 'moving'],
  ['05', 'partialReceive', 'moving'],
  ['06', 'allReceive', 'done'],
  ['12', 'pendingPayment', 'waiting'],
  ['14', 'paid', 'done'],
  ['16', 'pendingAllocation', 'moving'],
  ['17', 'partialAllocation', 'waiting'],
  ['18', 'allAllocation', 'done'],
  ['99', 'canceled', 'over'],
]

/** The agents' lists have their own labels, and some codes have another meaning there. */
export const portalOrderStatus = statusIn(
  portalStatuses.map(([code, name, tone]) =>
    Object.assign(option(code, `portalOrder.status.${name}`), { tone }),
  ),
)

/** Statuses that are numbered from 1, in this order. */
const numbered = (texts: string, tones: Record<string, StatusTone>) =>
  Object.entries(tones).map(([name, tone], i) => Object.assign(option(i + 1, `${texts}.${name}`), { tone }))

/** For a `StatusTag`. An unknown code shows nothing. */
const numberedStatus = (options: ReturnType<typeof numbered>) => (code?: string | number | null) => {
  const status = options[Number(code) - 1]
  return { text: status?.label, tone: status?.tone }
}

export const returnOrderStatusOptions = numbered('orderStatusMap.returnOrderStatus', {
  pendingShipment: 'waiting',
  shipped: 'moving',
  wmsPartiallyReceived: 'moving',
  wmsFullyReceived: 'done',
  sapReceived: 'done',
  rejected: 'waiting',
})
export const returnOrderStatus = numberedStatus(returnOrderStatusOptions)

export const batteryReturnStatusOptions = numbered('batteryReturn.status', {
  created: 'waiting',
  underReview: 'moving',
  reviewRejected: 'refused',
  reviewApproved: 'done',
  withdrawn: 'over',
})
export const batteryReturnStatus = numberedStatus(batteryReturnStatusOptions)

export const returnCategoryOptions = ['oldPartsReturn', 'sparePartsReturn', 'reversePurchase'].map(
  (name, i) => option(i + 1, `orderStatusMap.returnCategory.${name}`),
)
export const returnCategoryMap = labelsOf(returnCategoryOptions)
