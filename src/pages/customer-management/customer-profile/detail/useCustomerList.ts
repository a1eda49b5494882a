import { computed, h } from 'vue'
import OldValues from './OldValues.vue'
import { idOf, type Profile } from './profile'
import type { CustomerChildren } from '@/api/beforesaleCustomer'
import type { ChangeRecord } from '@/api/changeRecord'
import type { PageQuery, QueryItem } from '@/api/query'
import type { Entry, ListLook } from '@/components/dossier/childList'
import {
  compareRow,
  entriesOf,
  overlay,
  type Comparison,
  type OverlayRule,
} from '@/components/dossier/overlay'
import { storedId, unwrap } from '@/components/dossier/subRecords'
import { useChildList, type ChildList } from '@/components/dossier/useChildList'
import { queryItem } from '@/utils/query'
import { sameCode } from '@/utils/sameCode'
import type { PageReply } from '@/utils/usePagedList'

interface ChangeRule<Row> extends Pick<OverlayRule, 'lists'> {
  type: string
  /** The list's change entries are those under any key, and not only under the customer's id. */
  anyKey?: boolean
  /** `never`: the cards show the old values alone. */
  marks: OverlayRule['marks'] | 'never'
  /** The headings of the old values and of the new ones, where the sheet shows both. */
  headings?: [old: string, now: string]
  /** A card's title, where the marks decide it; without a result it is the usual one. */
  title?: (change: Comparison<Row>) => string | undefined
}

interface CustomerList<Name extends keyof CustomerChildren> {
  name: Name
  fetch: (query: PageQuery) => Promise<PageReply<CustomerChildren[Name]>>
  /** The field that holds the customer's id, where not as usual, and further conditions. */
  owner?: string
  items?: QueryItem[]
  /** Without it a change does not touch the list, and it is loaded there as in the profile. */
  change?: ChangeRule<CustomerChildren[Name]>
}

/** One of a customer's lists: by pages in the profile, and in a change all rows of the flow with their marks. */
export function useCustomerList<Name extends keyof CustomerChildren, Row extends CustomerChildren[Name]>(
  profile: Profile,
  { name, fetch, owner = 'customerBasicInfoId', items = [], change }: CustomerList<Name>,
  look: () => ListLook<Row>,
) {
  if (profile.isChange && change) return useChangedList(profile, name, change, look)
  if (profile.mode === 'create') return useChildList<Row>({ rows: () => undefined }, look)
  const load = (page: PageQuery) =>
    fetch({ ...page, items: [queryItem(owner, '10', idOf(profile)), ...items] })
  return useChildList({ load: load as (page: PageQuery) => Promise<PageReply<Row>> }, look)
}

function useChangedList<Row extends { id?: string }>(
  profile: Profile,
  name: keyof CustomerChildren,
  { type, anyKey, marks, lists, headings, title }: ChangeRule<Row>,
  look: () => ListLook<Row>,
) {
  const compared = computed(() => {
    const { record, changes } = profile.loaded() ?? {}
    const entries = entriesOf(changes, type, anyKey ? undefined : idOf(profile))
    return unwrap(record?.[name] as ChangeRecord<Row>[]).rows.map((row): Comparison<Row> => {
      const own = entries.filter(({ entityId }) => sameCode(entityId, storedId(row)))
      const change = overlay(row, own, { marks: 'named', lists })
      // where only differences count, entries give nothing but the old values
      return marks === 'named' ? change : { before: change.before, after: row, marked: [] }
    })
  })
  const rows = computed(() => compared.value.map(({ after }) => after))
  const storedOf = ({ row }: Entry<Row>) =>
    storedId(row) ? compared.value.find(({ after }) => storedId(after) === storedId(row)) : undefined

  function compare(entry: Entry<Row>): Comparison<Row> {
    const { row } = entry
    const stored = storedOf(entry)
    if (marks === 'never') return stored ?? { before: row, after: row, marked: [] }
    const change = compareRow(row, stored, row !== entry.stored)
    const allNew = !stored && marks === 'different'
    return allNew ? { ...change, marked: look().facts.map(({ field }) => field!) } : change
  }

  function above(entry: Entry<Row>) {
    const before = profile.mode === 'edit' && storedOf(entry)?.before
    return headings && before ? h(OldValues<Row>, { headings, facts: look().facts, before }) : undefined
  }

  const titleOf = (row: Row, index: number) =>
    title?.(compare(list.entries[index]!)) || look().title?.(row, index)

  const list: ChildList<Row> = useChildList({ rows: () => rows.value }, () => ({
    ...look(),
    title: titleOf,
    compare,
    above,
  }))
  return list
}
