import { computed, getCurrentScope, reactive, ref, toValue, watch, type Ref } from 'vue'
import type { ListRecord, ListTab, Tab } from './listRecord'
import { useChosenRows } from './useChosenRows'
import { onPullDownRefresh, onReload, onShow } from '@/shell/page'
import { pagedList, type PagedList } from '@/utils/usePagedList'

export interface ListState<Row extends object, Filter extends object = object, Reply = unknown> {
  readonly record: ListRecord<Row, string, Filter, Reply>
  /** The current text of the search boxes. */
  typed: Record<string, string>
  /** The words of the last search. */
  readonly words: Record<string, string>
  filter: Filter
  readonly tab?: Tab
  readonly tabs: ListTab[]
  /** The rows of the current tab. Call its `refresh()` after an action. */
  readonly list: PagedList<Row>
  /** The reply that brought the first rows. */
  readonly reply?: Reply
  /** Whether the search mode is on. */
  searching: boolean
  /** The results of the search mode, once the user has searched. */
  readonly found?: PagedList<Row>
  keyOf(row: Row): unknown
  readonly chosen: Row[]
  choose(row: Row): void
  /** Chooses these rows and no others. */
  chooseOnly(rows: Row[]): void
  search(): Promise<void>
  /** Loads from the first page. Call it when something that `load` reads has changed. */
  reload(): Promise<void>
  openTab(tab: Tab): Promise<void>
}

/** The state of a `ListPage`. ListPage.vue has an example. */
export function useListPage<
  Row extends object,
  Word extends string = never,
  Filter extends object = object,
  Reply = unknown,
>(record: ListRecord<Row, Word, Filter, Reply>): ListState<Row, Filter, Reply> {
  const noWords = Object.fromEntries(Object.keys(record.search ?? {}).map(word => [word, '']))
  const typed = ref({ ...noWords })
  // the words of the last search, since the next pages must match the first, whatever the user has typed since
  const words = ref(noWords)
  const filter = ref({ ...record.filter }) as Ref<Filter>

  const counts = ref<Record<Tab, number | null | undefined>>({})
  const tabs = computed(() =>
    (toValue(record.tabs) ?? []).map(one => ({ count: counts.value[one.value], ...one })),
  )
  const opened = ref(record.firstTab)
  const tab = computed(() => opened.value ?? tabs.value[0]?.value)

  const scope = getCurrentScope()
  function rowsFor(tab: Tab | undefined, words: () => Record<string, string>) {
    const rows: PagedList<Row> = pagedList<Row>(
      page => record.load(page, { words: words(), tab, filter: filter.value }),
      record,
      () => scope?.active !== false && [list.value, found.value].includes(rows),
    )
    return rows
  }

  /** One list for each tab. They keep their rows until the search or the filter changes. */
  const lists = new Map<Tab | undefined, PagedList<Row>>()
  const list = computed(() => {
    // a search mode has results of its own and does not change the list behind them
    const asked = () => (record.searchMode ? noWords : words.value)
    if (!lists.has(tab.value)) lists.set(tab.value, rowsFor(tab.value, asked))
    return lists.get(tab.value)!
  })
  const reply = computed(() => list.value.reply as Reply | undefined)
  watch(reply, now => now && Object.assign(counts.value, record.counts?.(now, tab.value!)))
  watch(filter, () => (counts.value = {}), { flush: 'sync' })

  const searching = ref(false)
  const found = ref<PagedList<Row>>()
  watch(searching, now => now || ((typed.value = { ...noWords }), find()))
  async function find() {
    const asked = (words.value = { ...typed.value })
    found.value = Object.values(asked).some(Boolean) ? rowsFor(tab.value, () => asked) : undefined
    await found.value?.reload()
  }

  const keyOf = (row: Row) =>
    record.key ? record.key(row) : ((row as { id?: unknown }).id ?? record.number?.(row))
  const choice = useChosenRows(() => (found.value ?? list.value).rows, keyOf, record)

  async function reload() {
    choice.chooseOnly([])
    if (!record.searchMode) words.value = { ...typed.value }
    const current = list.value
    for (const [name, one] of lists) if (one !== current) lists.delete(name)
    await Promise.all([current.reload(), found.value?.reload()])
  }

  function openTab(value: Tab) {
    const isOther = value !== tab.value
    opened.value = value
    if (isOther) choice.chooseOnly([])
    const next =
      isOther && record.tabResetsFilter ? { ...record.filter } : record.onTab?.(value, filter.value)
    if (next) {
      filter.value = next as Filter
      return reload()
    }
    return list.value.rows.length ? list.value.refresh({ quiet: true }) : list.value.reload()
  }

  const refresh = (how?: { quiet?: boolean }) =>
    Promise.all([list.value.refresh(how), found.value?.refresh(how)])
  onReload(refresh)
  onPullDownRefresh(refresh)
  if (record.renew) onShow(() => list.value.state !== 'loading' && refresh({ quiet: true }))

  return reactive({
    record,
    typed,
    words,
    filter,
    tab,
    tabs,
    list,
    reply,
    searching,
    found,
    keyOf,
    ...choice,
    search: record.searchMode ? find : reload,
    reload,
    openTab,
  }) as unknown as ListState<Row, Filter, Reply>
}
