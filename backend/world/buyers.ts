import type { CustomerAddress } from '@/api/beforesaleCustomer'
import type { InvoiceTitleRecord } from '@/api/beforesaleHeader'
import { Collection } from '../kit/collection'
import { book, type Voucher } from './ledger'
import { departments, type Department, type User } from './people'
import { place } from './places'
import { rows } from '../kit/sample'

/** The buyers of parts, with their accounts and delivery addresses. */

/**
 * Newly approved customers and stores are added to these two lists, but not to `departments`, because nobody works
 * there.
 */
export const merchants = departments.filter(({ kind }) => kind === 'provider' || kind === 'agent')
export const stores = departments.filter(({ merchant }) => merchant)

const people = ['陈志强', '何春梅', '吴建国', '徐晓燕', '方文斌']

// ---- billing headers

const branches = [
  '总部',
  '宁波',
  '温州',
  '嘉兴',
  '湖州',
  '绍兴',
  '金华',
  '衢州',
  '舟山',
  '台州',
  '丽水',
  '义乌',
]

/** The id of a merchant's profile in the customers. */
export const customerIdOf = (merchant: Department) => `5${merchant.id}`

export interface Header extends InvoiceTitleRecord {
  id: string
  merchantCode: string
  sapCustomerCode: string
}

/** The owner of headers and addresses. `id` has the same length as a department's. */
type Owner = Pick<Department, 'id' | 'code' | 'name' | 'kind' | 'merchant'>

export const sampleHeader = (merchant: Owner, i: number): Omit<Header, 'id'> => {
  const customerName = i ? `${merchant.name}${branches[i]}分公司` : merchant.name
  const registeredAddress = `${i ? branches[i] : ''}人民路${18 + i * 7}号创业大厦${3 + i}层`
  const person = people[(Number(merchant.id) + i) % people.length]
  const phone = `138${merchant.id}${1100 + i}`
  const idCard = `33010619${75 + i}0412${merchant.id}`
  const sapCustomerCode = `10${merchant.id}${String(i + 1).padStart(2, '0')}`
  return {
    merchantCode: merchant.code,
    customerBasicInfoId: customerIdOf(merchant),
    sapCustomerCode,
    customerCode: sapCustomerCode,
    customerName,
    customerAbbreviation: merchant.name.slice(0, 4),
    // the second header is for sales and service
    customerCategoryList: i === 1 ? ['1', '2'] : [merchant.kind === 'agent' ? '1' : '2'],
    isDefaultHeader: i ? 0 : 1,
    isDefaultAgentHeader: 0,
    saleDeposit: 20000,
    afterSalesDeposit: 10000,
    legalPerson: person,
    legalPersonPhone: phone,
    legalPersonIdcard: idCard,
    taxpayerIdentificationNumber: `91330106MA${merchant.id}${String(i + 10)}XE`,
    businessLicenseName: customerName,
    registeredAddress,
    businessAddress: registeredAddress,
    registeredPhone: phone,
    registeredCapital: 200,
    billingType: i % 3 ? '2' : '1',
    isMailed: 0,
    isSelfInvoice: 0,
    invoiceContact: person,
    invoiceContactPhone: phone,
    invoiceEmail: `finance${merchant.id}@example.com`,
    electronicSignatureContact: person,
    electronicSignaturePhone: phone,
    electronicSignatureIdcard: idCard,
    customerBasicAttachList: [],
    accountDtoList: [
      { accountType: '40', accountBalance: 86520.5 - i * 5210.75 },
      { accountType: '60', accountBalance: 3200 - i * 150 },
    ],
  }
}

export const headers = new Collection<Header>(
  // the first merchant has more than a page of headers
  merchants.flatMap((merchant, m) => rows(m ? 2 : branches.length, i => sampleHeader(merchant, i))),
)
export const headersOf = (user: User) => headers.where(header => header.merchantCode === user.merchant?.code)
export const defaultHeader = (merchantCode?: string) => {
  const own = headers.rows.filter(header => header.merchantCode === merchantCode)
  return own.find(({ isDefaultHeader }) => isDefaultHeader) ?? own[0]
}

/**
 * The stores' quotas for parts. A new store has no limit yet. A store with direct supply uses its merchant's accounts.
 */
const quotas = new Map(
  stores
    .filter(({ kind, code }) => kind !== 'directStore' && code !== 'MD320104')
    .map(({ code }, i) => [code, 12800.5 - i * 640]),
)
export const quotaOf = (store?: Department) => quotas.get(store?.code ?? '')

interface Payer {
  buyer: Department
  header?: Header
}
type AccountType = '40' | '60'

const accountOf = ({ buyer, header }: Payer, accountType: AccountType) =>
  buyer.kind === 'store' || buyer.kind === 'agentStore'
    ? undefined
    : header?.accountDtoList?.find(one => one.accountType === accountType)

/**
 * The balance of an account: "40" for parts (a store uses its quota instead), "60" for rebates. Undefined means that
 * there is no limit.
 */
export function balanceOf(payer: Payer, accountType: AccountType): number | undefined {
  const account = accountOf(payer, accountType)
  return account ? Number(account.accountBalance) : accountType === '40' ? quotaOf(payer.buyer) : 0
}

/** The code of the account in the ledger. For a quota, it is the store's code. */
export const accountCodeOf = (payer: Payer, accountType: AccountType) =>
  accountOf(payer, accountType) ? `${payer.header!.sapCustomerCode}${accountType}` : payer.buyer.code

/** Charges an account. A negative amount is a refund. */
export function charge(payer: Payer, accountType: AccountType, amount: number, voucher: Voucher) {
  const left = Math.round(((balanceOf(payer, accountType) ?? 0) - amount) * 100) / 100
  const account = accountOf(payer, accountType)
  if (account) account.accountBalance = left
  else if (accountType === '40' && quotas.has(payer.buyer.code)) quotas.set(payer.buyer.code, left)
  else return
  book(accountCodeOf(payer, accountType), -amount, voucher)
}

// ---- delivery addresses

export interface Address extends CustomerAddress {
  id: string
  /** The code of the merchant or store. */
  owner: string
  /** For the warehouse of a store. */
  storeCode?: string
  warehouseCode: string
}

const counties = [
  '330106',
  '330108',
  '330110',
  '330203',
  '330302',
  '320104',
  '320508',
  '320506',
  '310115',
  '510104',
]

const address = (owner: Owner, i: number): Omit<Address, 'id'> => ({
  owner: owner.code,
  warehouseCode: `W${owner.id}${String(i + 1).padStart(2, '0')}`,
  country: 'CN',
  countryName: '中国',
  ...place(owner.merchant ? owner.code.slice(2) : counties[i % counties.length]!),
  detailedAddress: `文三路${12 + i * 16}号${i + 1}幢仓库`,
  contactPhone: `1370000${String(1000 + i * 37 + Number(owner.id)).slice(-4)}`,
})

export function sampleAddress(merchant: Owner, i: number, county?: string): Omit<Address, 'id'> {
  const where = { ...address(merchant, i), ...(county && place(county)) }
  return {
    ...where,
    basicInfoId: customerIdOf(merchant),
    addressFullName: [where.provinceName, where.cityName, where.countyName, where.detailedAddress].join(''),
    area: String(120 + i * 15),
    country: 'CN',
    contactPerson: people[i % people.length],
    addressType: '1',
    // some addresses are for vehicles, the others for parts
    addressLabel: i % 4 === 3 ? '1' : '2',
    isDefaultDeliveryAddress: i === 1 || i === 3 ? 1 : 0,
  }
}

export const addresses = new Collection<Address>(
  [
    ...merchants.flatMap((merchant, m) =>
      rows(m ? (merchant.kind === 'agent' ? 12 : 4) : 15, i => sampleAddress(merchant, i)),
    ),
    // an address for invoices, not for goods
    { ...sampleAddress(merchants[0]!, 16), addressType: '2', addressLabel: '3' },
    ...stores.flatMap(store =>
      rows(3, i => ({
        ...address(store, i),
        storeCode: store.code,
        addressType: '1',
        area: String(40 + i * 15),
        contactName: people[i % people.length],
        addrServiceRange: ['1', '1,2', '2'][i],
        defaultAddress: i === 1 ? 1 : 0,
      })),
    ),
  ],
  { merchantCode: one => one.owner, addressLabel: one => String(one.addressLabel || '2') },
)
export const addressesOf = (owner?: Department) => addresses.where(one => one.owner === owner?.code)

/** The warehouse of a merchant or store: its default address, or for an agent the one for vehicles. */
export const warehouseOf = (owner: Department) =>
  owner.kind === 'maker' ? 'W1001' : `W${owner.id}${owner.kind === 'agent' ? '04' : '02'}`
