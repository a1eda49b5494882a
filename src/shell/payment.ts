import { openTab, webAddress } from './system'

/** The payment request from the backend. Only the payment service reads the other fields. */
interface Payment {
  payUrl?: string
}

/**
 * Opens the payment service's page, where the user pays. The result is only known from the order. Returns false if
 * there is no valid address.
 */
export function openPayment(payment: unknown): boolean {
  const url = webAddress((payment as Payment | null)?.payUrl ?? '')
  if (!url) return false
  if (!openTab(url)) location.href = url
  return true
}
