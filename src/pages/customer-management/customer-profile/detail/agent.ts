import { districtRows } from './districtRows'
import { freezing } from './freezing'
import type { Profile } from './profile'
import { blanks, filled, stamp } from './values'
import { useSingle } from './useSingle'
import { getAgentBasicInfo, type AgentBasicInfo } from '@/api/beforesaleCustomer'
import { about, labelKey, select, text } from '@/components/customer/profileRows'
import { listOf } from '@/utils/listOf'

const fieldsToCheck = [
  'authorizedProvinceCode',
  'authorizedCityCode',
  'authorizedDistrictCodes',
  'authorizedRegionText',
  'priceIncreaseLevel',
  'authorizedAreaLevel',
  'orderAvailableRebate',
  'cooperationAgreement',
  'agentBusinessCustomerStatus',
  'agentBusinessFreezeReasonList',
  'agentBusinessCustomerApprovalStatus',
  'agentApprovalTime',
] as const

function read(stored?: AgentBasicInfo): AgentBasicInfo {
  const agent = filled(blanks('id', 'createTime', 'updateTime', ...fieldsToCheck), stored, {
    orderAvailableRebate: ['orderAvailableRebatePercent', 'orderAvailableRebateRate'],
    cooperationAgreement: ['cooperationAgreementStatus'],
    createTime: ['createDate'],
    updateTime: ['updateDate', 'modifyTime'],
    agentBusinessCustomerStatus: ['customerStatus'],
    agentBusinessFreezeReasonList: ['freezeReasonList'],
    agentBusinessCustomerApprovalStatus: ['approvalStatus'],
    agentApprovalTime: ['approvalTime'],
  })
  return { ...agent, agentBusinessFreezeReasonList: listOf(agent.agentBusinessFreezeReasonList) }
}

export function useAgent(profile: Profile) {
  const { isChange, dict } = profile
  const freeze = freezing<AgentBasicInfo>('agentBusinessCustomerStatus', 'agentBusinessFreezeReasonList')
  const shown = (time?: string) => ({ view: true, value: stamp(time), placeholder: undefined })

  return useSingle<AgentBasicInfo, AgentBasicInfo>(profile, {
    name: 'agentBasicInfo',
    fetch: getAgentBasicInfo,
    asks: isChange ? 'never' : 'missing',
    failure: 'customerProfile.failed.agent',
    read,
    freeze,
    change: {
      type: 'AgentBasicInfo',
      key: stored => stored?.id || stored?.agentBusinessCustomerId,
      marks: 'different',
      only: [...fieldsToCheck],
      lists: {
        authorizedDistrictCodes: 'authorizedDistrictCodes',
        agentBusinessFreezeReasonList: 'agentBusinessFreezeReasonList',
      },
    },
    table: (agent, write) => [
      ...districtRows(profile, agent, write, 'authorized'),
      text('authorizedRegionText', { maxlength: 50 }),
      text('priceIncreaseLevel', { maxlength: 20 }),
      select('authorizedAreaLevel', dict.options('authorized_area_level')),
      text('orderAvailableRebate', { type: isChange ? 'digit' : 'text' }),
      select('cooperationAgreement', dict.options('cooperation_agreement'), { label: 'agentAgreement' }),
      {
        name: 'createTime',
        label: labelKey('createTime'),
        kind: 'date',
        time: true,
        clearable: false,
        value: stamp(agent.createTime),
        placeholder: about('choose', 'createTime'),
      },
      text('updateTime', { label: 'modifyTime', ...shown(agent.updateTime) }),
      freeze.statusRow(profile, agent, write, 'customerStatus'),
      freeze.reasonsRow(profile, agent),
      select('agentBusinessCustomerApprovalStatus', dict.options('zentrik_approval_status'), {
        label: 'reviewStatus',
      }),
      text('agentApprovalTime', shown(agent.agentApprovalTime)),
    ],
  })
}
