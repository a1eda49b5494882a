import { computed, useTemplateRef } from 'vue'
import { fetchStoreArchiveUserPage, type StoreArchiveUserRecord } from '@/api/beforesaleStore'
import { queryTaskNodeDetail, type NodeData } from '@/api/beforesaleTask'
import { extDataOf, workStatusOf } from '@/components/tasks/nodes'
import { useNodeSubmit } from '@/components/tasks/useNodeSubmit'
import { t } from '@/locale'
import type { Query } from '@/shell/address'
import { useCurrentUser } from '@/signin/currentUser'
import { failsWith, type RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { queryItem } from '@/utils/query'
import { useLatest } from '@/utils/useLatest'
import { noneIfRefused } from '@/utils/useWrite'

/** A person's work on a node, and the store it is for. */
export interface NodeWork {
  store: StoreArchiveUserRecord
  /** Why the store's data is missing. The user can fill in the rest. */
  refusal?: RequestError
  saved: NodeData
  /** The node belongs to the user, not to a colleague. */
  isMine: boolean
  refCode: string
}

export interface NodeForm {
  /** Returns the form's data. If something is missing, it shows a message and throws `Cancelled`. */
  getFormData(): object
}

/** The number of completed steps of a deposit or a renovation. */
export const stepsDone = (saved: NodeData) => ({ 2: 1, 3: 2 })[workStatusOf(saved)] ?? 0

async function findStore(id?: string) {
  if (!id) return {}
  const page = dataOf(
    await fetchStoreArchiveUserPage({ current: 1, size: 1, items: [queryItem('id', 10, id)] }),
  )
  return page?.records?.[0] ?? {}
}

/** Loads the node from the page's address, and submits the page's `form`. A training needs no status. */
export function useSetUpNode(query: Query, { isTraining = false, showsStore = false } = {}) {
  const { nodeId = '', account = '', refId, refCode = '', isProcessing } = query
  const isMine = account === useCurrentUser().account.value

  const work = useLatest(async (): Promise<NodeWork | null> => {
    if (!nodeId) return null
    let refusal: RequestError | undefined
    const [store, detail] = await Promise.all([
      findStore(showsStore ? refId : undefined)
        .catch(failsWith(t('storeChange.detail.getStoreInfoFailed')))
        .catch((error: RequestError) => {
          noneIfRefused(error)
          refusal = error
          return {}
        }),
      queryTaskNodeDetail({ id: nodeId, submitAccount: account }).then(dataOf),
    ])
    return { store, refusal, saved: extDataOf(detail), isMine, refCode }
  })
  function question() {
    const { refusal } = work.data ?? {}
    const without = t('app.write.without', { name: t('storeClose.detail.storeInfo') })
    return refusal && `${refusal.message}\n${without}`
  }

  const editable = computed(
    () =>
      !!work.data && isMine && isProcessing === '1' && (isTraining || workStatusOf(work.data.saved) === '0'),
  )
  const form = useTemplateRef<NodeForm>('form')
  const submit = useNodeSubmit(
    work,
    ({ saved }) => saved,
    () => ({ taskNodeInstanceId: nodeId, formData: form.value!.getFormData() }),
    question,
  )
  return { work, editable, submit }
}
