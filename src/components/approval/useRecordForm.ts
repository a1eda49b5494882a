import { useBusinessForm, type BusinessForm, type BusinessFormProps, type FormRules } from './businessForm'
import type { Fact } from './RecordFacts.vue'
import type { AnyRow, Column } from '@/components/record/DataTable.vue'
import { t } from '@/locale'
import type { ApiResult } from '@/signin/request'
import { useLatest } from '@/utils/useLatest'

/** The lines of one kind in a record. */
export interface LineTable {
  /** May be empty if the heading around it is enough. */
  title: string
  columns: Column[]
  lines: AnyRow[]
}

/** Puts the columns that the decision depends on first; the others may need scrolling. */
export async function lineTable<Line extends object>(
  title: string,
  columns: Fact<Line>[],
  lines: Promise<Line[]>,
): Promise<LineTable> {
  const ordered = [...columns.filter(({ decides }) => decides), ...columns.filter(({ decides }) => !decides)]
  // from here on, tables with different row types are in one list, so the types are dropped
  return { title, columns: ordered as Column[], lines: (await lines) as AnyRow[] }
}

/**
 * A read-only business form: it shows a record with its lines and returns it unchanged. In an approval it loads by
 * itself.
 */
export function useRecordForm<Data extends object>(
  props: BusinessFormProps,
  fetch: (number: string) => Promise<ApiResult<Data | null>>,
  fetchTables: (data: Data) => Promise<LineTable>[] = () => [],
  numberKeys: FormRules['number'] = ['taskId', 'bizKey'],
) {
  const record = useLatest(
    async (number: string) => (number ? fetch(number) : null),
    data => void (data && !tables.data && tables.load(data)),
  )
  const tables = useLatest((data: Data) => Promise.all(fetchTables(data)))

  const place = useBusinessForm(props, { number: numberKeys, needed: [record], shown: [tables] })
  const { bizId } = place
  if (bizId !== undefined) void record.load(bizId)

  const form: BusinessForm = {
    getBpmData: () => record.data ?? {},
    // some processes have no record; if there is one, it has to be loaded
    customValid: () => !bizId || !!record.data || { valid: false, message: t('approval.notShown') },
  }
  return { ...place, form, record, tables }
}
