import type { Application } from './record'
import { hasSide } from './userTab'
import { asks, key } from './wording'
import type { StorePremises } from '@/api/beforesaleStore'
import { isEmpty } from '@/components/form/field'
import { areas, premisesFields } from '@/components/store/premisesFields'
import type { Choices } from '@/components/store/useChoices'
import { t } from '@/locale'

type LeaseField = 'contractStartDate' | 'contractEndDate' | 'storeRent'
type Fault = [field: LeaseField, message: string] | false

/** The order of the checks. The lease is checked last, although its rows are second. */
export const premisesRuleOrder = [
  'ownStore',
  'transferFee',
  'warehouseRent',
  'annualPropertyFee',
  ...areas,
  'storeDecorationLevel',
  'decorationVersion',
  'decorationMode',
]

/** The first error in the lease. It is optional if the shop is the owner's, but has to be consistent if given. */
export function leaseFault(premises: StorePremises) {
  const { ownStore, contractStartDate: start, contractEndDate: end, storeRent } = premises
  const rent: Fault = !(parseFloat(String(storeRent)) > 0) && ['storeRent', 'enterValidShopRent']
  const order: Fault = !!start && !!end && end <= start && ['contractEndDate', 'leaseEndTimeGreaterThanStart']
  const faults: Fault[] = ownStore
    ? [
        !start !== !end && [start ? 'contractEndDate' : 'contractStartDate', 'leaseStartEndTimeTogether'],
        order,
        !isEmpty(storeRent) && rent,
      ]
    : [
        !start && ['contractStartDate', 'selectLeaseStartTime'],
        !end && ['contractEndDate', 'selectLeaseEndTime'],
        rent,
        order,
      ]
  return faults.find(fault => !!fault)
}

export function premisesTab(form: Application, choices: Choices) {
  const isUndecided = isEmpty(form.ownStore)
  const lease = (field: LeaseField, label: string, placeholder: string) => ({
    label: key(`fields.${label}`),
    placeholder: key(isUndecided ? 'form.pleaseSelectOwnStoreFirst' : `storeInfo.${placeholder}`),
    star: form.ownStore === false,
    disabled: isUndecided,
    rule() {
      const fault = !isUndecided && leaseFault(form)
      return fault && fault[0] === field && key(`storeInfo.${fault[1]}`)
    },
  })
  const capital = (name: string) => name[0]!.toUpperCase() + name.slice(1)
  const figure = (name: string) =>
    asks(`storeInfo.${name}`, `storeInfo.enter${capital(name)}`, `storeInfo.enterValid${capital(name)}`)
  const fee = (name: string) => ({
    ...figure(name),
    check: (amount: string) => !(Number(amount) >= 0) && figure(name).required,
  })
  const serviceArea = (name: string) => ({
    ...figure(name),
    required: hasSide(form, 'service') && figure(name).required,
  })
  const decoration = (name: string) =>
    asks(`fields.${name}`, 'form.pleaseSelect', `storeInfo.enterValid${capital(name)}`)

  return premisesFields(form, {
    choices,
    unit: t(key('common.unitTenThousand')),
    rows: {
      ownStore: asks('fields.ownStore', 'storeInfo.selectOwnStore'),
      contractStartDate: lease('contractStartDate', 'leaseStartTime', 'selectLeaseStartTime'),
      contractEndDate: lease('contractEndDate', 'leaseEndTime', 'selectLeaseEndTime'),
      storeRent: lease('storeRent', 'shopRent', 'enterShopRent'),
      transferFee: fee('transferFee'),
      warehouseRent: fee('warehouseRent'),
      annualPropertyFee: fee('annualPropertyFee'),
      declarationArea: figure('declaredArea'),
      warehouseArea: figure('vehicleWarehouseArea'),
      maintenanceArea: serviceArea('afterSalesArea'),
      sparePartWarehouseArea: serviceArea('partsWarehouseArea'),
      storeDecorationLevel: decoration('storeDecorationLevel'),
      decorationVersion: decoration('decorationVersion'),
      decorationMode: decoration('decorationMode'),
    },
  })
}
