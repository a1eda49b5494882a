import type { FilterSection } from './filter'
import type { Column } from '@/components/record/DataTable.vue'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import type { StatusTone } from '@/utils/statusTones'
import type { PageReply, Paging } from '@/utils/usePagedList'

export type Tab = string | number
type Text = string | null | undefined

export interface ListTab {
  value: Tab
  /** The text's key, or a name from the backend, which may be missing. */
  label: string | null
  count?: number | null
}

export interface Status {
  text?: Text
  tone?: StatusTone
}

/** A fact on a card. One that leads somewhere else than the card can be tapped on its own. */
export type Fact<Row> = InfoRow<Row> & { open?(row: Row): unknown }

/**
 * All that tells one list from another, in the order of the screen. Labels are keys of the catalogue, or the texts
 * themselves. The types of the rows come from `load`, so whatever takes a row or the reply is written after it.
 *
 * A new key is worth its place once a second list needs it. What one page alone shows goes into a slot of `ListPage`,
 * and what it alone does into its own script.
 */
export interface ListRecord<
  Row extends object,
  Word extends string = string,
  Filter extends object = object,
  Reply = unknown,
> extends Paging<Row> {
  /** Puts a plus into the header. */
  add?(): unknown

  /** One search box or two: the name of the text and its placeholder. */
  search?: Record<Word, string>
  /** When else to search, besides when the user confirms. */
  searchOn?: 'typing' | 'leaving'
  scan?: boolean
  /** A tap into the box puts earlier searches, and then what is found, in place of the list, until the user goes back. */
  searchMode?: {
    /** The name under which the searches are remembered. */
    history: string
    /** What the question before clearing the history calls these searches. */
    subject: string
    /** The message that refuses an empty search. */
    blank: string
  }

  /** A function may give tabs that come later, or counts from a call of their own. */
  tabs?: ListTab[] | (() => ListTab[])
  firstTab?: Tab

  /** What the list is narrowed by at first; also names the answers of the `sections`. */
  filter?: Filter
  /** While it gives none, there is no filter to open. */
  sections?(tab?: Tab): FilterSection<Filter>[] | undefined
  /** Where the filter's button stands; in the header if not said. */
  filterIn?: 'header' | 'search'
  /** The button at the search box gets no dot when something is chosen. */
  filterUnmarked?: boolean
  /** Hears every tap on a tab, and may give the filter that holds from then on. */
  onTab?(tab: Tab, filter: NoInfer<Filter>): NoInfer<Filter> | undefined
  /** A change of tab puts `filter` back. */
  tabResetsFilter?: boolean
  /** These three go to `FilterSheet`. */
  suggested?: Partial<NoInfer<Filter>>
  resetTo?: Partial<NoInfer<Filter>>
  resetApplies?: boolean

  load(
    page: { current: number; size: number },
    asked: { words: Record<Word, string>; tab?: Tab; filter: Filter },
  ): Promise<Reply & PageReply<Row>>
  /** Counts that come with the rows, by tab. Tabs that it leaves out keep theirs until the filter changes. */
  counts?(reply: Reply, tab: Tab): Record<Tab, number | null | undefined>
  /** Loads the rows anew whenever the page is shown again; the user keeps their place. */
  renew?: boolean
  /** Pulling the page down loads nothing. */
  noPull?: boolean
  emptyText?: string

  /** Tells the rows apart; their `id`, else their `number`, if not said. */
  key?(row: Row): unknown
  open?(row: Row): unknown
  /** Offers to choose rows, of those that meet this. */
  canChoose?(row: Row): boolean
  chooseOne?: boolean
  /** Uncovers a delete button when a row is swiped to the left. */
  remove?(row: Row): unknown

  /** Makes the rows a table. */
  columns?: Column<Row>[] | ((tab?: Tab) => Column<Row>[])
  /** The table's texts wrap, so that its last column stays in sight. */
  tight?: boolean
  /** In the table, 0 reads "-". */
  dashZero?: boolean
  /** The tabs that show cards although there are `columns`. What a search mode finds stays a table. */
  cardsOn?(tab?: Tab): boolean

  /** Heads a card. */
  number?(row: Row): Text
  /** An icon beside the number copies it. */
  copies?: boolean
  /** Heads a card that has no `number`. */
  name?(row: Row): Text
  status?(row: Row): Status | Status[]
  facts?: Fact<Row>[]
  amount?(row: Row): number | Text
  /** About how high a card will be, in pixels. */
  rowHeight?: number
}
