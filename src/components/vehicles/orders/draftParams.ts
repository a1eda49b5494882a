import type { Discount, OrderParams, OrderRecord } from '@/api/aftersaleOrder'
import { accessoryKind } from '@/components/ordering/rules/orderCodes'
import { sumBy, exact } from '@/utils/decimal'
import { sameCode } from '@/utils/sameCode'

type Loaded = OrderRecord & { rebateInfo?: Discount[]; activityInfo?: Discount[] }

/** The body to save a loaded order again, with its address and net amount. */
export function draftParams(order: Loaded, isDirect: boolean): OrderParams {
  const rebate = sameCode(order.accessoryType, accessoryKind.derivatives) && {
    rebateAmount: order.rebateAmount ?? 0,
  }
  const discounts = [...(order.rebateInfo ?? []), ...(order.activityInfo ?? [])]
  return {
    ...order,
    header: isDirect ? { ...order.headerDto, ...rebate } : order.headerDto,
    orderAmount: exact(order.orderAmount - sumBy(discounts, 'discountAmount')),
    orderItemSubmitDtoList: order.orderItemList.map(line => ({
      pctCode: line.pctCode,
      originalPrice: line.pctAmount,
      pctPrice: line.pctPrice,
      orderQty: line.pctQty ?? line.orderQty ?? 0,
      vehicleInfoList: line.snInfoList ?? line.vehicleInfoList,
    })),
  }
}
