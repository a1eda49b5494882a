import { watch, type Component } from 'vue'
import { host } from './guard'
import type { BusinessForms } from '@/components/approval/businessForm'
import { listedForms } from '@/components/approval/listedForms'

/**
 * The business forms that approvals show, found by their files. To add one:
 *
 * 1. Beside the form, write `<page key>.approval.ts`: `export { default } from './PriceApproval.vue'`.
 * 2. The form takes what the approval knows, says which record it shows, and offers its data and one check:
 *
 *    const props = defineProps<BusinessFormProps>()
 *    const record = useLatest(fetchPriceApproval)
 *    const { bizId, inApproval } = useBusinessForm(props, { number: ['bizKey'], needed: [record] })
 *    if (bizId) void record.load(bizId)
 *    defineExpose<BusinessForm>({ getBpmData: () => record.data, customValid: () => !!record.data })
 *
 * 3. `FormFrame` instead of `AppPage` around it serves for a form that is also a page of its own.
 */
const files = import.meta.glob<{ default: Component }>('../pages/**/*.approval.ts')

export const approvalForms: BusinessForms = new Map(
  Object.entries(files).map(([file, load]) => [file.replace(/.*\/|\.approval\.ts$/g, ''), load]),
)

/**
 * Whoever sees tasks opens one next. The approval page and the forms of the listed tasks are fetched meanwhile, one
 * after the other, so that nothing else has to wait for them.
 */
export function prepareApprovals() {
  const page = () => host.load('/pages/bpm/task-complete')
  watch(listedForms, async (pageKeys = []) => {
    await new Promise(resolve => setTimeout(resolve, 1500))
    for (const load of [page, ...pageKeys.map(key => approvalForms.get(key))]) {
      if (listedForms.value !== pageKeys) return
      // a form that cannot be fetched now is fetched when its task is opened
      await load?.().catch(() => undefined)
    }
  })
}
