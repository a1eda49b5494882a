import type { OrderRecord } from '@/api/aftersaleOrder'
import { t } from '@/locale'
import { RequestError, type ApiResult } from '@/signin/request'

/** The order that was asked for. A reply may succeed and still bring none. */
export function orderOf({ success, code, data }: ApiResult<OrderRecord | null>): OrderRecord {
  if (!success || !data) throw new RequestError(code, t('sparePartsOrder.messages.getDetailFail'))
  return data
}
