import type { Component } from 'vue'
import type { QuantityCheck } from '@/components/record/quantityChecks'
import type { MaybeLate } from '@/utils/late'
import type { PageReply } from '@/utils/usePagedList'

/** One of several search boxes. `load` gets its text under `name`. */
export interface Box {
  name: string
  placeholder?: string
  scan?: boolean
}

/** The texts of the search boxes, by their names. Empty boxes are left out. */
export type Words = Partial<Record<string, string>>

/** The description of a picker. Rows are compared by their code only. */
export interface Question<Row> {
  title?: string
  /** All rows to choose from. Use a getter if they may load after the sheet has opened. */
  rows?: MaybeLate<Row>
  /** Or loads a page of rows for the keyword. `on` is the state of the `toggle`. */
  load?: (
    page: { current: number; size: number },
    keyword: string,
    search: { words: Words; on: boolean },
  ) => Promise<PageReply<Row>>
  /** Rows in a page; by default 10. */
  size?: number
  /** false: does not say "no more data" at the end of a short list. */
  saysEnd?: boolean
  /** `load` returns all rows at once. */
  unpaged?: boolean
  /** The field or fields that identify a row. */
  code: (keyof Row & string) | (keyof Row & string)[]
  /** A row's name: a field, or a function. */
  label: (keyof Row & string) | ((row: Row) => string)
  /** A second line in a quieter colour. */
  note?: (keyof Row & string) | ((row: Row) => string | undefined)
  /** Draws each row instead of the two lines. It gets the property `row`. */
  component?: Component
  /** Adds a search box, with this placeholder. Long lists of `rows` always have one. */
  search?: boolean | string
  /** Adds a scan button to the search box. */
  scan?: boolean
  /** Several search boxes instead of one. Only with `load`. */
  boxes?: Box[]
  /** Typing in one of the `boxes` clears the others. */
  oneBoxAtATime?: boolean
  /** An object that keeps the search words until the picker is opened again. */
  kept?: Words
  /** A switch beside the search box, and its initial state. Only with `load`. */
  toggle?: { label: string; on?: boolean }
  /** The text of an empty list. */
  emptyText?: (keyword: string) => string
  /** The codes of the chosen rows, or the rows. If `code` has several fields, only rows. */
  chosen?: unknown[]
  /** Rows that cannot be chosen. If such a row is already chosen, it can still be removed. */
  disabled?: (row: Row) => boolean | undefined
  /** Returns why a row cannot be chosen. A tap on the row shows the reason, and the sheet stays open. */
  refuse?: (row: Row) => string | undefined
}

export interface QuestionForMany<Row> extends Question<Row> {
  max?: number
  /** The text beside the confirm button, with the number of chosen rows. */
  total?: (count: number) => string
  /** Adds a button that chooses all loaded rows. */
  selectAll?: boolean
  /** Adds a quantity to each row, and returns it in this field. Without `checks`, it is a whole number from 1. */
  quantity?: {
    field: keyof Row & string
    checks?: (row: Row) => QuantityCheck[]
    /**
     * Places it in the row's lower corner, so that it takes no width. The `component` has to leave that corner free.
     */
    inCorner?: boolean
  }
  /** During a search, the answer contains only chosen rows that the search found. */
  onlyFound?: boolean
  /** Returns an error in the choice. It is shown, and the sheet stays open. */
  check?: (rows: Row[]) => string | undefined
}

export const codeFields = <Row>({ code }: Question<Row>) => (Array.isArray(code) ? code : [code])
