/*
 * Decides whether an evaluation is negative and which actions it offers, and puts the reason of a
 * punishment into words.
 */
import type { ServiceEvaluationRecord } from '@/api/aftersaleEvaluation'
import { sameCode } from '@/utils/sameCode'

export const isNegative = (evaluation: ServiceEvaluationRecord) =>
  sameCode(evaluation.isNegativeEvaluation, 1)

export const offersAppeal = (evaluation: ServiceEvaluationRecord) =>
  sameCode(evaluation.appealApprovalStatus, 0)

/**
 * A missing list counts as an empty one and offers no review.
 */
export const offersReview = (evaluation: ServiceEvaluationRecord) =>
  !!evaluation.responsibilityList?.length &&
  !sameCode(evaluation.hasRewardPunish, 1) &&
  !sameCode(evaluation.appealApprovalStatus, 2)

/** The levels of the reason. " | " is only added if the second level exists. */
export function punishmentReason(evaluation: ServiceEvaluationRecord) {
  // `names[1]` is the second level. A, B and C give "A | B | C", but A and C alone give "A C".
  const names = ([1, 2, 3] as const).map(level => evaluation[`rewardPunishLevel${level}Name`])
  return names.filter(Boolean).join(names[1] ? ' | ' : ' ')
}
