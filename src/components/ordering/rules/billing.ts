import type { BillingHeader } from '@/api/beforesaleHeader'
import { sameCode } from '@/utils/sameCode'

/** "40" pays for spare parts, "50" is a store's quota, "60" holds rebates. */
export const accountOf = (
  header: Partial<BillingHeader> | null | undefined,
  accountType: '40' | '50' | '60',
) => header?.accountDtoList?.find(account => sameCode(account?.accountType, accountType))

export const balanceOf = (...account: Parameters<typeof accountOf>) => accountOf(...account)?.accountBalance

/** The balance of the header's rebates. The header of an order has only one account, in `accountDto`. */
export const rebateBalance = (header: Partial<BillingHeader> | null | undefined) =>
  balanceOf(header, '60') ?? header?.accountDto?.accountBalance
