/*
 * Describes the tabs of the coupon list as data and turns a tab, a filter and a keyword into query
 * conditions. The list looks its tab up with `tabOf`, then takes the request, sorting, columns and
 * conditions from that one entry, so a tab's behaviour is changed here.
 */
import { queryO2oOrders, queryO2oVerifyOrders, type O2oOrderRecord } from '@/api/coupons'
import { contains, oneOf, periodItem, queryItems, type Period } from '@/utils/query'

export interface O2oFilterParams {
  orderSource?: string[]
  /**
   * Either a number of months back or explicit days; an empty object adds no condition.
   */
  orderTime?: Period
}

interface CouponTab {
  /** Also passed to the details as `tabFrom`. */
  value: number
  label: string
  fetch: typeof queryO2oOrders
  /**
   * Comma-separated order statuses. The verified tab has none, because its own request does the
   * selecting, and so it sends no status condition.
   */
  statuses?: string
  sort: { sortField: string; sortOrder: string }
  /** The column's title (below `orderList.headers`) and field. */
  time: [string, keyof O2oOrderRecord]
  /**
   * Same form as `time`. The verified tab reads `quantity`, the others `totalQuantity`.
   */
  quantity: [string, keyof O2oOrderRecord]
}

export const couponTabs: CouponTab[] = [
  {
    value: 15,
    label: 'orderList.tabs.pending',
    fetch: queryO2oOrders,
    statuses: '0,15',
    sort: { sortField: 'createTime', sortOrder: 'asc' },
    time: ['orderTime', 'createTime'],
    quantity: ['productQuantity', 'totalQuantity'],
  },
  {
    value: 10,
    label: 'orderList.tabs.verified',
    fetch: queryO2oVerifyOrders,
    sort: { sortField: 'createTime', sortOrder: 'desc' },
    time: ['verifyTime', 'verifyTime'],
    quantity: ['verifyQuantity', 'quantity'],
  },
  {
    value: 20,
    label: 'orderList.tabs.cancelled',
    fetch: queryO2oOrders,
    statuses: '20',
    sort: { sortField: 'updateTime', sortOrder: 'desc' },
    time: ['cancelTime', 'updateTime'],
    quantity: ['cancelQuantity', 'totalQuantity'],
  },
]

/**
 * The comparison is strict, so the number 10 finds the verified tab, while undefined or the text
 * "10" falls back to the pending one.
 */
export const tabOf = (value: unknown) => couponTabs.find(tab => tab.value === value) ?? couponTabs[0]!

/** The backend filters by the day of the order, even if the tab shows another time. */
export const buildO2oFilterItems = ({ orderSource, orderTime }: O2oFilterParams) => [
  oneOf('channel', orderSource),
  periodItem('createTime', orderTime ?? {}),
]

/**
 * The position of the conditions follows this list, which the tests compare in order.
 */
export const conditionsOf = (tab: CouponTab, filter: O2oFilterParams, keyword: string) =>
  queryItems([
    ...buildO2oFilterItems(filter),
    contains('outOrderNo', keyword),
    oneOf('verifyStatus', tab.statuses),
  ])
