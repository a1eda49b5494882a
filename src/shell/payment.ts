import { webAddress } from './system'

/** What the backend asks the payment service for; only the service reads the rest. */
interface Payment {
  payUrl?: string
}

/**
 * Hands a payment over to the payment service, whose own page asks the user for it. What came of it, only the order
 * tells. False where the service cannot be reached.
 */
export function openPayment(payment: unknown): boolean {
  const url = webAddress((payment as Payment | null)?.payUrl ?? '')
  if (!url) return false
  const window = globalThis.open('', '_blank')
  // after a slow reply the browser may block the new window, since the tap is too long ago
  if (!window) location.href = url
  else {
    window.opener = null
    window.location.href = url
  }
  return true
}
