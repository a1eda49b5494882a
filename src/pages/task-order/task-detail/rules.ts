import type { TaskOrderRecord, TaskReply } from '@/api/aftersaleTaskOrder'
import { isFinished } from '@/components/taskOrder/taskOrder'
import { sameCode } from '@/utils/sameCode'

export const tabs = [
  { value: 'basic', label: 'taskOrder.taskDetail.basicInfo' },
  { value: 'replies', label: 'taskOrder.taskDetail.taskOrderReplyProcess' },
  { value: 'result', label: 'taskOrder.taskDetail.zentrikProcessingResult' },
] as const
export type TabName = (typeof tabs)[number]['value']

/** The action in the bottom bar. An appeal is always the second record, so there can be only one. */
export function barAction(task: TaskOrderRecord, tab: TabName): 'reply' | 'complaint' | undefined {
  if (tab !== 'result') return isFinished(task) ? undefined : 'reply'
  const [first, ...later] = task.taskResponsibilityRecordVOList ?? []
  return isFinished(task) && sameCode(first?.isResponsible, 1) && !later.length ? 'complaint' : undefined
}

export const isDeliveryCase = (task: TaskOrderRecord) => task.categoryLevel3 === '核销/交付'

/** The reply to a delivery problem. The maker's system reads the party and the day from exactly this text. */
export const deliveryReply = ({ deliveryDate, replyContent }: TaskReply, party: string) =>
  `交付问题责任方: ${party}, 预计交货日期: ${deliveryDate}, ${replyContent}`
