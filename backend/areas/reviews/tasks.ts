import type { Judgement, ResponsibilityReviewBody, TaskAttachment } from '@/api/aftersaleJudgement'
import type {
  TaskOrderListRow,
  TaskOrderRecord,
  TaskProcessRecord,
  TaskResponsibilityRecord,
} from '@/api/aftersaleTaskOrder'
import { fail } from '../../kit/calls'
import { failAsRepeat } from '../../kit/repeats'
import { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { startApproval, type Decision, type Instance, type Step } from '../../world/approvals'
import { departments, type Person, type User } from '../../world/people'
import { labelIn } from '../workOrders/codes'
import { checkJudgement, fine } from './rules'

export interface Task extends TaskOrderRecord {
  id: string
  taskNo: string
  createTime: string
  serviceType?: string
  /** The number of the appeal's approval. */
  flowNo?: string
  taskProcessRecordVOList: TaskProcessRecord[]
  taskResponsibilityRecordVOList: TaskResponsibilityRecord[]
}

export const taskOrders = new Collection<Task>([])

export const isHandledBy = ({ department }: User, task: Task) =>
  [task.storeCode, task.merchantCode].includes(department.code)
export const isVisibleTo = (user: User, task: Task) => user.kind === 'maker' || isHandledBy(user, task)

export const rowOf = (task: Task): TaskOrderListRow => {
  const { taskAppealLiabilityResultVO: result, taskCorrectionPunishNotifyVO: notice, payChange } = task
  return {
    ...task,
    productName: task.productModelName,
    isComplaint: result?.isNeedJudgment,
    approveStatus: result?.approvalStatus,
    isResponsible: result?.isResponsible,
    isGenerated: notice?.isGenerated,
    correctionApprovalStatus: notice?.isGenerated,
    isGeneratedAdjustment: payChange?.isGenerated,
    generatedAdjustmentAmount: payChange?.changeAmount,
  }
}

export function addRecord(
  task: Task,
  node: string,
  by: string,
  time: string,
  more: TaskResponsibilityRecord,
) {
  const records = task.taskResponsibilityRecordVOList
  const id = `${task.id}-${records.length}`
  records.push({
    ...more,
    id,
    node,
    approveName: by,
    approveStatus: '1',
    approveTime: time,
    createTime: time,
  })
}

const isService = (task: Task) => task.taskHandleType === '1'

/** From this amount, the general manager decides instead of the channel's director. */
const largeAmount = 5000

function stepsFor(task: Task): Step[] {
  const dictionary = isService(task) ? 'appeal_review_node' : 'channel_review_node'
  const step = (node: string, when?: () => boolean): Step => ({
    nodeId: `node${node}`,
    name: labelIn(dictionary, node),
    values: { node },
    when,
  })
  if (isService(task)) return [step('4')]
  const isLarge = () =>
    Number(task.taskResponsibilityRecordVOList.find(({ node }) => node === '6')?.amount) >= largeAmount
  return [...['4', '10', '5', '6'].map(node => step(node)), step('7', () => !isLarge()), step('8', isLarge)]
}

/** Ends the review with the final judgement. Returns the number of the bill if there is one. */
function decide(task: Task, judgement: Judgement, time: string) {
  const isResponsible = judgement.isResponsible === '1'
  const [verdict, status] = isResponsible ? ['1', '3'] : ['0', '2']
  task.taskResponsibilityRecordVOList.at(-1)!.approveStatus = status
  task.approvalStatus = isResponsible ? '0' : '1'
  task.taskAppealLiabilityResultVO = {
    isNeedJudgment: '1',
    approvalStatus: status,
    isResponsible: verdict,
    isPunished: verdict,
    approvalCompleteTime: time,
    approvalComments: task.taskResponsibilityRecordVOList.at(-1)!.approvalComments,
  }
  task.taskCorrectionPunishNotifyVO = { isGenerated: verdict }
  if (isService(task)) task.isGeneratedRewardPunish = verdict
  else task.payChange = { isGenerated: verdict }
  if (!isResponsible) return

  Object.assign(task.taskCorrectionPunishNotifyVO, {
    notifyType: isService(task) ? '1' : '2',
    generateTime: time,
    approvalStatus: '2',
    attachmentVo: { fileName: `通知${task.taskNo}.txt`, fileUrl: '/oss/reviews/notice.txt' },
  })
  if (isService(task)) {
    const store = departments.find(({ code }) => code === task.storeCode)!
    const about = { taskId: task.taskNo, workOrderId: task.orderNo ?? undefined, createTime: time }
    return (task.rewardPunishCode = fine(store, judgement, about).billId)
  }
  Object.assign(task.payChange!, {
    approvalStatus: '3',
    generateTime: time,
    payChangeNo: task.taskNo.replace('RW', 'KT'),
    categoryLevel1: judgement.rewardPunishLevel1,
    categoryLevel2: judgement.rewardPunishLevel2,
    categoryLevel3: judgement.rewardPunishLevel3,
    changeAmount: -Number(judgement.amount),
  })
}

export function complain(
  task: Task,
  by: Person,
  reason: string,
  files: TaskAttachment[],
  time = now(),
): Instance {
  const records = task.taskResponsibilityRecordVOList
  if (records.length > 1) failAsRepeat(500, '该任务单已申诉，不能重复申诉')
  if (task.taskAppealLiabilityResultVO?.approvalStatus !== '0') fail(500, '该任务单无需申诉')
  if (!reason?.trim() && !files.length) fail(500, '请填写申诉理由或上传图片')
  addRecord(task, '2', by.name, time, { approvalComments: reason, appealMode: '1', attachmentVoList: files })
  task.taskAppealLiabilityResultVO.approvalStatus = '1'
  task.flowNo = task.taskNo.replace('RW', 'RWS')

  let lastTime = time
  function hear({ result, data, nodeId, by, time }: Decision<ResponsibilityReviewBody>) {
    lastTime = time
    if (result === 'turn' || !data?.isResponsible) return
    const { attachmentDTOList: attachmentVoList, ...judgement } = data
    addRecord(task, nodeId.replace('node', ''), by.name, time, { ...judgement, attachmentVoList })
  }

  const approval = startApproval<ResponsibilityReviewBody>(
    {
      pageKey: 'taskOrderDetail',
      urlQuery: { bizKey: task.flowNo },
      subject: `${task.storeName}，${task.categoryLevel3}`,
      by,
      steps: stepsFor(task),
      check: ({ result, data }) => result === 'agree' && checkJudgement(data),
      onAction: hear,
      // if the appeal is returned, the first judgement stays valid
      onEnd(approved) {
        const billId = decide(task, approved ? records.at(-1)! : records[0]!, lastTime)
        if (billId) approval.related.push(billId)
      },
    },
    { createTime: time },
  )
  return approval
}
