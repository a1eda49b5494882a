import { computed, reactive, ref } from 'vue'
import type { FilterSection } from '@/components/list/filter'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import type { StatusTone } from '@/utils/statusTones'
import { usePagedList, type PagedList, type PageReply } from '@/utils/usePagedList'

type Tab = string | number

/** A fact on a card. One that leads somewhere else than the card can be tapped on its own. */
export type OrderFact<Row> = InfoRow<Row> & { open?(row: Row): unknown }

/** All that tells one list of orders from another, in the order of the screen. */
export interface OrderListRecord<Word extends string, Filter extends object, Row extends object> {
  /** One search box or two: the name of the text and its placeholder. */
  search?: Record<Word, string>
  tabs?: { value: Tab; label: string }[]
  /** What the list is narrowed by at first; also names the answers of the `sections`. */
  filter?: Filter
  sections?(tab?: Tab): FilterSection<Filter>[]

  load(
    page: { current: number; size: number },
    asked: { words: Record<Word, string>; tab?: Tab; filter: Filter },
  ): Promise<PageReply<Row>>

  /** Heads the card, and tells the orders apart. */
  number(row: Row): string | undefined
  status?(row: Row): { text?: string; tone?: StatusTone }
  facts: OrderFact<Row>[]
  amount?(row: Row): number | string | undefined
  open?(row: Row): unknown
  /** Offers to choose several orders, of those that meet this. */
  canChoose?(row: Row): boolean
}

export interface OrderListState<Row extends object, Filter extends object = object> {
  readonly record: OrderListRecord<string, Filter, Row>
  /** In the search boxes at this moment. */
  typed: Record<string, string>
  filter: Filter
  readonly tab?: Tab
  /** The rows of the current tab, to `refresh()` after an action. */
  readonly list: PagedList<Row>
  readonly chosen: Row[]
  choose(row: Row): void
  /** For other words or another filter. */
  reload(): Promise<void>
  openTab(tab: Tab): Promise<void>
}

/** What an `OrderListPage` knows; see there. */
export function useOrderList<Row extends object, Word extends string = never, Filter extends object = object>(
  record: OrderListRecord<Word, Filter, Row>,
): OrderListState<Row, Filter> {
  const { search = {}, tabs = [], load, number, canChoose } = record
  const typed = ref(Object.fromEntries(Object.keys(search).map(word => [word, ''])))
  // further rows belong to what was searched for, whatever was typed since
  let words = { ...typed.value } as Record<Word, string>
  const filter = ref({ ...record.filter } as Filter)

  const tab = ref(tabs[0]?.value)
  const lists = new Map(
    (tabs.length ? tabs.map(({ value }) => value) : [undefined]).map(value => [
      value,
      usePagedList(page => load(page, { words, tab: value, filter: filter.value as Filter })),
    ]),
  )
  const list = computed(() => lists.get(tab.value)!)
  /** Lists that answer an earlier question; they follow when their tab is opened. */
  const outdated = new Set<PagedList<Row>>()

  const marked = reactive(new Set<string | undefined>())

  return reactive({
    record,
    typed,
    filter,
    tab,
    list,
    chosen: computed(() => list.value.rows.filter(row => marked.has(number(row)) && canChoose?.(row))),
    choose: (row: Row) => void (marked.delete(number(row)) || marked.add(number(row))),
    reload() {
      words = { ...typed.value } as Record<Word, string>
      for (const one of lists.values()) if (one !== list.value) outdated.add(one)
      return list.value.reload()
    },
    openTab(value: Tab) {
      tab.value = value
      return outdated.delete(list.value) ? list.value.reload() : list.value.refresh({ quiet: true })
    },
  }) as unknown as OrderListState<Row, Filter>
}
