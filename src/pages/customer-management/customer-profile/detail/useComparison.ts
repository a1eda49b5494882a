import { computed } from 'vue'
import type { Profile } from './profile'
import type { Comparison } from '@/components/dossier/overlay'
import { problemsOf, useForm, type Fields } from '@/components/form/useForm'
import type { Draft } from '@/utils/useDraft'

/** The form of a single record in a change. Errors that it already had do not stop the approver; only new ones do. */
export function useComparison<T extends object>(
  { inApproval }: Profile,
  draft: Draft<Comparison<T>>,
  fields: (compared: Comparison<T>) => Fields<T>,
) {
  const values = computed(() => draft.value.after)
  const came = () => problemsOf(fields(draft.given), draft.given.after)
  const form = useForm(values, () => fields(draft.value), inApproval ? { came } : {})
  return { values, form }
}
