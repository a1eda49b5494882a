import { emitEvent, onEvent } from '@/shell/events'

const event = 'order-paid'

/** Only the payment page learns of a payment, and the checkout below it shows the order too. */
export const tellOrderPaid = (orderNo: string) => emitEvent(event, orderNo)
export const onOrderPaid = (paid: (orderNo: string) => void) => onEvent(event, paid)
