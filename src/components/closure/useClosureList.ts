/*
 * Sets up a list page of applications that can be searched by one field and filtered by approval
 * status and creation period. The caller brings the request, the search field and the card's
 * parts. This code turns the search words and the filter into query items and hands the rest on to
 * `useListPage`. One dictionary serves both the filter's options and the status text of the rows.
 */
import type { PageQuery } from '@/api/query'
import type { Fact } from '@/components/list/listRecord'
import { useListPage } from '@/components/list/useListPage'
import { t } from '@/locale'
import { failsWith } from '@/signin/failure'
import type { ApiResult, PageResult } from '@/signin/request'
import { contains, oneOf, periodItem, queryItems, type Period } from '@/utils/query'
import type { StatusTone } from '@/utils/statusTones'
import { useDict } from '@/utils/useDict'

interface Application {
  id?: string
  approvalStatus?: string | number | null
}

interface ClosureList<Row> {
  search: [field: string, placeholder: string]
  fetch(query: PageQuery): Promise<ApiResult<PageResult<Row>>>
  add(): unknown
  open(row: Row): unknown
  name(row: Row): string | undefined
  facts: Fact<Row>[]
  saysEnd?: boolean
}

const statuses = 'zentrik_approval_status'
const tones: Record<string, StatusTone> = { 1: 'waiting', 2: 'moving', 3: 'done', 4: 'refused' }

/** The list of applications to close customers or stores. */
export function useClosureList<Row extends Application>({ search, fetch, ...card }: ClosureList<Row>) {
  const dict = useDict([statuses])
  return useListPage({
    search: { name: search[1] },
    searchOn: 'typing',
    filter: { createTime: {} } as { approvalStatus?: string; createTime: Period },
    filterIn: 'search',
    sections: () => [
      {
        key: 'approvalStatus',
        title: t('storeClose.filter.approvalStatus'),
        options: dict.options(statuses),
      },
      {
        key: 'createTime',
        title: t('storeClose.filter.createTime'),
        type: 'period',
        months: [],
        oneDay: 'dropped',
      },
    ],
    end: 'short',
    load(page, { words, filter }) {
      const items = queryItems([
        oneOf('approvalStatus', filter.approvalStatus),
        periodItem('createTime', filter.createTime),
        contains(search[0], words.name),
      ])
      // `items` is added only if there is at least one, so an unfiltered request carries nothing
      // but what `page` holds.
      return fetch({ ...page, ...(items.length > 0 && { items }) }).catch(failsWith(t('common.loadFailed')))
    },
    // Object keys are texts, so 3 and '3' both give 'done'. A missing status looks up '' and gets
    // no tone.
    status: ({ approvalStatus }: Row) => ({
      text: dict.nameOf(statuses, approvalStatus),
      tone: tones[approvalStatus ?? ''],
    }),
    ...card,
  })
}
