/*
 * Builds the form rows for the applicant and the store, where one answer decides which other rows
 * exist, are hidden or are required. The business range brings in the header and service rows, and
 * a header can be picked only after a customer group. A change of range or a pick of a group
 * therefore clears the headers. Handlers write straight into the form object that was passed in,
 * keeping the code beside the displayed name.
 */
import type { Application } from './record'
import { asks, key } from './wording'
import type { Field, Fields } from '@/components/form/useForm'
import { pickCustomerGroup, pickGroupHeader } from '@/components/store/customerGroup'
import { pickStore } from '@/components/store/pickStore'
import type { Choices } from '@/components/store/useChoices'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

/**
 * useTabs hands these to `useChoices`, and the rows below ask for the same names. A row with a new
 * dictionary needs its name here too.
 */
export const userDictionaries = [
  'store_application_type',
  'store_service_range',
  'store_store_type',
  'store_bike_service_range',
  'store_vehicles_service_type',
  'store_service_brand',
]

/**
 * These are names of rows in `userFields`, so renaming a row there means renaming it here.
 */
export const userRuleOrder = [
  'storeName',
  'storeAbbrev',
  'applyReason',
  'businessRange',
  'belongCustomerGroupName',
  'province',
  'storeType',
]

/**
 * The keys build field names such as `agentCustomerName`; the values are the codes found in
 * `businessRange` and are also what the header picker receives.
 */
const sides = { agent: '1', service: '2' } as const
type Side = keyof typeof sides

/**
 * The range can hold both codes, so each side is tested alone: ['1'] has the agent side but not
 * the service side.
 */
export const hasSide = ({ businessRange }: Application, side: Side) =>
  listOf(businessRange).some(code => sameCode(code, sides[side]))

/**
 * Clears both sides, even one that has no row at the moment, so that no header outlives the group
 * or range it was picked for.
 */
function clearHeaders(form: Application) {
  for (const side of ['agent', 'service'] as const) {
    form[`${side}CustomerName`] = form[`${side}CustomerCode`] = ''
    // clears the code too, or it would stay if no other header is chosen
    if (form[`${side}SapCode`]) form[`${side}SapCode`] = ''
  }
}

/**
 * Returns false, so no row at all, if the range lacks this side. If the side is there but no
 * customer group is chosen, the row exists and is hidden. The `ask` text serves as placeholder, as
 * error message and as the text given to the picker.
 */
function headerRow(form: Application, side: Side, ask: string): Field<keyof Application> | false {
  const name = `${side}CustomerName` as const
  async function onOpen() {
    // The `!` relies on the row being hidden without a group code. Name and code are set together
    // after the pick, so a rejected pick leaves the old header.
    const header = await pickGroupHeader(form.belongCustomerGroupCode!, sides[side], key(ask))
    Object.assign(form, { [name]: header.name, [`${side}CustomerCode`]: header.code })
  }
  const hidden = !form.belongCustomerGroupCode
  return hasSide(form, side) && { name, ...asks(`fields.${name}`, ask), hidden, kind: 'tap', onOpen }
}

/** The applicant and the store. The store's name is in the part "name", everything else in the part "rest". */
export function userFields(form: Application, choices: Choices, showsName: boolean): Fields<Application> {
  const hasService = hasSide(form, 'service')
  // A function, not a value like `hasService`, because the `changed` handler must see the type
  // just chosen, not the one from when the rows were built.
  const isMove = () => sameCode(form.applicationType, '2')
  // Yields false without the service side, which leaves the row out. `ask` comes without its
  // `form.` prefix.
  const serviceRow = (name: keyof Application, ask: string, dictionary: string) =>
    hasService && { name, ...asks(`fields.${name}`, `form.${ask}`), ...choices(dictionary), multiple: true }

  const rest: Fields<Application> = [
    {
      name: 'storeAbbrev',
      ...asks('fields.storeAbbrev', 'form.pleaseEnterStoreAbbrev', 'validation.pleaseEnterStoreAbbrev'),
      maxlength: 50,
    },
    {
      name: 'applicationType',
      ...asks('fields.applicationType', 'form.pleaseSelectApplicationType'),
      ...choices('store_application_type'),
      // Leaving type 2 drops the original store, whose row then disappears and could no longer be
      // cleared by hand. With type 2 the `||` stops before the assignment.
      changed: () => isMove() || (form.originalStore = form.originalStoreName = ''),
    },
    isMove() && {
      name: 'originalStoreName',
      ...asks('fields.originalStore', 'form.pleaseSelectOriginalStore'),
      // The row displays the name, but the rule looks at the code, so a name alone does not
      // satisfy it.
      rule: () => !form.originalStore && key('form.pleaseSelectOriginalStore'),
      kind: 'tap',
      async onOpen() {
        const { storeCode, storeName } = await pickStore(form.originalStore)
        Object.assign(form, { originalStore: storeCode ?? '', originalStoreName: storeName ?? '' })
      },
    },
    {
      name: 'applyReason',
      label: key('fields.applyReason'),
      placeholder: key('form.pleaseEnterApplyReason'),
      required: hasService && key('validation.pleaseEnterApplyReason'),
      maxlength: 200,
    },
    {
      name: 'businessRange',
      ...asks(
        'fields.businessRange',
        'form.pleaseSelectBusinessRange',
        'validation.pleaseSelectBusinessRange',
      ),
      ...choices('store_service_range', ({ dictKey }) => ['1', '2'].includes(String(dictKey))),
      multiple: true,
      // Compares the joined codes, so a new array with the same codes, '1,2' against '1,2', keeps
      // the headers; the same codes in another order count as a change. Without the service side
      // its three lists are emptied, since their rows are gone and old values would stay in the
      // form unseen.
      changed(before) {
        if (String(before) === String(form.businessRange)) return
        clearHeaders(form)
        if (!hasSide(form, 'service'))
          Object.assign(form, { serviceRange: [], vehiclesServiceType: [], serviceBrand: [] })
      },
    },
    {
      name: 'belongCustomerGroupName',
      ...asks(
        'fields.belongCustomerGroupName',
        'form.pleaseSelectCustomerGroup',
        'validation.pleaseSelectCustomerGroup',
      ),
      kind: 'tap',
      async onOpen() {
        const group = await pickCustomerGroup({
          merchantCode: form.belongCustomerGroupCode,
          merchantName: form.belongCustomerGroupName,
        })
        // Runs only once a group has been picked; a rejected pick leaves group and headers alone.
        // Picking the same group again still clears the headers.
        form.belongCustomerGroupName = group.merchantName
        form.belongCustomerGroupCode = group.merchantCode
        clearHeaders(form)
      },
    },
    {
      name: 'province',
      label: key('fields.provinceCityDistrict'),
      placeholder: key('form.pleaseSelect'),
      kind: 'region',
      missing: {
        province: key('validation.pleaseSelectProvince'),
        city: key('validation.pleaseSelectCity'),
        county: key('validation.pleaseSelectDistrict'),
      },
      // Keeps `district` equal to the county, but only for an application that already has a
      // district; otherwise none is added.
      changed: () => form.district && (form.district = form.county),
    },
    {
      name: 'storeType',
      ...asks('fields.storeType', 'form.pleaseSelectStoreType', 'validation.pleaseSelectStoreType'),
      ...choices('store_store_type'),
    },
    headerRow(form, 'agent', 'form.pleaseSelectAgentHead'),
    headerRow(form, 'service', 'form.pleaseSelectServiceHead'),
    serviceRow('serviceRange', 'pleaseSelectServiceRange', 'store_bike_service_range'),
    serviceRow('vehiclesServiceType', 'pleaseSelectVehiclesServiceType', 'store_vehicles_service_type'),
    serviceRow('serviceBrand', 'pleaseSelectServiceBrand', 'store_service_brand'),
  ]
  // The name row stands outside `rest` because it belongs to another part. `row &&` lets the false
  // entries of absent rows through, instead of turning them into objects that hold only a part.
  return [
    showsName && {
      name: 'storeName',
      part: 'name',
      ...asks('fields.storeName', 'form.pleaseEnterStoreName'),
      maxlength: 50,
    },
    ...rest.map(row => row && { ...row, part: 'rest' }),
  ]
}
