import { headers, merchants, type Header } from './buyers'
import { book, type Voucher } from './ledger'

/** What an agent's header has at one of the maker's sales companies: "10" pays for vehicles, "30" holds rebates. */
export interface VehicleAccount {
  header: Header
  saleCompany: string
  accountType: '10' | '30'
  accountCode: string
  accountBalance: number
}

/** One company sells the vehicles; the other, which gives no rebates, batteries and accessories. */
export const saleCompanies = { vehicles: 'N129', accessories: 'N107' }

const isOfAgent = ({ merchantCode }: Header) =>
  merchants.some(({ code, kind }) => code === merchantCode && kind === 'agent')

export const vehicleAccounts = headers.rows.filter(isOfAgent).flatMap(header =>
  (
    [
      // an agent's second header cannot pay for a single vehicle
      [saleCompanies.vehicles, '10', 586_400.5, 860],
      [saleCompanies.vehicles, '30', 12_680.35, 1.15],
      [saleCompanies.accessories, '10', 68_200, 120],
    ] as const
  ).map(([saleCompany, accountType, rich, poor]): VehicleAccount => ({
    header,
    saleCompany,
    accountType,
    accountCode: `${header.sapCustomerCode}${saleCompany}${accountType}`,
    accountBalance: header.isDefaultHeader ? rich : poor,
  })),
)

export const vehicleAccountOf = (header: Header, saleCompany: string, accountType: '10' | '30') =>
  vehicleAccounts.find(
    one => one.header === header && one.saleCompany === saleCompany && one.accountType === accountType,
  )

/** Takes the amount from the account; one below 0 is given back. */
export function chargeVehicleAccount(account: VehicleAccount | undefined, amount: number, voucher: Voucher) {
  if (!account) return
  account.accountBalance = Math.round((account.accountBalance - amount) * 100) / 100
  book(account.accountCode, -amount, voucher)
}
