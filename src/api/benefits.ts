import type { Figures, Texts } from './fields'
import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

const path = '/zentrik-benefits/zentrik/benefits'

/** One of a customer's rights. Without an `amount`, it covers the full fee. `status` 5: reserved by an order. */
export type BenefitRecord = Figures<'benefitsType' | 'status' | 'amount' | 'mileage' | 'proportion'> &
  Texts<
    | 'id'
    | `benefits${'Name' | 'Code' | 'Source'}`
    | 'eventsName'
    | 'endTime'
    | 'occupiedItemNo'
    | 'whetherToUse'
  >

/** The customer's rights that can be used for a part. */
export const fetchAvailableBenefitsPage = (query: PageQuery) =>
  post<PageResult<BenefitRecord>>(`${path}/pageAvailableBenefits`, query)

/** The customer's rights that can be used for a service, although the path says "unavailable". */
export const fetchUnavailableBenefitsPage = (query: PageQuery) =>
  post<PageResult<BenefitRecord>>(`${path}/pageUnAvailableBenefits`, query)
