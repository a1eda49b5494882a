import { fetchCustomerClosureApplyDetail } from '@/api/beforesaleCustomerClosure'
import type { NodeData, TaskListInstance } from '@/api/beforesaleTask'
import { firstPendingNode, isHandler, readWork } from '@/components/tasks/nodes'
import { together } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { requireDictionary } from '@/utils/useDict'

/**
 * A node of a closure's task, together with the closure. Without an id, the pending node. Null if either is missing.
 */
export async function readNode(
  task: TaskListInstance | null,
  nodeId: string,
  account: string,
  before?: NodeData,
) {
  const id = task?.nodeInstances && String(nodeId || (firstPendingNode(task)?.id ?? ''))
  if (!id || !task.refId) return null
  const [closure, work] = await together(
    fetchCustomerClosureApplyDetail(task.refId).then(dataOf),
    readWork({ id, submitAccount: account }, before),
    requireDictionary('business_scope'),
  )
  return closure && work && { id, closure, work, isMine: isHandler(task, id, account) }
}
