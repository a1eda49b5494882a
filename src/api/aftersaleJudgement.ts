/*
 * Holds the types for judging who is responsible, shared with the evaluation calls, and fetches
 * the pages of rules and reasons that such a judgement can draw on.
 */
import type { Loose, Texts } from './fields'
import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

/**
 * Stops before the next segment, which the two addresses below spell differently: `workOrder` and
 * `workorder`.
 */
const service = '/zentrik-aftersale/zentrik'

/**
 * A value may arrive as text, so convert it before adding: "5" + 1 gives "51".
 */
type Amounts<Field extends string> = Loose<Record<Field, number | string>>
export type Level = 1 | 2 | 3

export interface TaskAttachment {
  fileName: string
  fileUrl: string
}

/** Who is responsible for a bad review or a complaint, and the consequences. */
export type Judgement = Texts<
  | 'isResponsible'
  | 'approvalComments'
  | `rewardPunishLevel${Level}${'' | 'Name'}`
  | `nonResponsibleLevel${1 | 2}${'' | 'Name'}`
> &
  Amounts<'amount' | 'amountRangeStart' | 'amountRangeEnd'>

export type ResponsibilityReviewBody = Judgement & { attachmentDTOList: TaskAttachment[] }

/** `rewardPunishAmountForm`: "1" a fixed amount, "2" a range. `direction`: "1" a reward, "2" a punishment. */
export type RewardPunishRule = Texts<
  `categoryLevel${Level}${'' | 'Name'}` | 'rewardPunishAmountForm' | 'direction' | 'remark' | 'deptType'
> &
  Amounts<'referenceAmount' | 'rangeStartReferenceAmount' | 'rangeEndReferenceAmount'>

export const fetchEvaluationRewardRulePage = (query: PageQuery) =>
  post<PageResult<RewardPunishRule>>(`${service}/workOrder/evaluationrewardrule/page`, query)

/**
 * Expands to `level1Code`, `level1Name`, `level2Code` and `level2Name`, so one row can describe
 * both levels.
 */
export type NonResponsibleReason = Texts<`level${1 | 2}${'Code' | 'Name'}` | 'deptType'>

export const fetchNonResponsibleLevel2Page = (query: PageQuery) =>
  post<PageResult<NonResponsibleReason>>(`${service}/workorder/nonresponsibilelevel2/page`, query)
