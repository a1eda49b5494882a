import { submitTaskNode, type NodeSubmission } from '@/api/beforesaleTask'
import { t } from '@/locale'
import { confirm, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { goBack, topPage } from '@/shell/pages'
import { failsWith } from '@/signin/failure'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** Submits a node's work, after the `question` if there is one, and goes back to its task. */
export function useNodeSubmit(submission: () => NodeSubmission, question?: string) {
  const page = usePage()
  const write = useWrite()
  return useSubmit(async () => {
    const body = submission()
    if (question) await confirm(t(question), { title: t('common.tips') })
    // the backend takes a person's work on a node only once
    await write(submitTaskNode, body, { repeatable: true }).catch(
      failsWith(t('customerTaskList.nodeDetail.submitError')),
    )
    toastSuccess(t('customerTaskList.nodeDetail.submitSuccess'))
    if (page === topPage.value) await goBack()
  })
}
