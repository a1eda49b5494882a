import { watch, type Component } from 'vue'
import { host } from './guard'
import type { BusinessForms } from '@/components/approval/businessForm'
import { listedForms } from '@/components/approval/listedForms'

/** The business forms that approvals show, found by their file names, such as `creditLimit.approval.ts`. */
const files = import.meta.glob<{ default: Component }>('../pages/**/*.approval.ts')

export const approvalForms: BusinessForms = new Map(
  Object.entries(files).map(([file, load]) => [file.replace(/.*\/|\.approval\.ts$/g, ''), load]),
)

/**
 * While the user looks at the task list, loads the approval page and the forms of the listed tasks, one after the
 * other, so that a task opens quickly.
 */
export function prepareApprovals() {
  const page = () => host.load('/pages/bpm/task-complete')
  watch(listedForms, async (pageKeys = []) => {
    await new Promise(resolve => setTimeout(resolve, 1500))
    for (const load of [page, ...pageKeys.map(key => approvalForms.get(key))]) {
      if (listedForms.value !== pageKeys) return
      // a form that fails to load now is loaded when its task is opened
      await load?.().catch(() => undefined)
    }
  })
}
