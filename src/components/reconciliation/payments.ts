/*
 * Turns a payment record into what a screen shows of it: a status with a tone, sections of
 * labelled rows, and the columns of its lines. `asPayment` and `asPledgeSlip` fill the same
 * interface from shared helpers, so a screen can work with either. Most labels stay translation
 * keys here, while statuses, options and fallbacks are translated with `t` when they are built.
 */
import type { Payment, PaymentLine } from '@/api/financePayment'
import type { Status } from '@/components/list/listRecord'
import type { Column } from '@/components/record/DataTable.vue'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { t } from '@/locale'
import type { StatusTone } from '@/utils/statusTones'

/** Payments and pledge slips are the same record, with different labels. */
export interface PaymentSide {
  status(code: Payment['status']): Status
  sections(payment: Payment): { title: string; rows: InfoRow<Payment>[] }[]
  lines: Column<PaymentLine>[]
}

const key = (name: string) => `paymentManagement.detail.${name}`
/**
 * `fact` formats these fields as amounts and leaves the others without a format.
 */
const amounts: (keyof Payment)[] = ['amount', 'adjustAmountTotal']
const fact = (name: string, field: keyof Payment): InfoRow<Payment> => ({
  label: key(`detailTitle.${name}`),
  field,
  as: amounts.includes(field) ? 'amount' : undefined,
})
/**
 * A key is the name of a label, and its value is the field shown beside it. The rows keep the
 * order of the object, so moving an entry moves its row.
 */
const facts = (fields: Record<string, keyof Payment>) =>
  Object.entries(fields).map(([key, field]) => fact(key, field))

const statuses: Partial<Record<string, [label: string, tone: StatusTone]>> = {
  0: ['paymentManagement.revising', 'moving'],
  1: [key('tabTitle.pendingPayment'), 'waiting'],
  2: [key('tabTitle.paid'), 'moving'],
  3: [key('tabTitle.paidIn'), 'done'],
  4: ['paymentManagement.notNeeded', 'over'],
}

/** Another status is shown as `unknown`, or else as its code. */
export function paymentStatus(code: Payment['status'], unknown = String(code ?? '')): Status {
  // `String` lets the number 3 and the text '3' find the same entry. A code without an entry, such
  // as 7, gets no tone and reads '7', unless the caller passes its own text.
  const [label, tone] = statuses[String(code)] ?? []
  return { text: label ? t(label) : unknown, tone }
}

const lineType: Column<PaymentLine> = { label: key('paymentType'), field: 'itemName' }
const lineAmount: Column<PaymentLine> = { label: key('paymentAmount'), field: 'amount', as: 'amount' }

/**
 * A function, so that `t` runs for the options when the sections are built and not when the module
 * loads. The card type splits the facts in two because it needs options.
 */
const bankFlow = (): InfoRow<Payment>[] => [
  ...facts({
    serialNumber: 'recordId',
    customer: 'customerName',
    sapCustomerCode: 'sapCustomerCode',
    paymentUnit: 'opAccountName',
    receiptCompany: 'accountName',
    receiptAmount: 'amount',
    sapVoucherNumber: 'sapDocumentNumber',
    flowDate: 'recordDate',
    payerBank: 'opBranchBankName',
    payerBankAccount: 'opAccountNo',
    payeeBank: 'bankName',
    payeeAccount: 'accountNo',
    fundSystemUpdateTime: 'lastUpdateTimeBank',
    sapFailureReason: 'sapFailReason',
    paymentAdjustmentNumber: 'adjustmentCode',
    paymentAmount: 'adjustAmountTotal',
  }),
  {
    ...fact('bankCardType', 'bankCardType'),
    options: [
      { value: '1', label: t(key('dicts.public')) },
      { value: '2', label: t(key('dicts.private')) },
    ],
  },
  ...facts({ paymentRemark: 'summary', postscript: 'postScript' }),
]
const bill = facts({
  billNumber: 'stockId',
  billTypeCode: 'billKind',
  billPackageNumber: 'billNo',
  billTypeName: 'billKindName',
  subBillInterval: 'cdRange',
  circulationFlag: 'circulationMark',
})

/**
 * The bill section is added only if `paymentCode` contains `PJ`, in capitals and at any place. A
 * payment without a code has just the basic section.
 */
export const asPayment: PaymentSide = {
  status: code => paymentStatus(code),
  sections: ({ paymentCode }) => [
    { title: key('basicInfo'), rows: bankFlow() },
    ...(paymentCode?.includes('PJ') ? [{ title: key('billInfo'), rows: bill }] : []),
  ],
  lines: [lineType, { label: key('creditSegment'), field: 'creditCode', dict: 'credit_segment' }, lineAmount],
}

/**
 * A missing amount reads ¥0 instead of staying blank, and an unknown status gets a fixed text
 * instead of its code.
 */
export const asPledgeSlip: PaymentSide = {
  status: code => paymentStatus(code, t('pledgeSlip.unknownStatus')),
  sections: () => [
    {
      title: 'customerDetails.basicInfo',
      rows: [
        ...facts({ serialNumber: 'recordId', billNumber: 'stockId', flowDate: 'recordDate' }),
        { ...fact('receiptAmount', 'amount'), value: ({ amount }) => `¥${amount ?? 0}` },
        { ...fact('payeeBank', 'bankName'), fallback: t('orderDetail.noStoreInfo') },
        { label: 'pledgeSlip.payeeAccountNo', field: 'accountNo', fallback: t('orderDetail.noStoreInfo') },
        ...facts({ payerBank: 'opBranchBankName', payerBankAccount: 'opAccountNo' }),
        { label: 'customerDetails.salesCompany', field: 'unitName' },
        ...facts({ paymentRemark: 'summary', postscript: 'postScript' }),
      ],
    },
  ],
  lines: [lineType, lineAmount, { label: 'customerDetails.memo', field: 'remark' }],
}
