/*
 * Tells what a scanned code stands for. The checks run from the most specific to the general:
 * sign-in codes, known coupons, boxes, and then the fixed prefixes.
 */
import type { fetchScanCodeResult, ScanResult } from '@/api/external'
import { fail, post } from '../../kit/calls'
import { findCoupon } from '../daily/coupons'
import { describeBox } from '../ordering/shipments.calls'

/** The results that are the same for all codes with this start. The README lists them. */
const codes: [string, ScanResult][] = [
  ['DJ', { scene: '2', phase: 'VOUCHER', message: '冬季保养代金券，面值50元，有效期至年底' }],
  ['DD', { scene: '3', phase: 'ORDER', message: '备件订单，已发货' }],
  ['YD', { scene: '4', phase: 'WAYBILL', message: '由杭州仓发出，预计明天送达' }],
]

export default [
  post<typeof fetchScanCodeResult, { params: string }>('/zentrik-external/scanCode/getScanCodeVoResult')(
    ({ user, body }) => {
      const { params = '' } = body
      // the sign-in of another device
      if (params.startsWith('qrCode='))
        return params.includes('expired') ? fail(500, '二维码已过期，请刷新后重试') : { scene: '1' }
      // A known coupon wins over the prefixes below, whatever its code starts with.
      if (findCoupon(params)) return { scene: '3', phase: 'O2O_ORDER_PRECHECK', message: '订单券码' }
      // The user is passed on because the answer depends on who scans.
      if (params.startsWith('XT')) return { scene: '5', phase: 'BOX', message: describeBox(user, params) }
      // `fail` throws, so the destructuring only ever sees a found entry.
      const [, result] = codes.find(([begin]) => params.startsWith(begin)) ?? fail(500, '无法识别的二维码')
      return result
    },
  ),
]
