import { getOrderDetail, type OrderRecord } from '@/api/aftersaleOrder'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { RequestError, type ApiResult } from '@/signin/request'

/** The order from a reply. Fails if there is none, and fills in missing lists. */
export function orderOf({ success, code, data }: ApiResult<OrderRecord | null>): OrderRecord {
  if (!success || !data) throw new RequestError(code, t('sparePartsOrder.messages.getDetailFail'))
  return {
    ...data,
    dispatch: data.dispatch ?? [],
    orderItemList: data.orderItemList ?? [],
    pendSignItemList: data.pendSignItemList ?? [],
    signedItemList: data.signedItemList ?? [],
  }
}

/** Loads an order. The error message mentions the order, since the page is usually about something else. */
export const loadOrder = (orderNo: string) =>
  getOrderDetail({ orderNo })
    .then(orderOf)
    .catch(failsWith(t('sparePartsOrder.messages.getDetailFail')))
