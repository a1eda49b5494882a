/*
 * Does its work on import: three loops pass parts orders, paid vehicle orders and posted payments
 * to record, which books them. Orders are booked as negative amounts and payments as positive
 * ones. The two seed modules are imported only for their effect and must run before the loops,
 * which would otherwise miss their orders.
 */
import { accountCodeOf, merchants } from '../../world/buyers'
import { book, bookingsOf, type Voucher } from '../../world/ledger'
import { saleCompanies, vehicleAccountOf } from '../../world/vehicleAccounts'
import * as checkout from '../ordering/checkout'
import { amountOf, isTransfer, orders } from '../ordering/orders'
import '../ordering/orderSeeds'
import { duesOf, ordersOf, voucherOf } from '../vehicles/agentOrders'
import '../vehicles/seeds'
import { payments } from './payments'

/** Adds the sample orders and payments to the accounts' entries. The current balances already include them. */

function record(accountCode: string | undefined, amount: number, voucher: Voucher, time: string) {
  // Skips entries without an account, and books a document number at most once per account.
  if (accountCode && !bookingsOf(accountCode).some(one => one.documentNumber === voucher.documentNumber))
    book(accountCode, amount, voucher, time)
}

const [draft, returned] = ['01', '11']
/** The statuses of paid vehicle orders, from "to be shipped" to "signed for". */
const paid = ['02', '03', '04', '05', '06']

for (const order of orders().rows) {
  const isCharged = order.accessoryType === 1 && !isTransfer(order) && !order.srcOrderNo
  if (!isCharged || !order.submitTime || [draft, returned].includes(order.orderStatus)) continue
  const code = accountCodeOf({ buyer: order.receiver, header: order.header }, '40')
  record(code, -amountOf(order), checkout.voucherOf(order), order.submitTime)
}

for (const order of merchants.flatMap(agent => ordersOf(agent).rows))
  if (paid.includes(order.orderStatus))
    for (const { account, amount } of duesOf(order))
      record(account?.accountCode, -amount, voucherOf(order), order.submitTime)

for (const { header, isForVehicles, status, amount, paymentCode, recordDate } of payments) {
  // The parts account code is the customer code followed by 40, so 10200101 becomes 1020010140.
  // The vehicle account is looked up and may be undefined, which record ignores.
  const code = isForVehicles
    ? vehicleAccountOf(header, saleCompanies.vehicles, '10')?.accountCode
    : `${header.sapCustomerCode}40`
  if (status === 3) record(code, amount, { documentType: '认款单', documentNumber: paymentCode }, recordDate)
}
