/*
 * Takes payment for an order in two steps. The app's request creates a random payment number,
 * remembers in `trades` which order it belongs to and answers with a URL. Opening that URL shows a
 * page with the amount, and the page's button posts to the same URL, which pays the order and uses
 * up the number. The numbers are kept in memory only, so a restart forgets them.
 */
import { randomUUID } from 'node:crypto'
import type { requestAppPayment } from '@/api/aftersaleOrder'
import { fail, get, openTo, post } from '../../kit/calls'
import { pay } from './checkout'
import { amountOf, type Order } from './orders'
import { findFor } from './orders.calls'

/** Requested payments that have not been made. */
const trades = new Map<string, Order>()
const tradeOf = (tradeNo = '') => trades.get(tradeNo) ?? fail(500, '支付单不存在或已支付')

/**
 * The amount is computed from the lines whenever the page is opened, and shown with two decimals:
 * 1234.5 becomes ¥1234.50.
 */
const page = ({ orderNo, ...order }: Order) => `<!doctype html>
<html lang="zh-CN">
  <meta name="viewport" content="width=device-width" />
  <title>支付宝（演示）</title>
  <style>
    body { margin: 25vh auto; max-width: 300px; text-align: center; font: 16px sans-serif }
    b { display: block; margin: 12px; font-size: 36px }
    button { width: 100%; margin-top: 12px; padding: 14px; border: 0; border-radius: 8px; background: #1677ff; color: #fff; font-size: 17px }
  </style>
  <p>岚拓订单 ${orderNo}</p>
  <b>¥${amountOf(order).toFixed(2)}</b>
  <button id="pay">付款</button>
  <button id="back">返回</button>
  <script>
    // closes the window, or returns to the app if it was opened in the same one
    const leave = () => (close(), history.back())
    back.onclick = leave
    pay.onclick = () => fetch(location.href, { method: 'POST' }).then(leave)
  </script>
</html>`

/** A stand-in for the payment service. It has no sign-in, only the number of the payment. */
const cashier = openTo('browser', [
  get<Response>('/oss/pay/:tradeNo')(
    ({ params }) =>
      new Response(page(tradeOf(params.tradeNo)), {
        headers: { 'content-type': 'text/html; charset=utf-8' },
      }),
  ),
  post<void>('/oss/pay/:tradeNo')(({ params }) => {
    pay(tradeOf(params.tradeNo))
    // Comes after pay(), so that the number can be used again if that throws. Once it is deleted,
    // a second post fails in tradeOf().
    trades.delete(params.tradeNo!)
  }),
])

export default [
  ...cashier,
  get<typeof requestAppPayment>('/zentrik-aftersale/order/appPayRequest')(({ user, query }) => {
    const order = findFor('pay', user, query.orderNo)
    const tradeNo = randomUUID()
    trades.set(tradeNo, order)
    return { payUrl: `/oss/pay/${tradeNo}` }
  }),
]
