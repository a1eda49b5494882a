import type { TaskOrderRecord, TaskReply } from '@/api/aftersaleTaskOrder'
import { isFinished } from '@/components/taskOrder/taskOrder'
import { sameCode } from '@/utils/sameCode'

export const tabs = [
  { value: 'basic', label: 'taskOrder.taskDetail.basicInfo' },
  { value: 'replies', label: 'taskOrder.taskDetail.taskOrderReplyProcess' },
  { value: 'result', label: 'taskOrder.taskDetail.zentrikProcessingResult' },
] as const
export type TabName = (typeof tabs)[number]['value']

/** What the bar offers, by the name of its right. An appeal is the second record, so there can be only one. */
export function barAction(task: TaskOrderRecord, tab: TabName): 'reply' | 'complaint' | undefined {
  if (tab !== 'result') return isFinished(task) ? undefined : 'reply'
  const [first, ...later] = task.taskResponsibilityRecordVOList ?? []
  return isFinished(task) && sameCode(first?.isResponsible, 1) && !later.length ? 'complaint' : undefined
}

export const isDeliveryCase = (task: TaskOrderRecord) => task.categoryLevel3 === '核销/交付'

/** The maker reads the party and the day in the text, in this wording. */
export const deliveryReply = ({ deliveryDate, replyContent }: TaskReply, party: string) =>
  `交付问题责任方: ${party}, 预计交货日期: ${deliveryDate}, ${replyContent}`
