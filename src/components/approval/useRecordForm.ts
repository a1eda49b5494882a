import { useBusinessForm, type BusinessForm, type BusinessFormProps, type FormRules } from './businessForm'
import type { Fact } from './RecordFacts.vue'
import type { AnyRow, Column } from '@/components/record/DataTable.vue'
import { t } from '@/locale'
import type { ApiResult } from '@/signin/request'
import { useLatest } from '@/utils/useLatest'

/** The lines of one kind that belong to a record. */
export interface LineTable {
  /** May be empty, where what is around it says it already. */
  title: string
  columns: Column[]
  lines: AnyRow[]
}

/** What decides comes first: the rest is there for whoever scrolls sideways. */
export async function lineTable<Line extends object>(
  title: string,
  columns: Fact<Line>[],
  lines: Promise<Line[]>,
): Promise<LineTable> {
  const ordered = [...columns.filter(({ decides }) => decides), ...columns.filter(({ decides }) => !decides)]
  // columns and lines fit each other; from here on, tables of different lines stand side by side
  return { title, columns: ordered as Column[], lines: (await lines) as AnyRow[] }
}

/**
 * A business form that only shows its record, with the lines that belong to it, and hands it back as it came. In an
 * approval it loads by itself.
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

  const place = useBusinessForm(props, { number: numberKeys, needed: [record, tables] })
  const { bizId } = place
  if (bizId !== undefined) void record.load(bizId)

  const form: BusinessForm = {
    getBpmData: () => record.data ?? {},
    // some processes have no record; where there should be one, it has to be there
    customValid: () => !bizId || !!record.data || { valid: false, message: t('approval.notShown') },
  }
  return { ...place, form, record, tables }
}
