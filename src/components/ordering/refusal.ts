import type { SubmitVerdict } from '@/api/aftersaleOrder'
import { alert } from '@/shell/message'
import { submitErrors } from './rules/ordering'

/** Whether the backend refused an order or a refund. Then the user reads every reason before anything else happens. */
export async function isRefused(verdict: SubmitVerdict | null): Promise<boolean> {
  const reasons = submitErrors(verdict)
  if (reasons.length) await alert(reasons.join('\n'))
  return reasons.length > 0
}
