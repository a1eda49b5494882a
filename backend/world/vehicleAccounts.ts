import { headers, merchants, type Header } from './buyers'
import { book, type Voucher } from './ledger'

/**
 * An account of an agent's header at one of the maker's sales companies: "10" pays for vehicles, "30" holds rebates.
 */
interface VehicleAccount {
  header: Header
  saleCompany: string
  accountType: '10' | '30'
  accountCode: string
  accountBalance: number
}

/** One company sells vehicles. The other sells batteries and accessories, and gives no rebates. */
export const saleCompanies = { vehicles: 'N129', accessories: 'N107' }

const isOfAgent = ({ merchantCode }: Header) =>
  merchants.some(({ code, kind }) => code === merchantCode && kind === 'agent')

export const vehicleAccounts = headers.rows.filter(isOfAgent).flatMap(header =>
  (
    [
      // the second header cannot pay for a single vehicle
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

/** Charges an account. A negative amount is a refund. */
export function chargeVehicleAccount(account: VehicleAccount | undefined, amount: number, voucher: Voucher) {
  if (!account) return
  account.accountBalance = Math.round((account.accountBalance - amount) * 100) / 100
  book(account.accountCode, -amount, voucher)
}
