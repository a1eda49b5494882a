import { get } from '@/signin/request'

export interface Bank {
  id?: string | number
  bankName?: string
  name?: string
  bankCode?: string
  unionPayNumber?: string
}
type Banks = Bank[] | { records?: Bank[]; data?: Banks }

export const searchBankInfo = (params: { bankName: string }) =>
  get<Banks>('/zentrik-finance/bank-info/search', params)

/** The list stands at one of several depths, as the installation has it. */
export function banksIn(data: Banks | undefined): Bank[] {
  if (Array.isArray(data)) return data
  return data?.records ?? (data?.data ? banksIn(data.data) : [])
}
