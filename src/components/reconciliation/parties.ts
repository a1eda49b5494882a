import { fetchCustomerBasicInfoPage } from '@/api/beforesaleCustomer'
import { fetchHeaderInfoFinancePage } from '@/api/beforesaleHeader'
import { fetchStoreArchiveUserPage } from '@/api/beforesaleStore'
import type { PageQuery } from '@/api/query'
import { pickMany } from '@/components/picker/pick'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import type { ApiResult, PageResult } from '@/signin/request'
import { allRows } from '@/utils/allRows'
import { oneOf, queryItem, queryItems } from '@/utils/query'

/** A customer or a store whose accounts are shown. */
export interface Party {
  value: string
  label: string
}

/** A page of the parties whose name contains the keyword. */
export type PartySource = (page: PageQuery, keyword?: string) => Promise<{ records: Party[]; total: number }>

export const codesOf = (parties: Party[]) => parties.map(({ value }) => value).filter(Boolean)

/** The number of customers in a page. The first page is ticked at the start. */
export const customerSize = 500

const named = (field: string, keyword?: string) =>
  keyword === undefined ? undefined : queryItem(field, 3, keyword)
const party = (code: unknown, name: unknown): Party => ({
  value: String(code ?? ''),
  label: String(name ?? ''),
})

const source =
  <Row>(
    fetch: (query: PageQuery) => Promise<ApiResult<PageResult<Row>>>,
    code: keyof Row,
    name: keyof Row & string,
  ): PartySource =>
  async ({ items = [], ...page }, keyword) => {
    const found = dataOf(await fetch({ ...page, items: queryItems([named(name, keyword), ...items]) }))
    return {
      records: (found?.records ?? []).map(row => party(row[code], row[name])),
      total: Number(found?.total ?? 0),
    }
  }

export const billingHeaders = source(fetchHeaderInfoFinancePage, 'customerCode', 'customerName')
export const merchants = source(fetchCustomerBasicInfoPage, 'merchantCode', 'merchantName')
const stores = source(fetchStoreArchiveUserPage, 'storeCode', 'storeName')

/** For users of a store: the owners of their stores. All stores have to be loaded to find and count them. */
export const storeOwners: PartySource = async ({ current, size }, keyword) => {
  const items = queryItems([named('belongCustomerGroupName', keyword)])
  const all = await allRows(page => fetchStoreArchiveUserPage({ ...page, items }), size)
  const names = new Map(all.map(store => [store.belongCustomerGroupCode, store.belongCustomerGroupName]))
  const owners = [...names].map(([code, name]) => party(code, name))
  return { records: owners.slice((current - 1) * size, current * size), total: owners.length }
}

// `onlyFound`: the user can choose a single customer out of 500 ticked ones, by searching for it
const asParties = { code: 'value', label: 'label', selectAll: true, onlyFound: true } as const

export const pickCustomers = (load: PartySource, chosen: Party[], required = false) =>
  pickMany<Party>({
    ...asParties,
    title: t('customerPopup.title'),
    search: t('customerPopup.searchPlaceholder'),
    size: customerSize,
    load,
    chosen,
    check: rows => (required && !rows.length ? t('customerPopup.selectAtLeastOne') : undefined),
  })

export const pickStores = (customers: Party[], chosen: Party[]) =>
  pickMany<Party>({
    ...asParties,
    title: t('storePopup.title'),
    search: t('storePopup.searchPlaceholder'),
    load: (page, keyword) =>
      stores({ ...page, items: [oneOf('belongCustomerGroupCode', codesOf(customers))] }, keyword),
    chosen,
  })
