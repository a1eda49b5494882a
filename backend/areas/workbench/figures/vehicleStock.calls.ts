/*
 * Answers the stock and retail counts with made-up numbers that depend on the user's department.
 * The retail count also grows with the length of the requested period.
 */
import type { fetchRetailStatistic, fetchVehicleStockStatistics } from '@/api/stock'
import { post } from '../../../kit/calls'
import { daysIn, numberOf, sold } from './madeUp'

export default [
  post<typeof fetchVehicleStockStatistics>('/zentrik-stock/zentrik/stock/vehicleStockStatistics')(
    ({ user }) => {
      // A user with a store gets only a direct store quantity, from 18 to 46.
      const isMerchant = !user.store
      return {
        merchantQuantity: isMerchant ? numberOf(user, 'stock', 120, 260) : 0,
        directStoreQuantity: isMerchant ? numberOf(user, 'direct', 30, 60) : numberOf(user, 'store', 18, 46),
        leagueStoreQuantity: isMerchant ? numberOf(user, 'league', 60, 140) : 0,
      }
    },
  ),
  post<typeof fetchRetailStatistic>('/zentrik-stock/zentrik/stockOutIn/indexRetailStatistic')(
    ({ user, body }) => ({
      totalRetailCount: sold(user, daysIn(body.timeStart, body.timeEnd)),
    }),
  ),
]
