import { roundToCents } from '@/utils/decimal'

/** The discount is at most the fee; the customer pays the rest. */
export function share(fee: unknown, offered: unknown) {
  const discount = Math.min(roundToCents(fee), roundToCents(offered))
  return { discount, userPay: roundToCents(roundToCents(fee) - discount) }
}
