import type { OrderSettleRecord } from '@/api/saleCart'
import { handover } from '@/utils/handover'

/**
 * Passes the settlement from the cart to the confirmation page. `until` is the time when it expires, in milliseconds; a
 * reload does not change it.
 */
export const settled = handover<OrderSettleRecord & { until: number }>('agent-ordering-order-settle')
