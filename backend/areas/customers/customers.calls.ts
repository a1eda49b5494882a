/*
 * Answers the calls for customer profiles: the list of customers, the details and sub-lists of
 * one, the checks before submitting, and the submitted changes. Reads are limited to customers the
 * user owns or may read, through `customerOf` and `ownersFor`, or through `approvalRecord` when
 * the query has an apply code. Submitting goes to `submit` in `./flows`, and the changes kept
 * there are read back by their apply code. Importing `./seeds` loads the seed module before these
 * calls are used.
 */
import type { fetchCustomerDeliveryAddressPage } from '@/api/beforesaleAddress'
import type { fetchContractPage } from '@/api/beforesaleContract'
import type * as api from '@/api/beforesaleCustomer'
import type { fetchHeaderInfoPage, getHeaderInfoDetail } from '@/api/beforesaleHeader'
import { fail, get, post } from '../../kit/calls'
import type { PageQuery } from '../../kit/query'
import { approvalRecord } from '../../world/approvals'
import { addresses, headers } from '../../world/buyers'
import {
  bankAccounts,
  contracts,
  controllers,
  customers,
  customersOf,
  platformAccounts,
  profileOf,
  readableBy,
} from '../../world/customers'
import { regions, staff } from '../../world/fieldStaff'
import type { User } from '../../world/people'
import { place } from '../../world/places'
import { changes, firstApplications, submit } from './flows'
import { asProfile, verifyApplication } from './onboarding'
import './seeds'

const statusNames: Record<string, string> = { 1: '启用', 2: '冻结', 3: '终止' }

/**
 * A customer the user may not read gives the same message as one that does not exist. The ids are
 * compared without conversion, so `id` must be text like the stored one.
 */
const customerOf = (user: User, id: unknown) =>
  readableBy(user).rows.find(customer => customer.id === id) ?? fail(500, '客户不存在或已删除')

/**
 * A filter for the rows that a list shows. A customer that the user can only read through an approval is included only
 * if the query has its id.
 */
function ownersFor(user: User, { items }: PageQuery, field: string) {
  // A filter item without a value does not count as asking for a customer, so the narrower set
  // applies.
  const isAsked = items?.some(item => item.field === field && item.fieldValue)
  // The ids are collected once per request, and the returned filter only looks them up for each
  // row.
  const ids = new Set((isAsked ? readableBy(user) : customersOf(user)).rows.map(({ id }) => id))
  return (row: object) => ids.has(String((row as Record<string, unknown>)[field]))
}
/**
 * For the lists whose rows point to their customer with `customerBasicInfoId`. Addresses and
 * contracts use other fields and call `ownersFor` directly.
 */
const childrenFor = (user: User, query: PageQuery) => ownersFor(user, query, 'customerBasicInfoId')

/**
 * Regions and the areas directly below them form one flat list, so that `withNames` can look up
 * either by its id.
 */
const organisations = regions[2]!.flatMap(region => [region, ...region.leafOrgList!])

/** Adds the names of the organisations and people in a record. */
function withNames<Single extends object>(record: Single | null | undefined): Single | null {
  const names = Object.entries(record ?? {}).flatMap(([field, id]) => {
    // These fields contain the id of a staff member. Any field ending in "Manager" is included, so
    // a new one of that kind gets its name without a change here.
    const isPost = /Manager$|^salesperson$|^channelCustomerService$/.test(field)
    // There are three outcomes: the name, undefined for an id that is not found, or false for a
    // field that is neither a person nor an organisation.
    const name = isPost
      ? staff.find(person => person.id === id)?.staffName
      : ['region', 'area'].includes(field) && organisations.find(({ orgId }) => orgId === id)?.orgName
    // Only false is skipped. For example, `region` adds `regionName`, even if undefined, while a
    // field such as `deposit` adds nothing.
    return name === false ? [] : [[`${field}Name`, name]]
  })
  // Returns a new object, so the names are not written into the stored record. A missing record
  // gives null.
  return record ? { ...record, ...Object.fromEntries(names) } : null
}

const changeOf = (user: User, applyCode: unknown) =>
  approvalRecord(user, applyCode, {
    rows: changes,
    field: 'applyCode',
    // Compares the customer object itself, so a change must refer to the stored customer and not
    // to a copy.
    isOwn: ({ customer }) => customersOf(user).rows.includes(customer),
  })

export default [
  post<typeof api.fetchCustomerBasicInfoPage>('/zentrik-beforesale/customerbasicinfo/page')(
    ({ user, body }) => {
      // Filters, sorting and paging run on the stored customers. The names are added afterwards,
      // and only for the rows of this page.
      const page = customersOf(user).page(body)
      const records = page.records.map((customer): api.CustomerRow => ({
        ...customer,
        cityName: place(customer.county ?? '').cityName,
        customerStatusName: statusNames[customer.customerStatus ?? ''],
      }))
      return { ...page, records }
    },
  ),
  get<typeof api.getCustomerBasicInfo>('/zentrik-beforesale/customerbasicinfo/detail')(({ user, query }) =>
    profileOf(
      query.applyCode
        ? approvalRecord(user, query.applyCode, {
            // a later change replaces the customer's `applyCode`, but the first approval must still find its record
            rows: [...customers.rows, ...firstApplications()],
            field: 'applyCode',
            // Compares ids and not objects, because a record from `firstApplications` need not be
            // the same object as the stored customer.
            isOwn: ({ id }) => customersOf(user).rows.some(own => own.id === id),
          })
        : customerOf(user, query.id),
    ),
  ),

  post<typeof api.fetchActualControllerPage>('/zentrik-beforesale/actualcontrollerinfo/page')(
    ({ user, body }) => controllers.where(childrenFor(user, body)).page(body),
  ),
  post<typeof fetchHeaderInfoPage>('/zentrik-beforesale/headerinfo/page')(({ user, body }) =>
    // the oldest first, because the maker's staff see the first default header, which should have settlements
    headers.where(childrenFor(user, body)).page({ sortField: 'id', ...body }),
  ),
  get<typeof getHeaderInfoDetail>('/zentrik-beforesale/headerinfo/detail')(({ user, query }) => {
    const header = headers.get(query.id)
    // Called only because it fails if the user may not read the header's customer. It must stay
    // before the return.
    customerOf(user, header.customerBasicInfoId)
    return header
  }),
  post<typeof api.fetchCustomerBankPage>('/zentrik-beforesale/customerbankinfo/page')(({ user, body }) =>
    bankAccounts.where(childrenFor(user, body)).page(body),
  ),
  post<typeof fetchCustomerDeliveryAddressPage>('/zentrik-beforesale/customerdeliveryaddress/page')(
    ({ user, body }) => addresses.where(ownersFor(user, body, 'basicInfoId')).page(body),
  ),
  post<typeof api.fetchPlatformAccountPage>('/zentrik-beforesale/platformaccounts/page')(({ user, body }) =>
    platformAccounts.where(childrenFor(user, body)).page(body),
  ),
  post<typeof fetchContractPage>('/zentrik-beforesale/contract/page')(({ user, body }) =>
    contracts.where(ownersFor(user, body, 'customerId')).page(body),
  ),

  get<typeof api.getAgentBasicInfo>('/zentrik-beforesale/agentbasicinfo/detail')(
    ({ user, query }) => customerOf(user, query.customerBasicInfoId).agentBasicInfo ?? null,
  ),
  get<typeof api.getCustomerChannelInfo>('/zentrik-beforesale/agentcustomerchannelinfo/detail')(
    ({ user, query }) => withNames(customerOf(user, query.customerBasicInfoId).agentCustomerChannelInfo),
  ),
  get<typeof api.getServiceBasicInfo>('/zentrik-beforesale/servicebasicinfo/detail')(({ user, query }) =>
    withNames(customerOf(user, query.customerBasicInfoId).serviceBasicInfo),
  ),

  get<typeof api.verifyControllerPhoneChanged>(
    '/zentrik-beforesale/actualcontrollerinfo/verifyControllerPhoneChanged',
  )(({ query: { controllerPhone, customerBasicInfoId } }) => {
    // The same customer may use the number for several controllers. Only a match at another
    // customer counts.
    const other = controllers.rows.some(
      one => one.controllerPhone === controllerPhone && one.customerBasicInfoId !== customerBasicInfoId,
    )
    if (other) fail(500, '该手机号已被其他客户的实控人使用')
  }),
  post<typeof api.checkCustomerVerification>('/zentrik-beforesale/customerbasicinfoflow/checkVerification')(
    ({ user, body }) => {
      // Runs before the search for the same name, so a failure in it ends the call first. Its
      // result is returned only if the name needs no confirmation.
      const ofLicence = body.h5SubmitFlag
        ? verifyApplication(user, body, body.userConfirmedVerification)
        : null
      // Leaves out the submitted customer itself, which would otherwise match its own name on
      // every change.
      const other = customers.rows.find(
        ({ id, merchantName }) => id !== body.id && merchantName === body.merchantName,
      )
      // The question about the name comes first. Once the user has confirmed, it is skipped and
      // the result of the licence check is returned.
      return other && !body.userConfirmedVerification
        ? `已有同名客户（${other.merchantCode}），确定继续提交吗？`
        : ofLicence
    },
  ),
  post<typeof api.submitCustomerInfoFlow>('/zentrik-beforesale/customerbasicinfoflow/submit')(
    ({ user, body }) => submit(user, body.h5SubmitFlag ? asProfile(body) : body),
  ),
  get<typeof api.queryChangeFlowData>('/zentrik-beforesale/customerbasicinfoflow/queryChangeFlowData')(
    ({ user, query }): api.CustomerFlow => {
      const { applyCode, customer, data } = changeOf(user, query.applyCode)
      // These values come from the stored customer and are spread after `data` in the reply, so
      // submitted values cannot replace them.
      const { id, merchantCode, deposit, approvalStatus, approvalTime, createTime, updateTime } = customer
      // `applyCode` is that of the requested change, as the customer's own may already belong to a
      // later one.
      return {
        ...data,
        id,
        applyCode,
        merchantCode,
        deposit,
        approvalStatus,
        approvalTime,
        createTime,
        updateTime,
      }
    },
  ),
  post<typeof api.fetchCustomerChanges>('/zentrik-beforesale/customerchangerecord/list/group')(
    ({ user, body }) => changeOf(user, body.applyCode).entries,
  ),
]
