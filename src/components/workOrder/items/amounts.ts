import { roundToCents } from '@/utils/decimal'

/** A discount is never more than the fee, and the customer pays the rest. */
export function share(fee: unknown, offered: unknown) {
  const discount = Math.min(roundToCents(fee), roundToCents(offered))
  return { discount, userPay: roundToCents(roundToCents(fee) - discount) }
}
