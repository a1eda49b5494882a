import { shallowRef } from 'vue'
import { queryTaskWorkStatus, type TaskStatusQuery, type TaskWorkStatus } from '@/api/aftersaleTaskOrder'
import { onReload, onShow } from '@/shell/page'
import { dataOf } from '@/signin/reply'

/**
 * The statuses with their counts. Every page of the list waits for them, and one reply is used until it is outdated.
 * Call this before creating the list, whose hooks have to run later.
 */
export function useTaskStatus() {
  const status = shallowRef<TaskWorkStatus>()
  let latest: Promise<TaskWorkStatus>
  let isOutdated = true

  function statusFor(query: TaskStatusQuery) {
    if (!isOutdated) return latest
    isOutdated = false
    const asked = (latest = queryTaskWorkStatus(query).then(reply => dataOf(reply) ?? {}))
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
