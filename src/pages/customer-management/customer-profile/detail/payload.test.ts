/*
 * Checks `buildSubmitPayload` from the outside: the shape of each list, the single records of a
 * profile and of a change, what is left out when empty, and the flow type for each kind of
 * submission. Every case goes through `sent`, which builds the base with `readBase` and compares
 * the payload as JSON.
 */
import { expect, it } from 'vitest'
import { readBase } from './baseRecord'
import { buildSubmitPayload, type Edited } from './payload'
import type { CustomerFlow, CustomerProfile } from '@/api/beforesaleCustomer'

/**
 * The two basic settings; single cases override parts of them by spreading.
 */
const page = { isChange: false, mode: 'edit', inApproval: false }
const change = { isChange: true, mode: 'edit', inApproval: true }

/** The payload after JSON. */
function sent(stored: CustomerProfile | CustomerFlow, edited: Partial<Edited>, setting = page): CustomerFlow {
  // The round trip through JSON drops properties that are `undefined`, so a field the payload sets
  // to `undefined` counts as absent in the expectations.
  const payload = buildSubmitPayload(stored, { base: readBase(stored), lists: {}, ...edited }, setting)
  return JSON.parse(JSON.stringify(payload))
}
/**
 * Builds the edited state of one list: the rows, then the ids of the removed records.
 */
const list = <Row>(rows: Row[], ...removed: string[]) => ({ rows, removed: new Set(removed) })

it('sends the lists as what is to be done to them, each in its own shape', () => {
  // The first header carries a code with its own id and an attachment, and the second will be
  // removed. The contract is never edited, and there is no bank list at all.
  const stored: CustomerProfile = {
    id: '5',
    headerInfoList: [
      { id: '1', customerSystemCodeList: [{ id: 4, code: 'A' }], customerBasicAttachList: [{ id: '8' }] },
      { id: '2', customerBasicInfoId: '5', legalPerson: '王海涛' },
    ],
    customerDeliveryAddressList: [{ id: '3', addressType: '2', addressLabel: ['1', '2'] }],
    contractInfoList: [{ id: '9', contractNo: 'HT1' }],
  }
  const payload = sent(stored, {
    lists: { headerInfoList: list([], '2'), customerDeliveryAddressList: list([{ area: '80' }]) },
  })
  // Header 1 is sent as an update although it is not among the edited rows, and its codes lose
  // their ids. The deleted header 2 keeps only its identifying fields: `legalPerson` is gone and
  // the missing name is an empty text.
  expect(payload.headerInfoList).toEqual([
    {
      opType: 'update',
      data: {
        id: '1',
        customerSystemHeaderList: [{ code: 'A' }],
        customerBasicAttachList: [{ opType: 'update', data: { id: '8' } }],
      },
    },
    {
      opType: 'delete',
      data: { id: '2', customerBasicInfoId: '5', customerName: '', customerBasicAttachList: [] },
    },
  ])
  // The new address has no id but is still an update, because address 3 was already stored.
  expect(payload.customerDeliveryAddressList).toEqual([
    { opType: 'update', data: { id: '3', addressType: '2', addressLabel: '1,2' } },
    { opType: 'update', data: { area: '80' } },
  ])
  // A list that was not edited is sent from the stored profile, and one without records is left
  // out.
  expect(payload.contractInfoList).toEqual([{ opType: 'update', data: stored.contractInfoList![0] }])
  expect(payload).not.toHaveProperty('customerBankInfoList')
})

/**
 * Holds values on purpose that a profile must drop (`salespersonName`, `remark`, `regionName`), a
 * zero that must survive and an empty list that must become `null`.
 */
const singles: Partial<Edited> = {
  agent: { id: '1', orderAvailableRebate: 0, authorizedDistrictCodes: ['11', '12'] },
  channel: { id: '2', salesperson: '7', salespersonName: '许文涛', remark: 'x' } as object,
  service: { regionName: '华东', serviceProviderType: [], freezeReason: ['1', '2'] },
}
const frozen = { deposit: '1000', freezeReasonList: ['1', '3'], channelStaffProfileList: [{ id: '6' }] }

it('sends the single records of a profile with their own fields only', () => {
  const payload = sent(frozen, singles)
  expect(payload).toMatchObject({
    deposit: 1000,
    freezeReason: '1,3',
    channelStaffProfileList: [{ opType: 'update' }],
    agentBasicInfo: { id: '1', orderAvailableRebate: 0, authorizedDistrictCodes: '11,12' },
    serviceBasicInfo: {
      id: '',
      serviceProviderType: null,
      freezeReason: '1,2',
      freezeReasonList: ['1', '2'],
    },
  })
  // Eight fields are `id`, `militaryRegion`, `lastLevelRegion` and the five posts of
  // `channelPosts`.
  expect(Object.keys(payload.agentCustomerChannelInfo!)).toHaveLength(8)
  expect(payload.serviceBasicInfo).not.toHaveProperty('regionName')
})

it('sends those of a change whole, and neither channel staff nor joined reasons', () => {
  const payload = sent(frozen, singles, change)
  // All three are missing in a change: the joined reasons, the channel staff and the id of the
  // agent.
  expect([payload.freezeReason, payload.channelStaffProfileList, payload.agentBasicInfo!.id]).toEqual([
    undefined,
    undefined,
    undefined,
  ])
  // A change keeps `remark` but loses `salespersonName`, as only the names of the posts are
  // removed.
  expect(payload.agentCustomerChannelInfo).toEqual({ id: '2', salesperson: '7', remark: 'x' })
  expect(payload.serviceBasicInfo).toMatchObject({
    regionName: '华东',
    serviceProviderType: '',
    freezeReason: ['1', '2'],
  })
})

it('leaves out a record into which nothing was entered, and the id of a new customer', () => {
  const payload = sent(
    {},
    { agent: { id: '', agentBusinessFreezeReasonList: [] }, channel: {} },
    { ...page, mode: 'create' },
  )
  // Neither an empty id nor an empty list counts as a value, so no single record is sent.
  expect(Object.keys(payload).filter(name => /Info$|^id$|^applyCode$/.test(name))).toEqual([])
  expect(payload.deposit).toBe(0)
})

// Each row gives the setting, the stored record, the expected flow type and the expected
// `flowEdit`. In the third row the code `KHNT01011` contains `NT0101`, so editing during approval
// stays with the flow of a new customer.
it.each<[Partial<typeof page>, CustomerProfile, string, string | undefined]>([
  [{ mode: 'create' }, {}, 'NT0101', undefined],
  [{}, { applyCode: 'KHNT01011' }, 'NT0102', undefined],
  [{ inApproval: true }, { applyCode: 'KHNT01011' }, 'NT0101', '1'],
  [{ inApproval: true }, { applyCode: 'KH1' }, 'NT0102', '1'],
  [{ inApproval: true, mode: 'update' }, { approvalStatus: '4' }, 'RESUBMIT', '0'],
  [{ ...change, mode: 'view' }, { approvalStatus: '2' }, 'NT0102', '0'],
  [{ ...change, mode: 'view' }, { approvalStatus: '4' }, 'NT0102', '1'],
  [{ ...change, mode: 'update' }, { approvalStatus: '4' }, 'RESUBMIT', '1'],
])('%j of %j is %s', (setting, stored, flowType, flowEdit) => {
  const payload = sent(stored, {}, { ...page, ...setting })
  expect([payload.flowType, payload.flowEdit]).toEqual([flowType, flowEdit])
})
