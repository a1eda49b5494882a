import type { OrderSettleRecord } from '@/api/saleCart'
import { handover } from '@/utils/handover'

/** From the cart to the confirmation. `until`: when its time is up, in milliseconds, which no reload changes. */
export const settled = handover<OrderSettleRecord & { until: number }>('agent-ordering-order-settle')
