/*
 * Describes the warehouse list of an application: how a card looks, which fields its editor has
 * and what makes a row or the whole list invalid. The result is one object of settings and
 * callbacks that useTabs passes on to the child list. The editor and the row check use the same
 * area and phone patterns, so a value is judged alike in both. The default flag can be stored in
 * several forms and is read through one helper.
 */
import { asks, key } from './wording'
import type { StoreWarehouse } from '@/api/beforesaleStore'
import type { ListLook } from '@/components/dossier/childList'
import { isEmpty } from '@/components/form/field'
import { labelOfValue } from '@/components/form/options'
import { firstFault, fits } from '@/components/store/faults'
import { isYes } from '@/components/store/section'
import type { Choices } from '@/components/store/useChoices'
import { warehouseFields } from '@/components/store/warehouseFields'
import { t } from '@/locale'
import { phonePattern } from '@/utils/patterns'
import { regionText } from '@/utils/useRegionCascade'

/**
 * Accepts 0, 12, 0.5 and 12.50; rejects 012, .5, 5. and negative numbers.
 */
const areaPattern = /^(0|[1-9]\d*)(\.\d+)?$/

const own = (name: string) => key(`warehouse.${name}`)
const label = (name: string) => key(`fields.${name}`)
const select = key('placeholders.pleaseSelect')

/**
 * The message is joined from two translated texts, so it is fixed in the language of the moment of
 * the call, while `label` and `placeholder` stay keys. The parameter `key` hides the imported
 * function here, which is why the select text comes from a constant.
 */
const chosen = (key: string) => ({
  label: label(key),
  placeholder: select,
  required: t(select) + t(label(key)),
})
/**
 * The placeholder must follow the spread: `asks` also uses the message as placeholder, and this
 * replaces it, leaving the message for the error alone.
 */
const entered = (name: string, message: string) => ({
  ...asks(`fields.${name}`, `warehouse.${message}`),
  placeholder: t(key('placeholders.pleaseEnter')) + t(label(name)),
})

const isDefault = (warehouse: StoreWarehouse) => isYes(warehouse.isDefaultDeliveryAddress)
/**
 * Drops needless zeros: '12.50' becomes 12.5 ㎡. Text that is not a number is shown as it is, with
 * the unit, and an empty area gets no unit.
 */
const areaText = ({ area }: StoreWarehouse) =>
  isEmpty(area) ? '' : `${Number.isFinite(Number(area)) ? Number(area) : area} ㎡`

/**
 * `number` is the row's position as used in the messages. The label can differ from the field:
 * `detailedAddress` is reported as `detailAddress`, and `contactName` as `contact`.
 */
function checkRow(warehouse: StoreWarehouse, number: number) {
  const missing = (name: string) => t(key('validation.entryMissing'), [number, t(label(name))])
  const invalid = (name: string, how: string) =>
    t(key('validation.entryInvalid'), [number, t(label(name)), t(own(how))])
  // An entry holds the field, the message if it is missing and, optionally, a pattern with the
  // message for a mismatch. The order decides which of several faults is reported first.
  return firstFault(warehouse, [
    ['addressType', missing('addressType')],
    ['addrServiceRange', missing('addrServiceRange')],
    ['area', own('enterValidArea'), areaPattern, invalid('area', 'areaInvalid')],
    ['province', missing('province')],
    ['city', missing('city')],
    ['county', missing('county')],
    ['detailedAddress', missing('detailAddress')],
    ['contactName', missing('contact')],
    ['contactPhone', missing('contactPhone'), phonePattern, invalid('contactPhone', 'contactPhoneInvalid')],
  ])
}

export const warehouseTab = (choices: Choices): ListLook<StoreWarehouse> => ({
  name: t(own('address'), ['']).trim(),
  texts: {
    add: own('addWarehouse'),
    empty: key('emptyStates.noWarehouseInfo'),
    askTitle: key('common.confirm'),
    added: own('addSuccess'),
    removed: key('common.delete'),
  },
  askOf: number => t(own('confirmDeleteWarehouse'), [number]),
  // The index counts from 0, so the first warehouse without a code is titled with number 1.
  // `askOf` uses its number unchanged.
  title: ({ warehouseCode }, index) => warehouseCode || t(own('address'), [index + 1]),
  badges: warehouse => [
    { text: labelOfValue(choices('store_warehouse_address').options, warehouse.addressType) || '-' },
    isDefault(warehouse) && { text: key('messages.defaultDelivery'), tone: 'moving' },
  ],
  facts: [
    { label: label('addressType'), field: 'addressType', dict: 'store_warehouse_address' },
    { label: label('addrServiceRange'), field: 'addrServiceRange', dict: 'store_address_label' },
    { label: label('area'), value: areaText },
    { label: label('provinceCityDistrict'), value: regionText },
    { label: label('detailAddress'), field: 'detailedAddress' },
    { label: label('contact'), field: 'contactName' },
    { label: label('contactPhone'), field: 'contactPhone', as: 'code' },
    {
      label: label('isDefaultDeliveryAddress'),
      value: warehouse => t(key(isDefault(warehouse) ? 'common.yes' : 'common.no')),
    },
  ],
  // A new warehouse starts as the default, so saving it without touching the switch takes the flag
  // from the others.
  blank: () => ({ isDefaultDeliveryAddress: true }),
  // Works on a copy and turns the stored flag into a boolean, the same type that `blank` gives.
  prepare: warehouse => ({ ...warehouse, isDefaultDeliveryAddress: isDefault(warehouse) }),
  // City and county have no entries of their own here; their messages are in `missing` of the
  // province row.
  fields: () =>
    warehouseFields({
      choices,
      rows: {
        addressType: chosen('addressType'),
        addrServiceRange: chosen('addrServiceRange'),
        warehouseCode: { label: own('warehouseCode') },
        area: { ...entered('area', 'enterArea'), ...fits(areaPattern, own('areaInvalid')) },
        province: {
          label: label('provinceCityDistrict'),
          placeholder: select,
          missing: { province: own('enterProvince'), city: own('enterCity'), county: own('enterDistrict') },
        },
        detailedAddress: entered('detailAddress', 'enterDetailAddress'),
        contactName: entered('contact', 'enterContact'),
        contactPhone: {
          ...entered('contactPhone', 'enterContactPhone'),
          ...fits(phonePattern, own('contactPhoneInvalid')),
        },
        isDefaultDeliveryAddress: { label: label('isDefaultDeliveryAddress') },
      },
    }),
  // Keeps at most one default: if B is saved as default, A loses the flag, changed in place.
  // Saving a warehouse that is not the default changes no other, so a list may have no default.
  beforeSave(warehouse, others) {
    if (isDefault(warehouse)) for (const other of others) other.isDefaultDeliveryAddress = false
  },
  // Judges just the number of rows; their contents are left to `checkRow`.
  check: warehouses => !warehouses.length && key('validation.atLeastOneWarehouse'),
  checkRow,
})
