/*
 * Keeps each store's archive as rows in separate collections, one per section, joined by
 * `storeCode`. `openStore` spreads an application over these sections, and `storeRow` gathers some
 * of them again into one row for lists. What a user may see is narrowed from the `user` section,
 * which holds the main row of a store. When the module loads, the code at the end fills the
 * archive through the same `openStore`, so the collections and helpers it uses must be defined
 * above it.
 */
import dayjs from 'dayjs'
import type { SoftwareFee, StoreArchiveUserRecord, StoreModule, StoreSections } from '@/api/beforesaleStore'
import type { StoreApplication } from '@/api/beforesaleStoreApply'
import { Collection } from '../kit/collection'
import { hoursAgo, now, rows } from '../kit/sample'
import { mayRead } from './approvals'
import { addresses, merchants, stores } from './buyers'
import type { User } from './people'
import { place } from './places'
import { sampleStore } from './storeSamples'

/** The archive of all stores: those that sample users work in, and others. */

type Stored<Row> = Row & { id: string; storeCode?: string }
const section = <Module extends StoreModule>() => new Collection<Stored<StoreSections[Module]>>([])

/**
 * `satisfies` makes a missing section a compile error, yet keeps the row type of each key, which
 * `sectionOf` relies on for its result type.
 */
export const archive = {
  user: section<'user'>(),
  sales: section<'sales'>(),
  service: section<'service'>(),
  basic: section<'basic'>(),
  decoration: section<'decoration'>(),
  actual: section<'actual'>(),
  business: section<'business'>(),
  /** The same records as the delivery addresses at the checkout. */
  warehouse: addresses.where(({ storeCode }) => !!storeCode),
  bank: section<'bank'>(),
  head: section<'head'>(),
  'online/account': section<'online/account'>(),
  'online/info': section<'online/info'>(),
  'min/program': section<'min/program'>(),
  jd: section<'jd'>(),
  tm: section<'tm'>(),
  tb: section<'tb'>(),
  dy: section<'dy'>(),
  'dy/local': section<'dy/local'>(),
  ks: section<'ks'>(),
  'ks/local': section<'ks/local'>(),
  mt: section<'mt'>(),
  dewu: section<'dewu'>(),
  pdd: section<'pdd'>(),
  gaode: section<'gaode'>(),
} satisfies Record<StoreModule, unknown>

export const softwareFees = new Collection<Stored<SoftwareFee>>([])

/** A store's rows in a section. */
export const sectionOf = <Module extends StoreModule>(module: Module, storeCode?: string) =>
  (archive[module] as unknown as Collection<Stored<object>>).where(
    row => row.storeCode === storeCode,
  ) as unknown as (typeof archive)[Module]

/** The stores in a user's lists: all for the maker's staff, a merchant's stores, or the user's own store. */
export const storesOf = ({ kind, store, merchant }: User) =>
  archive.user.where(
    row =>
      kind === 'maker' ||
      (store ? row.storeCode === store.code : row.belongCustomerGroupCode === merchant?.code),
  )

/** The stores that a user can read, including those whose code is in `related` of one of their approvals. */
export function readableStores(user: User) {
  // Rows are compared by identity, not by code. Both sets are built once per call, so a store
  // opened afterwards is not in a result obtained earlier.
  const own = new Set(storesOf(user).rows)
  const readable = new Set(archive.user.rows.filter(row => own.has(row) || mayRead(user, row.storeCode)))
  return archive.user.where(row => readable.has(row))
}

/**
 * Takes a comma-separated string or an array, because `String` joins an array with commas. '1,2'
 * gives ['1', '2'], and undefined or an empty string gives an empty list, not [''].
 */
const split = (several?: string | string[]) =>
  String(several ?? '')
    .split(',')
    .filter(Boolean)

/** A store for lists and pickers, with data from its other sections. */
export function storeRow(store: Stored<StoreArchiveUserRecord>): Stored<StoreArchiveUserRecord> {
  const { storeCode } = store
  const [sales] = sectionOf('sales', storeCode).rows
  const [service] = sectionOf('service', storeCode).rows
  // A store can have several controllers and licences. Only the first controller with status '1'
  // and the first licence marked as valid are shown; without one, the fields taken from it are
  // undefined.
  const controller = sectionOf('actual', storeCode).rows.find(({ statusType }) => statusType === '1')
  const licence = sectionOf('business', storeCode).rows.find(({ currentlyValid }) => currentlyValid)
  // Builds a new object, so assigning to its fields does not change the archive. The derived
  // fields come after the spread and replace stored ones, even with undefined. A stored
  // `cooperationYear` is kept, otherwise whole years since creation are counted: 20 months give 1.
  // A store without a decoration row gets no value.
  return {
    ...store,
    serviceRangeList: split(store.serviceRange),
    headerName: sales?.agentBelongingHeaderName ?? service?.serviceBelongHeaderName,
    serviceBelongHeaderCode: service?.serviceBelongHeaderCode,
    serviceBelongHeaderName: service?.serviceBelongHeaderName,
    isExpressStore: !!service?.isExpressStore,
    acreage: sectionOf('basic', storeCode).rows[0]?.declarationArea,
    actualBusinessAddress: licence?.actualBusinessAddress,
    cooperationYear: sectionOf('decoration', storeCode).rows.length
      ? (store.cooperationYear ?? dayjs().diff(store.storeCreateTime, 'year'))
      : undefined,
    actualControllerName: controller?.actualControllerName,
    controllerPhone: controller?.controllerPhone,
  }
}

/**
 * Copies just the named fields. A name that the row lacks still becomes a key, with the value
 * undefined, so it can overwrite an earlier field when spread.
 */
const some = <Row, Name extends keyof Row>(row: Row, ...names: Name[]) =>
  Object.fromEntries(names.map(name => [name, row[name]])) as Pick<Row, Name>

export function newCode(county = '') {
  // The next number is the count of codes with this prefix plus one: two stores in 330106 give
  // MS330106003. This relies on numbers being used without gaps and rows staying in the archive.
  // Codes that start differently, such as the MD ones below, are not counted.
  const taken = archive.user.rows.filter(({ storeCode }) => storeCode?.startsWith(`MS${county}`))
  return `MS${county}${String(taken.length + 1).padStart(3, '0')}`
}

/** Creates a store's archive from its application. `given` overrides fields of the section "user". */
export function openStore(application: StoreApplication, given: StoreArchiveUserRecord = {}) {
  const storeCode = given.storeCode ?? newCode(application.county)
  // Read before the insert, so the first store gets number 1, with the id 3501 and the code
  // SQ880001.
  const number = archive.user.rows.length + 1
  // `given` is spread last and so wins over the application and the defaults. The sample stores
  // use this to set their code, id, status and creation time.
  const store = archive.user.insert({
    ...some(application, 'storeName', 'storeAbbrev', 'storeType', 'applicationType'),
    ...some(application, 'originalStore', 'originalStoreName'),
    ...some(application, 'belongCustomerGroupCode', 'belongCustomerGroupName'),
    ...place(application.county ?? ''),
    storeCode,
    storeId: String(3500 + number),
    storeAuthCode: `SQ${880000 + number}`,
    serviceRange: application.businessRange,
    storeStatus: '1',
    businessStatus: '1',
    businessStartTime: '08:30:00',
    businessEndTime: '19:00:00',
    storeCreateTime: now(),
    ...given,
  })
  fileBusiness(storeCode, application)
  filePremises(storeCode, application)
  filePeople(storeCode, application)
  // The online sections are filed only for a range that contains '1', the same test that gives the
  // store a sales row.
  if (split(application.businessRange).includes('1')) fileOnline(storeCode, application)
  // The index is taken before the reversal, so numbers follow the application while rows go in
  // last to first. As the newest row is listed first, the application's first warehouse ends up on
  // top with number 01: for store 3501 its code is W350101.
  for (const [at, warehouse] of [...(application.warehouseAddrList ?? []).entries()].reverse()) {
    // Taken out of the address because they are stored in another form: the default flag under
    // another name as 1 or 0, the range as a string.
    const { isDefaultDeliveryAddress, addrServiceRange, ...address } = warehouse
    // Goes into the shared address collection. Its `storeCode` is what makes the row appear in
    // `archive.warehouse`.
    addresses.insert({
      ...address,
      storeCode,
      owner: storeCode,
      warehouseCode: `W${store.storeId}${String(at + 1).padStart(2, '0')}`,
      addrServiceRange: String(addrServiceRange ?? ''),
      defaultAddress: Number(isDefaultDeliveryAddress) ? 1 : 0,
    })
  }
  // Reversed for the same reason as the warehouses. The spread copies the list first, since
  // `reverse` works in place and would reorder the application's own accounts.
  for (const { bankAccountOpeningPermitUrls, ...account } of [...(application.bankInfoList ?? [])].reverse())
    archive.bank.insert({
      ...account,
      storeCode,
      bankCardTab: 1,
      paymentBankAccountOcr: split(bankAccountOpeningPermitUrls)[0],
    })
  return store
}

function fileBusiness(storeCode: string, application: StoreApplication) {
  // The two tests below are independent: '1,2' files both a sales and a service row, and a range
  // with neither files none, which leaves `headerName` empty in `storeRow`.
  const range = split(application.businessRange)
  const [code, name] = ['N129', '岚拓华东销售有限公司']
  if (range.includes('1'))
    archive.sales.insert({
      storeCode,
      belongSalesCompanyCode: code,
      belongSalesCompanyName: name,
      agentBelongingHeaderCode: application.agentSapCode,
      agentBelongingHeaderName: application.agentCustomerName,
    })
  if (range.includes('2'))
    archive.service.insert({
      storeCode,
      serviceBelongSalesCompanyCode: code,
      serviceBelongSalesCompanyName: name,
      serviceBelongSalesOrganizationCode: '2000',
      serviceBelongSalesOrganizationName: '售后服务',
      serviceBelongHeaderCode: application.serviceSapCode,
      serviceBelongHeaderName: application.serviceCustomerName,
      ...some(application, 'serviceRange', 'vehiclesServiceType', 'serviceBrand'),
      isExpressStore: false,
    })
}

function filePremises(storeCode: string, application: StoreApplication) {
  archive.basic.insert({
    storeCode,
    ...some(application, 'ownStore', 'contractStartDate', 'contractEndDate', 'storeRent'),
    ...some(application, 'transferFee', 'warehouseRent', 'annualPropertyFee'),
    ...some(application, 'declarationArea', 'warehouseArea', 'maintenanceArea', 'sparePartWarehouseArea'),
  })
  // Every store needs this row, since the set-up task only updates existing decoration rows. The
  // deposit is a starting value that a paid deposit replaces.
  archive.decoration.insert({
    storeCode,
    ...some(application, 'storeDecorationLevel', 'decorationVersion', 'decorationMode'),
    decorationDeposit: 10000,
  })
}

function filePeople(storeCode: string, application: StoreApplication) {
  // The order of the photos matters: the first is the front and the second the back. With a single
  // photo the back is undefined.
  const sides = (photos?: string | string[]) => {
    const [idCardFrontUrl, idCardBackUrl] = split(photos)
    return { idCardFrontUrl, idCardBackUrl }
  }
  archive.actual.insert({
    storeCode,
    ...some(application, 'actualControllerName', 'actualControllerIdcard', 'controllerPhone'),
    ...some(application, 'relationshipWithLegalPerson', 'statusType', 'actualControllerIdCardImageUrls'),
    ...sides(application.actualControllerIdCardImageUrls),
  })
  // The archive and the application name many of these fields differently, so they are mapped one
  // by one. A field that has the same name in both can join the lists in `some`.
  archive.business.insert({
    storeCode,
    ...some(application, 'businessLicenseName', 'registeredAddress', 'registeredCapital', 'registeredPhone'),
    ...some(application, 'legalPersonName', 'legalPersonPhone', 'currentlyValid', 'longitude', 'latitude'),
    ...some(application, 'registeredEqualsActualBusinessAddress', 'actualBusinessAddress'),
    taxpayerIdentificationNumber: application.taxIdentificationNumber,
    businessLicenseType: application.businessLicenseValidityType,
    businessLicenseStartDate: application.businessLicenseValidFrom,
    businessLicenseEndDate: application.businessLicenseValidTo,
    legalPersonIdcard: application.legalPersonIdCard,
    legalPersonIdcardType: application.legalPersonIdCardValidType,
    legalPersonIdcardStartDate: application.legalPersonIdCardValidFrom,
    legalPersonIdcardEndDate: application.legalPersonIdCardValidTo,
    electronicSignatureContact: application.electronicSealContactPerson,
    electronicSignaturePhone: application.electronicSealPhone,
    electronicSignatureIdcard: application.electronicSealIdCard,
    electronicSignatureEmail: application.electronicSealEmail,
    businessLicenseUrl: split(application.businessLicenseUrls)[0],
    ...sides(application.legalPersonIdCardImageUrls),
  })
}

/** Adds the store's contact for the bank. No screen can enter it, but the store cannot be registered without it. */
function fileOnline(storeCode: string, application: StoreApplication) {
  archive['online/info'].insert({
    storeCode,
    adminName: application.electronicSealContactPerson,
    adminPhone: application.electronicSealPhone,
  })
  archive['min/program'].insert({ storeCode, storeName: application.storeName, platformStoreStatus: '1' })
}

// ---- sample data

const provider = merchants.find(({ kind }) => kind === 'provider')!
const agent = merchants.find(({ kind }) => kind === 'agent')!
/**
 * Marks a store as open, and makes it older as `i` grows: 1 gives 3500 hours ago, 28 gives 44000.
 */
const since = (i: number) => ({ businessStatus: '2', storeCreateTime: hoursAgo(2000 + i * 1500) })

rows(22, i => {
  // Odd numbers belong to the agent and even ones to the provider. Shifting `i` right by one
  // advances the county once per pair, so both lists are walked evenly. Every third store,
  // starting with 0, has the range '1,2'.
  const application =
    i % 2
      ? sampleStore(i, agent, ['320505', '320506', '320507', '320509'][(i >> 1) % 4]!, i % 3 ? '1' : '1,2')
      : sampleStore(i, provider, ['330102', '330105', '330109', '330111'][(i >> 1) % 4]!, i % 3 ? '2' : '1,2')
  // Counts the age down from 28, so that stores inserted later are also newer and the list order
  // agrees with the creation times.
  openStore(application, since(28 - i))
})

stores.forEach(({ id, code, name, kind, merchant }, i) => {
  // The county is the store's code without its first two characters.
  const application = sampleStore(30 + i, merchant!, code.slice(2), kind === 'agentStore' ? '1,2' : '2')
  // these stores already have their warehouses
  openStore(
    { ...application, storeName: name, storeAbbrev: name, warehouseAddrList: [] },
    { storeCode: code, storeId: id, ...since(9 + i * 2) },
  )
  // Must follow `openStore`, which creates the service row with `isExpressStore` set to false.
  for (const service of sectionOf('service', code).rows) service.isExpressStore = kind === 'directStore'

  // Every fourth store, starting with the one at index 3, gets no accounts or fees, so the empty
  // case also occurs in the samples.
  rows(i % 4 === 3 ? 0 : 2, at => {
    archive['online/account'].insert({
      storeCode: code,
      serviceRange: kind === 'agentStore' ? '1,2' : '2',
      platformName: String(4 - at),
      accountCode: `ZT${id}0${at + 1}`,
      accountName: `岚拓${name}`,
    })
    // Both fees run from 100 days ago to 265 days ahead, 365 days in all. The first costs 680 and
    // the second 1200.
    softwareFees.insert({
      storeCode: code,
      chargeCategory: String(2 - at),
      totalAmount: 680 + at * 520,
      startDate: hoursAgo(24 * 100).slice(0, 10),
      endDate: hoursAgo(-24 * 265).slice(0, 10),
    })
  })
})

// a search for the code of 远途西湖文三路店 also finds this store, and lists it first
openStore(sampleStore(40, provider, '330106', '2'), { storeCode: 'MD3301061', ...since(1) })
