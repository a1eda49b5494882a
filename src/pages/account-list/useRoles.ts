import type { Ref } from 'vue'
import type { AccountDraft } from './accountForm'
import { noRecord, together } from './loading'
import { pickInTree } from '@/components/picker/pickInTree'
import { fetchRoleTree, fetchSubAccountDetail, grantUserRoles } from '@/api/systemUser'
import { t } from '@/locale'
import { confirm, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { topPage } from '@/shell/pages'
import { failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { listOf } from '@/utils/listOf'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** The roles of the account that is being edited. They are granted at once, while the rest waits for the form's save. */
export function useRoles(draft: Ref<AccountDraft>) {
  const page = usePage()
  const write = useWrite()
  /** True from the sending of a grant, however it ends, until the roles have been read again. */
  let isStale = false

  /** Reads the roles again before they are shown or saved, and leaves the rest of the form as the user has it. */
  async function renew() {
    if (!isStale) return
    const { roleCode, postRoleCode } = dataOf(await fetchSubAccountDetail(draft.value.id!)) ?? noRecord()
    Object.assign(draft.value, { roleCode: roleCode ?? '', postRoleCode })
    isStale = false
  }

  async function grant(codes: string[]) {
    await confirm(t('account.detail.modal.confirm.role'))
    isStale = true
    await write(
      grantUserRoles,
      { account: draft.value.account, roleCodes: codes.join() },
      { repeatable: true },
    ).catch(failsWith(t('account.detail.toast.role.grant.fail')))
    toastSuccess(t('account.detail.toast.role.grant.success'))
  }

  const assign = useSubmit(async () => {
    const [nodes] = await together(fetchRoleTree().then(dataOf), renew()).catch(
      failsWith(t('account.detail.toast.role.load.fail')),
    )
    // the picker would lie on whichever page the user has gone to meanwhile
    if (page !== topPage.value) return
    const ofPosts = listOf(draft.value.postRoleCode).map(String)
    await pickInTree({
      title: t('account.detail.action.assigningRoles'),
      nodes,
      id: 'value',
      label: 'title',
      children: 'children',
      spread: true,
      chosen: listOf(draft.value.roleCode),
      checkable: ({ value }) => !ofPosts.includes(String(value)),
      save: ({ ids }) => grant(ids),
    })
  })

  return { assign, renew }
}
