/*
 * Serves the work-order screens for non-repair services, trips, gifts, the part judgement and the
 * consumer bill. A handler for an order finds it through `readOrder` when it only reads, and
 * through `orderFor` or `changeOrder` when it writes, then passes it to `services`, which holds
 * the collections and the stock and right rules. The PDF export puts its result in the in-memory
 * `documents` map, and a browser route later serves it from there by name, so the export has to
 * run before the download.
 */
import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { fetchConsumerBillDetail, fetchNonRepairDetail } from '@/api/aftersaleWorkOrderDetail'
import type * as api from '@/api/aftersaleWorkOrderItems'
import { del, fail, get, openTo, post } from '../../kit/calls'
import { pdfOf } from '../../kit/pdf'
import { pageOf, type PageQuery } from '../../kit/query'
import { attach, changeOrder, needRight, openStatuses, readOrder } from '../workOrders/orders'
import { anyStatus, orderFor } from './access'
import { freeRight } from './rights'
import * as lines from './services'
import { statementOf } from './statement'

const path = '/zentrik-aftersale/zentrik/workOrder'
const gifts = '/zentrik-aftersale/zentrik/giftdistribution'

/** Documents by their secret names, because the browser loads them without a sign-in. */
const documents = new Map([['sample.pdf', pdfOf(['电机检测报告', '', '霍尔信号 B 相缺失，绕组绝缘正常。'])]])

export default [
  get<typeof api.fetchNonRepairOtherDetail>(`${path}/detail/nonRepairOtherDetail`)(({ user, query }) =>
    lines.servicesOf(readOrder(user, query.richOrderCode)),
  ),
  post<typeof api.saveNonRepairOtherDetail>(`${path}/saveNonRepairOtherDetail`)(
    ({ user, body }) =>
      void lines.addService(orderFor(user, body.richOrderCode, body, 'nonRepairService:add'), body),
  ),
  post<typeof api.removeNonRepairOther>(`${path}/removeNonRepairOther`)(({ user, body }) => {
    const order = changeOrder(user, body.richOrderCode, openStatuses, 'nonRepairService:delete')
    // Narrows the collection to this order's lines, so the ids sent are looked up among them and
    // not among the lines of other orders.
    const own = lines.serviceLines.where(line => line.order === order)
    // Rights are held by line id and `own.get` needs the line to be present, so they are freed
    // before the lines are removed.
    for (const id of body.ids) freeRight(own.get(id).id)
    own.remove(body.ids)
  }),
  get<typeof fetchNonRepairDetail>(`${path}/detail/nonRepairDetail`)(({ user, query }) =>
    readOrder(user, query.richOrderCode).tripLines.map(lines.serviceView),
  ),
  post<typeof api.saveNonRepairDetail>(`${path}/saveNonRepairDetail`)(({ user, body }) =>
    lines.saveTrip(orderFor(user, body.richOrderCode, body, 'nonRepairService:add'), body),
  ),

  post<typeof api.fetchGiftDistributionList, PageQuery>(`${gifts}/list`)(
    ({ user, body: { items, ...page } }) => {
      // The order number comes as one of the filter `items`. They are split from `page`, because
      // the rows built below have no `orderNo` to filter on.
      const order = readOrder(user, String(items?.find(({ field }) => field === 'orderNo')?.fieldValue))
      // `filter` makes a new array, so `reverse` does not reorder the shared rows.
      const given = lines.gifts.rows.filter(gift => gift.order === order).reverse()
      return pageOf(
        given.map(({ id, goods, quantity }) => ({
          id,
          product: goods.name,
          giftCode: goods.code,
          quantity,
        })),
        page,
      )
    },
  ),
  post<typeof api.saveGiftDistributions>(`${gifts}/saveBatch`)(({ user, body }) =>
    lines.addGifts(orderFor(user, body.richOrderCode, {}, 'gift:add'), body.giftDistributionOutSvcList),
  ),
  del<typeof api.removeGiftDistribution>(`${gifts}/remove`)(({ user, query }) => {
    // The request names only the gift, so the order to check is taken from the gift. The check
    // comes before `removeGift`, which moves stock.
    const gift = lines.gifts.get(query.ids)
    changeOrder(user, gift.order.orderCode, openStatuses, 'gift:delete')
    lines.removeGift(gift)
  }),

  get<typeof api.fetchPartJudgmentDetail>(`${path}/partJudgment/detail`)(({ user, query }) =>
    lines.judgementOf(readOrder(user, query.orderCode)),
  ),
  post<typeof api.savePartJudgment>(`${path}/partJudgment/save`)(({ user, body }) =>
    attach(
      changeOrder(user, body.richOrderCode, anyStatus),
      lines.judgementFiles,
      body.judgmentAttachmentList,
    ),
  ),

  get<typeof fetchConsumerBillDetail>(`${path}/consumerbilldetail/detail`)(({ user, query }) =>
    lines.billOf(readOrder(user, query.orderNo)),
  ),
  post<typeof api.exportConsumerBillPdf>(`${path}/consumerbilldetail/exportSummaryPDF`)(({ user, query }) => {
    needRight(user, 'consumerFee:generateSettlement')
    const order = readOrder(user, query.richOrderNo)
    const name = `${randomUUID()}.pdf`
    // Each export gets a fresh name, so a second export of the same order adds a document and the
    // first link still works while the process runs.
    documents.set(name, statementOf(order))
    return { fileUrl: `/oss/statement/${name}`, fileName: `消费者结算单${order.orderCode}.pdf` }
  }),
  ...openTo('browser', [
    get<Response>('/oss/judgement/video.webm')(
      () =>
        new Response(readFileSync(join(import.meta.dirname, '../storePlatform/samples/video.webm')), {
          headers: { 'content-type': 'video/webm' },
        }),
    ),
    get<Response>('/oss/statement/:name')(
      ({ params }) =>
        new Response(documents.get(params.name!) ?? fail(404, '文件不存在'), {
          headers: { 'content-type': 'application/pdf' },
        }),
    ),
  ]),
]
