import type { Component } from 'vue'
import type { QuantityCheck } from '@/components/record/quantityChecks'
import type { PageReply } from '@/utils/usePagedList'

/** One of several search boxes. `load` finds its words under its `name`. */
export interface Box {
  name: string
  placeholder?: string
  scan?: boolean
}

/** What is searched for, by the name of its box. Empty boxes are left out. */
export type Words = Partial<Record<string, string>>

/** What a picker is asked to offer, and how. Rows are told apart by their code only. */
export interface Question<Row> {
  title?: string
  /** All there are to choose from (as a getter, where they may come after the sheet) ... */
  rows?: Row[]
  /** ... or the page of them that answers the keyword. `on` is the state of the `toggle`. */
  load?: (
    page: { current: number; size: number },
    keyword: string,
    search: { words: Words; on: boolean },
  ) => Promise<PageReply<Row>>
  /** Rows in a page; 10 if not said. */
  size?: number
  /** `false`: a list of a few rows ends without a word. */
  saysEnd?: boolean
  /** `load` answers with all rows at once, and is asked for no second page. */
  unpaged?: boolean
  /** The field that tells rows apart, or the fields that do so together. */
  code: (keyof Row & string) | (keyof Row & string)[]
  /** What a row is called: a field, or a text made of several. */
  label: (keyof Row & string) | ((row: Row) => string)
  /** A second, quieter line. */
  note?: (keyof Row & string) | ((row: Row) => string | undefined)
  /** Draws the rows in place of the two lines; it is given the `row`. */
  component?: Component
  /** Offers to search, with these words in the box. Long lists of given rows always do. */
  search?: boolean | string
  /** Offers to scan what is searched for. */
  scan?: boolean
  /** Several search boxes in place of the one; for `load`. */
  boxes?: Box[]
  /** Searching in one of the `boxes` empties the others. */
  oneBoxAtATime?: boolean
  /** An object that outlives the sheet: the words are kept in it, and the next opening starts from them. */
  kept?: Words
  /** A switch beside the search, and how it starts; for `load`. */
  toggle?: { label: string; on?: boolean }
  /** Said when there is nothing to choose. */
  emptyText?: (keyword: string) => string
  /** Codes, or whole rows, that are chosen already. Only rows, where the code has several fields. */
  chosen?: unknown[]
  /** Rows to show, but not to choose. What is chosen already can still be taken out. */
  disabled?: (row: Row) => boolean | undefined
  /** Why this row cannot be chosen, if so; a tap on it says that, and the sheet stays open. */
  refuse?: (row: Row) => string | undefined
}

export interface QuestionForMany<Row> extends Question<Row> {
  max?: number
  /** Says beside the button how many rows are chosen. */
  total?: (count: number) => string
  /** Offers to choose all rows that have been loaded. */
  selectAll?: boolean
  /** A quantity for each row, which comes back in this field. Without checks, a whole number from 1. */
  quantity?: {
    field: keyof Row & string
    checks?: (row: Row) => QuantityCheck[]
    /** Stands in the lower corner, which the `component` leaves free, instead of taking from its width. */
    inCorner?: boolean
  }
  /** Confirmed during a search, the answer is only the chosen rows that the search found. */
  onlyFound?: boolean
  /** What is wrong with the choice, if anything; it is said, and the sheet stays open. */
  check?: (rows: Row[]) => string | undefined
}

export const codeFields = <Row>({ code }: Question<Row>) => (Array.isArray(code) ? code : [code])
