/*
 * Merges a submitted customer profile into the stored customer, and fills in codes after approval.
 * `applyFlow` first copies the base fields, then merges the single records, and finally applies
 * the changes of each list to its collection. Single records and list rows pass through `given`,
 * which drops the fields that belong to the backend. The ids of new single records and attachments
 * come from one shared counter.
 */
import type { CustomerFlow, CustomerSingles } from '@/api/beforesaleCustomer'
import type { AttachmentItem, Attachments } from '@/api/beforesaleHeader'
import type { ChangeRecord } from '@/api/changeRecord'
import type { Collection } from '../../kit/collection'
import { now } from '../../kit/sample'
import { listsOf, type Customer } from '../../world/customers'
import { place } from '../../world/places'

/** Writes a submitted profile into the stored one. */

export type Values = Record<string, unknown> & { id?: string }

/**
 * `applyFlow` copies these directly and not through `given`. That is why `freezeReasonList` can be
 * changed here although `ownFields` contains it.
 */
export const baseFields = [
  'merchantName',
  'customerClass',
  'customerTypeList',
  'customerCategoryList',
  'country',
  'province',
  'city',
  'county',
  'detailedAddress',
  'customerStatus',
  'freezeReasonList',
] as (keyof CustomerFlow & keyof Customer)[]

export const singles = ['agentBasicInfo', 'agentCustomerChannelInfo', 'serviceBasicInfo'] as const

/** The lists that can be changed. Contracts are also sent, but never change. */
export const lists = [
  'actualControllerInfoList',
  'headerInfoList',
  'customerBankInfoList',
  'customerDeliveryAddressList',
  'channelStaffProfileList',
  'platformAccountsList',
] as const
export type ListName = (typeof lists)[number]

/** Fields that only the backend sets. They are ignored in requests. */
const ownFields = new Set([
  'id',
  'customerBasicInfoId',
  'basicInfoId',
  'owner',
  'merchantCode',
  'customerCode',
  'sapCustomerCode',
  'warehouseCode',
  'accountDtoList',
  'accountDto',
  'createTime',
  'updateTime',
  'agentApprovalTime',
  'customerBasicAttachList',
  'attachmentList',
  'serviceProviderTypeList',
  'freezeReasonList',
])
export const given = (record: object): Values =>
  Object.fromEntries(Object.entries(record).filter(([name]) => !ownFields.has(name)))

/**
 * Increased before each use, so the first id is 70001.
 */
let lastId = 70000

export function withAttachments(stored: unknown, sent: Attachments | undefined) {
  // Works on a copy, so the stored array stays unchanged until the caller assigns the result.
  let items = [...((stored ?? []) as AttachmentItem[])]
  for (const { opType, data } of (sent ?? []) as ChangeRecord<AttachmentItem>[]) {
    // A sent attachment that has an id and is not deleted is skipped, as only those without an id
    // are new.
    if (opType === 'delete') items = items.filter(({ id }) => id !== data.id)
    else if (!data.id) items.push({ ...data, id: String(++lastId), opType: undefined })
  }
  return items
}

/**
 * Accepts numbers, text and booleans: 1, '1', true and 'true' give 1, and anything else, including
 * null, gives 0.
 */
const flag = (value: unknown) => (['1', 'true'].includes(String(value)) ? 1 : 0)

/** Converts a submitted row for its list: flags, the names of the region, and merged attachments. */
function stored(list: ListName, data: Values, before?: Values): Values {
  const row = given(data)
  // The check with `in` keeps a missing flag missing. Otherwise, a change that does not mention
  // the default would submit a 0 for it.
  if ('isDefaultHeader' in row) row.isDefaultHeader = flag(row.isDefaultHeader)
  if ('isDefaultDeliveryAddress' in row) row.isDefaultDeliveryAddress = flag(row.isDefaultDeliveryAddress)
  // The values that `place` derives from the county replace any that were sent under the same
  // names.
  if (row.county) Object.assign(row, place(String(row.county)))
  // `given` has removed the attachments from `row`, so the sent changes are read from `data` and
  // merged with the stored ones. If none were sent, the stored ones remain.
  if (list === 'headerInfoList' || list === 'customerBankInfoList')
    row.customerBasicAttachList = withAttachments(
      before?.customerBasicAttachList,
      data.customerBasicAttachList as Attachments,
    )
  return row
}

/**
 * Links a new row to its customer. The lists use different fields for this, so a row with the
 * wrong one would not be found under its customer.
 */
function ofNewRow(list: ListName, { id, merchantCode }: Customer): Values {
  if (list === 'customerDeliveryAddressList') return { basicInfoId: id, owner: merchantCode }
  if (list === 'channelStaffProfileList') return { basicInfoId: id }
  if (list !== 'headerInfoList') return { customerBasicInfoId: id }
  // A new header starts with two empty accounts, in this order. The call for the available balance
  // reads the first account of a header.
  const accountDtoList = ['40', '60'].map(accountType => ({ accountType, accountBalance: 0 }))
  return { customerBasicInfoId: id, merchantCode, accountDtoList }
}

export function applyFlow(customer: Customer, flow: CustomerFlow) {
  // A field that was sent replaces the stored value even if it is null, while a field that was not
  // sent keeps it.
  for (const name of baseFields) if (name in flow) Object.assign(customer, { [name]: flow[name] })
  customer.updateTime = now()

  for (const name of singles) {
    if (!flow[name]) continue
    // The order matters: a stored id replaces the new one, and `given` lets no submitted id
    // through. The counter advances even if its id is not used.
    const record = { id: String(++lastId), ...customer[name], ...given(flow[name]) }
    Object.assign(customer, { [name]: record } as CustomerSingles)
  }
  const service = customer.serviceBasicInfo
  if (service) service.freezeReason = String(service.freezeReason ?? '')

  for (const list of lists) {
    const rows = listsOf(customer)[list] as Collection<{ id: string }>
    for (const { opType, data } of (flow[list] ?? []) as ChangeRecord<Values>[]) {
      const before = rows.rows.find(({ id }) => id === String(data.id))
      // Deleting an unknown row does nothing. A known row is updated, whatever the other type of
      // change. An unknown row is added if it is marked 'create' or has no id, and its submitted
      // id is dropped. Any other change to an unknown row is ignored.
      if (opType === 'delete') rows.remove(before ? [before.id] : [])
      else if (before) rows.update(before.id, stored(list, data, before))
      else if (opType === 'create' || !data.id)
        rows.insert({ ...stored(list, data), ...ofNewRow(list, customer) })
    }
  }
}

/** Assigns codes to the headers, accounts and addresses of an approved customer, as other systems would. */
export function giveCodes(customer: Customer) {
  const { headerInfoList, customerBankInfoList, customerDeliveryAddressList } = listsOf(customer)
  // Keeps an existing `sapCustomerCode` and always copies it to `customerCode`. A header with the
  // id 12 and no code gets 1012 in both.
  for (const header of headerInfoList.rows) header.customerCode = header.sapCustomerCode ||= `10${header.id}`
  for (const address of customerDeliveryAddressList.rows) address.warehouseCode ||= `W${address.id}`
  // Must follow the loop over the headers, because an account takes the code of the header with
  // the same customer name. Without such a header it stays without a code, and a later call can
  // still fill it in.
  for (const account of customerBankInfoList.rows)
    account.sapCustomerCode ||= headerInfoList.rows.find(
      ({ customerName }) => customerName === account.customerName,
    )?.sapCustomerCode
}
