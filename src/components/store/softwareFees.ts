import { fetchRenewalFeeStatus, type SoftwareFee } from '@/api/beforesaleStore'
import type { RecordField } from '@/components/record/fields'
import { dataOf } from '@/signin/reply'

export async function readSoftwareFees(storeCode: string): Promise<SoftwareFee[]> {
  const data = storeCode ? dataOf(await fetchRenewalFeeStatus([storeCode])) : []
  const fees = Array.isArray(data) ? data : data?.data
  return Array.isArray(fees) ? fees : []
}

export const softwareFeeFacts: RecordField<SoftwareFee>[] = [
  { label: 'storeProfile.field.chargeCategory', field: 'chargeCategory', dict: 'store_charge_category' },
  { label: 'storeProfile.field.totalAmount', field: 'totalAmount', as: 'amount', dashZero: true },
  { label: 'storeProfile.field.startDate', field: 'startDate' },
  { label: 'storeProfile.field.endDate', field: 'endDate' },
]
