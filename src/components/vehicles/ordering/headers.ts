import type { SaleOrderHeader } from '@/api/sale'
import { sameCode } from '@/utils/sameCode'

/** The code of the header to start with: the wanted one, or else the agent's default, or else the first. */
export const startingHeader = (headers: SaleOrderHeader[], wanted?: string) =>
  (
    headers.find(({ sapCustomerCode }) => sameCode(sapCustomerCode, wanted)) ??
    headers.find(({ isDefaultAgentHeader }) => sameCode(isDefaultAgentHeader, 1)) ??
    headers[0]
  )?.sapCustomerCode
