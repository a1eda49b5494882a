import type { AccountDocument } from '@/api/financeAccount'
import { now } from '../kit/sample'

/** Why the balances of accounts changed. The balances themselves lie with their owners. */

export type Voucher = Omit<AccountDocument, 'income' | 'expense' | 'blockedAmount'>

export interface Booking extends Voucher {
  time: string
  /** An expense is negative. */
  amount: number
  /** What an order that is not cleared holds back; negative. */
  blockedAmount?: number
}

const ledger = new Map<string, Booking[]>()

export const bookingsOf = (accountCode: string) => ledger.get(accountCode) ?? []

export function book(accountCode: string, amount: number, voucher: Voucher, time = now()) {
  if (amount) ledger.set(accountCode, [{ ...voucher, amount, time }, ...bookingsOf(accountCode)])
}
