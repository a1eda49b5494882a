/*
 * Answers the queries on the store archive, its sections, fees and bank accounts, and on the
 * billing headers of customer groups. Each handler first narrows the rows to what the user may
 * read, through `readable`, `storesOf`, `customersOf` or `headersOfGroup`, and then applies the
 * request's own filters and paging. Most sections share one generated handler, while stores and
 * bank accounts have handlers of their own.
 */
import type {
  fetchHeaderInfoList,
  fetchHeads,
  fetchRenewalFeeStatus,
  fetchStoreArchiveUserPage,
  fetchStoreBankPage,
  geocodeAddress,
  searchCustomerGroup,
} from '@/api/beforesaleStore'
import type { PageResult } from '@/signin/request'
import { get, post } from '../../kit/calls'
import { pageOf, type PageQuery } from '../../kit/query'
import { mayRead } from '../../world/approvals'
import { headers } from '../../world/buyers'
import { customersOf } from '../../world/customers'
import type { User } from '../../world/people'
import { archive, readableStores, softwareFees, storeRow, storesOf } from '../../world/storeArchive'
import { coordinatesOf } from '../../world/storeSamples'
import { platforms, withLicences } from './listings'

const path = '/zentrik-beforesale/store/archive'

/**
 * Compares store codes only, so it works for the rows of any section. The codes are collected anew
 * for each request, which takes in stores opened since.
 */
function readable<Row extends { storeCode?: string }>(user: User, rows: Row[]) {
  const codes = new Set(readableStores(user).rows.map(({ storeCode }) => storeCode))
  return rows.filter(({ storeCode }) => codes.has(storeCode))
}

/**
 * The billing headers of a group. The user can read those of their own group, of a group in one of their approvals, and
 * of a group whose store they can read.
 */
function headersOfGroup(user: User, merchantCode?: string) {
  // One of the four conditions is enough. If none holds, the result is an empty list, just as for
  // a group without headers, so the caller cannot tell the two apart.
  const isOpen =
    user.kind === 'maker' ||
    user.merchant?.code === merchantCode ||
    mayRead(user, merchantCode) ||
    readableStores(user).rows.some(store => store.belongCustomerGroupCode === merchantCode)
  return isOpen ? headers.rows.filter(header => header.merchantCode === merchantCode) : []
}

/**
 * Picks the fields that both header queries return, so that the rest of the row stays out of the
 * replies.
 */
const named = ({ customerName, customerCode, sapCustomerCode }: (typeof headers.rows)[number]) => ({
  customerName,
  customerCode,
  sapCustomerCode,
})

/**
 * The generated routes skip `user` and `bank`, whose handlers below and above apply extra rules.
 * The fee query accepts one store code or a list, as `flat` brings both into the form of a list.
 */
export default [
  post<typeof fetchStoreArchiveUserPage>(`${path}/user/page`)(({ user, body }) => {
    // a store that the user can only read through an approval is found by its code, but not offered in pickers
    const byCode = body.items?.some(item => item?.field === 'storeCode' && item.fieldValue)
    // `readableStores` also covers stores seen through an approval, `storesOf` does not. Rows are
    // converted by `storeRow` before `pageOf` applies the query to them.
    return pageOf((byCode ? readableStores(user) : storesOf(user)).rows.map(storeRow), body)
  }),
  ...Object.entries(archive)
    .filter(([module]) => !['user', 'bank'].includes(module))
    .map(([module, section]) =>
      post<PageResult<object>, PageQuery>(`${path}/${module}/page`)(({ user, body }) => {
        const rows = readable<{ storeCode?: string }>(user, section.rows)
        // Only the sections of online platforms get licences added. This happens before paging, so
        // the query is applied to the completed rows.
        return pageOf(platforms.some(one => one.module === module) ? rows.map(withLicences) : rows, body)
      }),
    ),
  post<typeof fetchStoreBankPage>(`${path}/bank/page`)(({ user, body }) => {
    // the accounts for direct supply are only returned if the query contains their tab
    const byTab = body.items?.some(item => item?.field === 'bankCardTab')
    // Without a `bankCardTab` item in the query only accounts of tab 1 remain. With one, all pass
    // here and `pageOf` receives the query that names the tab.
    const accounts = archive.bank.rows.filter(({ bankCardTab }) => byTab || bankCardTab === 1)
    return pageOf(readable(user, accounts), body)
  }),
  post<typeof fetchRenewalFeeStatus>('/zentrik-beforesale/store/renewal/apply/feeStatus')(({ user, body }) =>
    readable(user, softwareFees.rows).filter(({ storeCode }) => [body].flat().includes(storeCode!)),
  ),

  post<typeof searchCustomerGroup>(`${path}/external/customer/group`)(({ user, body }) =>
    customersOf(user)
      .rows.filter(({ merchantName }) => merchantName?.includes(body.merchantName ?? ''))
      .map(({ merchantCode, merchantName }) => ({ merchantCode, merchantName })),
  ),
  get<typeof fetchHeads>('/zentrik-beforesale/headerinfo/queryByMerchantCode')(({ user, query }) =>
    headersOfGroup(user, query.merchantCode).map(header => ({
      ...named(header),
      customerCategoryList: header.customerCategoryList,
    })),
  ),
  post<typeof fetchHeaderInfoList>('/zentrik-beforesale/headerinfo/list')(({ user, body }) => {
    const { customerBasicInfoId } = body
    // Without an id, all the user's customer groups are searched.
    const groups = customersOf(user).rows.filter(
      ({ id }) => !customerBasicInfoId || id === customerBasicInfoId,
    )
    // If a merchant code is sent, the body itself serves as the only group. It need not be among
    // the user's customers, because `headersOfGroup` decides on access for each code. The search
    // text may match the name or the SAP code, and an empty one matches every header.
    return (body.merchantCode ? [body] : groups)
      .flatMap(({ merchantCode }) => headersOfGroup(user, merchantCode))
      .filter(header => `${header.customerName} ${header.sapCustomerCode}`.includes(body.search ?? ''))
      .map(header => ({
        ...named(header),
        id: header.id,
        customerCategoryList: header.customerCategoryList,
        serviceCategoryList: header.customerCategoryList,
      }))
  }),
  get<typeof geocodeAddress>(`${path}/external/geocoding`)(({ query: { address = '' } }) =>
    address.trim().length < 6 ? null : coordinatesOf(address.trim()),
  ),
]
