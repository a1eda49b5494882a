import { retailOutDetail } from '@/api/stockRetail'
import { t } from '@/locale'
import { RequestError } from '@/signin/failure'
import { dataOf } from '@/signin/reply'

const sales = '/pages/agent-provider-inventory/retail-outbound'
const refunds = '/pages/agent-portal-inventory/retail-refund'

export const retailPages = {
  sale: `${sales}/order-detail`,
  refundForm: `${refunds}/refund-detail`,
  refund: `${refunds}/order-detail`,
}

export const saleTypes = () => [
  { value: '12', label: t('portalOrder.status.storeRetail') },
  { value: '13', label: t('portalOrder.status.storeWriteOff') },
]

/** Undefined for codes other than those of sales. */
export const saleTypeName = (code?: string | number) =>
  saleTypes().find(({ value }) => value === String(code))?.label

export const noSuchRecord = () => new RequestError(404, t('retail.noSuchRecord'))

/** Loads a sale or a refund. Fails if there is none, so that it is never shown or saved as an empty order. */
export async function loadRecord(outInBoundCode: string) {
  const record = dataOf(await retailOutDetail(outInBoundCode))
  if (!record) throw noSuchRecord()
  return record
}
