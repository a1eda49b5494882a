/*
 * Builds the customers and the lists that belong to them, all while the module loads, so the order
 * of the statements matters. Headers and addresses of the additional merchants go into the shared
 * collections of `buyers` first, then the seeds become customers, and the other lists are
 * generated from the finished customers. Users reach customers through their merchant or through
 * an approval. `listsOf` gathers the rows of one customer by its id, and `profileOf` joins them
 * with the customer into one object.
 */
import type { Contract } from '@/api/beforesaleContract'
import type {
  ActualController,
  AgentBasicInfo,
  ChannelInfo,
  ChannelStaff,
  CustomerBankAccount,
  CustomerBasicInfo,
  CustomerProfile,
  CustomerSingles,
  PlatformAccount,
  ServiceBasicInfo,
} from '@/api/beforesaleCustomer'
import { Collection } from '../kit/collection'
import { picture } from '../kit/pictures'
import { hoursAgo, rows } from '../kit/sample'
import { mayRead } from './approvals'
import { banks } from './banks'
import { addresses, customerIdOf, headers, merchants, sampleAddress, sampleHeader, stores } from './buyers'
import { holdersOf, regionOf } from './fieldStaff'
import type { Department, User } from './people'
import { place } from './places'

/** The maker's customers: the merchants that sample users work for, and others that only have a profile. */

export interface Customer extends CustomerBasicInfo, CustomerSingles {
  /**
   * The digit 5 and the merchant's id, as made by `customerIdOf`. Headers, addresses and the other
   * lists refer to the customer by it.
   */
  id: string
  merchantCode: string
}

const counties = ['330212', '320505', '340104', '510105', '330302', '440106', '420106', '370202']
const brands = ['众行', '捷安', '绿驰', '联骑', '顺达', '远航', '风帆']
const scopes = [['1', '2'], ['2'], ['1'], ['2', '3'], ['1', '4']]

/** A customer with the same licence as in the simulated recognition, so that creating it again causes both warnings. */
const namesake: Department = { id: '2221', code: 'F330131', name: '杭州市晓风', kind: 'provider' }
headers.insert({ ...sampleHeader(namesake, 0), taxpayerIdentificationNumber: '91330106MA2B1XTE07' })
addresses.insert(sampleAddress(namesake, 1, '330106'))

/**
 * The position in this list later sets the application code and the dates. Each of the `merchants`
 * needs at least one store, because its county is cut from the store's code: 'MD320104' gives
 * '320104'.
 */
const seeds = [
  ...merchants.map(merchant => ({
    merchant,
    county: stores.find(store => store.merchant === merchant)!.code.slice(2),
    scope: [merchant.kind === 'agent' ? '1' : '2'],
  })),
  ...rows(20, i => {
    const county = counties[i % counties.length]!
    const scope = scopes[i % scopes.length]!
    // Only the first scope decides the kind: ['1', '2'] makes an agent, although that customer
    // gets a service record too.
    const kind = scope[0] === '1' ? 'agent' : 'provider'
    // two customers with the same name
    const brand = brands[(i === 12 ? 4 : i) % brands.length]
    // Rows 4 and 12 get the same name because they share not just the brand but also the county
    // 330302 and the kind. Their ids, 2205 and 2213, and their codes still differ.
    const merchant: Department = {
      id: String(2201 + i),
      code: `${kind === 'agent' ? 'D' : 'F'}${county.slice(0, 4)}${11 + i}`,
      name: `${place(county).cityName!.slice(0, 2)}${brand}${kind === 'agent' ? '电动车' : '车辆服务'}有限公司`,
      kind,
    }
    headers.insert(sampleHeader(merchant, 0))
    // Index 1 gives the default address, index 2 an ordinary one. Without `county`, the place
    // would be picked by index from the list in `buyers` and not match the customer.
    for (const at of [2, 1]) addresses.insert(sampleAddress(merchant, at, county))
    return { merchant, county, scope }
  }),
  { merchant: namesake, county: '330106', scope: ['2'] },
]

/**
 * Throws if nobody holds the post in that region, so each county used here needs a holder for
 * every post asked for.
 */
const firstHolder = (leaf: string, post: string) => holdersOf(leaf, post)[0]!.operId

const agentIn = (county: string): AgentBasicInfo => ({
  authorizedProvinceCode: place(county).province,
  authorizedCityCode: place(county).city,
  authorizedDistrictCodes: county,
  authorizedRegionText: '不含高校园区',
  priceIncreaseLevel: 'B',
  authorizedAreaLevel: '3',
  orderAvailableRebate: 0,
  cooperationAgreement: '1',
  createTime: hoursAgo(4000),
  updateTime: hoursAgo(700),
  agentBusinessCustomerStatus: '1',
  agentBusinessFreezeReasonList: [],
  agentBusinessCustomerApprovalStatus: '3',
  agentApprovalTime: hoursAgo(3950),
})

/**
 * Looks up the region for type '1', while `serviceIn` uses type '2', so the same county can lead
 * to different regions and people. Throws if the county has no such region.
 */
export function channelIn(county: string): ChannelInfo {
  const { topOrgId, leafOrgId } = regionOf(county, '1')!
  return {
    militaryRegion: topOrgId,
    lastLevelRegion: leafOrgId,
    militaryRegionManager: firstHolder(leafOrgId, 'P1301'),
    warZoneManager: firstHolder(leafOrgId, 'P1302'),
    regionalManager: firstHolder(leafOrgId, 'P1303'),
    salesperson: firstHolder(leafOrgId, 'P1304'),
    channelCustomerService: firstHolder(leafOrgId, 'P1305'),
  }
}

/**
 * The county must belong to a region of type '2' with holders of both posts, or this throws.
 */
export function serviceIn(county: string): ServiceBasicInfo {
  const { topOrgId, leafOrgId } = regionOf(county, '2')!
  return {
    region: topOrgId,
    area: leafOrgId,
    regionalManager: firstHolder(leafOrgId, 'P1306'),
    serviceManager: firstHolder(leafOrgId, 'P1307'),
    serviceProviderType: '1',
    undertakeProvinceCode: place(county).province,
    undertakeCityCode: place(county).city,
    undertakeDistrictCodes: county,
    cooperationAgreement: '2',
    customerGroupStatus: '1',
    freezeReason: '',
  }
}

/** Special cases by the customer's id. The last one has no agent, channel or service record. */
const unusual: Record<string, Partial<Customer>> = {
  52207: { customerStatus: '2', freezeReasonList: ['1', '3'] },
  52208: { customerStatus: '3' },
  52209: { approvalStatus: '1', approvalTime: undefined },
  52210: { agentBasicInfo: null, agentCustomerChannelInfo: null, serviceBasicInfo: null },
}

/**
 * The scope decides which records exist. Customer 52201 has the scope ['1', '2'] and gets all
 * three, with the ids 522011, 522012 and 522013; a scope of ['2'] gives only the service record.
 * The special cases are spread last so that they replace the generated values.
 */
export const customers = new Collection<Customer>(
  seeds.map(({ merchant, county, scope }, i): Customer => {
    const id = customerIdOf(merchant)
    return {
      id,
      applyCode: `KH2025${700101 + i}`,
      merchantCode: merchant.code,
      merchantName: merchant.name,
      customerClass: '1',
      customerTypeList: i % 4 === 3 ? ['1', '3'] : ['1'],
      customerCategoryList: scope,
      country: 'CN',
      province: place(county).province,
      city: place(county).city,
      county,
      detailedAddress: `文三路${12 + i * 9}号`,
      customerStatus: '1',
      freezeReasonList: [],
      deposit: 20000,
      approvalStatus: '3',
      approvalTime: hoursAgo(4100 + i * 530),
      createTime: hoursAgo(4200 + i * 530),
      updateTime: hoursAgo(90 + i * 61),
      agentBasicInfo: scope.includes('1') ? { id: `${id}1`, ...agentIn(county) } : null,
      agentCustomerChannelInfo: scope.includes('1') ? { id: `${id}2`, ...channelIn(county) } : null,
      serviceBasicInfo: scope.includes('2') ? { id: `${id}3`, ...serviceIn(county) } : null,
      ...unusual[id],
    }
  }),
  { customerCategory: customer => customer.customerCategoryList },
)

/** The customers in a user's list: all for the maker's staff, or the user's own merchant. */
export const customersOf = (user: User) =>
  customers.where(({ merchantCode }) => user.kind === 'maker' || merchantCode === user.merchant?.code)

/** The customers that a user can read, including those in their approvals. */
export function readableBy(user: User) {
  // Own customers are tested first, so the approvals are searched only for the others. An approval
  // gives access if its number or its `related` list contains the customer's id.
  const own = new Set(customersOf(user).rows)
  return customers.where(customer => own.has(customer) || mayRead(user, customer.id))
}

// ---- the lists of a customer

type Stored<Row> = Row & { id: string }

/** Rows for each customer. The first customer has more than a page. */
const ofEach = <Row extends object>(count: number, make: (customer: Customer, i: number) => Row) =>
  new Collection<Stored<Row>>(
    customers.rows.flatMap((customer, c) => rows(c ? count : 12, i => make(customer, i))) as Stored<Row>[],
  )

const persons = ['郑国华', '何丽萍', '潘志远', '范晓东', '石玉梅', '姚建平', '钱卫东']
/**
 * The same customer and `i` always give the same person, so lists can agree with each other. For
 * 52201, `i` 0 gives index 2, and the names repeat after seven rows.
 */
const personOf = ({ id }: Customer, i: number) => persons[(Number(id) + i) % persons.length]!

/**
 * One counter for the attachments of headers and bank accounts, which keeps their ids distinct.
 */
let lastDocument = 9000
const document = (attachType: string, name: string) => ({
  id: String(++lastDocument),
  attachType,
  attachLink: picture('document', name),
  attachName: `${name}.svg`,
  originalName: `${name}.svg`,
  extension: 'svg',
})
// Has to run after the headers of the additional merchants are inserted, or theirs would keep the
// empty list from `sampleHeader`.
for (const header of headers.rows.filter(({ isDefaultHeader }) => isDefaultHeader))
  header.customerBasicAttachList = [
    document('1', '身份证正面'),
    document('2', '身份证反面'),
    document('3', '营业执照'),
  ]

/**
 * Only the first customer has controllers with status '2', since the others stop after two rows.
 */
export const controllers = ofEach(2, (customer, i): ActualController => ({
  customerBasicInfoId: customer.id,
  actualController: personOf(customer, i),
  actualControllerIdcard: `33010619${70 + i}0815${customer.id.slice(1)}`,
  controllerPhone: `139${customer.id.slice(1)}${2000 + i}`,
  legalRelation: String(1 + (i % 5)),
  actualControllerStatus: i < 2 ? '1' : '2',
}))

/**
 * With 12 rows the highest bank index is 33, within the 38 banks; more than 13 rows would run past
 * the end. Odd rows are in the name of the customer's first controller and have no document. The
 * SAP code equals that of the customer's first header.
 */
export const bankAccounts = ofEach(2, (customer, i): CustomerBankAccount => ({
  customerBasicInfoId: customer.id,
  sapCustomerCode: `10${customer.id.slice(1)}01`,
  customerName: customer.merchantName,
  bankName: banks[i * 3]!.bankName,
  unionPayNumber: banks[i * 3]!.bankCode,
  bankCardType: i % 2 ? '2' : '1',
  paymentBankAccount: `62220212${customer.id}${1000 + i}`,
  cardholderName: i % 2 ? personOf(customer, 0) : customer.merchantName,
  customerBasicAttachList: i % 2 ? [] : [document('5', '开户许可证')],
}))

export const platformAccounts = ofEach(1, (customer, i): PlatformAccount => ({
  customerBasicInfoId: customer.id,
  platformName: String(1 + (i % 5)),
  accountCode: `ZT${customer.id}${10 + i}`,
  accountName: `${customer.merchantName!.slice(0, 4)}${i ? `${i + 1}号店` : '旗舰店'}`,
}))

/**
 * The count 0 leaves all customers but the first without staff. The staff codes depend on `i`
 * alone, so they would repeat if other customers had rows.
 */
export const channelStaff = ofEach(0, (customer, i): ChannelStaff => ({
  basicInfoId: customer.id,
  customerName: customer.merchantName,
  staffName: personOf(customer, i + 2),
  staffCode: `QD${3101 + i}`,
  staffType: String(1 + (i % 3)),
  mobilePhone: `1360571${4100 + i}`,
  approvalStatus: '3',
  country: 'CN',
  ...(i % 2 === 0 && place(customer.county!)),
}))

export const contracts = new Collection<Contract & { customerId: string }>(
  customers.rows.flatMap((customer, c) => {
    const kind = customer.agentBasicInfo ? '代理' : '服务'
    // Each contract ends when the next newer one starts: contract 1 runs from 9480 to 720 hours
    // ago, where contract 0 begins. Contract 0 ends 8040 hours in the future. The OA numbers leave
    // 40 places per customer, enough for the 14 rows.
    return rows(c ? 3 : 14, i => ({
      customerId: customer.id,
      contractNo: `HT2025${String(c + 1).padStart(2, '0')}${String(i + 1).padStart(3, '0')}`,
      contractNoOa: i % 3 ? `OA${88120 + c * 40 + i}` : undefined,
      contractName: `${customer.merchantName}${2026 - i}年度${kind}合同`,
      templateName: `${kind}合同 2024 版`,
      signDate: hoursAgo(700 + i * 8760),
      contractStatus: i ? '3' : '2',
      contractAmount: 200000 + i * 12500,
      province: customer.province,
      city: customer.city,
      county: customer.county,
      contractDescribe: i % 4 ? '' : '含年度考核与保证金条款，到期前 60 天协商续签。',
      startTime: hoursAgo(720 + i * 8760),
      endTime: hoursAgo(720 + (i - 1) * 8760),
      approvalTime: hoursAgo(730 + i * 8760),
    }))
  }),
)

/** The lists of a customer. */
export const listsOf = ({ id }: Pick<Customer, 'id'>) => ({
  actualControllerInfoList: controllers.where(row => row.customerBasicInfoId === id),
  headerInfoList: headers.where(row => row.customerBasicInfoId === id),
  customerBankInfoList: bankAccounts.where(row => row.customerBasicInfoId === id),
  customerDeliveryAddressList: addresses.where(row => row.basicInfoId === id),
  channelStaffProfileList: channelStaff.where(row => row.basicInfoId === id),
  contractInfoList: contracts.where(row => row.customerId === id),
  platformAccountsList: platformAccounts.where(row => row.customerBasicInfoId === id),
})

/**
 * Builds a new object on each call, so the lists are not stored in the customer and later changes
 * to them show up in the next profile.
 */
export const profileOf = (customer: Customer): CustomerProfile => ({
  ...customer,
  ...Object.fromEntries(Object.entries(listsOf(customer)).map(([name, list]) => [name, list.rows])),
})
