/*
 * Answers the statistics of the workbench and the scan of a code. The statistics are computed from
 * the user's department and, for sales and orders, the requested period; nothing is stored, so the
 * same question gets the same answer. The scan compares the code with a fixed list of prefixes.
 * Both are exported together as one list of calls.
 */
import type { OldPartsStatistic } from '@/api/aftersaleOldParts'
import type { WorkOrderStatistic } from '@/api/aftersaleWorkOrder'
import type { ScanResult } from '@/api/external'
import type { OrderStatistic } from '@/api/sale'
import type { RetailStatistic, VehicleStockStatistics } from '@/api/stock'
import { fail, get, post } from '../../kit/calls'
import type { User } from '../../world/people'

/** A number that stays the same for a department, and is another one for the next. */
const numberOf = (user: User, name: string, from: number, to: number) => {
  // The name is part of the text, so that one department gets different figures. The remainder
  // keeps the sum below 9973 at every step: "A1" gives 7 × 31 + 65 = 282, then 282 × 31 + 49 =
  // 8791.
  const seed = [...(user.department.code + name)].reduce(
    (sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 9973,
    7,
  )
  // The + 1 makes `to` itself possible. For 2 to 6 there are five values: a seed of 8791 leaves 1,
  // which gives 3.
  return from + (seed % (to - from + 1))
}

/**
 * In milliseconds, like the results of `Date.parse`. From 00:00:00 to 23:59:59 six days later is
 * just under 7 days and rounds to 7.
 */
const day = 24 * 3600_000
/** How many days a period has, both ends included. */
const daysIn = (from: string, to: string) =>
  Math.max(1, Math.round((Date.parse(to) - Date.parse(from)) / day))

/**
 * With a daily rate of 3, one day gives 3 and seven days give 20. The result is at least 2.
 */
const sold = (user: User, days: number) => numberOf(user, 'retail', 2, 6) * days - (days > 1 ? 1 : 0)

const statistics = [
  post('/zentrik-stock/zentrik/stock/vehicleStockStatistics', ({ user }): VehicleStockStatistics => {
    // Users without a store count as the merchant and see all three kinds of stock.
    const isMerchant = !user.store
    return {
      merchantQuantity: isMerchant ? numberOf(user, 'stock', 120, 260) : 0,
      directStoreQuantity: isMerchant ? numberOf(user, 'direct', 30, 60) : numberOf(user, 'store', 18, 46),
      leagueStoreQuantity: isMerchant ? numberOf(user, 'league', 60, 140) : 0,
    }
  }),
  post<{ timeStart: string; timeEnd: string }>(
    '/zentrik-stock/zentrik/stockOutIn/indexRetailStatistic',
    ({ user, body }): RetailStatistic => ({
      totalRetailCount: sold(user, daysIn(body.timeStart, body.timeEnd)),
    }),
  ),
  post<{ startDate: string; endDate: string }>(
    '/zentrik-sale/order/indexOrderStatistic',
    ({ user, body }): OrderStatistic => {
      // Uses the same `sold` as the retail count, so for equal periods orders are 1 to 9 above
      // sales.
      const ordered = sold(user, daysIn(body.startDate, body.endDate)) + numberOf(user, 'orders', 1, 9)
      return {
        series: { points: [{ value: ordered }] },
        summary: { weekTotal: ordered, monthTotal: ordered },
      }
    },
  ),
  get('/zentrik-aftersale/zentrik/workOrder/list/home/statistic', ({ user }): WorkOrderStatistic => ({
    unCompleteCount: numberOf(user, 'open', 6, 24),
    dueSevenDayCount: numberOf(user, 'due', 0, 4),
    negativeCount: numberOf(user, 'negative', 1, 3),
    negativeToAppealCount: 1,
  })),
  post(
    '/zentrik-aftersale/oldPartsReturnFactoryDetail/oldPartsReturnFactoryStatistics',
    ({ user }): OldPartsStatistic => ({
      priceMerchant: numberOf(user, 'old parts', 900, 7800) + 0.5,
      quantity: numberOf(user, 'quantity', 8, 42),
    }),
  ),
  get('/zentrik-finance/provider-settlement/pending-settlement-summary', ({ user }) => ({
    totalInvoiceAmount: numberOf(user, 'fees', 3200, 9900) * 2.6,
  })),
]

/** What the codes in the README stand for, by how they begin. */
const codes: [string, ScanResult][] = [
  ['DJ', { scene: '2', phase: 'VOUCHER', message: '冬季保养代金券，面值50元，有效期至年底' }],
  ['QM', { scene: '3', phase: 'O2O_ORDER_PRECHECK', message: '券码有效，可以核销' }],
  ['DD', { scene: '3', phase: 'ORDER', message: '备件订单，已发货' }],
  ['YD', { scene: '4', phase: 'WAYBILL', message: '由杭州仓发出，预计明天送达' }],
  ['XT', { scene: '5', phase: 'BOX', message: '内有12件备件，待签收' }],
]

const scan = post<{ params: string }>('/zentrik-external/scanCode/getScanCodeVoResult', ({ body }) => {
  const { params = '' } = body
  // another device waits to be signed in
  if (params.startsWith('qrCode='))
    return params.includes('expired') ? fail(500, '二维码已过期，请刷新后重试') : { scene: '1' }
  // No prefix here is the start of another, so the order of the list does not matter. `fail`
  // throws, so nothing is destructured when no prefix fits.
  const [, result] = codes.find(([begin]) => params.startsWith(begin)) ?? fail(500, '无法识别的二维码')
  return result
})

export const workbench = [...statistics, scan]
