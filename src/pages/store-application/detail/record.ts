/** Converts between the stored application, which is flat, and the form, which has lists and days without a time. */
import type { StoreController, StoreWarehouse } from '@/api/beforesaleStore'
import type { ApplicationLicence, StoreApplication } from '@/api/beforesaleStoreApply'
import { isEmpty } from '@/components/form/field'
import { asFlag, licenceFlags } from '@/components/store/flags'
import { amounts, areas, photos } from '@/components/store/premisesFields'
import type { Values } from '@/components/store/section'
import { fileAddress, type FileEntry } from '@/utils/fileEntry'
import { listOf } from '@/utils/listOf'
import { showTime } from '@/utils/showTime'

export interface Application extends StoreApplication {
  actualControllerList?: StoreController[] | null
  businessLicenseList?: ApplicationLicence[] | null
  warehouseList?: StoreWarehouse[] | null
  bossPhone?: string
}

const fileLists = [...photos, 'storeProfitModelUrls']
const codeLists = ['businessRange', 'serviceRange', 'vehiclesServiceType', 'serviceBrand']
const firstDays = ['contractStartDate', 'legalPersonIdCardValidFrom', 'businessLicenseValidFrom']
const lastDays = ['contractEndDate', 'legalPersonIdCardValidTo', 'businessLicenseValidTo']

const controllerPhotos = ['actualControllerIdCardImageUrls']
const controllerTexts = [
  'actualControllerName',
  'actualControllerIdcard',
  'controllerPhone',
  'relationshipWithLegalPerson',
  'statusType',
]
const licencePhotos = ['businessLicenseUrls', 'legalPersonIdCardImageUrls']
const licenceTexts = [
  'taxIdentificationNumber',
  'businessLicenseName',
  'registeredAddress',
  'registeredCapital',
  'businessLicenseValidityType',
  'businessLicenseValidFrom',
  'businessLicenseValidTo',
  'legalPersonName',
  'legalPersonPhone',
  'legalPersonIdCard',
  'legalPersonIdCardValidType',
  'legalPersonIdCardValidFrom',
  'legalPersonIdCardValidTo',
  'registeredPhone',
  'actualBusinessAddress',
  'longitude',
  'latitude',
  'electronicSealContactPerson',
  'electronicSealPhone',
  'electronicSealIdCard',
  'electronicSealEmail',
]

const formOnly = [
  'actualControllerList',
  'businessLicenseList',
  'warehouseList',
  'bossName',
  'bossPhone',
  'provinceName',
  'cityName',
  'countyName',
  'regionText',
  'applyMode',
  'submitTime',
]

/** Converts these fields of a record. A field that becomes undefined is left out. */
function each(record: object, names: readonly string[], change: (value: unknown, name: string) => unknown) {
  const changed = names.map(name => [name, change((record as Values)[name], name)])
  return Object.fromEntries(changed.filter(([, value]) => value !== undefined)) as Values
}
const blank = (names: readonly string[]) => each({}, names, () => '')
const given = (change: (value: unknown, name: string) => unknown) => (value: unknown, name: string) =>
  value === undefined || value === null ? undefined : change(value, name)

const asTexts = (value: unknown) => listOf(value).map(String)
const asDay = (value: unknown) => showTime(value, 'YYYY-MM-DD')
const asAddresses = (value: unknown) => listOf<FileEntry>(value).map(fileAddress).filter(Boolean).join()
const rowsOf = <Row>(list?: Row[] | null) => (Array.isArray(list) ? list.filter(Boolean) : [])

export const blankController = (): StoreController => ({
  ...blank(controllerTexts),
  relationshipWithLegalPerson: '1',
  statusType: '1',
  actualControllerIdCardImageUrls: [],
})

export const blankLicence = (): ApplicationLicence => ({
  ...blank(licenceTexts),
  ...each({}, licencePhotos, () => []),
  ...each({}, licenceFlags, () => true),
})

/** The empty fields of the first two tabs, which are always sent. */
const emptyRows = {
  ...blank(['storeName', 'storeAbbrev', 'applyReason', 'storeType', 'applicationType']),
  ...blank(['originalStore', 'originalStoreName', 'belongCustomerGroupName', 'belongCustomerGroupCode']),
  ...blank(['agentCustomerName', 'agentCustomerCode', 'serviceCustomerName', 'serviceCustomerCode']),
  ...blank(['province', 'city', 'county', 'storeDecorationLevel', 'decorationVersion', 'decorationMode']),
  ...blank([...amounts, ...areas, 'contractStartDate', 'contractEndDate']),
  ownStore: null,
}

function controllersOf(stored: Application) {
  const isFlat =
    stored.actualControllerIdCardImageUrls || stored.actualControllerName || stored.actualControllerIdcard
  const controllerOf = (entry: object, base: object) => ({
    ...base,
    ...each(entry, controllerTexts, value => String(value ?? '')),
    ...each(entry, controllerPhotos, listOf),
  })
  return isFlat
    ? [controllerOf(stored, { currentlyValid: stored.currentlyValid ?? true })]
    : rowsOf(stored.actualControllerList).map(one => controllerOf(one, one))
}

function licencesOf(stored: Application) {
  const photoOf = (entry: ApplicationLicence) => entry.businessLicenseUrls || entry.businessLicenseImageUrls
  const isFlat = photoOf(stored) || stored.businessLicenseName || stored.taxIdentificationNumber
  const licenceOf = (entry: ApplicationLicence, base: object) => ({
    ...base,
    ...each(entry, licenceTexts, (value, name) =>
      /Valid(From|To)$/.test(name) ? asDay(value) : (value ?? ''),
    ),
    businessLicenseUrls: listOf(photoOf(entry)),
    legalPersonIdCardImageUrls: listOf(entry.legalPersonIdCardImageUrls),
    ...each({ ...entry, currentlyValid: entry.currentlyValid ?? true }, licenceFlags, asFlag),
  })
  return isFlat ? [licenceOf(stored, {})] : rowsOf(stored.businessLicenseList).map(one => licenceOf(one, one))
}

export function normalizeLoadedApplication(stored: Application): Application {
  const county = stored.county || stored.district
  const region = { ...stored, county, district: stored.district || county }
  return {
    ...emptyRows,
    ...stored,
    ...each(stored, ['ownStore'], given(asFlag)),
    ...each(region, ['province', 'city', 'county', 'district'], given(String)),
    agentCustomerCode: stored.agentCustomerCode || stored.agentSapCode || '',
    serviceCustomerCode: stored.serviceCustomerCode || stored.serviceSapCode || '',
    ...each(stored, [...firstDays, ...lastDays], given(asDay)),
    ...each(stored, codeLists, (codes, name) => asTexts(codes || (stored as Values)[`${name}List`])),
    ...each(stored, fileLists, listOf),
    ...each(stored, ['otherAttachments'], given(asTexts)),
    actualControllerList: controllersOf(stored),
    businessLicenseList: licencesOf(stored),
    warehouseList: rowsOf(stored.warehouseAddrList ?? stored.warehouseList),
    bankInfoList: rowsOf(stored.bankInfoList).map(account => ({
      ...account,
      bankAccountOpeningPermitUrls: listOf(account.bankAccountOpeningPermitUrls),
    })),
  }
}

/** The body of an application. The store gets the name on its licence, unless `keepStoreName` is set. */
export function buildSubmitRecord(form: Application, keepStoreName = false): StoreApplication {
  const [controller = {}] = rowsOf(form.actualControllerList)
  const [licence = {}] = rowsOf(form.businessLicenseList)
  const asItIs = given(value => value)
  const flat = {
    ...form,
    ...each(controller, controllerTexts, asItIs),
    ...each(controller, controllerPhotos, given(asAddresses)),
    ...each(licence, [...licenceTexts, ...licenceFlags], asItIs),
    ...each(licence, [...licencePhotos, 'businessLicenseImageUrls'], given(asAddresses)),
  }
  const at = (time: string) => (day: unknown) => (day ? showTime(day, `YYYY-MM-DD [${time}]`) : undefined)
  const record: Values = {
    ...flat,
    ...each(flat, [...amounts, ...areas], value =>
      isEmpty(value) ? undefined : parseFloat(String(value)) || 0,
    ),
    ...each(flat, ['contractStartDate', 'contractEndDate', 'storeRent'], value => (value ? undefined : null)),
    ...each(flat, firstDays, at('00:00:00')),
    ...each(flat, lastDays, at('23:59:59')),
    ...each(flat, codeLists, codes => listOf(codes).join()),
    ...each(flat, fileLists, asAddresses),
    ...(!keepStoreName && { storeName: licence.businessLicenseName }),
    ...(form.agentCustomerCode && { agentSapCode: form.agentCustomerCode }),
    ...(form.serviceCustomerCode && { serviceSapCode: form.serviceCustomerCode }),
    country: 'CN',
    businessScopeList: listOf(form.businessScopeList),
    warehouseAddrList: rowsOf(form.warehouseList).map(warehouse => ({
      ...warehouse,
      country: 'CN',
      addrServiceRange: asTexts(warehouse.addrServiceRange),
    })),
    bankInfoList: rowsOf(form.bankInfoList).map(account => ({
      ...account,
      bankAccountOpeningPermitUrls: asAddresses(account.bankAccountOpeningPermitUrls),
    })),
  }
  for (const name of formOnly) delete record[name]
  return record
}

/**
 * The data that is sent with an approver's action. It also contains the lists of the form. If an approver has named the
 * store, the name stays.
 */
export function buildApprovalRecord(form: Application, mayEdit: boolean) {
  const isEdited = mayEdit || String(form.approvalStatus) === '4' || form.flowEdit === '1'
  const isNamed = !!form.storeName && form.storeName !== form.businessLicenseName
  return { ...form, ...buildSubmitRecord(form, isNamed), flowEdit: isEdited ? '1' : '0' }
}
