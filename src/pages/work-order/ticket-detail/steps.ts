import type { ServiceStep } from '@/api/aftersaleWorkOrderDetail'
import { sameCode } from '@/utils/sameCode'

/** The name of a step, as a text's key. */
export const stepName = ({ status }: ServiceStep) =>
  /^[1-8]$/.test(String(status)) ? `workOrder.steps.${status}` : 'workOrder.unknownStatus'

/** The index of the last active step, or else of the last completed one; -1 if all are pending. */
export function currentStep(steps: ServiceStep[]) {
  const lastWith = (progress: number) => steps.findLastIndex(step => sameCode(step.progress, progress))
  return lastWith(1) >= 0 ? lastWith(1) : lastWith(2)
}
