import { useAddresses } from './addresses'
import { useAgent } from './agent'
import { useBanks } from './banks'
import { useBase } from './base'
import { compareBase } from './baseRecord'
import { useControllers } from './controllers'
import { buildSubmitPayload } from './payload'
import { usePlatforms } from './platforms'
import { idOf, type Loaded, type Profile } from './profile'
import { useChannel, useService } from './responsible'
import { useTitles } from './titles'
import { useCustomerList } from './useCustomerList'
import { fetchContractPage } from '@/api/beforesaleContract'
import {
  fetchCustomerChanges,
  getCustomerBasicInfo,
  queryChangeFlowData,
  type ChannelStaff,
} from '@/api/beforesaleCustomer'
import type { InvoiceTitleRecord } from '@/api/beforesaleHeader'
import type { PageQuery } from '@/api/query'
import {
  useBusinessForm,
  type BusinessForm,
  type BusinessFormProps,
  type FormRules,
} from '@/components/approval/businessForm'
import { channelStaffLook } from '@/components/customer/channelStaff'
import { contractLook, contractStatusLabels } from '@/components/customer/contracts'
import { about } from '@/components/customer/profileRows'
import { buildSubRecordOperations, unwrap } from '@/components/dossier/subRecords'
import { useChildList } from '@/components/dossier/useChildList'
import { useSections } from '@/components/dossier/useSections'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import { together } from '@/signin/failure'
import { dataOf, needed } from '@/signin/reply'
import { ofList } from '@/utils/sources'
import { useDict } from '@/utils/useDict'
import { useLatest } from '@/utils/useLatest'

const dictionaries =
  `zentrik_customer_class zentrik_customer_type customer_category zentrik_customer_status freeze_reason
  zentrik_approval_status legal_relation store_actual_controller_relationship store_actual_controller_status is_true
  sales_deposit after_sales_deposit billing_type bank_card_type address_type staff_type approval_status contract_status
  authorized_area_level cooperation_agreement store_online_platform_account mall_platform_dict
  service_provider_type`.split(/\s+/)

const changeTypeList = [
  'HeaderInfo',
  'CustomerBasicInfo',
  'ActualControllerInfo',
  'CustomerBankInfo',
  'CustomerDeliveryAddress',
  'PlatformAccounts',
  'AgentBasicInfo',
  'AgentCustomerChannelInfo',
  'ServiceBasicInfo',
]

async function loadProfile(which: { id: string } | { applyCode: string }): Promise<Loaded> {
  const record = needed(dataOf(await getCustomerBasicInfo(which)))
  return { record, base: await compareBase(record) }
}

async function loadChange(applyCode: string): Promise<Loaded> {
  const [flow, found] = await together(
    queryChangeFlowData(applyCode).then(dataOf).then(needed),
    fetchCustomerChanges({ changeTypeList, applyCode }).then(dataOf),
  )
  const changes = found ?? {}
  return {
    record: { ...flow, applyCode: flow.applyCode || applyCode },
    changes,
    base: await compareBase(flow, changes),
  }
}

/** A customer's profile or a change of it: the record, its eleven sections and the payload. */
export function useProfile(props: BusinessFormProps, isChange: boolean) {
  const record = useLatest(async () => {
    if (inApproval) return isChange ? loadChange(bizId!) : loadProfile({ applyCode: bizId! })
    if (query.id) return loadProfile({ id: String(query.id) })
    toast(t('customerProfile.noId'))
    return null
  })
  const number: FormRules['number'] = ['bizKey', 'taskId']
  const place = useBusinessForm(props, { number, needed: [record] })
  const inApproval: boolean = place.inApproval
  const bizId: string | undefined = place.bizId
  const query: Record<string, unknown> = place.query
  const asked = String(query.mode || 'view')
  // in an unknown mode, a stored customer would be submitted as a new one
  const mode = inApproval || ['create', 'edit', 'update'].includes(asked) ? asked : 'view'
  const isNew = mode === 'create' && !inApproval
  if (!isNew) void record.load()

  const dict = useDict(dictionaries)
  const profile: Profile = { isChange, mode, inApproval, dict, loaded: () => record.data }
  const stored = () => record.data?.record ?? {}

  const base = useBase(profile)
  const county = () => base.values.value.county
  const agent = useAgent(profile)
  const channel = useChannel(profile, county)
  const service = useService(profile, county)

  const titles = useTitles(profile)
  /** The names of all billing headers, including those on pages that have not been loaded. */
  function titleNames() {
    const all = buildSubRecordOperations<InvoiceTitleRecord>(titles, stored().headerInfoList)
    return [...new Set(unwrap(all).rows.flatMap(({ customerName }) => customerName || []))]
  }
  const lists = {
    actualControllerInfoList: useControllers(profile),
    headerInfoList: titles,
    customerBankInfoList: useBanks(profile, titleNames),
    customerDeliveryAddressList: useAddresses(profile),
    channelStaffProfileList: useChildList(
      { rows: () => (isChange ? undefined : (stored().channelStaffProfileList as ChannelStaff[])) },
      () => channelStaffLook(dict.options, idOf(profile), mode === 'view'),
    ),
    platformAccountsList: usePlatforms(profile),
  }
  /** Of a list that loads page by page, only edits are sent. They are merged into the latest rows, if there are any. */
  const listed = Object.values(lists).flatMap(list =>
    list.pages ? ofList(() => (list.edited && !list.pages?.error?.reply ? list.pages : undefined)) : [],
  )
  const singles = [agent, channel, service].map(({ section }) => section.source)
  place.decidedBy({ needed: listed, shown: singles })

  const fetch = (page: PageQuery) => fetchContractPage({ ...page, sortField: '', sortOrder: 'asc' })
  const contracts = useCustomerList(
    profile,
    { name: 'contractInfoList', fetch, owner: 'customerId' },
    () => ({
      ...contractLook(isChange ? contractStatusLabels() : dict.options('contract_status')),
      moreOnScroll: isChange,
    }),
  )

  const sections = useSections(() =>
    Object.entries({
      baseInfo: { form: base.form },
      actualController: { list: lists.actualControllerInfoList },
      invoiceTitle: { list: titles },
      bankInfo: { list: lists.customerBankInfoList },
      customerDeliveryAddress: { list: lists.customerDeliveryAddressList },
      channelStaff: { list: lists.channelStaffProfileList, hidden: true },
      contractList: { list: contracts, hidden: true },
      agentInfo: agent.section,
      channelInfo: channel.section,
      operationPlatform: { list: lists.platformAccountsList },
      serviceInfo: service.section,
    }).map(([key, section]) => ({ key, title: `customerProfile.tabs.${key}`, ...section })),
  )

  async function payload() {
    await sections.loaded()
    const singles = {
      agent: await agent.edited(),
      channel: await channel.edited(),
      service: await service.edited(),
    }
    const sent = Object.entries(lists).filter(([, { pages, edited }]) => !pages || edited)
    return buildSubmitPayload(
      stored(),
      { base: base.values.value, ...singles, lists: Object.fromEntries(sent) },
      { isChange, mode, inApproval },
    )
  }

  /**
   * What the tabs show of what is submitted: balances, for example, change without anybody's doing. A section that could
   * not be loaded was not seen, and may come later.
   */
  function seen() {
    const shown = sections.shown.filter(({ source }) => !source?.error)
    const forms = shown.flatMap(({ form }) => form ?? [])
    const inTabs = Object.entries(lists).filter(([, own]) => shown.some(({ list }) => list === own))
    return async () => {
      const sent = (await payload()) as Record<string, unknown>
      return [
        forms.map(({ rows, values }) => rows.map(({ name, view }) => !view && values()[name])),
        inTabs.map(([name, { look }]) =>
          unwrap(sent[name] as object[]).rows.map(row =>
            look().facts.map(({ field }) => Reflect.get(row, field!)),
          ),
        ),
      ]
    }
  }

  const forApproval: BusinessForm = {
    getBpmData: async () => ({
      ...(await payload()),
      taskId: String(query.taskId ?? ''),
      instanceId: String(query.instanceId ?? ''),
    }),
    customValid: () => !!stored().merchantName || { valid: false, message: about('blank', 'merchantName') },
    async checkEdits() {
      if (mode !== 'view') await sections.validate()
    },
  }

  /** The data that a write depends on. */
  const parts = [record, ...listed]
  return { record: isNew ? undefined : record, parts, sections, mode, payload, seen, forApproval }
}
