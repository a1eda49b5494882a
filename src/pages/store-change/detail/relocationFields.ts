/*
 * Builds the form of a relocation: the reason, the store's basic data, the premises, and the
 * decoration fees. All choices are written into the draft's `change` record. The business range
 * decides which rows are required, and the ownership of the store decides which lease rows get a
 * star. Both are read when the list is built, while the handlers look at the record again when
 * they run.
 */
import { services } from '../records/business'
import { codesOf } from '../records/draft'
import { lastFees } from '../records/relocation'
import { forceMajeureFields } from './decorationFields'
import { headRow, pleaseInput, pleaseSelect, wording, type Scene } from './rows'
import type { Fields } from '@/components/form/useForm'
import { pickGroup } from '@/components/store/pickHead'
import { areas, premisesFields } from '@/components/store/premisesFields'
import { isYes, type Values } from '@/components/store/section'
import { sameCode } from '@/utils/sameCode'

const { keyOf, asked } = wording('relocationForm')

/**
 * Matched by position with `services`, so both lists must have the same order and length.
 */
export const serviceDictionaries = [
  'store_bike_service_range',
  'store_vehicles_service_type',
  'store_service_brand',
]

/** A row for province, city and county. `group` has the messages for missing levels. */
export const regionRow = (group: string) => ({
  label: wording('warehouseAddressInfoForm').keyOf('provinceCityCounty'),
  placeholder: pleaseSelect,
  missing: Object.fromEntries(
    ['province', 'city', 'county'].map(level => [level, wording(group).keyOf(`${level}Required`)]),
  ),
})

function userFields(scene: Scene): Fields<Values> {
  const { choices, kept } = scene
  const { change } = scene.draft
  // Reads the record on each call, so `changed` sees the new range and not the one from when the
  // rows were built.
  const has = (range: string) => codesOf(change.businessRange).includes(range)
  // Required only while the range is chosen. With only "1" in `businessRange`, the agent's head is
  // required, but the service head and the three service selects are optional.
  const askedIn = (range: string, key: string) => ({
    ...asked(key, pleaseSelect),
    ...(!has(range) && { required: false }),
  })

  async function chooseGroup() {
    const group = await pickGroup({ chosen: change.belongCustomerGroupCode as string, kept: kept('group') })
    // Code and name are set together, because the row shows the name while the code is what the
    // picker gets as `chosen` next time.
    Object.assign(change, { belongCustomerGroupCode: group.code, belongCustomerGroupName: group.name })
  }

  return [
    { name: 'newStoreName', ...asked('newStoreName', pleaseInput), heading: keyOf('userBasicInfo') },
    { name: 'storeAbbrev', ...asked('storeAbbrev', pleaseInput) },
    {
      name: 'businessRange',
      ...asked('businessRange', pleaseSelect),
      ...choices('store_service_range'),
      multiple: true,
      // Without range "2" the service selects are emptied, or old choices would stay in the
      // record. Each field gets a list of its own.
      changed: () => has('2') || services.forEach(name => (change[name] = [])),
    },
    {
      name: 'belongCustomerGroupName',
      ...asked('belongCustomerGroupName', pleaseSelect),
      label: keyOf('customerGroup'),
      kind: 'tap',
      onOpen: chooseGroup,
    },
    { name: 'province', kind: 'region', ...regionRow('relocationForm') },
    { name: 'storeType', ...asked('storeType', pleaseSelect), ...choices('store_store_type') },
    { ...headRow(scene, change, 'agentBelongingHeader'), ...askedIn('1', 'agentBelongingHeader') },
    { ...headRow(scene, change, 'serviceBelongHeader'), ...askedIn('2', 'serviceBelongHeader') },
    ...services.map((name, at) => ({
      name,
      ...askedIn('2', name),
      ...choices(serviceDictionaries[at]!),
      multiple: true,
    })),
    ...forceMajeureFields(change),
  ]
}

function premises({ draft: { change }, choices }: Scene) {
  // Only sets a star for a store that is not owned; unlike `asked`, it gives no required text.
  const ofLease = (key: string, placeholder: string) => ({
    label: keyOf(key),
    placeholder,
    star: sameCode(change.ownStore, false),
  })
  // Empties just the fields of the lease. The transfer fee, the warehouse rent and the property
  // fee stay.
  const endLease = () => Object.assign(change, { contractStartDate: '', contractEndDate: '', storeRent: '' })
  return premisesFields(change, {
    choices,
    unit: keyOf('ten_thousand'),
    twoDecimals: true,
    rows: {
      ownStore: {
        ...asked('ownStore', pleaseSelect),
        heading: keyOf('storeBasicInfo'),
        // A store that becomes owned loses its lease data; the answer no leaves the record alone.
        changed: () => isYes(change.ownStore) && endLease(),
      },
      contractStartDate: { ...ofLease('contractStartDate', pleaseSelect), changed: undefined },
      contractEndDate: ofLease('contractEndDate', pleaseSelect),
      transferFee: asked('transferFee', pleaseInput),
      storeRent: ofLease('storeRent', pleaseInput),
      warehouseRent: asked('warehouseRent', pleaseInput),
      annualPropertyFee: asked('annualPropertyFee', pleaseInput),
      ...Object.fromEntries(
        areas.map(name => [name, { ...asked(name, pleaseInput), unit: keyOf('areaUnit') }]),
      ),
    },
  })
}

/**
 * The earlier fees are only viewed, and the first of them carries the heading for the group, as
 * `at` is 0 there. The total below them can be typed in and is not worked out here.
 */
export const relocationFields = (scene: Scene): Fields<Values> => [
  { name: 'changeReason', ...asked('changeReason') },
  ...userFields(scene),
  ...premises(scene),
  ...lastFees.map((name, at) => ({
    name,
    label: keyOf(name),
    heading: at ? undefined : keyOf('lastDecorationFee'),
    view: true,
  })),
  {
    name: 'totalDecorationFee',
    label: keyOf('totalDecorationFee'),
    placeholder: pleaseInput,
    type: 'amount',
  },
]
