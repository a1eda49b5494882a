import { confirmTowingFee } from '../towingFee'
import type { WorkOrder } from '../useWorkOrder'
import type { NonRepairServiceLine } from '@/api/aftersaleWorkOrderDetail'
import { towedBy } from '@/components/workOrder/status'
import { t } from '@/locale'
import type { QueryInput } from '@/shell/address'
import { toast } from '@/shell/message'
import { openPage } from '@/shell/pages'
import { needLoaded } from '@/utils/sources'
import { useSubmit } from '@/utils/useSubmit'

/** Opens the pages for the order's lines, with the data that they need. */
export function useItemLinks(order: WorkOrder) {
  const { orderCode, richOrderCode } = order

  const open = (name: string, query: QueryInput) =>
    openPage(`/pages/work-order/${name}/index`, {
      richOrderCode,
      ...Object.fromEntries(Object.entries(query).map(([key, value]) => [key, value ?? ''])),
    })

  function ofOrder() {
    const { createTime, submitterUid, orderStatus, serviceType, productVin } = order.head.data!
    return { createTime, submitterUid, orderStatus, serviceType, vin: productVin }
  }

  function part(id?: string | null) {
    const { productCategory, productCategoryCode, productModelCode, firstOwnerWarranty, storeCode } =
      order.head.data!
    if (!productCategoryCode || !productModelCode) return toast(t('ticketDetail.unknownModel'))
    const vehicle = { productCategory, productCategoryCode, productModelCode, firstOwnerWarranty }
    return open('spare-part-details', { orderCode, id, storeCode, ...ofOrder(), ...vehicle })
  }

  const serviceQuery = (line?: NonRepairServiceLine) => ({
    ...ofOrder(),
    svcCode: orderCode,
    ...(line ? { item: JSON.stringify(line) } : { productModelCode: order.head.data!.productModelCode }),
  })

  const trip = useSubmit(async (line: NonRepairServiceLine) => {
    if (order.standing.method === towedBy.outsider) await confirmTowingFee(order)
    // the lines are reloaded after the fee was confirmed
    await needLoaded(order.tripLines)
    const renewed = order.tripLines.data?.find(({ id }) => id === line.id) ?? line
    await open('non-repair-service-entitlement-selector', serviceQuery(renewed))
  })

  return {
    part,
    trip,
    service: (line?: NonRepairServiceLine) => open('non-repair-service-item', serviceQuery(line)),
    gifts: () => open('gift-Detail', { orderCode }),
    usage: (id?: string | null) => open('rights-usage-details', { id, orderCode }),
  }
}
