import type { Component } from 'vue'
import type { BusinessForms } from '@/components/approval/businessForm'

/**
 * The business forms that approvals show, found by their files. To add one:
 *
 * 1. Beside the form, write `<page key>.approval.ts`: `export { default } from './PriceApproval.vue'`.
 * 2. The form takes what the approval knows, says which record it shows, and offers its data and one check:
 *
 *    const props = defineProps<BusinessFormProps>()
 *    const record = useLatest(fetchPriceApproval)
 *    const { bizId, inApproval } = useBusinessForm(props, record)
 *    if (bizId) void record.load(bizId)
 *    defineExpose<BusinessForm>({ getBpmData: () => record.data, customValid: () => !!record.data })
 *
 * 3. `FormFrame` instead of `AppPage` around it serves for a form that is also a page of its own.
 */
const files = import.meta.glob<{ default: Component }>('../pages/**/*.approval.ts')

export const approvalForms: BusinessForms = new Map(
  Object.entries(files).map(([file, load]) => [file.replace(/.*\/|\.approval\.ts$/g, ''), load]),
)
