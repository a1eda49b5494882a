import { computed, reactive, ref, shallowRef, watch } from 'vue'
import type { Purchase } from './purchases'
import { fetchStoreAccountInfo } from '@/api/aftersaleCart'
import { getSaleOrg } from '@/api/aftersaleOrder'
import type { BillingHeader } from '@/api/beforesaleHeader'
import { toastError } from '@/shell/message'
import { RequestError } from '@/signin/request'
import { balanceOf } from '../rules/billing'
import { shortfall } from '../rules/ordering'
import { sameCode } from '@/utils/sameCode'
import { getDictionaries } from '@/utils/useDict'
import { useLatest } from '@/utils/useLatest'

/** What a purchase is paid from: an account of the buyer's header, or the store's own quota. */
export function useAccount(
  { account }: Purchase,
  header: () => Partial<BillingHeader> | null | undefined,
  total: () => number,
) {
  const isQuota = account?.type === '50'
  const quota = useLatest(fetchStoreAccountInfo)
  const company = shallowRef('')
  // shown beside the sum, once there is one
  watch(
    () => quota.error,
    error => error?.claim(),
    { flush: 'sync' },
  )
  let asked = Promise.resolve()
  if (isQuota) asked = quota.load()
  else if (account) void findCompany()

  async function findCompany() {
    try {
      const { data } = await getSaleOrg()
      const { sales_company } = await getDictionaries('sales_company')
      const entry = sales_company?.find(({ dictKey }) => sameCode(dictKey, data.salesCompanyCode))
      company.value = entry?.dictValue ?? ''
    } catch (error) {
      // the failure is not shown: the page only lacks the sales company's name
      if (error instanceof RequestError) error.claim()
    }
  }

  /** The balance that the user has asked for. The header may have no account to keep it in. */
  const renewed = ref<string>()
  watch(header, () => (renewed.value = undefined))
  const balance = computed(
    () => Number(renewed.value ?? (account && balanceOf(isQuota ? quota.data : header(), account.type))) || 0,
  )
  /** A store without an account may order as much as it wants. */
  const isKept = computed(() => !!account && (!isQuota || quota.state !== 'ready' || !!quota.data))
  const missing = computed(() => shortfall(total(), balance.value))

  /** An order may cost more than there is on a header's account, but not more than a quota. */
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
    /** The maker's sales company, which keeps the buyer's account. */
    company,
    renewed,
    balance,
    isKept,
    missing,
    isQuotaShort,
  })
}

export type Account = ReturnType<typeof useAccount>
