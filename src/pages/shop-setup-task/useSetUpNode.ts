import { computed, useTemplateRef } from 'vue'
import { fetchStoreArchiveUserPage, type StoreArchiveUserRecord } from '@/api/beforesaleStore'
import type { NodeData } from '@/api/beforesaleTask'
import { readWork, workStatusOf } from '@/components/tasks/nodes'
import { useNodeSubmit } from '@/components/tasks/useNodeSubmit'
import { t } from '@/locale'
import type { Query } from '@/shell/address'
import { useCurrentUser } from '@/signin/currentUser'
import { failsQuietly, failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { queryItem } from '@/utils/query'
import { useLatest } from '@/utils/useLatest'

/** A person's work on a node, and the store it is for. */
export interface NodeWork {
  /** Empty if its data is missing. The user can fill in the rest. */
  store: StoreArchiveUserRecord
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

async function findStore(id: string) {
  const page = dataOf(
    await fetchStoreArchiveUserPage({ current: 1, size: 1, items: [queryItem('id', 10, id)] }),
  )
  return page?.records?.[0] ?? null
}

/** Reads the node from the page's address, and submits the page's `form`. A training needs no status. */
export function useSetUpNode(query: Query, { isTraining = false, showsStore = false } = {}) {
  const { nodeId = '', account = '', refId, refCode = '', isProcessing } = query
  const isMine = account === useCurrentUser().account.value

  const store = useLatest((id: string) =>
    findStore(id)
      .catch(failsWith(t('storeChange.detail.getStoreInfoFailed')))
      .catch(failsQuietly),
  )
  const storeSettled = showsStore && refId && store.load(refId)

  const detail = useLatest(async (): Promise<NodeData | null> => {
    if (!nodeId) return null
    const saved = await readWork({ id: nodeId, submitAccount: account }, detail.data)
    await storeSettled
    return saved
  })
  const work = computed((): NodeWork => ({
    store: store.data ?? {},
    saved: detail.data ?? {},
    isMine,
    refCode,
  }))

  const editable = computed(
    () =>
      !!detail.data && isMine && isProcessing === '1' && (isTraining || workStatusOf(detail.data) === '0'),
  )
  const form = useTemplateRef<NodeForm>('form')
  const submit = useNodeSubmit(
    detail,
    saved => saved,
    () => ({ taskNodeInstanceId: nodeId, formData: form.value!.getFormData() }),
    undefined,
    store,
  )
  return { detail, store, work, editable, submit }
}
