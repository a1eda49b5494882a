import { post } from '@/signin/request'

export interface OldPartsStatistic {
  /** What the merchant gets for the parts that have not gone back to the factory yet, and how many they are. */
  priceMerchant?: number | string
  quantity?: number | string
}

export const fetchOldPartsReturnStatistics = () =>
  post<OldPartsStatistic | null>(
    '/zentrik-aftersale/oldPartsReturnFactoryDetail/oldPartsReturnFactoryStatistics',
    {},
  )
