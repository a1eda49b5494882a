import type { Component } from 'vue'
import type { QuantityCheck } from '@/components/record/quantityChecks'
import type { PageReply } from '@/utils/usePagedList'

/** What a picker is asked to offer, and how. Rows are told apart by their code only. */
export interface Question<Row> {
  title?: string
  /** All there are to choose from (as a getter, where they may come after the sheet) ... */
  rows?: Row[]
  /** ... or the page of them that answers the keyword. */
  load?: (page: { current: number; size: number }, keyword: string) => Promise<PageReply<Row>>
  code: keyof Row & string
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
  /** Said when there is nothing to choose. */
  emptyText?: (keyword: string) => string
  /** Codes, or whole rows, that are chosen already. */
  chosen?: unknown[]
  /** Rows to show, but not to choose. What is chosen already can still be taken out. */
  disabled?: (row: Row) => boolean | undefined
}

export interface QuestionForMany<Row> extends Question<Row> {
  max?: number
  /** A quantity for each row, which comes back in this field. Without checks, a whole number from 1. */
  quantity?: { field: keyof Row & string; checks?: (row: Row) => QuantityCheck[] }
  /** What is wrong with the choice, if anything; it is said, and the sheet stays open. */
  check?: (rows: Row[]) => string | undefined
}
