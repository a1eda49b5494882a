/*
 * Lists the evaluations of a work order, searches evaluations across orders, files an appeal
 * against one and sends the reviewer's verdict on it. List rows and full records share the
 * `Evaluation` fields, while the judgement and attachment types come from the judgement module, so
 * a change there reaches both the records read here and the verdict sent back.
 */
import type { Loose, Texts } from './fields'
import type { Judgement, Level, ResponsibilityReviewBody, TaskAttachment } from './aftersaleJudgement'
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

const path = '/zentrik-aftersale/zentrik/workOrder/service/evaluation'

/** `appealApprovalStatus`: "0" not appealed, "1" under review, "2" ended. */
type Evaluation = Texts<
  'evaluationNo' | 'isAppeal' | 'appealMode' | 'appealApprovalStatus' | 'hasRewardPunish'
> &
  Loose<{ isNegativeEvaluation: string | number; rewardPunishAmount: string | number }>

/**
 * `id` stands outside the `Texts` and `Loose` wrappers, as a plain required string. The `Level`
 * template gives `rewardPunishLevel1Name` to `rewardPunishLevel3Name`.
 */
export type ServiceEvaluationRecord = Evaluation &
  Texts<
    | 'createTime'
    | 'evaluationRemark'
    | 'appealUser'
    | 'appealTime'
    | 'appealReason'
    | 'returnVisitRecord'
    | 'appealApprovalTime'
    | 'rewardPunishOrderNo'
    | `rewardPunishLevel${Level}Name`
  > &
  Loose<{
    serviceEvaluationStar: number
    picList: TaskAttachment[]
    videoList: TaskAttachment[]
    appealList: TaskAttachment[]
    /** The oldest first. */
    responsibilityList: Judgement[]
  }> & { id: string }

/** The first evaluation of a work order, followed by later ones. */
export const fetchServiceEvaluationList = (params: { orderNo: string; evaluationType: '1' }) =>
  get<ServiceEvaluationRecord[] | null>(`${path}/list`, params)

/**
 * Files read back in `appealList` lack `bizType` and `uid`, so both must be added before such a
 * file can be sent again.
 */
export type AppealAttachment = TaskAttachment & { bizType: 'CANCEL_ORDER'; uid: number }

export const submitEvaluationAppeal = (appeal: {
  id: string
  appealReason: string
  attachmentList: AppealAttachment[]
}) => post(`${path}/submitAppeal`, appeal, patient)

/** `taskNo` is the number of the evaluation. */
export type EvaluationReview = ResponsibilityReviewBody & Texts<'isAgreePrevious' | 'taskNo'>

/**
 * The judgement's fields lie flat beside `taskNo`, and the files go in `attachmentDTOList`, not in
 * `attachmentList` as for an appeal.
 */
export const approveServiceEvaluation = (review: EvaluationReview) =>
  post(`${path}/svcEvaluationApproval`, review, patient)

/** A list row. Here the rating is a text such as "2星". Every row repeats the totals. */
export type EvaluationListRow = Evaluation &
  Texts<
    | 'serviceType'
    | 'serviceEvaluationStar'
    | 'orderNo'
    | 'orderCreateTime'
    | 'evaluationTime'
    | 'storeName'
    | 'serviceEngineerName'
    | 'productVin'
    | 'appealResult'
  > &
  Loose<
    Record<
      `total${'Evaluation' | 'NegativeEvaluation' | 'PendingAppeal' | 'InAppeal' | 'RewardPunishGenerated'}`,
      number
    >
  >

/**
 * Since the totals sit on the rows, a page without rows brings none from them.
 */
export const fetchEvaluationSearchPage = (query: PageQuery) =>
  post<PageResult<EvaluationListRow>>(`${path}/service/evaluation/search/page`, query)
