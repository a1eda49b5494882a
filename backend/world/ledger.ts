import type { AccountDocument } from '@/api/financeAccount'
import { now } from '../kit/sample'

/** The entries of all accounts. The balances are stored with the accounts. */

export type Voucher = Omit<AccountDocument, 'income' | 'expense' | 'blockedAmount'>

export interface Booking extends Voucher {
  time: string
  /** Negative for an expense. */
  amount: number
  /** The amount blocked by an order that has not been cleared. Negative. */
  blockedAmount?: number
}

const ledger = new Map<string, Booking[]>()

export const bookingsOf = (accountCode: string) => ledger.get(accountCode) ?? []

export function book(accountCode: string, amount: number, voucher: Voucher, time = now()) {
  if (amount) ledger.set(accountCode, [{ ...voucher, amount, time }, ...bookingsOf(accountCode)])
}
