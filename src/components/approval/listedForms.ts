import { shallowRef, watch } from 'vue'
import type { BpmTaskRow } from '@/api/workflow'
import { readStorage, writeStorage } from '@/shell/storage'

const storageKey = 'approval-forms'
const formsByProcess = () => readStorage<Record<string, string>>(storageKey) ?? {}

/**
 * Remembers the form of a process. A task in a list names its process but not its form, so this is only known after the
 * first task of the process has been opened.
 */
export function rememberForm(defName?: string, pageKey?: string) {
  if (defName && pageKey) writeStorage(storageKey, { ...formsByProcess(), [defName]: pageKey })
}

/** The page keys of the tasks listed last, as far as they are known. Undefined until a task has been listed. */
export const listedForms = shallowRef<string[]>()

/** For a list of tasks: loads their forms while the user reads the list. */
export function useListedForms(tasks: () => BpmTaskRow[] | undefined) {
  watch(
    () => tasks()?.map(({ defName }) => defName ?? ''),
    (processes = []) => {
      const known = formsByProcess()
      if (processes.length) listedForms.value = [...new Set(processes.flatMap(name => known[name] ?? []))]
    },
    { immediate: true },
  )
}
