import type { DeliveryAddress } from '@/api/beforesaleAddress'
import type { BillingHeader } from '@/api/beforesaleHeader'
import { Collection } from '../kit/collection'
import { departments, type Department, type User } from './people'
import { place } from './places'
import { rows } from '../kit/sample'

/** Who buys parts: on whose account, and where the goods go. */

export const merchants = departments.filter(({ kind }) => kind === 'provider' || kind === 'agent')
export const stores = departments.filter(({ merchant }) => merchant)

// ---- whom the maker invoices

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

export interface Header extends BillingHeader {
  merchantCode: string
  sapCustomerCode: string
}

export const headers = new Collection<Header>(
  merchants.flatMap((merchant, m) =>
    // one has more than a page of them
    rows(m ? 2 : branches.length, i => ({
      merchantCode: merchant.code,
      sapCustomerCode: `10${merchant.id}${String(i + 1).padStart(2, '0')}`,
      customerCode: merchant.code,
      customerName: i ? `${merchant.name}${branches[i]}分公司` : merchant.name,
      registeredAddress: `${i ? branches[i] : ''}人民路${18 + i * 7}号创业大厦${3 + i}层`,
      registeredPhone: `0571-88${merchant.id}${String(i + 1).padStart(2, '0')}`,
      accountDtoList: [
        { accountType: '40', accountBalance: 86520.5 - i * 5210.75 },
        { accountType: '60', accountBalance: 3200 - i * 150 },
      ],
      isDefaultHeader: i ? 0 : 1,
    })),
  ),
)
export const headersOf = (user: User) => headers.where(header => header.merchantCode === user.merchant?.code)
export const defaultHeader = (merchantCode?: string) => {
  const own = headers.rows.filter(header => header.merchantCode === merchantCode)
  return own.find(({ isDefaultHeader }) => isDefaultHeader) ?? own[0]
}

/** What stores may order parts for; a new one has no limit yet. Direct supply is paid from the merchant's accounts. */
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

/** "40" pays for parts, a store's quota takes its place; "60" holds rebates. Undefined: without a limit. */
export function balanceOf(payer: Payer, accountType: AccountType): number | undefined {
  const account = accountOf(payer, accountType)
  return account ? Number(account.accountBalance) : accountType === '40' ? quotaOf(payer.buyer) : 0
}

/** Takes the amount from the account; one below 0 is given back. */
export function charge(payer: Payer, accountType: AccountType, amount: number) {
  const left = Math.round(((balanceOf(payer, accountType) ?? 0) - amount) * 100) / 100
  const account = accountOf(payer, accountType)
  if (account) account.accountBalance = left
  else if (accountType === '40' && quotas.has(payer.buyer.code)) quotas.set(payer.buyer.code, left)
}

// ---- where goods go

interface Address extends DeliveryAddress {
  id: string
  /** The merchant or store that it belongs to. */
  owner: string
  warehouseCode: string
  addressType?: string
  addressLabel?: string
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
const people = ['陈志强', '何春梅', '吴建国', '徐晓燕', '方文斌']

const address = (owner: Department, i: number): Omit<Address, 'id'> => ({
  owner: owner.code,
  warehouseCode: `W${owner.id}${String(i + 1).padStart(2, '0')}`,
  country: 'CN',
  countryName: '中国',
  ...place(owner.merchant ? owner.code.slice(2) : counties[i % counties.length]!),
  detailedAddress: `文三路${12 + i * 16}号${i + 1}幢仓库`,
  contactPhone: `1370000${String(1000 + i * 37 + Number(owner.id)).slice(-4)}`,
})

const addresses = new Collection<Address>(
  [
    ...merchants.flatMap((merchant, m) =>
      rows(m ? 4 : 15, i => ({
        ...address(merchant, i),
        contactPerson: people[i % people.length],
        addressType: '1',
        // some take vehicles, the others parts
        addressLabel: i % 4 === 3 ? '1' : '2',
        isDefaultDeliveryAddress: i === 1 || i === 3 ? 1 : 0,
      })),
    ),
    ...stores.flatMap(store =>
      rows(3, i => ({
        ...address(store, i),
        contactName: people[i % people.length],
        addrServiceRange: ['1', '1,2', '2'][i],
        defaultAddress: i === 1 ? 1 : 0,
      })),
    ),
  ],
  { merchantCode: one => one.owner },
)
export const addressesOf = (owner?: Department) => addresses.where(one => one.owner === owner?.code)

/** Where the goods of a merchant or store lie: at its default address, for an agent the one that takes vehicles. */
export const warehouseOf = (owner: Department) =>
  addressesOf(owner).rows[owner.kind === 'agent' ? 3 : 1]?.warehouseCode ?? 'W1001'
