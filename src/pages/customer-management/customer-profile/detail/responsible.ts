/** The two sections with the maker's staff in charge of the customer. */
import { watch } from 'vue'
import { districtRows } from './districtRows'
import { freezing } from './freezing'
import type { Profile } from './profile'
import { blanks, filled } from './values'
import { useSingle } from './useSingle'
import {
  getCustomerChannelInfo,
  getServiceBasicInfo,
  type ChannelInfo,
  type ServiceBasicInfo,
} from '@/api/beforesaleCustomer'
import { labelKey, select } from '@/components/customer/profileRows'
import { staffCascade } from '@/components/dossier/staffCascade'
import { listOf } from '@/utils/listOf'

/**
 * Pairs a field with its label; the label key is the field name unless another is given, as for
 * `area`, which is shown as `serviceArea`.
 */
const row = <Name extends string>(name: Name, label: string = name) => ({ name, label: labelKey(label) })

/** For a new customer, the county determines the organisations in charge. */
function followCounty<T>({ mode }: Profile, county: () => string, fill: (county: string) => Promise<T>) {
  // The watcher is not immediate, so only a later change of the county fills the record, and
  // clearing the county leaves the record alone. In modes other than `create` no watcher is set
  // up.
  if (mode === 'create') watch(county, code => code && fill(code))
}

/**
 * Position codes of the staff cascade with the field each one fills. The payload derives the name
 * fields from the same values, `salesperson` giving `salespersonName`, so renaming one affects the
 * form and the submission.
 */
export const channelPosts = {
  is_mr: 'militaryRegionManager',
  is_tow: 'warZoneManager',
  is_rm: 'regionalManager',
  is_me: 'salesperson',
  is_ba: 'channelCustomerService',
} as const

/**
 * Also the list of fields a profile submits for this section: a field missing here is not sent.
 */
export const blankChannel = blanks('id', 'militaryRegion', 'lastLevelRegion', ...Object.values(channelPosts))

/**
 * The cascade supplies the rows, `useSingle` holds the record, and a county chosen for a new
 * customer fills that record through the cascade.
 */
export function useChannel(profile: Profile, county: () => string) {
  const cascade = staffCascade<ChannelInfo>({
    category: '1',
    organisation: row('militaryRegion'),
    leaf: row('lastLevelRegion'),
    staff: Object.fromEntries(Object.entries(channelPosts).map(([position, name]) => [position, row(name)])),
  })
  const channel = useSingle<ChannelInfo, ChannelInfo>(profile, {
    name: 'agentCustomerChannelInfo',
    fetch: getCustomerChannelInfo,
    asks: profile.isChange ? 'never' : 'always',
    failure: 'customerProfile.failed.channel',
    // A shallow copy, so that setting a field on the page does not alter the stored record.
    read: stored => ({ ...stored }),
    table: cascade.fields,
  })
  // The record is read when the county changes, not when the section is set up, so the fill works
  // on the current values.
  followCounty(profile, county, code => cascade.fillFrom(code, channel.values.value))
  return channel
}

/**
 * Used twice: as the fields a change is compared on, and, with the id, as the blank record that
 * also limits what a profile submits.
 */
const fieldsToCheck = [
  ...(['region', 'area', 'regionalManager', 'serviceManager', 'serviceProviderType'] as const),
  ...(['undertakeProvinceCode', 'undertakeCityCode', 'undertakeDistrictCodes'] as const),
  ...(['cooperationAgreement', 'customerGroupStatus', 'freezeReason'] as const),
]
export const blankService = blanks('id', ...fieldsToCheck)

/**
 * Several fields have a second name in the stored record, such as `regionId` for `region`; the
 * rest of the code uses only the first.
 */
function readService(stored?: ServiceBasicInfo): ServiceBasicInfo {
  const service = filled(blankService, stored, {
    region: ['regionId'],
    area: ['areaId'],
    regionalManager: ['regionalManagerId'],
    serviceManager: ['serviceManagerId'],
    cooperationAgreement: ['cooperationAgreementStatus'],
    customerGroupStatus: ['customerStatus'],
  })
  // The stored record comes first to keep fields that are not in `blankService`, for example
  // `regionName`, which a change sends along. The reasons are made a list last, since the form
  // selects several.
  return { ...stored, ...service, freezeReason: listOf(service.freezeReason) }
}

export function useService(profile: Profile, county: () => string) {
  const { isChange, dict } = profile
  const freeze = freezing<ServiceBasicInfo>('customerGroupStatus', 'freezeReason')
  const cascade = staffCascade<ServiceBasicInfo>({
    category: '2',
    organisation: row('region'),
    leaf: row('area', 'serviceArea'),
    staff: { is_srm: row('regionalManager'), is_ssm: row('serviceManager') },
  })
  // Here a change entry and the record use the same name for a list, so each name is mapped to
  // itself.
  const listFields = ['serviceProviderType', 'freezeReason', 'undertakeDistrictCodes']

  const service = useSingle<ServiceBasicInfo, ServiceBasicInfo>(profile, {
    name: 'serviceBasicInfo',
    fetch: getServiceBasicInfo,
    asks: isChange ? 'missing' : 'always',
    failure: 'customerProfile.failed.service',
    read: readService,
    freeze,
    change: {
      type: 'ServiceBasicInfo',
      marks: 'named',
      only: fieldsToCheck,
      lists: Object.fromEntries(listFields.map(name => [name, name])),
    },
    // The row for the reasons is present in every change, but in a profile only while the status
    // is frozen, so it comes and goes as the status is edited.
    table: (record, write) => [
      ...cascade.fields(record, write),
      ...districtRows(profile, record, write, 'undertake'),
      select('serviceProviderType', dict.options('service_provider_type'), { multiple: true }),
      select('cooperationAgreement', dict.options('cooperation_agreement'), { label: 'serviceAgreement' }),
      freeze.statusRow(profile, record, write, 'customerGroupStatus'),
      (isChange || freeze.isFrozen(record)) && freeze.reasonsRow(profile, record),
    ],
  })
  // Follows the same county as the channel section, but with the cascade of category 2.
  followCounty(profile, county, code => cascade.fillFrom(code, service.values.value))
  return service
}
