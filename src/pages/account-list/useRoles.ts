import type { Ref } from 'vue'
import type { AccountDraft } from './accountForm'
import { pickInTree } from '@/components/picker/pickInTree'
import { fetchRoleTree, grantUserRoles } from '@/api/systemUser'
import { t } from '@/locale'
import { confirm, toastSuccess } from '@/shell/message'
import { failsWith, together } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { ticksOver } from '@/utils/layOver'
import { listOf } from '@/utils/listOf'
import { readAgain, type Source } from '@/utils/sources'
import { useSubmit } from '@/utils/useSubmit'
import { useWrite } from '@/utils/useWrite'

/** The roles of the edited account. They are saved at once, unlike the rest of the form. */
export function useRoles(draft: Readonly<Ref<AccountDraft>>, record: Source) {
  const write = useWrite()

  const current = () => listOf(draft.value.roleCode)
  async function grant(shown: string[], codes: string[]) {
    await confirm(t('account.detail.modal.confirm.role'))
    await write(
      grantUserRoles,
      () => ({ account: draft.value.account, roleCodes: ticksOver(shown, codes, current()).join() }),
      { key: `account ${draft.value.id}`, over: record, repeatable: true },
    ).catch(failsWith(t('account.detail.toast.role.grant.fail')))
    toastSuccess(t('account.detail.toast.role.grant.success'))
  }

  return useSubmit(async () => {
    const [nodes] = await together(fetchRoleTree().then(dataOf), readAgain(record)).catch(
      failsWith(t('account.detail.toast.role.load.fail')),
    )
    const chosen = current()
    const ofPosts = listOf(draft.value.postRoleCode).map(String)
    await pickInTree({
      title: t('account.detail.action.assigningRoles'),
      nodes,
      id: 'value',
      label: 'title',
      children: 'children',
      spread: true,
      chosen,
      checkable: ({ value }) => !ofPosts.includes(String(value)),
      save: ({ ids }) => grant(chosen, ids),
    })
  })
}
