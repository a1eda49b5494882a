import { emitEvent, onEvent } from '@/shell/events'

const event = 'order-paid'

/** The payment page reports that an order has been paid, for the checkout below it. */
export const tellOrderPaid = (orderNo: string) => emitEvent(event, orderNo)
export const onOrderPaid = (paid: (orderNo: string) => void) => onEvent(event, paid)
