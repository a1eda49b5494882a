/*
 * Lists newly activated vehicles for stores and agents, and tells which ones still have to be
 * booked out of stock. Both routes share `pageFor`, so what a user sees depends on `isVisible` and
 * not on the route.
 */
import type { Activation, fetchMerchantActivationPage, fetchStoreActivationPage } from '@/api/productRecord'
import './seeds'
import { post } from '../../kit/calls'
import { pageOf, type PageQuery } from '../../kit/query'
import type { User } from '../../world/people'
import { isVisible } from '../../world/stock'
import { newlyActivated } from '../../world/vehicles'
import { units } from '../vehicles/units'

const activations = '/zentrik-product-record/zentrik/vehicleActivationInfo'

function pageFor(user: User, query: PageQuery) {
  const seen = newlyActivated.flatMap(({ vin, activateTime }): Activation[] => {
    const { holder, article, place } = units.get(vin)!
    // Derived from where the unit is now, so booking it out changes 0 to 1 without touching the
    // activation.
    const retailOutboundStatus = place === 'sold' ? 1 : 0
    return isVisible(user)({ owner: holder })
      ? [{ vin, partName: article.name, activateTime, retailOutboundStatus }]
      : []
  })
  // Spread before the query, so a sort order sent by the client wins.
  const newestFirst = { sortField: 'activateTime', sortOrder: 'desc' }
  return pageOf(seen, { ...newestFirst, ...query }, { firstActivateTime: one => one.activateTime })
}

export default [
  post<typeof fetchStoreActivationPage>(`${activations}/store/pageActivationInfoWithColor`)(
    ({ user, body }) => pageFor(user, body),
  ),
  post<typeof fetchMerchantActivationPage>(`${activations}/merchant/pageActivationInfoVo`)(({ user, body }) =>
    pageFor(user, body),
  ),
]
