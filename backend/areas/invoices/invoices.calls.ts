/*
 * Answers the invoice calls of three services, each with its own books, so an application in one
 * does not touch the others. Requests reach the books through helpers that narrow them to the
 * user's department and refuse unknown numbers. An application marks its invoices as "02" and is
 * stored with the time it was sent. Nothing runs in the background after that: the status is
 * worked out from the clock whenever applications are read, so they have to be read through the
 * helper that does this.
 */
import type {
  bankHeaderInfo,
  BusinessLine,
  invoiceApply,
  InvoiceApplication,
  invoiceApplyOrderDetailList,
  invoiceApplyPage,
  invoiceInfoPreview,
  invoicePage,
  invoicingDetailList,
  submitInvoiceApply,
} from '@/api/invoices'
import { fail, get, post } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import type { PageQuery } from '../../kit/query'
import { now } from '../../kit/sample'
import { headersOf } from '../../world/buyers'
import type { User } from '../../world/people'
import { applicationFor, headerInfoOf, sampleBooks, total, type Invoice } from './books'

/** The time between the maker's two steps. */
const stepTime = 30_000

/**
 * Gives a header to agents only. Users of other kinds get the same failure as for an unknown
 * customer code, because the kind is tested inside the search.
 */
const headerOf = (user: User, sapCustomerCode?: string | null) =>
  headersOf(user).rows.find(header => user.kind === 'agent' && header.sapCustomerCode === sapCustomerCode) ??
  fail(500, '发票抬头不存在')

const ordersOf = (invoices: Invoice[]) =>
  invoices.map(({ orderNo, deliveries }) => ({ orderNo, orderDeliveryList: deliveries }))

const amountOf = (invoices: Invoice[]) => total(invoices, invoice => invoice.invoiceAmount)

function callsOf(line: BusinessLine, service: string) {
  const books = sampleBooks(line)
  const invoicesOf = (user: User) => books.invoices.where(one => one.merchantCode === user.department.code)

  function applicationsOf(user: User) {
    // Updates the applications of every merchant before narrowing to the user's. One sent 31
    // seconds ago gets 1 + floor(31 / 30) = "2", one sent 62 seconds ago "3", where it stays. The
    // samples have no time of sending and are skipped.
    for (const one of books.applications.rows)
      if (one.sentAt)
        one.invoiceStatus = String(Math.min(3, 1 + Math.floor((Date.now() - one.sentAt) / stepTime)))
    return books.applications.where(one => one.merchantCode === user.department.code)
  }

  /** The invoices with these numbers, without duplicates. Fails if they belong to different customers. */
  function named(user: User, numbers: unknown) {
    if (!Array.isArray(numbers) || !numbers.length) fail(500, '请选择预制发票')
    const own = invoicesOf(user).rows
    // Searches the user's own invoices, so another merchant's number fails like one that does not
    // exist. The set keeps a number that was sent twice from being counted twice in the total.
    const invoices = [...new Set(numbers)].map(
      number => own.find(one => one.sapInvoiceNo === number) ?? fail(500, `预制发票 ${number} 不存在`),
    )
    if (new Set(invoices.map(one => one.sapCustomerCode)).size > 1) fail(500, '预制发票不属于同一客户主体')
    return invoices
  }

  return [
    post<typeof invoiceInfoPreview, { month: string }>(`${service}/sapInvoice/invoiceInfoPreview`)(
      ({ user, body }) => {
        // The month has to be written as the times begin, like "2030-01", since it is compared as
        // a prefix.
        const invoices = invoicesOf(user).rows.filter(one => one.createTime.startsWith(body.month))
        const applications = applicationsOf(user).rows
        // Taken from applications of any date, as an invoice of this month counts as invoiced
        // whenever it was applied for. Those still at step 1 or 2 stay in the remaining amount,
        // though they are no longer in the count of open invoices.
        const issued = applications.flatMap(one => (one.invoiceStatus === '3' ? one.invoices : []))
        const isIssued = (invoice: Invoice) => issued.some(({ id }) => id === invoice.id)
        return {
          invoicedAmount: amountOf(invoices.filter(isIssued)),
          remainedInvoicedAmount: amountOf(invoices.filter(one => !isIssued(one))).toFixed(2),
          invoiceApplyCount: applications.filter(one => one.applyDate.startsWith(body.month)).length,
          invoicingOrderCount: invoices.filter(one => one.invoiceStatus === '01').length,
        }
      },
    ),

    post<typeof invoicePage, PageQuery>(`${service}/sapInvoice/merchant/invoicePage`)(({ user, body }) => {
      const page = invoicesOf(user).page(body)
      // Blanks the deliveries on copies, so the stored invoices keep them for the detail call.
      return { ...page, records: page.records.map(invoice => ({ ...invoice, deliveries: undefined })) }
    }),

    post<typeof invoicingDetailList, string[]>(`${service}/sapInvoice/invoicingDetailList`)(
      ({ user, body }) => {
        const invoices = named(user, body)
        return { sapCustomerCode: invoices[0]!.sapCustomerCode, orderList: ordersOf(invoices) }
      },
    ),

    get<typeof bankHeaderInfo>(`${service}/sapInvoice/bankHeaderInfo`)(({ user, query }) =>
      headerInfoOf(headerOf(user, query.sapCustomerCode)),
    ),

    post<typeof submitInvoiceApply, InvoiceApplication>(`${service}/orderInvoiceApply/submitInvoiceApply`)(
      ({ user, body }) => {
        const invoices = named(user, body.sapInvoiceNoList)
        const header = headerInfoOf(headerOf(user, invoices[0]!.sapCustomerCode))
        // The stored header is what gets saved. From the body, only the invoice numbers and the
        // remark are used, and the tax number serves as a check that the user saw the right
        // customer.
        if (body.buyerTaxpayerNo !== header.buyerTaxpayerNo) fail(500, '发票抬头与预制发票的客户不一致')
        // Looks at the whole selection before anything changes, so one taken invoice refuses the
        // application and leaves the others open. There is no await between this check and the
        // marking below, so two requests cannot both pass with the same invoice.
        const taken = invoices.filter(one => one.invoiceStatus !== '01').map(one => one.sapInvoiceNo)
        if (taken.length) failAsRepeat(500, `预制发票 ${taken.join('、')} 已申请开票`)

        for (const invoice of invoices) invoice.invoiceStatus = '02'
        // Starts at step 1. The time of sending is what lets the later steps follow; without it
        // the status would stay as it is.
        books.applications.insert({
          ...header,
          ...applicationFor(invoices, now()),
          remark: body.remark,
          invoiceStatus: '1',
          sentAt: Date.now(),
        })
      },
    ),

    post<typeof invoiceApplyPage, PageQuery>(`${service}/orderInvoiceApply/merchant/invoiceApplyPage`)(
      ({ user, body }) => {
        const page = applicationsOf(user).page(body)
        return { ...page, records: page.records.map(one => ({ ...one, invoices: undefined })) }
      },
    ),

    get<typeof invoiceApply>(`${service}/orderInvoiceApply/merchant/invoiceApply`)(({ user, query }) => {
      // Takes the invoices out of the application, so that the answer has only their short form
      // with a total count. Counts on a credit note are negative and lower that total.
      const { invoices, ...application } = applicationsOf(user).get(query.id)
      return {
        ...application,
        remark: application.remark ?? null,
        orderCount: invoices.length,
        applyInvoiceList: invoices.map(({ orderNo, sapInvoiceNo, invoiceAmount, deliveries }) => ({
          orderNo,
          sapInvoiceNo,
          totalAmount: invoiceAmount,
          totalCount: total(
            deliveries.flatMap(delivery => delivery.orderDeliveryItemList),
            item => item.count,
          ),
        })),
      }
    }),

    get<typeof invoiceApplyOrderDetailList>(`${service}/orderInvoiceApply/invoiceApplyOrderDetailList`)(
      ({ user, query }) => ordersOf(applicationsOf(user).get(query.id).invoices),
    ),
  ]
}

export default [
  ...callsOf(0, '/zentrik-sale'),
  ...callsOf(1, '/zentrik-aftersale'),
  ...callsOf(2, '/zentrik-beforesale'),
]
