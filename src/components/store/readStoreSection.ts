import { fetchStoreArchiveSectionPage, type StoreModule } from '@/api/beforesaleStore'
import type { PageQuery } from '@/api/query'
import { allRows } from '@/utils/allRows'
import { sameCode } from '@/utils/sameCode'

/** Renames fields such as `store_name` to `storeName`, unless the row has both. */
export function camelCased<Row extends object>(row: Row): Row {
  const names = Object.keys(row)
  const camel = (name: string) => name.replace(/_([a-z])/g, (_, letter: string) => letter.toUpperCase())
  const kept = Object.entries(row).filter(([name]) => camel(name) === name || !names.includes(camel(name)))
  return Object.fromEntries(kept.map(([name, value]) => [camel(name), value as unknown])) as Row
}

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
  return rows.map(camelCased).filter(row => !row.storeCode || sameCode(row.storeCode, storeCode))
}
