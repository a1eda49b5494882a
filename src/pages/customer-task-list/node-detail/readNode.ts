import { fetchCustomerClosureApplyDetail } from '@/api/beforesaleCustomerClosure'
import { queryTaskNodeDetail, type TaskListInstance } from '@/api/beforesaleTask'
import { extDataOf, firstPendingNode, isHandler } from '@/components/tasks/nodes'
import { dataOf } from '@/signin/reply'
import { requireDictionary } from '@/utils/useDict'

/**
 * A node of a closure's task, together with the closure. Without an id, the pending node. Null if either is missing.
 */
export async function readNode(task: TaskListInstance | null, nodeId: string, account: string) {
  const id = task?.nodeInstances && String(nodeId || (firstPendingNode(task)?.id ?? ''))
  if (!id || !task.refId) return null
  const [closure, detail] = await Promise.all([
    fetchCustomerClosureApplyDetail(task.refId).then(dataOf),
    queryTaskNodeDetail({ id, submitAccount: account }).then(dataOf),
    requireDictionary('business_scope'),
  ])
  return closure && { id, closure, work: extDataOf(detail), isMine: isHandler(task, id, account) }
}
