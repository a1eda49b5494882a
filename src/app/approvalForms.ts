import { watch, type Component } from 'vue'
import { host } from './guard'
import type { BusinessForms } from '@/components/approval/businessForm'
import { listedForms } from '@/components/approval/listedForms'

/**
 * The business forms that approvals show, found by their file names. To add one:
 *
 * 1. Beside the form, write `<page key>.approval.ts`: `export { default } from './PriceApproval.vue'`.
 * 2. The form takes its properties from the approval, loads its record, and exposes the record and one check:
 *
 *    const props = defineProps<BusinessFormProps>()
 *    const record = useLatest(fetchPriceApproval)
 *    const { bizId, inApproval } = useBusinessForm(props, { number: ['bizKey'], needed: [record] })
 *    if (bizId) void record.load(bizId)
 *    defineExpose<BusinessForm>({ getBpmData: () => record.data, customValid: () => !!record.data })
 *
 * 3. If the form is also a page of its own, wrap it in `FormFrame` instead of `AppPage`.
 */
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
