// The account that pays a store's decoration deposit and receives its refund.
import { charge, headers, merchants } from './buyers'
import type { Voucher } from './ledger'
import { sectionOf } from './storeArchive'
import { chargeVehicleAccount, saleCompanies, vehicleAccountOf } from './vehicleAccounts'

/** The header that pays a store's deposit: its service header, from the account for parts, or else its sales header. */
export function payerOf(storeCode?: string) {
  const service = sectionOf('service', storeCode).rows[0]?.serviceBelongHeaderCode
  const code = service ?? sectionOf('sales', storeCode).rows[0]?.agentBelongingHeaderCode
  return { header: headers.rows.find(one => code && one.sapCustomerCode === code), isService: !!service }
}

/** Charges the account of the store in the voucher. A negative amount is a refund. */
export function chargeDeposit(amount: number, voucher: Voucher) {
  const { header, isService } = payerOf(voucher.storeCode)
  const buyer = merchants.find(({ code }) => code === header?.merchantCode)
  if (!header || !buyer) return
  if (isService) charge({ buyer, header }, '40', amount, voucher)
  else chargeVehicleAccount(vehicleAccountOf(header, saleCompanies.vehicles, '10'), amount, voucher)
}
