/*
 * Creates links to an invoice page, serves that page to a browser, lists the invoices of an
 * expense and reports new uploads. A link contains a random key, which leads to a ticket in
 * memory. The page handlers work from the key alone, while the handlers under `path` look the
 * expense up for the user with `expenseToRead`. An upload sets `hasUpdate` on the expense, and the
 * status call reads and clears it.
 */
import { randomUUID } from 'node:crypto'
import type { fetchInvoiceList, fetchTicketPageUrl, pollInvoiceStatus } from '@/api/financeExpense'
import { fail, get, openTo, post } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import { actsFor, addInvoice, expenseToRead, isOpen, type Expense } from './expenses'

interface Ticket {
  expense: Expense
  /** The link was created for the provider, not for a user who may only view the invoices. */
  isOwner: boolean
}

/**
 * Entries are only added, so a link works for as long as this module stays loaded.
 */
const tickets = new Map<string, Ticket>()
const ticketOf = (key = '') => tickets.get(key) ?? fail(500, '发票页面已失效')
/**
 * `isOwner` is fixed when the link is created, but `isOpen` is evaluated on each request. A link
 * can therefore still show the invoices after uploading has ended.
 */
const mayUpload = ({ expense, isOwner }: Ticket) => isOwner && isOpen(expense)

const page = (ticket: Ticket) => `<!doctype html>
<html lang="zh-CN">
  <meta name="viewport" content="width=device-width" />
  <title>发票影像（演示）</title>
  <style>
    body { margin: 15vh auto; max-width: 320px; font: 16px/1.8 sans-serif }
    button { width: 100%; padding: 14px; font-size: 17px }
  </style>
  <h3>费用申请 ${ticket.expense.expenseNumber}</h3>
  ${ticket.expense.invoices.map(one => `<p>${one.fileName}，¥${one.totalTaxAmount}</p>`).join('') || '<p>暂无发票</p>'}
  ${mayUpload(ticket) ? `<button onclick="fetch('', { method: 'POST' }).then(() => location.reload())">上传发票</button>` : ''}
</html>`

/** A stand-in for the invoice service. It has no sign-in, only the key in the address. */
const invoiceService = openTo('browser', [
  get<Response>('/oss/invoices/:key')(
    ({ params }) =>
      new Response(page(ticketOf(params.key)), { headers: { 'content-type': 'text/html; charset=utf-8' } }),
  ),
  post<void>('/oss/invoices/:key')(({ params }) => {
    const ticket = ticketOf(params.key)
    // The page hides the button in this case, but a page loaded earlier can still send the
    // request.
    if (!mayUpload(ticket)) fail(500, '当前不能上传发票')
    addInvoice(ticket.expense)
    ticket.expense.hasUpdate = true
  }),
])

const path = '/zentrik-finance/settlement-invoice-detail'

export default [
  ...invoiceService,
  post<typeof fetchTicketPageUrl, { barcode: string }>(`${path}/gx/get-ticket-page-url`)(
    ({ user, body, origin }) => {
      const expense = expenseToRead(user, body.barcode)
      const key = randomUUID()
      // The upload sets `hasUpdate` on this object and the status call reads it from a new lookup,
      // so both must reach the same expense object.
      tickets.set(key, { expense, isOwner: actsFor(user, expense.header) })
      return { data: `${origin}/oss/invoices/${key}` }
    },
  ),
  post<typeof fetchInvoiceList>(`${path}/page`)(({ user, body }) => {
    const number = body.items?.find(({ field }) => field === 'afterSaleExpenseNumber')?.fieldValue
    const { invoices, expenseNumber } = expenseToRead(user, number)
    // `body` still contains the filter on `afterSaleExpenseNumber`, so each row needs that field.
    return pageOf(
      invoices.map(invoice => ({ ...invoice, afterSaleExpenseNumber: expenseNumber })),
      body,
    )
  }),
  get<typeof pollInvoiceStatus>(`${path}/:number/status`)(({ user, params }) => {
    const expense = expenseToRead(user, params.number)
    // Read before the reset, so that an upload is reported once. Two uploads between two calls
    // give a single `true`.
    const hasUpdate = !!expense.hasUpdate
    expense.hasUpdate = false
    return { hasUpdate }
  }),
]
