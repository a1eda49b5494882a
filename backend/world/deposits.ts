// The account from which a store's decoration deposit is paid, and into which it is refunded.
import { charge, headers, merchants } from './buyers'
import type { Voucher } from './ledger'
import { sectionOf } from './storeArchive'
import { chargeVehicleAccount, saleCompanies, vehicleAccountOf } from './vehicleAccounts'

/** A store's service header pays its deposit, from the account for parts; without one, its sales header does. */
export function payerOf(storeCode?: string) {
  const service = sectionOf('service', storeCode).rows[0]?.serviceBelongHeaderCode
  const code = service ?? sectionOf('sales', storeCode).rows[0]?.agentBelongingHeaderCode
  return { header: headers.rows.find(one => code && one.sapCustomerCode === code), isService: !!service }
}

/** Takes the amount from the account of the voucher's store; one below 0 is given back. */
export function chargeDeposit(amount: number, voucher: Voucher) {
  const { header, isService } = payerOf(voucher.storeCode)
  const buyer = merchants.find(({ code }) => code === header?.merchantCode)
  if (!header || !buyer) return
  if (isService) charge({ buyer, header }, '40', amount, voucher)
  else chargeVehicleAccount(vehicleAccountOf(header, saleCompanies.vehicles, '10'), amount, voucher)
}
