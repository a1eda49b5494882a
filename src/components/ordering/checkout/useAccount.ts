import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { Purchase } from './purchases'
import { fetchStoreAccountInfo } from '@/api/aftersaleCart'
import { getSaleOrg } from '@/api/aftersaleOrder'
import type { BillingHeader } from '@/api/beforesaleHeader'
import { toastError } from '@/shell/message'
import { failsQuietly, quietly } from '@/signin/failure'
import { balanceOf } from '../rules/billing'
import { shortfall } from '../rules/ordering'
import { sameCode } from '@/utils/sameCode'
import { getDictionaries } from '@/utils/useDict'
import { useLatest } from '@/utils/useLatest'

/** The account that pays for a purchase: one of the buyer's header, or the store's quota. */
export function useAccount(
  { account }: Purchase,
  header: () => Partial<BillingHeader> | null | undefined,
  total: () => number,
) {
  const isQuota = account?.type === '50'
  // the error is shown beside the total
  const quota = useLatest(() => fetchStoreAccountInfo().catch(failsQuietly))
  const company = shallowRef('')
  let asked = Promise.resolve()
  if (isQuota) asked = quota.load()
  else if (account) void findCompany()

  async function findCompany() {
    try {
      const [{ data }, { sales_company }] = await Promise.all([
        getSaleOrg(),
        getDictionaries('sales_company'),
      ])
      const entry = sales_company?.find(({ dictKey }) => sameCode(dictKey, data?.salesCompanyCode))
      company.value = entry?.dictValue ?? ''
    } catch (error) {
      // not shown: without this reply, the page only lacks the name of the sales company
      quietly(error)
    }
  }

  /** The balance after the user has refreshed it. It is stored here, because the header may have no account. */
  const renewed = ref<string>()
  watch(header, () => (renewed.value = undefined))
  const balance = computed(
    () => Number(renewed.value ?? (account && balanceOf(isQuota ? quota.data : header(), account.type))) || 0,
  )
  /** False for a store without a quota, which can order without a limit. */
  const isKept = computed(() => !!account && (!isQuota || quota.state !== 'ready' || !!quota.data))
  const missing = computed(() => shortfall(total(), balance.value))

  /** An order can exceed the balance of a header's account, but not a quota. */
  async function isQuotaShort() {
    await asked
    if (quota.state === 'failed') await quota.retry()
    if (quota.error) {
      toastError(quota.error.message)
      throw quota.error
    }
    return isQuota && isKept.value && missing.value > 0
  }

  return reactive({
    type: account?.type,
    label: account?.label,
    pays: account?.pays,
    quota,
    /** The maker's sales company that manages the buyer's account. */
    company,
    renewed,
    balance,
    isKept,
    missing,
    isQuotaShort,
  })
}

export type Account = ReturnType<typeof useAccount>
