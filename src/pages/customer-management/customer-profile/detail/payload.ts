/*
 * Turns the stored record and the edited state of the page into the payload for submission.
 * `buildSubmitPayload` spreads the base values, adds the lists as operations against their stored
 * baseline, then the agent, channel and service records, and last the flow fields. The setting
 * runs through all of it, since a change and a profile expect different shapes for the same data.
 * Parts without content become `undefined` or are left out, so they disappear from the JSON.
 */
import type { Base } from './baseRecord'
import { filled } from './values'
import { blankChannel, blankService, channelPosts } from './responsible'
import type {
  AgentBasicInfo,
  ChannelInfo,
  CustomerAddress,
  CustomerChildren,
  CustomerFlow,
  CustomerProfile,
  ServiceBasicInfo,
} from '@/api/beforesaleCustomer'
import type { InvoiceTitleRecord } from '@/api/beforesaleHeader'
import type { ChangeRecord } from '@/api/changeRecord'
import { buildSubRecordOperations, toAttachmentOperations, unwrap } from '@/components/dossier/subRecords'
import { isEmpty } from '@/components/form/field'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

type ListName = keyof CustomerChildren
type Stored = CustomerProfile | CustomerFlow

export interface Edited {
  base: Base
  /** Undefined if it could not be loaded. */
  agent?: AgentBasicInfo
  /**
   * Like the agent, absent if there is nothing to send; `hasValues` treats undefined as empty.
   */
  channel?: ChannelInfo
  service?: ServiceBasicInfo
  /** Lists that are left out are sent back unchanged. */
  lists: { [Name in ListName]?: { rows: CustomerChildren[Name][]; removed: Set<string> } }
}

interface Setting {
  isChange: boolean
  mode: string
  inApproval: boolean
}

/**
 * Returns a shallow copy, so removing fields for the payload leaves the edited record on the page
 * as it was.
 */
const without = <T extends object>(record: T, ...names: string[]) =>
  Object.fromEntries(Object.entries(record).filter(([name]) => !names.includes(name))) as T

// ---- lists

type Finish<Row> = (record: ChangeRecord<Row>, hasBaseline: boolean) => ChangeRecord<Row>

const withAttachments: Finish<InvoiceTitleRecord> = ({ opType, data }) => ({
  opType,
  data: { ...data, customerBasicAttachList: toAttachmentOperations(data.customerBasicAttachList) },
})

/**
 * Runs the attachment step first, then renames `customerSystemCodeList` to
 * `customerSystemHeaderList` and strips the id of each code: `[{ id: 4, code: 'A' }]` is sent as
 * `[{ code: 'A' }]`. If both names are present, `customerSystemCodeList` wins.
 */
const finishTitle: Finish<InvoiceTitleRecord> = (record, hasBaseline) => {
  const { opType, data } = withAttachments(record, hasBaseline)
  const codes = 'customerSystemCodeList' in data ? data.customerSystemCodeList : data.customerSystemHeaderList
  const customerSystemHeaderList = Array.isArray(codes) ? codes.map(code => without(code, 'id')) : codes
  return { opType, data: { ...without(data, 'customerSystemCodeList'), customerSystemHeaderList } }
}

/** If there are stored addresses, the backend expects a new one as an update without an id. */
const finishAddress: Finish<CustomerAddress> = ({ opType, data }, hasBaseline) => {
  // The labels go out as one text: `['1', '2']` becomes `1,2`. A text or a missing value passes
  // unchanged, and anything else becomes an empty text.
  const label = data.addressLabel
  const addressLabel = Array.isArray(label) ? label.join() : !label || typeof label === 'string' ? label : ''
  return { opType: opType === 'create' && hasBaseline ? 'update' : opType, data: { ...data, addressLabel } }
}

/**
 * The keys decide which lists are sent at all, so a new list must be entered here even if it needs
 * no finishing step.
 */
const finishing = {
  actualControllerInfoList: undefined,
  headerInfoList: finishTitle,
  customerBankInfoList: withAttachments,
  customerDeliveryAddressList: finishAddress,
  channelStaffProfileList: undefined,
  contractInfoList: undefined,
  platformAccountsList: undefined,
}

type Child = { id?: string; customerBasicInfoId?: string; customerName?: string }

/**
 * What a delete operation carries instead of the whole record.
 */
const ofDeleted = ({ id, customerBasicInfoId, customerName }: Child) => ({
  id,
  customerBasicInfoId,
  customerName: customerName ?? '',
})

/**
 * In a change the channel staff are skipped, even if the stored record has them.
 */
function lists(stored: Stored, edited: Edited['lists'], { isChange, mode }: Setting) {
  const names = (Object.keys(finishing) as ListName[]).filter(
    name => !isChange || name !== 'channelStaffProfileList',
  )
  const entries = names.map(name => {
    const baseline = stored[name] as Child[] | undefined
    // A list that was not edited falls back to its stored rows with nothing marked as removed.
    const records = buildSubRecordOperations<Child>(
      edited[name] ?? { rows: unwrap(baseline).rows },
      baseline,
      {
        allNew: isChange || mode === 'create',
        ofDeleted,
        finish: finishing[name] as Finish<Child> | undefined,
      },
    )
    return [name, records] as const
  })
  // A list without operations is dropped, so its name does not appear in the payload.
  return Object.fromEntries(entries.filter(([, records]) => records.length))
}

// ---- single records

const asTexts = (codes: unknown) => listOf(codes).map(String)

/**
 * The districts are edited as a list but sent as one text: `['11', '12']` becomes `11,12`.
 */
const agentOf = (agent: AgentBasicInfo, isChange: boolean): AgentBasicInfo => ({
  ...(isChange ? without(agent, 'id') : agent),
  authorizedDistrictCodes: asTexts(agent.authorizedDistrictCodes).join(),
})

/**
 * A change sends all fields except the staff names, such as `salespersonName`, which are derived
 * from the posts. A profile sends just the fields of `blankChannel`.
 */
const channelOf = (channel: ChannelInfo, isChange: boolean): ChannelInfo =>
  isChange
    ? without(channel, ...Object.values(channelPosts).map(post => `${post}Name`))
    : filled(blankChannel, channel)

function serviceOf(service: ServiceBasicInfo, isChange: boolean): ServiceBasicInfo {
  const types = asTexts(service.serviceProviderType)
  const reasons = asTexts(service.freezeReason)
  // Spread after the record in both branches, so that the joined districts replace the list of the
  // same name.
  const both = {
    undertakeDistrictCodes: asTexts(service.undertakeDistrictCodes).join(),
    serviceProviderTypeList: types,
  }
  // In a change the types are an empty text if none is chosen, and the reasons stay a list. In a
  // profile the types are `null` instead, and the reasons are sent both joined and as a list.
  if (isChange) return { ...service, ...both, serviceProviderType: types.join(), freezeReason: reasons }
  return {
    ...filled(blankService, service),
    ...both,
    serviceProviderType: types.join() || null,
    freezeReason: reasons.join(),
    freezeReasonList: reasons,
  }
}

/** An empty record that the customer does not have yet is not sent. */
const hasValues = (record?: object) => Object.values(record ?? {}).some(value => !isEmpty(value))

// ---- the full payload

function flowTypeOf({ applyCode, approvalStatus }: Stored, { isChange, mode, inApproval }: Setting) {
  // Must come first: a returned record that is being updated is a resubmission, whether it is a
  // change or a profile.
  if (mode === 'update' && sameCode(approvalStatus, '4')) return 'RESUBMIT'
  // During approval, the flow type is recognised by the text inside the application code.
  const isOfNewCustomer = inApproval && applyCode?.includes('NT0101')
  return isChange || (mode === 'edit' && !isOfNewCustomer) ? 'NT0102' : 'NT0101'
}

export function buildSubmitPayload(stored: Stored, edited: Edited, setting: Setting): CustomerFlow {
  const { base, agent, channel, service } = edited
  const { isChange, mode, inApproval } = setting
  // Only a change counts as returned here; a returned profile in mode `update` gets `flowEdit` 0.
  const wasReturned = isChange && sameCode(stored.approvalStatus, '4')
  // `deposit` must follow the spread of the base, which holds it as text: `1000` becomes the
  // number 1000, and an empty or unreadable text becomes 0.
  return {
    id: stored.id || undefined,
    applyCode: stored.applyCode || undefined,
    ...base,
    freezeReason: isChange ? undefined : base.freezeReasonList.join(),
    deposit: Number(base.deposit) || 0,
    ...lists(stored, edited.lists, setting),
    agentBasicInfo: hasValues(agent) ? agentOf(agent!, isChange) : undefined,
    agentCustomerChannelInfo: hasValues(channel) ? channelOf(channel!, isChange) : undefined,
    serviceBasicInfo: hasValues(service) ? serviceOf(service!, isChange) : undefined,
    flowType: flowTypeOf(stored, setting),
    flowEdit: !inApproval ? undefined : mode === 'edit' || wasReturned ? '1' : '0',
  }
}
