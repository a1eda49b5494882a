import dayjs from 'dayjs'
import type { AfterSaleExpense, SettlementInvoice } from '@/api/financeExpense'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { money, now } from '../../kit/sample'
import { approvalRecord, startApproval } from '../../world/approvals'
import { charge, merchants, type Header } from '../../world/buyers'
import type { Person, User } from '../../world/people'
import { amountOf, companyOf, moveTo, status, total, type Settlement } from './settlements'

export interface Expense {
  id: string
  expenseNumber: string
  header: Header
  settlements: Settlement[]
  approvalStatus: string
  settlementMethod?: string
  reimbursementDescription?: string
  submissionTime?: string
  /** Newest first. */
  invoices: SettlementInvoice[]
  /** Whether an invoice was added since the app's last query. */
  hasUpdate?: boolean
}

export const expenses = new Collection<Expense>([])

let lastSerial = 0
/** The next number. All numbers of a kind have the same length, so that a search for one never finds another. */
export const nextNumber = (prefix: string, time: string) =>
  prefix + dayjs(time).format('YYYYMM') + String(++lastSerial).padStart(5, '0')

export const actsFor = (user: User, header: Header) =>
  user.kind === 'provider' && header.merchantCode === user.merchant?.code

export const isOpen = ({ approvalStatus }: Expense) => ['10', '40'].includes(approvalStatus)

/**
 * Finds an expense application for its provider, the maker's staff and its approvers. A sample approval gets a copy.
 */
export const expenseToRead = (user: User, number: unknown) =>
  approvalRecord(user, number, {
    rows: expenses.rows,
    field: 'expenseNumber',
    isOwn: ({ header }) => user.kind === 'maker' || actsFor(user, header),
  })

export function expenseToChange(user: User, id: unknown) {
  const expense = expenses.where(({ header }) => actsFor(user, header)).get(id)
  return isOpen(expense) ? expense : failAsRepeat(500, '费用申请已提交审批，不能修改或重复提交', expense)
}

export function asRecord({ header, settlements, ...expense }: Expense): AfterSaleExpense {
  const ofType = (type: string) => amountOf(settlements.filter(({ expenseType }) => expenseType === type))
  return {
    id: expense.id,
    expenseNumber: expense.expenseNumber,
    settlementMethod: expense.settlementMethod,
    reimbursementDescription: expense.reimbursementDescription,
    approvalStatus: expense.approvalStatus,
    submissionTime: expense.submissionTime,
    companyId: companyOf(header),
    cloudBoxFee: ofType('1'),
    serviceFee: ofType('2'),
    hasPaperInvoice: expense.invoices.length > 0,
  }
}

export function generate(settlements: Settlement[], time = now()): Expense {
  const header = settlements[0]?.header ?? fail(500, '请选择结算单')
  if (settlements.some(one => one.header !== header)) fail(500, '只能选择同一开票抬头的结算单')
  const used = settlements.find(one => one.status !== status.pending)
  if (used) failAsRepeat(500, `结算单 ${used.number} 不是待结算状态`)

  const expenseNumber = nextNumber('FY', time)
  for (const settlement of settlements) {
    settlement.expenseNumber = expenseNumber
    moveTo(settlement, status.created)
  }
  return expenses.insert({ expenseNumber, header, settlements, approvalStatus: '10', invoices: [] })
}

const stages: Record<string, string> = {
  10: status.created,
  20: status.processing,
  30: status.settled,
  40: status.created,
}

export function setStatus(expense: Expense, approvalStatus: string, time = now()) {
  expense.approvalStatus = approvalStatus
  for (const settlement of expense.settlements) moveTo(settlement, stages[approvalStatus]!, time)
}

export function submit(expense: Expense, by: Person, time = now()) {
  const { header, settlements, expenseNumber } = expense
  if (expense.invoices[0]?.verificationStatus === '2') fail(500, '发票校验未通过，请重新上传发票')
  expense.submissionTime = time
  setStatus(expense, '20')

  const amount = amountOf(settlements)
  const buyer = merchants.find(({ code }) => code === header.merchantCode)!
  startApproval(
    {
      pageKey: 'afterSaleExpenseDetail',
      urlQuery: { bizKey: expenseNumber, taskId: expense.id },
      subject: `${header.customerName}，${settlements.length} 个结算单，${money(amount)}`,
      by,
      onEnd(approved) {
        setStatus(expense, approved ? '30' : '40')
        if (approved && expense.settlementMethod === '2')
          charge({ buyer, header }, '40', -amount, {
            documentType: '售后费用转入',
            documentNumber: expenseNumber,
          })
      },
    },
    { createTime: time },
  )
}

/** Adds an invoice for the full amount, with the data that the invoice service would have read. */
export function addInvoice(expense: Expense, { passed = true, time = now() } = {}) {
  const { header, expenseNumber } = expense
  const invoiceDetailNumber = nextNumber('FP', time)
  const amount = amountOf(expense.settlements)
  const net = total([amount / 1.06])
  expense.invoices.unshift({
    id: invoiceDetailNumber,
    invoiceDetailNumber,
    afterSaleExpenseNumber: expenseNumber,
    documentType: '2',
    invoiceType: '增值税专用发票',
    invoiceCode: '033002400113',
    invoiceNumber: invoiceDetailNumber.slice(-8),
    invoiceDate: time.slice(0, 10),
    invoiceOwner: header.customerName,
    sellerInfo: header.customerName,
    sellerUnifiedSocialCode: `91330106MA${header.sapCustomerCode}`,
    buyerInfo: companyOf(header),
    buyerUnifiedSocialCode: '91320205MA1X7K2P6D',
    totalTaxAmount: amount,
    totalAmountWithoutTax: net,
    totalTax: total([amount, -net]),
    taxRate: '6%',
    fileType: 'PDF',
    fileName: `发票${invoiceDetailNumber.slice(-8)}.pdf`,
    fileSize: '86 KB',
    nationalImageKey: `GX${invoiceDetailNumber.slice(2)}`,
    recognitionTime: time,
    verificationDate: time.slice(0, 10),
    verificationStatus: passed ? '1' : '2',
    isVerificationPassed: passed,
    isDeductible: passed,
    isUsed: passed,
    isCertifiedDeductible: false,
    createUser: '系统',
    createTime: time,
  })
}
