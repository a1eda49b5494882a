import type { searchBankInfo } from '@/api/finance'
import { get } from '../../kit/calls'
import { banks } from '../../world/banks'

export default [
  get<typeof searchBankInfo>('/zentrik-finance/bank-info/search')(({ query: { bankName = '' } }) => ({
    records: banks.filter(bank => bank.bankName.includes(bankName)),
  })),
]
