import {
  fetchServiceStoreList,
  type ServiceStoreQuery,
  type ServiceStoreRecord,
} from '@/api/aftersaleWorkOrderSupport'
import { pick } from '@/components/picker/pick'
import type { Words } from '@/components/picker/question'
import { t } from '@/locale'

/** Asks for a store that can serve an order. The search words are kept for the next opening. */
export function useStorePicker() {
  const kept: Words = {}
  return (query: ServiceStoreQuery, storeCode?: string | null) =>
    pick<ServiceStoreRecord>({
      title: t('ticketDetail.assignStore'),
      code: 'storeCode',
      label: 'storeName',
      note: 'storeAddress',
      chosen: [storeCode],
      search: t('workOrder.store.search'),
      kept,
      unpaged: true,
      load: (_page, keyword) => fetchServiceStoreList({ current: 1, size: 9999999, keyword, ...query }),
      emptyText: () => t('workOrder.store.none'),
    })
}
