/*
 * Searches the banks by any part of their name, with upper and lower case kept apart. One call
 * returns all matches, and the other a page of them, by default the first 10.
 */
import type { searchBankByName, searchBankInfo } from '@/api/finance'
import { get } from '../../kit/calls'
import { pageOf } from '../../kit/query'
import { banks } from '../../world/banks'

export default [
  get<typeof searchBankInfo>('/zentrik-finance/bank-info/search')(({ query: { bankName = '' } }) => ({
    records: banks.filter(bank => bank.bankName.includes(bankName)),
  })),
  get<typeof searchBankByName>('/zentrik-finance/bank-info/client/search-bank-by-name')(({ query }) =>
    pageOf(
      banks.filter(bank => bank.bankName.includes(query.bankName ?? '')),
      { current: Number(query.currentPage ?? 1), size: Number(query.pageSize ?? 10) },
    ),
  ),
]
