import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

export interface OldPartsStatistic {
  /** The value and the number of the parts that the merchant has not returned yet. */
  priceMerchant?: number | string
  quantity?: number | string
}

export const fetchOldPartsReturnStatistics = () =>
  post<OldPartsStatistic | null>(
    '/zentrik-aftersale/oldPartsReturnFactoryDetail/oldPartsReturnFactoryStatistics',
    {},
  )

/** A part that was replaced in a repair, and the progress of its return. */
export interface OldPartEntry {
  id: string
  oldPartCode?: string | null
  oldPartName?: string | null
  priceMerchant?: number | string | null
  workOrderCode?: string | null
  storeName?: string | null
  returnOrderCode?: string | null
  /** 1 to be shipped, 2 shipped, 3 received, 4 rejected. */
  returnStatus?: number | string | null
  /** 1 not overdue, 2 about to be overdue. */
  overdueStatus?: number | string | null
  createTime?: string | null
}

export const fetchOldPartsReturnDetailPage = (
  query: PageQuery & { merchantCode: string; storeCode: string },
) => post<PageResult<OldPartEntry>>('/zentrik-aftersale/oldPartsReturnFactoryDetail/page', query)
