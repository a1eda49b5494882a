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
  /** Uses the change entries of all keys, not only those of the customer's id. */
  anyKey?: boolean
  /** `never`: the cards show only the old values. */
  marks: OverlayRule['marks'] | 'never'
  /** The headings for old and new values, if the sheet shows both. */
  headings?: [old: string, now: string]
  /** Replaces a card's title, depending on the marked fields. If it returns undefined, the usual title is used. */
  title?: (change: Comparison<Row>) => string | undefined
}

interface CustomerList<Name extends keyof CustomerChildren> {
  name: Name
  fetch: (query: PageQuery) => Promise<PageReply<CustomerChildren[Name]>>
  /** The field with the customer's id, if it is not the usual one, and further conditions. */
  owner?: string
  items?: QueryItem[]
  /** Without it, a change does not affect the list, which is then loaded as in the profile. */
  change?: ChangeRule<CustomerChildren[Name]>
}

/**
 * A list that belongs to a customer. In the profile it loads page by page; in a change it has all rows with their
 * marks.
 */
export function useCustomerList<Name extends keyof CustomerChildren, Row extends CustomerChildren[Name]>(
  profile: Profile,
  { name, fetch, owner = 'customerBasicInfoId', items = [], change }: CustomerList<Name>,
  look: () => ListLook<Row>,
) {
  const load = (page: PageQuery, ...more: QueryItem[]) =>
    fetch({ ...page, items: [queryItem(owner, '10', idOf(profile)), ...items, ...more] }) as Promise<
      PageReply<Row>
    >
  if (profile.isChange && change) return useChangedList(profile, name, change, look, load)
  if (profile.mode === 'create') return useChildList<Row>({ rows: () => undefined }, look)
  return useChildList({ load: page => load(page) }, look)
}

function useChangedList<Row extends { id?: string }>(
  profile: Profile,
  name: keyof CustomerChildren,
  { type, anyKey, marks, lists, headings, title }: ChangeRule<Row>,
  look: () => ListLook<Row>,
  load: (page: PageQuery, ids: QueryItem) => Promise<PageReply<Row>>,
) {
  const compared = computed(() => {
    const { record, changes } = profile.loaded() ?? {}
    const entries = entriesOf(changes, type, anyKey ? undefined : idOf(profile))
    return unwrap(record?.[name] as ChangeRecord<Row>[]).rows.map((row): Comparison<Row> => {
      const own = entries.filter(({ entityId }) => sameCode(entityId, storedId(row)))
      const change = overlay(row, own, { marks: 'named', lists })
      // if only differences are marked, the entries are only used for the old values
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

  /** The change has little more than the ids of the rows that it deletes, so they are loaded from the profile. */
  const stored = () => unwrap(profile.loaded()?.record[name] as ChangeRecord<Row>[])
  const gone = useChildList(
    { load: page => load(page, queryItem('id', '10', stored().removed.join())) },
    () => ({
      ...look(),
      texts: { empty: '', end: '' },
      viewActions: [],
      badges: () => [{ text: 'dossier.list.goes', tone: 'refused' }],
    }),
  )

  const list: ChildList<Row> = useChildList({ rows: () => rows.value }, () => ({
    ...look(),
    title: titleOf,
    compare,
    above,
    deleted: {
      count: stored().removed.length,
      list: gone,
      names: stored().deleted.flatMap((row, at) => look().title?.(row, at) || []),
    },
  }))
  return list
}
