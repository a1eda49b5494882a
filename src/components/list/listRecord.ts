import type { FilterSection } from './filter'
import type { FilterOptions } from './FilterSheet.vue'
import type { Column } from '@/components/record/DataTable.vue'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import type { StatusTone } from '@/utils/statusTones'
import type { PageReply, Paging } from '@/utils/usePagedList'

export type Tab = string | number
type Text = string | null | undefined

export interface ListTab {
  value: Tab
  /** A text's key, or a name from the backend, which may be missing. */
  label: string | null
  count?: number | null
}

export interface Status {
  text?: Text
  tone?: StatusTone
}

/** A fact on a card. With `open`, it can be tapped and leads somewhere else than the card. */
export type Fact<Row> = InfoRow<Row> & { open?(row: Row): unknown }

/**
 * The description of a list page, in the order of the screen. Labels are keys of the catalogue, or the texts
 * themselves. The row type is inferred from `load`, so members that take a row or the reply must come after it.
 *
 * Add a new member only when a second list needs it. What a single page shows goes into a slot of `ListPage`, and what
 * it does into its own script.
 */
export interface ListRecord<
  Row extends object,
  Word extends string = string,
  Filter extends object = object,
  Reply = unknown,
> extends Paging<Row> {
  /** Adds a plus button to the header. */
  add?(): unknown

  /** One or two search boxes: the name of the search word and its placeholder. */
  search?: Record<Word, string>
  /** When to search, besides when the user confirms. */
  searchOn?: 'typing' | 'leaving'
  /** Options of the search box. */
  box?: { scan?: boolean; filtered?: boolean }
  /**
   * A tap into the search box replaces the list with earlier searches, and then with the results, until the user goes
   * back.
   */
  searchMode?: {
    /** The name under which the searches are remembered. */
    history: string
    /** The kind of things searched for, named in the question before the history is cleared. */
    subject: string
    /** The message for an empty search. */
    blank: string
  }

  /** A function, if the tabs or their counts are loaded. */
  tabs?: ListTab[] | (() => ListTab[])
  firstTab?: Tab

  /** The initial filter. Its fields hold the answers of `sections`. */
  filter?: Filter
  /** The questions of the filter. Without any, there is no filter button. */
  sections?(tab?: Tab): FilterSection<Filter>[] | undefined
  /** The place of the filter button; by default the header. */
  filterIn?: 'header' | 'search'
  /** Called for every tap on a tab. May return the new filter. */
  onTab?(tab: Tab, filter: NoInfer<Filter>): NoInfer<Filter> | undefined
  /** Another tab resets the filter to the initial one. */
  tabResetsFilter?: boolean
  /** Options of the filter's sheet. */
  sheet?: FilterOptions<NoInfer<Filter>>

  load(
    page: { current: number; size: number },
    asked: { words: Record<Word, string>; tab?: Tab; filter: Filter },
  ): Promise<Reply & PageReply<Row>>
  /**
   * The counts for the tabs, if they come with the rows. Tabs that are left out keep their count until the filter
   * changes.
   */
  counts?(reply: Reply, tab: Tab): Record<Tab, number | null | undefined>
  /** Reloads the rows whenever the page is shown again. The user keeps their place. */
  renew?: boolean
  /** Pulling the page down does not reload it. */
  noPull?: boolean
  emptyText?: string

  /** Identifies a row; by default its `id`, or else its `number`. */
  key?(row: Row): unknown
  open?(row: Row): unknown
  /** Adds a checkbox to the rows for which it is true. */
  canChoose?(row: Row): boolean
  chooseOne?: boolean
  /** Adds a delete button, which a swipe to the left shows. */
  remove?(row: Row): unknown

  /** Shows the rows as a table. */
  columns?: Column<Row>[] | ((tab?: Tab) => Column<Row>[])
  /** The table's texts wrap, so that the last column stays on the screen. */
  tight?: boolean
  /** The table shows 0 as "-". */
  dashZero?: boolean
  /** Tabs that show cards although there are `columns`. Results of a search mode are always a table. */
  cardsOn?(tab?: Tab): boolean

  /** The number in the card's heading. */
  number?(row: Row): Text
  /** Adds a copy button to the number. */
  copies?: boolean
  /** The heading of a card without a `number`. */
  name?(row: Row): Text
  status?(row: Row): Status | Status[]
  facts?: Fact<Row>[]
  amount?(row: Row): number | Text
  /** The approximate height of a card, in pixels. */
  rowHeight?: number
}
