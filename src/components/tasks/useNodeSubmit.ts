import { watch } from 'vue'
import { workStatusOf } from './nodes'
import { submitTaskNode, type NodeData, type NodeSubmission } from '@/api/beforesaleTask'
import { t } from '@/locale'
import { confirm, toastSuccess } from '@/shell/message'
import { goBack } from '@/shell/pages'
import { failsWith } from '@/signin/failure'
import { isStoredAs } from '@/utils/layOver'
import { needAnswer, type Source } from '@/utils/sources'
import type { Latest } from '@/utils/useLatest'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/**
 * Submits the user's work on a node, after an optional `question`, and goes back to the task. `store`: the node's store,
 * if the form shows it. The user can do without one that the backend refuses.
 */
export function useNodeSubmit<Node>(
  node: Latest<Node, never[]>,
  workOf: (node: NonNullable<Node>) => NodeData,
  submission: () => NodeSubmission,
  question?: string,
  store?: Source,
) {
  const write = useWrite()
  /** The status changes when the work has been submitted. */
  const status = () => node.data && workStatusOf(workOf(node.data))
  let found: ReturnType<typeof status>
  watch(status, now => (found ??= now), { flush: 'sync' })
  const isOpen = () => status() === found

  return useSubmit(async () => {
    const { taskNodeInstanceId } = submission()
    if (store) await needAnswer(store, t('app.write.without', { name: t('storeClose.detail.storeInfo') }))
    if (question) await confirm(t(question), { title: t('common.tips') })
    try {
      await write(submitTaskNode, submission, {
        key: `node ${taskNodeInstanceId}`,
        over: store?.data ? [node, store] : node,
        open: isOpen,
        sees: () => submission().formData,
        before: () => submission().formData,
        arrived: sent => !isOpen() && isStoredAs({ ...sent, status: '' }, { ...sent, ...workOf(node.data!) }),
      }).catch(failsWith(t('customerTaskList.nodeDetail.submitError')))
    } catch (error) {
      // somebody else has submitted the work, so the input here is outdated
      if (!isOpen()) await goBack()
      throw error
    }
    toastSuccess(t('customerTaskList.nodeDetail.submitSuccess'))
    await goBack()
  })
}
