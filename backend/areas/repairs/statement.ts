/*
 * Turns the charges and totals of a work order into the text lines of a settlement PDF, taking
 * both from `services` so that it shows the same amounts as the bill.
 */
import { pdfOf } from '../../kit/pdf'
import type { WorkOrder } from '../workOrders/orders'
import { billOf, chargesOf } from './services'

/**
 * Shows two decimals, so 12.5 becomes "12.50 元".
 */
const yuan = (amount: unknown) => `${Number(amount).toFixed(2)} 元`

export function statementOf(order: WorkOrder) {
  const bill = billOf(order)
  return pdfOf([
    `消费者结算单 ${order.orderCode}`,
    `${order.store?.name ?? ''}  ${order.customer.userName ?? ''}  ${order.vehicle.vin}`,
    '',
    ...chargesOf(order).map(({ name, fee, paid }) => `${name}  报价 ${yuan(fee)}  应付 ${yuan(paid)}`),
    '',
    `服务总价 ${yuan(bill.serviceTotalFee)}`,
    `权益优惠 ${yuan(bill.userDiscountTotalFee)}`,
    `门店优惠 ${yuan(bill.storeDiscountFee)}`,
    `用户应付 ${yuan(bill.userPayment)}`,
  ])
}
