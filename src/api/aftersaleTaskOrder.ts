/*
 * Sends typed requests for after-sale tasks: a page of tasks, the counts by status, one full
 * record, and two writes, a reply and an appeal. `TaskOrderListRow` and `TaskOrderRecord` both
 * extend `TaskOrder`, so code written for the shared fields works with either. The `taskNo` leads
 * from a row to its record and is also the key of both writes. Those writes pass `patient` and
 * declare no reply type, so a caller that needs the new state has to fetch the record again.
 */
import type { Loose, Texts } from './fields'
import type { Judgement, Level, TaskAttachment } from './aftersaleJudgement'
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

const service = '/zentrik-aftersale/zentrik'

/** `taskHandleType`: "1" the service side, "2" the sales channel. `taskStatus`: "5" is finished. */
export type TaskOrder = Texts<
  | 'taskNo'
  | 'taskStatus'
  | 'taskType'
  | 'taskHandleType'
  | 'orderNo'
  | 'productVin'
  | 'createTime'
  | `categoryLevel${Level}`
  | `ecommerceCaseLv${Level}Name`
  | `${'merchant' | 'store'}${'Name' | 'Phone'}`
  | 'isGeneratedRewardPunish'
>

/** `isComplaint`: the task needs a judgement. `approveStatus`: the state of the appeal. */
export type TaskOrderListRow = TaskOrder &
  Texts<
    | 'serviceType'
    | 'productName'
    | 'isComplaint'
    | 'approveStatus'
    | 'isGenerated'
    | 'isResponsible'
    | 'correctionApprovalStatus'
    | 'isGeneratedAdjustment'
  > &
  Loose<{ generatedAdjustmentAmount: number | string }>

export const fetchTaskWorkPage = (query: PageQuery) =>
  post<PageResult<TaskOrderListRow>>(`${service}/taskwork/page`, query)

export interface TaskStatusQuery {
  type: '1'
  taskIsEnable: '1'
  createTime?: string
  isThirtyDays: string
  /**
   * The key is required, so a caller with no side to filter by has to pass null explicitly;
   * leaving it out does not compile.
   */
  taskHandleType: string | null
}

/**
 * "lable" has to stay as it is: the name is matched against the reply, so correcting it here would
 * compile but read undefined.
 */
type Labelled = { status: string } & Texts<'lable'>
export type TaskWorkStatus = Loose<{
  taskWorkStatusList: (Labelled & Loose<{ count: number | string }>)[]
  taskWorkTypeList: Labelled[]
}>

/**
 * The path says "queue" where the function says "query". Only the path reaches the server, so
 * aligning the two there would change the request.
 */
export const queryTaskWorkStatus = (query: TaskStatusQuery) =>
  post<TaskWorkStatus | null>(`${service}/taskwork/queueTaskWorkStatus`, query)

/**
 * Replies carry the files as `attachmentVoList`, while the two writes send `attachmentDTOList`.
 * The elements have the same type, so files can be copied across, but only under the other key.
 */
type Files = Loose<{ attachmentVoList: TaskAttachment[] }>

export type TaskProcessRecord = Texts<'handler' | 'processTime' | 'replyContent'> & Files

/** A judgement, or the appeal against the first one. The review ends with an `approveStatus` of "2" or "3". */
export type TaskResponsibilityRecord = Judgement &
  Texts<'id' | 'node' | 'approveStatus' | 'approveTime' | 'approveName' | 'appealMode' | 'createTime'> &
  Files

/** `approvalStatus`: "0" rejected, "1" approved. */
export type TaskOrderRecord = TaskOrder &
  Texts<
    | 'approvalStatus'
    | `task${'Issue' | 'View' | 'Feedback' | 'Complete'}Time`
    | 'feedback'
    | 'taskFeedbackUser'
    | 'realFeedbackUserPhone'
    | 'serviceCaseNo'
    | `product${'Model' | 'ModelName' | 'Category' | 'Series' | 'ActiveTime'}`
    | 'batterySnNo'
    | 'controllerSn'
    | 'motorSn'
    | 'batteryType'
    | 'shippingDate'
    | 'merchantCode'
    | 'storeCode'
    | 'storeManager'
    | 'salesman'
    | 'electricBiz'
    | 'engineer'
    | 'region'
    | 'area'
    | 'serviceManager'
    | 'rewardPunishCode'
  > &
  Loose<{
    taskCaseVO: Texts<
      'customerServiceName' | 'caseStatus' | 'closeTime' | 'closeDuration' | 'closeReason' | 'upgradeTime'
    >
    taskProcessRecordVOList: TaskProcessRecord[]
    /** Sorted: the first judgement, the appeal, then the steps of its review. */
    taskResponsibilityRecordVOList: TaskResponsibilityRecord[]
    /**
     * This object, `payChange` and `taskCorrectionPunishNotifyVO` each have an `approvalStatus` of
     * their own, beside the one at the top of the record. Spreading one of them over the record
     * would overwrite the task's own status.
     */
    taskAppealLiabilityResultVO: Texts<
      | 'isNeedJudgment'
      | 'approvalStatus'
      | 'isResponsible'
      | 'isPunished'
      | 'approvalCompleteTime'
      | 'approvalComments'
    >
    /** The categories are the codes of a `RewardPunishRule`. */
    payChange: Texts<
      'isGenerated' | 'approvalStatus' | 'generateTime' | 'payChangeNo' | `categoryLevel${Level}`
    > &
      Loose<{ changeAmount: number | string }>
    taskCorrectionPunishNotifyVO: Texts<'isGenerated' | 'notifyType' | 'generateTime' | 'approvalStatus'> &
      Loose<{ attachmentVo: TaskAttachment }>
  }>

export const fetchTaskWorkDetail = (params: { taskNo: string }) =>
  get<TaskOrderRecord | null>(`${service}/taskwork/detail`, params)

/**
 * Returns the same record type as `fetchTaskWorkDetail`, so one view can serve both ways in. The
 * record type has no `flowNo`; a caller that needs it later must keep it.
 */
export const fetchTaskWorkByFlowNo = (params: { flowNo: string }) =>
  get<TaskOrderRecord | null>(`${service}/taskwork/detailByFlowNo`, params)

export interface TaskReply {
  taskNo: string
  replyContent: string
  attachmentDTOList: TaskAttachment[]
  /**
   * Stock can be 0, which differs from not being given. Test for undefined rather than truthiness,
   * or a reply of 0 gets lost.
   */
  storeStock?: number
  merchantStock?: number
  responsibleParty?: string
  deliveryDate?: string
}

export const replyTaskProcessRecord = (reply: TaskReply) =>
  post(`${service}/taskProcessRecord/reply`, reply, patient)

export const submitResponsibilityComplaint = (appeal: {
  taskNo: string
  approvalComments: string
  attachmentDTOList: TaskAttachment[]
}) => post(`${service}/taskresponsibilityrecord/complaint`, appeal, patient)
