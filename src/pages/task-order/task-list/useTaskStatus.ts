import { shallowRef } from 'vue'
import { queryTaskWorkStatus, type TaskStatusQuery, type TaskWorkStatus } from '@/api/aftersaleTaskOrder'
import { onReload, onShow } from '@/shell/page'
import { dataOf } from '@/signin/reply'
import { getDictionaries } from '@/utils/useDict'
import { noneIfRefused } from '@/utils/useWrite'

async function withoutCounts(): Promise<TaskWorkStatus> {
  const { task_work_status: statuses, task_work_type: types } = await getDictionaries(
    'task_work_status,task_work_type',
  )
  const [taskWorkStatusList, taskWorkTypeList] = [statuses, types].map(items =>
    items?.map(({ dictKey, dictValue }) => ({ status: dictKey, lable: dictValue })),
  )
  return { taskWorkStatusList, taskWorkTypeList }
}

/**
 * The statuses with their counts. Every page of the list waits for them, and one reply is used until it is outdated.
 * If the backend refuses the counts, the list does without. Call this before creating the list, whose hooks have to run
 * later.
 */
export function useTaskStatus() {
  const status = shallowRef<TaskWorkStatus>()
  let latest: Promise<TaskWorkStatus>
  let isOutdated = true

  function statusFor(query: TaskStatusQuery) {
    if (!isOutdated) return latest
    isOutdated = false
    const asked = (latest = queryTaskWorkStatus(query)
      .then(reply => dataOf(reply) ?? {})
      .catch(noneIfRefused)
      .then(found => found ?? withoutCounts()))
    asked.then(
      found => asked === latest && (status.value = found),
      () => asked === latest && outdate(),
    )
    return asked
  }

  const outdate = () => void (isOutdated = true)
  onShow(() => void (status.value && outdate()))
  onReload(outdate)

  return { status, statusFor, outdate }
}
