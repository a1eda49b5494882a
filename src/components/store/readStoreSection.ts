import { fetchStoreArchiveSectionPage, type StoreModule } from '@/api/beforesaleStore'
import type { PageQuery } from '@/api/query'
import { allRows } from '@/utils/allRows'
import { sameCode } from '@/utils/sameCode'

/** All of one store's rows in a section of the archive, and none of a store whose code merely contains its own. */
export async function readStoreSection<Module extends StoreModule>(
  module: Module,
  storeCode: string,
  more?: Pick<PageQuery, 'items' | 'sortField' | 'sortOrder'>,
) {
  // the backend searches by "contains", so an empty code would find every store
  if (!storeCode) return []
  const rows = await allRows(page =>
    fetchStoreArchiveSectionPage({ module, storeCode }, { ...more, ...page }),
  )
  return rows.filter(row => sameCode(row.storeCode, storeCode))
}
