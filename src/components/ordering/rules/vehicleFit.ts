import { vinChecks } from './ordering'
import type { ProductLine } from '@/api/aftersaleLine'
import { validateVinModel } from '@/api/aftersaleOrder'

/** Whether each vehicle is one of the models that its part fits. */
export async function vehiclesFit(lines: readonly ProductLine[]): Promise<boolean> {
  const replies = await Promise.all(vinChecks(lines).map(validateVinModel))
  return replies.every(({ data }) => data)
}
