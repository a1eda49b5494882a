import { webAddress } from './system'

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
  const window = globalThis.open('', '_blank')
  // after a slow reply, the browser may block the new window because the tap is too long ago
  if (!window) location.href = url
  else {
    window.opener = null
    window.location.href = url
  }
  return true
}
