import { allRows } from './allRows'
import { traceOfNew } from './traceOfNew'
import { equals, queryItems } from './query'
import { mayHaveSame } from './sameFields'
import type { PageQuery, QueryItem } from '@/api/query'
import { dataOf } from '@/signin/reply'
import type { ApiResult, PageResult } from '@/signin/request'

interface Listed {
  id?: string
  applyCode?: string
}

type Fetch<Row> = (query: PageQuery) => Promise<ApiResult<PageResult<Row>>>

const numberOf = ({ id, applyCode }: Listed) => id ?? applyCode

/** All rows of a list that have this value. */
export const rowsWith = <Row>(fetch: Fetch<Row>, field: string, value?: string) =>
  allRows(page => fetch({ ...page, items: queryItems([equals(field, value)]) }))

/**
 * For a `useWrite` that creates a record: it has arrived if the list has a row that was not there before, with the same
 * values in these fields. The list is searched by the first one. The values are remembered, so that the user's next record
 * does not hide this one.
 */
export function listedIn<Row extends Listed, Sent extends object>(
  fetch: Fetch<Row>,
  record: Sent,
  ...fields: [keyof Sent & string, ...(keyof Sent & keyof Row & string)[]]
) {
  const [first] = fields
  return traceOfNew({
    about: () => Object.fromEntries(fields.map(field => [field, record[field]])) as Record<string, unknown>,
    rows: sent => rowsWith(fetch, first, sent[first] as string),
    idOf: numberOf,
    match: (row, sent) => mayHaveSame(row, sent) && row,
  })
}

/**
 * For `arrived` after a deletion: the list has no such record any more. If the record itself cannot be read, that proves
 * nothing.
 */
export const goneFrom = (fetch: Fetch<unknown>, ...conditions: (QueryItem | undefined)[]) => ({
  async arrived() {
    const page = dataOf(await fetch({ current: 1, size: 1, items: queryItems(conditions) }))
    return page?.records?.length === 0
  },
})
