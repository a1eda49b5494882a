import { fetchStoreArchiveUserPage, type StoreArchiveUserRecord } from '@/api/beforesaleStore'
import { pick } from '@/components/picker/pick'
import type { Words } from '@/components/picker/question'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import { queryItem } from '@/utils/query'

/** Asks for one of the user's stores. `chosen` is the code of the current one. `kept` keeps the keyword. */
export const pickStore = (chosen?: string | null, kept?: Words, fetchStores = fetchStoreArchiveUserPage) =>
  pick<StoreArchiveUserRecord>({
    title: t('storePopup.title'),
    search: t('storePopup.searchPlaceholder'),
    kept,
    code: 'storeCode',
    label: 'storeName',
    note: 'storeCode',
    chosen: chosen ? [chosen] : [],
    load: (page, keyword) =>
      fetchStores({ ...page, items: [queryItem('storeName', 3, keyword)] }).catch(
        failsWith(t('storePopup.loadFail')),
      ),
  })
