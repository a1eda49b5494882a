/*
 * Builds the sample payments once, when the module loads, and shares them as one array. Each
 * record is derived from its merchant and row index: the index picks status, bank, amount and
 * payer, and the status in turn decides whether a document number and items exist. The header and
 * the vehicle flag stay on the record for access checks and for choosing the account to book to.
 */
import type { Payment } from '@/api/financePayment'
import { hoursAgo, rows } from '../../kit/sample'
import { defaultHeader, merchants, type Header } from '../../world/buyers'
import type { Department } from '../../world/people'

export interface Received extends Payment {
  header: Header
  isForVehicles: boolean
  paymentCode: string
  amount: number
  recordDate: string
}

const banks = [
  '中国工商银行苏州园区支行',
  '中国建设银行杭州西湖支行',
  '招商银行上海张江支行',
  '中国农业银行南京秦淮支行',
]
/**
 * Picked by i % 8, so eight consecutive rows cover statuses 0 to 4, with 3 appearing three times.
 */
const statuses = [1, 2, 3, 3, 0, 3, 2, 4]

function payment(merchant: Department, i: number): Received {
  const header = defaultHeader(merchant.code)!
  const isForVehicles = merchant.kind === 'agent'
  const status = statuses[i % statuses.length]!
  const recordDate = hoursAgo(5 + i * 70)
  // A record date starting with 2024-03-15 gives 240315, followed by the merchant id and the
  // two-digit row number. The row number keeps payments of one merchant apart.
  const number = `${recordDate.slice(2, 10).replaceAll('-', '')}${merchant.id}${String(i + 1).padStart(2, '0')}`
  const [isBill, isPrivate] = [i % 5 === 1, i % 4 === 2]
  // For vehicles, i = 3 gives 12000 + 3 * 850.5 = 14551.5. The lowest amount is 2400, so the item
  // split into amount - 500 and 500 stays positive.
  const amount = (isForVehicles ? 12000 : 2400) + (i % 7) * 850.5
  const company = merchant.code.startsWith('F51') ? '岚拓西南销售有限公司' : '岚拓华东销售有限公司'
  const line = { itemName: isForVehicles ? '货款' : '备件款', creditCode: isForVehicles ? '1' : '2' }
  return {
    header,
    isForVehicles,
    status,
    amount,
    recordDate,
    paymentCode: `${isBill ? 'PJ' : 'RK'}${number}`,
    customerName: header.customerName,
    sapCustomerCode: header.sapCustomerCode,
    unitName: company,
    summary: line.itemName,
    postScript: i % 3 ? undefined : '请尽快认款，用于本周订单',
    recordId: `LS${number}`,
    opAccountName: isPrivate ? header.legalPerson : header.customerName,
    opBranchBankName: banks[i % banks.length],
    opAccountNo: `62220212${merchant.id}000${(i % 4) + 1}`,
    accountName: company,
    bankName: '中国银行常州分行',
    accountNo: '4871580012360088',
    bankCardType: isPrivate ? '2' : '1',
    lastUpdateTimeBank: hoursAgo(4 + i * 70),
    adjustAmountTotal: amount,
    ...(status === 3 && { sapDocumentNumber: `14${number.slice(-8)}` }),
    ...(i === 6 && { sapFailReason: '过账期间未打开', adjustmentCode: `TZ${number}` }),
    ...(isBill && {
      stockId: `PD${number}`,
      billKind: 'AC01',
      billKindName: '银行承兑汇票',
      billNo: `5313${number}`,
      cdRange: `1-${amount * 100}`,
      circulationMark: '可流通',
    }),
    // a payment without recognition has no items
    items: [1, 4].includes(status)
      ? null
      : [
          { ...line, amount: amount - 500 },
          { ...line, amount: 500, remark: '补上期差额' },
        ],
  }
}

/** Newest first. One agent has more than two pages. */
export const payments = merchants
  .flatMap(merchant => rows(merchant.code === 'D320501' ? 46 : 8, i => payment(merchant, i)))
  .sort((a, b) => b.recordDate.localeCompare(a.recordDate))
