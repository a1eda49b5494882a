/*
 * Handles the attachments, the fee proof and the invoices of towing orders. Signed-in calls reach
 * an order through readOrder or changeOrder, while the invoice page in the browser knows just a
 * visit number. addressFor creates that number and remembers its order in visits, which is how an
 * upload on the page ends up in the order's invoices. Confirming the proof sets fee.confirmed;
 * after that, asking for an upload address, uploading and removing an invoice are refused.
 */
import { randomUUID } from 'node:crypto'
import type * as api from '@/api/aftersaleRescue'
import { fail, del, get, openTo, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import type { User } from '../../world/people'
import { attach, changeOrder, feeOf, filesOf, readOrder, workOrdersOf, type WorkOrder } from './orders'
import { handInInvoice } from './steps'

const orders = '/zentrik-aftersale/zentrik/workOrder'
const invoices = '/zentrik-aftersale/zentrik/thirdpartinvoice'

/**
 * Returns the order itself, so the check can be wrapped around the lookup in a single expression.
 */
function unconfirmed(order: WorkOrder) {
  return order.fee.confirmed ? failAsRepeat(500, '第三方拉修费已确认，不可更改', order) : order
}

/**
 * Needs a fee and at least one proof, either an invoice or an uploaded file. A fee of 0 counts as
 * missing.
 */
function proven(order: WorkOrder) {
  const hasProof = order.invoices.length || filesOf(order, 'THIRD_FREE_PROOF').length
  return feeOf(order) && hasProof ? order : fail(500, '请完善第三方拉修费用与证明文件')
}

/** Finds the order with this file or invoice, to change it. */
const holderOf = (user: User, list: 'files' | 'invoices', id?: string) =>
  changeOrder(
    user,
    workOrdersOf(user).find(order => order[list].some(one => one.id === id))?.orderCode ??
      fail(500, '记录不存在或已删除'),
  )

// ---- a stand-in for the invoice service, which has no sign-in, only the number of a visit

const visits = new Map<string, WorkOrder>()
/**
 * The map lives in memory, so addresses handed out before a restart lead to this failure
 * afterwards.
 */
const visited = (visit = '') => visits.get(visit) ?? fail(500, '链接已失效')

/**
 * Every call makes a new number, and the earlier ones keep working. The map holds the order
 * itself, so the page shows the invoices as they are when it is opened.
 */
function addressFor(order: WorkOrder) {
  const visit = randomUUID()
  visits.set(visit, order)
  return `/oss/invoice/${visit}`
}

/**
 * Shows the first invoice, or an upload button if there is none. Both buttons have a name and
 * leave the page after a click; the upload waits for its request first. A click elsewhere has no
 * name and does nothing.
 */
const page = ({ orderCode, invoices: [invoice] }: WorkOrder) => `<!doctype html>
<html lang="zh-CN">
  <meta name="viewport" content="width=device-width" />
  <title>发票服务（演示）</title>
  <style>
    body { margin: 25vh auto; max-width: 300px; text-align: center; font: 16px sans-serif }
    button { width: 100%; margin-top: 12px; padding: 14px; font-size: 17px }
  </style>
  <p>工单 ${orderCode} 的拖车费发票</p>
  ${invoice ? `<p>${invoice.invoiceNumber}</p><h1>¥${invoice.invoiceTotal}</h1>` : '<button name="send">上传发票</button>'}
  <button name="back">返回</button>
  <script>
    document.addEventListener('click', async ({ target: { name } }) => {
      if (name === 'send') await fetch(location.href, { method: 'POST' })
      if (name) close(), history.back()
    })
  </script>
</html>`

const invoiceService = openTo('browser', [
  get<Response>('/oss/invoice/:visit')(
    ({ params }) =>
      new Response(page(visited(params.visit)), { headers: { 'content-type': 'text/html; charset=utf-8' } }),
  ),
  post<void>('/oss/invoice/:visit')(({ params }) => {
    // Checked again here, because the fee may have been confirmed after the address was handed
    // out.
    const order = unconfirmed(visited(params.visit))
    // Sending the page twice adds no second invoice and still succeeds.
    if (!order.invoices.length) handInInvoice(order, 180)
  }),
])

export default [
  post<typeof api.saveWorkOrderAttachment>(`${orders}/attachment/save`)(({ user, body }) =>
    attach(changeOrder(user, body.relatedCode), body.bizType, body.attachmentDTOList),
  ),
  del<typeof api.removeWorkOrderAttachment>(`${orders}/attachment/remove`)(({ user, query }) => {
    const ids = query.ids?.split(',') ?? []
    // The first id decides which order is changed. Ids that belong to other orders are ignored,
    // and a request without ids fails because no file matches.
    const order = holderOf(user, 'files', ids[0])
    order.files = order.files.filter(({ id }) => !ids.includes(id))
  }),
  get<typeof api.checkNonRepair>(`${orders}/checkNonRepair`)(({ user, query }) => {
    proven(readOrder(user, query.richOrderCode))
  }),
  get<typeof api.confirmThirdPartyProof>(`${orders}/confirmThirdPartProof`)(({ user, query }) => {
    // Uses changeOrder although it is a GET, since it writes to the order. The proof is checked
    // first, so an incomplete one leaves the flag unset.
    proven(changeOrder(user, query.richOrderCode)).fee.confirmed = true
  }),

  ...invoiceService,
  get<typeof api.fetchThirdPartyInvoiceList>(`${invoices}/list`)(
    ({ user, query }) => readOrder(user, query.orderNo).invoices,
  ),
  post<typeof api.saveThirdPartyInvoice>(`${invoices}/save`)(({ user, body }) => ({
    data: addressFor(unconfirmed(changeOrder(user, body.orderNo))),
  })),
  post<typeof api.fetchThirdPartyInvoice>(`${invoices}/getInvoice`)(({ user, body }) => {
    // Reading is enough here, so the invoice can still be opened after the fee has been confirmed.
    const order = readOrder(user, body.orderNo)
    return { data: { data: order.invoices.length ? addressFor(order) : fail(500, '该工单还没有发票') } }
  }),
  post<typeof api.removeThirdPartyInvoice>(`${invoices}/removeData`)(({ user, body }) => {
    const order = unconfirmed(changeOrder(user, body.orderNo))
    // The ids arrive as one text joined by commas. Ids without an invoice on this order are
    // skipped.
    order.invoices = order.invoices.filter(({ id }) => !body.ids.split(',').includes(id))
  }),
  post<typeof api.bindInvoiceItinerary>(`${invoices}/bindItinerary`)(({ user, body }) => {
    // The invoice surely exists at this point, because holderOf found the order by the same id and
    // fails otherwise.
    const invoice = holderOf(user, 'invoices', body.id).invoices.find(({ id }) => id === body.id)!
    invoice.attachmentItineraryList!.push(body.itineraryAttachment)
  }),
]
