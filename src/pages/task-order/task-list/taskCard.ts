import type { TaskOrderListRow as Row } from '@/api/aftersaleTaskOrder'
import type { Fact } from '@/components/list/listRecord'
import { caseLevels, hasEnded, isFinished, isServiceSide } from '@/components/taskOrder/taskOrder'
import { sameCode } from '@/utils/sameCode'

const isJudged = (row: Row) => isFinished(row) && sameCode(row.isComplaint, 1)
const isDecided = (row: Row) => isJudged(row) && hasEnded(row.approveStatus)
const forService = (row: Row) => isDecided(row) && isServiceSide(row)
const forChannel = (row: Row) => isDecided(row) && !isServiceSide(row)

const yesOrNo = (label: string, field: keyof Row, when: (row: Row) => boolean): Fact<Row> => ({
  label: `taskOrder.${label}`,
  dict: 'work_order_yes_no',
  field,
  when,
})

export const facts: Fact<Row>[] = [
  { label: 'taskOrder.workOrder', field: 'orderNo', as: 'copy', when: isServiceSide },
  { label: 'taskOrder.vehicle', field: 'productVin' },
  { label: 'taskOrder.downloadTime', field: 'createTime', as: 'time' },
  { label: 'taskOrder.caseCategory', value: row => caseLevels(row).join(' | '), highlight: true },
  { label: 'taskOrder.serviceProvider', field: 'merchantName' },
  { label: 'taskOrder.store', value: row => row.storeName },
  yesOrNo('isResponsibilityRequired', 'isComplaint', isFinished),
  {
    label: 'taskOrder.appealReviewStatus',
    field: 'approveStatus',
    dict: 'task_approval_status',
    when: isJudged,
  },
  yesOrNo('isGenerateRewardPunish', 'isGeneratedRewardPunish', forService),
  yesOrNo('isGenerateNotice', 'isGenerated', forService),
  yesOrNo('isRequired', 'isResponsible', forChannel),
  yesOrNo('isGenerateNotice', 'correctionApprovalStatus', forChannel),
  yesOrNo('isGenerateAdjustmentOrder', 'isGeneratedAdjustment', forChannel),
  { label: 'taskOrder.adjustmentAmount', field: 'generatedAdjustmentAmount', as: 'amount', when: forChannel },
]

export const canBeAppealed = (row: Row) => isFinished(row) && sameCode(row.approveStatus, 0)
export const isUrgent = (row: Row) => sameCode(row.taskType, 1) || sameCode(row.taskType, 3)
