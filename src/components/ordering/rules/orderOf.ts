import { getOrderDetail, type OrderRecord } from '@/api/aftersaleOrder'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { RequestError, type ApiResult } from '@/signin/request'

/** The order that was asked for. A reply may succeed and bring none, and leaves out the lists that are empty. */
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

/** Loads an order for a page that is mainly about something else, so a failure has to name the order as its cause. */
export const loadOrder = (orderNo: string) =>
  getOrderDetail({ orderNo })
    .then(orderOf)
    .catch(failsWith(t('sparePartsOrder.messages.getDetailFail')))
