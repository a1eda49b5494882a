import type { ServiceStep } from '@/api/aftersaleWorkOrderDetail'
import { sameCode } from '@/utils/sameCode'

/** The key of a step's name. */
export const stepName = ({ status }: ServiceStep) =>
  /^[1-8]$/.test(String(status)) ? `workOrder.steps.${status}` : 'workOrder.unknownStatus'

/** The last active step, else the last completed one; -1 while all are pending. */
export function currentStep(steps: ServiceStep[]) {
  const lastWith = (progress: number) => steps.findLastIndex(step => sameCode(step.progress, progress))
  return lastWith(1) >= 0 ? lastWith(1) : lastWith(2)
}
