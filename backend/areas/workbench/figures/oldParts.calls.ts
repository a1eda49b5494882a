/*
 * Answers the old parts return statistics with a price of 900.5 to 7800.5 and a quantity, both
 * fixed per department.
 */
import type { fetchOldPartsReturnStatistics } from '@/api/aftersaleOldParts'
import { post } from '../../../kit/calls'
import { numberOf } from './madeUp'

export default [
  post<typeof fetchOldPartsReturnStatistics>(
    '/zentrik-aftersale/oldPartsReturnFactoryDetail/oldPartsReturnFactoryStatistics',
  )(({ user }) => ({
    priceMerchant: numberOf(user, 'old parts', 900, 7800) + 0.5,
    quantity: numberOf(user, 'quantity', 8, 42),
  })),
]
