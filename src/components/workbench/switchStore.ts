/*
 * Lets the user choose among the stores of their accounts and switches to the chosen one.
 * `storesOf` first reduces the accounts to one row per store. The account is switched before the
 * app relaunches, so the new start already runs under it, and success is reported last. A failed
 * request shows its own message, claims the error and throws it on, which skips the remaining
 * steps.
 */
import { pick } from '@/components/picker/pick'
import { fetchDeptAccountList, type DeptAccount } from '@/api/system'
import { t } from '@/locale'
import { confirm, toast, toastError, toastSuccess } from '@/shell/message'
import { relaunch } from '@/shell/pages'
import type { RequestError } from '@/signin/request'
import { useUserStore } from '@/signin/user'
import { sameCode } from '@/utils/sameCode'

/** The stores of these accounts. For a store with several accounts, it prefers the current one. */
export function storesOf(accounts: DeptAccount[], storeDeptId?: string): DeptAccount[] {
  // An account without a store code, or with an empty one, counts as a store of its own.
  const storeOf = ({ deptCode, deptId }: DeptAccount) => String(deptCode || deptId)
  // The account of the given department ranks above the current one, and that above the rest.
  const rank = ({ deptId, current }: DeptAccount) => (sameCode(deptId, storeDeptId) ? 2 : current ? 1 : 0)
  const stores = new Map<string, DeptAccount>()
  for (const account of accounts) {
    const known = stores.get(storeOf(account))
    // Among equals the first stays. A better account takes over the row's place, since a `Map`
    // keeps the position of a key that is set again.
    if (!known || rank(account) > rank(known)) stores.set(storeOf(account), account)
  }
  return [...stores.values()]
}

/** Switches to another of the user's stores or merchants. The app starts again there. */
export async function switchStore() {
  const user = useUserStore()
  const { storeDeptId, deptCode } = user.userInfo.extraInfo ?? {}
  const { data } = await fetchDeptAccountList().catch((error: RequestError) => {
    toast(t('home.getStoreListFailed'))
    throw error.claim()
  })
  const rows = storesOf(data ?? [], storeDeptId)
  // Without a code of the user's own, no row is current.
  const isCurrent = (row: DeptAccount) => !!deptCode && sameCode(row.deptCode, deptCode)
  const chosen = await pick({
    title: t('index.changeStore'),
    rows,
    code: 'deptId',
    label: 'deptName',
    note: 'parentDeptName',
    chosen: rows.filter(isCurrent),
  })
  // Choosing the present store ends here, with no question and no restart.
  if (isCurrent(chosen)) return
  await confirm(chosen.deptName, { title: t('index.changeStore') })

  const reply = await user.switchAccount(chosen).catch((error: RequestError) => {
    toastError(`${t('home.changeStoreFailed')}\n${error.message}`)
    throw error.claim()
  })
  await relaunch('/pages/index')
  const { storeDeptId: id, storeDeptName: name } = reply.extraInfo ?? {}
  // It counts as a store only if the reply has both its id and its name, otherwise as a merchant.
  toastSuccess(t(id && name ? 'home.changeStoreSuccess' : 'home.changeMerchantSuccess'))
}
