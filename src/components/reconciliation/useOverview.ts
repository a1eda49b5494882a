import { computed, ref, shallowRef, watch } from 'vue'
import { codesOf, customerSize, type Party } from './parties'
import type { AccountFilter, AmountsByKind, Choice, Kind, OverviewSide } from './sides'
import type { AccountRow } from '@/api/financeAccount'
import type { Tab } from '@/components/list/listRecord'
import { useListPage, type ListState } from '@/components/list/useListPage'
import { t } from '@/locale'
import { toast, toastSuccess } from '@/shell/message'
import { onPullDownRefresh, onReload } from '@/shell/page'
import { openPage } from '@/shell/pages'
import { RequestError } from '@/signin/request'
import { monthKey } from '@/utils/month'
import { useDict } from '@/utils/useDict'
import { useLatest, type Latest } from '@/utils/useLatest'

/** The state of the accounts overview: tabs, filters, and the data of the card and the table. */
export function useOverview(side: OverviewSide, isStoreUser: boolean) {
  const dict = useDict(side.dictionaries)
  const month = ref(monthKey())
  const customers = shallowRef<Party[]>([])
  const stores = shallowRef<Party[]>([])
  /** True until the user has chosen whose accounts to load. */
  const awaitsChoice = ref(false)

  /** The first page of customers. If it fails, the user can still choose customers. */
  async function firstCustomers() {
    try {
      return await side.customers(isStoreUser)({ current: 1, size: customerSize })
    } catch (error) {
      if (!(error instanceof RequestError)) throw error
      // reported later, because the page shows its own error if the counts fail too
      return { records: [], total: 0, failure: error.claim().message }
    }
  }
  const start = useLatest(
    async () => {
      const [counted, first] = await Promise.all([side.count(), firstCustomers()])
      return { ...counted, first }
    },
    ({ total, first }) => {
      if (!total) return
      if ('failure' in first) toast(first.failure)
      customers.value = first.records
      awaitsChoice.value = !side.needsCustomer && !codesOf(first.records).length
      if (first.total > customerSize)
        toastSuccess(t('storeReconciliation.defaultCustomerToast', { customerSize }))
      void accounts.reload()
    },
  )
  void start.load()

  const kinds = computed(() => start.data?.kinds ?? [])
  const kindOfTab = (tab?: Tab) => kinds.value.find(({ type }) => type === tab)
  const choiceOf = (kind: Kind, filter: AccountFilter): Choice => ({
    kind,
    filter,
    customerCodes: codesOf(customers.value),
    storeCodes: codesOf(stores.value),
  })

  const accounts: ListState<AccountRow, AccountFilter> = useListPage<AccountRow, never, AccountFilter>({
    tabs: () => kinds.value.map(({ type, label }) => ({ value: type, label })),
    filter: {},
    sections: tab => side.sections(kindOfTab(tab)!, kinds.value, dict),
    tabResetsFilter: true,
    end: 'short',
    async load(page, { tab, filter }) {
      const kind = kindOfTab(tab)
      if (!kind || awaitsChoice.value) return []
      return side.list({ ...page, items: side.conditions(choiceOf(kind, filter), month.value) }, kind.type)
    },
    columns: tab => side.columns(kindOfTab(tab)!, start.data!.total, dict),
    // the accounts of all stores have only one amount each
    cardsOn: tab => tab !== 'stores',
    dashZero: true,
    tight: true,
    open: row =>
      accounts.tab !== 'stores' && openPage(side.details.path, side.details.query(row, month.value, dict)),
  })
  /** The open tab. Undefined for a user without accounts. */
  const kind = computed(() => (start.data?.total ? kindOfTab(accounts.tab) : undefined))

  let asked = ''
  /**
   * After a change of tab: the amounts, if the last reply already contained those of the new tab. Other customers or
   * stores have other amounts.
   */
  function known(choice?: Choice): AmountsByKind | undefined {
    const before = asked
    const { customerCodes, storeCodes, filter } = choice ?? {}
    asked = [customerCodes, storeCodes, filter?.salesCompany, filter?.storeType].join('|')
    return choice && asked === before && amounts.data?.[choice.kind.type] ? amounts.data : undefined
  }
  const amounts: Latest<AmountsByKind | null, [Choice?]> = useLatest(
    async (choice?: Choice) => {
      if (!choice || awaitsChoice.value || (side.needsCustomer && !choice.customerCodes.length)) return null
      return side.amounts(choice)
    },
    undefined,
    known,
  )
  // does not depend on the month, because the card shows the current amounts
  watch(
    () => kind.value && choiceOf(kind.value, accounts.filter),
    choice => amounts.load(choice),
    { immediate: true },
  )
  onPullDownRefresh(amounts.retry)
  onReload(amounts.retry)

  function choose(which: 'customers' | 'stores', parties: Party[]) {
    const chosen = which === 'customers' ? customers : stores
    chosen.value = parties
    awaitsChoice.value = false
    return accounts.reload()
  }
  function chooseMonth(key: string) {
    month.value = key
    return accounts.reload()
  }

  return { dict, start, kinds, kind, month, customers, stores, accounts, amounts, choose, chooseMonth }
}
