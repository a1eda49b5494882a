import { fetchStoreArchiveSectionPage, type StoreModule } from '@/api/beforesaleStore'
import type { PageQuery } from '@/api/query'
import { allRows } from '@/utils/allRows'
import { sameCode } from '@/utils/sameCode'

/** All rows of one store in a section of the archive. */
export async function readStoreSection<Module extends StoreModule>(
  module: Module,
  storeCode: string,
  more?: Pick<PageQuery, 'items' | 'sortField' | 'sortOrder'>,
) {
  // the backend searches with "contains": an empty code finds every store, and others may find several
  if (!storeCode) return []
  const rows = await allRows(page =>
    fetchStoreArchiveSectionPage({ module, storeCode }, { ...more, ...page }),
  )
  return rows.filter(row => sameCode(row.storeCode, storeCode))
}
