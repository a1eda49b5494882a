/** Pickers for a customer group and one of its heads, for store changes. */
import { fetchCustomerBasicInfoPage } from '@/api/beforesaleCustomer'
import { fetchHeaderInfoList, type CustomerGroup, type GroupHeader } from '@/api/beforesaleStore'
import { pick } from '@/components/picker/pick'
import type { Words } from '@/components/picker/question'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { dataOf } from '@/signin/reply'
import { queryItem } from '@/utils/query'

export interface Asked {
  /** The code of the chosen row. */
  chosen?: string
  /** Keeps the keyword until the next opening. */
  kept: Words
}

/** Offers the first ten groups for a keyword. */
export async function pickGroup({ chosen, kept }: Asked) {
  const search = t('popup.customerGroupPopup.searchPlaceholder')
  const group = await pick<CustomerGroup>({
    title: t('popup.customerGroupPopup.title'),
    search,
    kept,
    code: 'merchantCode',
    label: 'merchantName',
    note: 'merchantCode',
    chosen: chosen ? [chosen] : [],
    unpaged: true,
    emptyText: keyword => (keyword ? t('app.noData') : search),
    async load(_page, keyword) {
      if (!keyword) return []
      const items = [queryItem('merchantName', 3, keyword)]
      return fetchCustomerBasicInfoPage({ items, current: 1, size: 10, sortField: '', sortOrder: '' }).catch(
        failsWith(t('popup.customerGroupPopup.loadFail')),
      )
    },
  })
  return { code: group.merchantCode ?? '', name: group.merchantName ?? '' }
}

/** Without a group, the user has to enter a keyword to find heads. */
export async function pickHead(merchantCode: string | undefined, { chosen, kept }: Asked) {
  const hint = t('popup.headPopup.searchPlaceholder')
  const head = await pick<GroupHeader & { key: string }>({
    title: t('popup.headPopup.title'),
    search: hint,
    kept,
    code: 'key',
    label: 'customerName',
    note: 'sapCustomerCode',
    chosen: chosen ? [chosen] : [],
    unpaged: true,
    emptyText: keyword => (keyword || merchantCode ? t('app.noData') : hint),
    refuse: ({ sapCustomerCode }) => (sapCustomerCode ? undefined : t('popup.headPopup.sapCodeEmpty')),
    async load(_page, search) {
      if (!search && !merchantCode) return []
      const heads = await fetchHeaderInfoList({ search, ...(merchantCode && { merchantCode }) }, true)
        .then(dataOf)
        .catch(failsWith(t('popup.headPopup.loadFail')))
      // identified by position if there is no code
      return (heads ?? []).map((one, at) => ({ ...one, key: one.sapCustomerCode || `at ${at}` }))
    },
  })
  return { code: head.sapCustomerCode ?? '', name: head.customerName ?? '' }
}
