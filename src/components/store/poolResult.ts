import type { PoolResult } from '@/api/beforesaleStoreApply'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

type Interview = NonNullable<PoolResult['interviewFeedbackList']>[number]
type Indicator = NonNullable<PoolResult['qualificationEvaluationList']>[number]

export const interviewsOf = (result: PoolResult) => listOf<Interview>(result.interviewFeedbackList)
export const indicatorsOf = (result: PoolResult) => listOf<Indicator>(result.qualificationEvaluationList)
export const isInFavour = ({ interviewOpinion }: Interview) => sameCode(interviewOpinion, '1')
export const isMet = ({ metricStatus }: Indicator) => sameCode(metricStatus, '2')

export const isFound = (result?: PoolResult | null): result is PoolResult =>
  Object.keys(result ?? {}).length > 0

/** Depends on the interviews and indicators. The conclusion of the review is only shown, and may be different. */
export function hasPassed(result: PoolResult) {
  const verdicts = [...interviewsOf(result).map(isInFavour), ...indicatorsOf(result).map(isMet)]
  return verdicts.length > 0 && verdicts.every(Boolean)
}

export function wayOn(result: PoolResult | null) {
  if (!isFound(result)) return 'unknown'
  if (!interviewsOf(result).length) return 'notInterviewed'
  return hasPassed(result) ? 'passed' : 'failed'
}

export function scopeDiffers(result: PoolResult | null, asked: string[]) {
  const judged = listOf(result?.businessScopeList).map(String)
  return (
    isFound(result) && (judged.length !== asked.length || asked.some(code => !judged.includes(String(code))))
  )
}
