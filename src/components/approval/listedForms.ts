import { shallowRef, watch } from 'vue'
import type { BpmTaskRow } from '@/api/workflow'
import { readStorage, writeStorage } from '@/shell/storage'

const storageKey = 'approval-forms'
const formsByProcess = () => readStorage<Record<string, string>>(storageKey) ?? {}

/** A listed task names its process but not its form. That is learnt when the first task of the process is opened. */
export function rememberForm(defName?: string, pageKey?: string) {
  if (defName && pageKey) writeStorage(storageKey, { ...formsByProcess(), [defName]: pageKey })
}

/** The page keys of the tasks that were listed last, as far as they are known. Nothing before a task was listed. */
export const listedForms = shallowRef<string[]>()

/** For a list of tasks: their forms are fetched while the user reads it. */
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
