/** The checks that involve several tabs of a profile, and the request body. */
import { addressesOf, normalizeMultiValue, type Licence, type Premises } from './normalise'
import { label, key } from './wording'
import type {
  StoreArchiveUserRecord,
  StoreBankAccount,
  StoreController,
  StorePlatformAccount,
  StoreSales,
  StoreService,
  StoreWarehouse,
} from '@/api/beforesaleStore'
import { t } from '@/locale'
import { listOf } from '@/utils/listOf'
import { sameCode } from '@/utils/sameCode'

/** A section that the backend refuses to show is undefined. It then stays as it is. */
export interface StoreArchive {
  user: StoreArchiveUserRecord
  sales?: StoreSales
  service?: StoreService
  store?: Premises
  actual?: StoreController[]
  business?: Licence[]
  warehouse?: StoreWarehouse[]
  bank?: StoreBankAccount[]
  /** Only set if the accounts were edited. */
  onlinePlatform?: StorePlatformAccount[]
}

type Broken = [tabKey: string, message: string] | undefined

export function validateStoreArchive(archive: StoreArchive): Broken {
  const { actual = [], business = [], warehouse = [] } = archive
  const codes = business.map(one => String(one.taxpayerIdentificationNumber ?? '').trim()).filter(Boolean)
  const rules: [holds: unknown, tabKey: keyof StoreArchive, message: string][] = [
    [actual.length, 'actual', 'noController'],
    [actual.some(({ statusType }) => sameCode(statusType, '1')), 'actual', 'noneInOffice'],
    [business.length, 'business', 'noLicence'],
    [business.some(({ currentlyValid }) => currentlyValid === true), 'business', 'noneValid'],
    [new Set(codes).size === codes.length, 'business', 'sameCreditCode'],
    [
      warehouse.filter(({ defaultAddress }) => defaultAddress === true).length < 2,
      'warehouse',
      'twoDefaults',
    ],
  ]
  const broken = rules.find(([holds, tabKey]) => archive[tabKey] && !holds)
  return broken && [broken[1], t(key(`rule.${broken[2]}`))]
}

export function validateStoreAreas(serviceRange: unknown, store?: Premises): Broken {
  if (!store) return undefined
  const range = normalizeMultiValue(serviceRange)
  const lacks = (area: keyof Premises) => Number(store[area] ?? 0) <= 0
  if (range.includes('1') && lacks('declarationArea')) return ['store', t(key('rule.retailArea'))]
  const missing = (['maintenanceArea', 'sparePartWarehouseArea'] as const).filter(lacks)
  if (!range.includes('2') || !missing.length) return undefined
  const names = missing.map(area => t(label(area))).join(t(key('say.and')))
  return ['store', t(key('rule.serviceAreas'), [names])]
}

const sent = {
  user: `storeName storeAbbrev storeCode serviceRange applicationType originalStore originalStoreName
    belongCustomerGroupName belongCustomerGroupCode storeType storeStatus closureReason freezeReason storeAuthCode
    businessStatus businessStartTime businessEndTime`,
  store: `ownStore contractStartDate contractEndDate transferFee storeRent warehouseRent declarationArea
    annualPropertyFee warehouseArea maintenanceArea sparePartWarehouseArea`,
  sales: `belongSalesCompanyName belongSalesCompanyCode agentBelongingHeaderName agentBelongingHeaderCode
    systemUserId storeGrade serviceStarLevel tydAllScore`,
  service: `serviceBelongSalesCompanyName serviceBelongSalesCompanyCode serviceBelongSalesOrganizationName
    serviceBelongSalesOrganizationCode serviceBelongHeaderName serviceBelongHeaderCode serviceManager serviceRange
    vehiclesServiceType serviceBrand layerRating gradeServices storeServiceGrade isExpressStore`,
  actual: `actualControllerIdCardImageUrls actualControllerName actualControllerIdcard controllerPhone
    relationshipWithLegalPerson statusType`,
  business: `legalPersonOcr legalPersonName legalPersonPhone legalPersonIdcard legalPersonIdcardStartDate
    legalPersonIdcardEndDate legalPersonIdcardType businessLicenseOcr taxpayerIdentificationNumber
    businessLicenseName registeredAddress registeredEqualsActualBusinessAddress actualBusinessAddress longitude
    latitude registeredCapital businessLicenseType businessLicenseStartDate businessLicenseEndDate
    electronicSignatureContact electronicSignaturePhone electronicSignatureIdcard electronicSignatureEmail
    currentlyValid`,
  warehouse: 'addressType area province city county detailedAddress contactName contactPhone defaultAddress',
  bank: 'paymentBankAccountOcr bankType unionPayNumber bankName paymentBankAccount cardholderName',
  onlinePlatform: 'serviceRange platformName accountCode accountName',
} satisfies Record<keyof StoreArchive, string>

/** Edited as lists, sent as texts with commas. */
const joined: Record<string, (value: unknown) => unknown[]> = {
  serviceRange: listOf,
  vehiclesServiceType: listOf,
  serviceBrand: listOf,
  actualControllerIdCardImageUrls: addressesOf,
}

function fieldsOf(section: keyof StoreArchive, record: object) {
  const names = [...sent[section].split(/\s+/), 'id']
  const held = Object.entries(record).filter(([name, value]) => names.includes(name) && value !== undefined)
  return Object.fromEntries(
    held.map(([name, value]) => [
      name,
      Array.isArray(value) && joined[name] ? joined[name](value).join() : value,
    ]),
  ) as Record<string, unknown>
}

/** `loaded`: the warehouses before the user's changes. */
export function buildSaveRequest(archive: StoreArchive, loaded: StoreWarehouse[] = []) {
  const { user, sales, service, store, actual, business, warehouse, bank, onlinePlatform } = archive
  const range = normalizeMultiValue(user.serviceRange)
  const rowsOf = (section: keyof StoreArchive, rows: object[]) => rows.map(row => fieldsOf(section, row))

  function warehouseOf(row: StoreWarehouse) {
    const before = loaded.find(({ id }) => sameCode(id, row.id))
    const [was, is] = [listOf(before?.addrServiceRange), listOf(row.addrServiceRange)]
    return { ...fieldsOf('warehouse', row), ...(was.join() !== is.join() && { addrServiceRange: is }) }
  }

  return {
    isStartApprovalProcess: false,
    storeUserBasicInfoDTO: fieldsOf('user', user),
    ...(store && { storeBasicInfoDTO: fieldsOf('store', store) }),
    ...(sales && range.includes('1') && { storeSalesInfoDTO: fieldsOf('sales', sales) }),
    ...(service && range.includes('2') && { storeServiceInfoDTO: fieldsOf('service', service) }),
    ...(actual && { storeActualControllerInfoDTOList: rowsOf('actual', actual) }),
    ...(business && { storeBusinessLicenseInfoDTOList: rowsOf('business', business) }),
    ...(warehouse && { storeWarehouseAddressInfoDTOList: warehouse.map(warehouseOf) }),
    ...(bank && { storeBankInfoDTOList: rowsOf('bank', bank) }),
    ...(onlinePlatform && {
      storeOnlinePlatformAccountInfoDTOList: rowsOf('onlinePlatform', onlinePlatform),
    }),
  }
}
