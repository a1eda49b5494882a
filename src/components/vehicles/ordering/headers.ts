import type { SaleOrderHeader } from '@/api/sale'
import { sameCode } from '@/utils/sameCode'

/** The code of the account that is wanted if the agent has it, else of their default, else of their first. */
export const startingHeader = (headers: SaleOrderHeader[], wanted?: string) =>
  (
    headers.find(({ sapCustomerCode }) => sameCode(sapCustomerCode, wanted)) ??
    headers.find(({ isDefaultAgentHeader }) => sameCode(isDefaultAgentHeader, 1)) ??
    headers[0]
  )?.sapCustomerCode
