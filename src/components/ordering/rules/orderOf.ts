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

/** For a page that is about something else than the order, and so has to say what it is that did not load. */
export const loadOrder = (orderNo: string) =>
  getOrderDetail({ orderNo })
    .then(orderOf)
    .catch(failsWith(t('sparePartsOrder.messages.getDetailFail')))
