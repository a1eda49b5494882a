/*
 * Works out which fields a flow would change in a stored customer, as entries with the old and the
 * new value, grouped by kind of record and then by id. Base fields and single records are compared
 * directly, while list rows are first matched to their stored row by id. Nothing is written here.
 * The comparison needs the stored values as they are before the flow is applied; afterwards the
 * differences would be gone.
 */
import type { CustomerFlow } from '@/api/beforesaleCustomer'
import type { Attachments } from '@/api/beforesaleHeader'
import type { ChangeEntry, ChangeRecord } from '@/api/changeRecord'
import { listsOf, type Customer } from '../../world/customers'
import { baseFields, given, withAttachments, type ListName, type Values } from './apply'

/** Fields with lists. In change entries, their names have no "List" at the end. */
const shortened = ['customerTypeList', 'customerCategoryList', 'freezeReasonList']

/**
 * Brings both sides to one form: null and undefined become '', the number 0 equals '0', and ['1',
 * '2'] becomes '1,2'. Such pairs then do not count as changes.
 */
const asText = (value: unknown) => [value ?? ''].flat().join()

/**
 * Only names present in `after` are compared, so a field that was not sent is unchanged. Without a
 * stored record, each non-empty value is a change from ''.
 */
function between(before: object | null | undefined, after: Values): ChangeEntry[] {
  const old = (before ?? {}) as Values
  return Object.keys(after)
    .filter(name => asText(old[name]) !== asText(after[name]))
    .map(name => ({
      entityId: old.id,
      fieldName: shortened.includes(name) ? name.slice(0, -4) : name,
      oldValue: asText(old[name]),
      newValue: asText(after[name]),
    }))
}

/** A single change entry with the whole list of documents, before and after. */
function ofDocuments(before: Values, after: Values): ChangeEntry[] {
  const sent = (after.customerBasicAttachList ?? []) as ChangeRecord<Values>[]
  // `every` is also true for an empty list, so a row sent without documents gets no entry either.
  if (sent.every(({ opType }) => opType === 'update')) return []
  const oldValue = before.customerBasicAttachList
  const newValue = withAttachments(oldValue, sent as Attachments)
  return [{ entityId: before.id, fieldName: 'attachmentList', oldValue, newValue }]
}

/** The changed fields of the stored profile. New and deleted rows have no entries. */
export function differences(customer: Customer, flow: CustomerFlow) {
  const ofList = (list: ListName) =>
    ((flow[list] ?? []) as ChangeRecord<Values>[]).flatMap(({ opType, data }) => {
      // An entry without an id turns into 'undefined' here, matches no row and is treated as new.
      const before = listsOf(customer)[list].rows.find(({ id }) => id === String(data.id))
      if (!before || opType === 'delete') return []
      return [...between(before, given(data)), ...ofDocuments({ ...before }, data)]
    })
  // `in` keeps a field that was sent as null, so clearing a value shows up as a change to ''.
  const base = Object.fromEntries(baseFields.filter(name => name in flow).map(name => [name, flow[name]]))
  const { id, agentBasicInfo, agentCustomerChannelInfo, serviceBasicInfo } = customer
  // The groups are keyed by the customer's id, except the agent's basic data, which uses its own
  // id if it is already stored.
  return {
    CustomerBasicInfo: { [id]: between(customer, base) },
    ActualControllerInfo: { [id]: ofList('actualControllerInfoList') },
    HeaderInfo: { [id]: ofList('headerInfoList') },
    CustomerBankInfo: { [id]: ofList('customerBankInfoList') },
    CustomerDeliveryAddress: { [id]: ofList('customerDeliveryAddressList') },
    PlatformAccounts: { [id]: ofList('platformAccountsList') },
    AgentBasicInfo: { [agentBasicInfo?.id ?? id]: between(agentBasicInfo, given(flow.agentBasicInfo ?? {})) },
    AgentCustomerChannelInfo: {
      [id]: between(agentCustomerChannelInfo, given(flow.agentCustomerChannelInfo ?? {})),
    },
    ServiceBasicInfo: { [id]: between(serviceBasicInfo, given(flow.serviceBasicInfo ?? {})) },
  }
}
