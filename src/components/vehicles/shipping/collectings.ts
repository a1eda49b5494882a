import { scanOrderPct, storeScanPct } from '@/api/saleOrder'
import { getTmsShipSnDetail, type DeliveryUnit } from '@/api/saleShipment'
import { agentGoodsSumPage } from '@/api/stockGoods'
import type { Collected, Collecting } from '@/components/stock/collected'
import { goodsInStock } from '@/components/stock/goodsInStock'
import { t } from '@/locale'
import { useCurrentUser } from '@/signin/currentUser'
import { handover } from '@/utils/handover'

/** The settings of `UnitCollectSheet` for deliveries from the maker to a store. */

const emptyText = 'agentProviderOrder.pleaseAddSignProducts'
const ofAgent = (vinOrSn: string) => ({ vinOrSn, merchantCode: useCurrentUser().merchantDeptCode.value })

const agentGoods = goodsInStock(agentGoodsSumPage)

export const fromAnyShipment: Collecting<Collected> = {
  find: vinOrSn => getTmsShipSnDetail({ vinOrSn }),
  emptyText,
}

export const fromShipment = (units: () => DeliveryUnit[]): Collecting<Collected> => ({
  async find(code) {
    const unit = units().find(({ snNumber }) => snNumber === code)
    if (!unit) return { msg: t('agentProviderOrder.productNotInShipment') }
    return unit.signDate ? { msg: t('vehicleOrder.unitSigned') } : { data: { ...unit, vinOrSn: code } }
  },
  emptyText,
})

export const fromAgentStock: Collecting<Collected> = {
  find: code => scanOrderPct(ofAgent(code)),
  goods: { load: agentGoods, fromStock: true },
  emptyText,
}

export const fromDistributions: Collecting<Collected> = {
  find: code => storeScanPct(ofAgent(code)),
  upperCaseScans: true,
  goods: { load: agentGoods },
  emptyText,
}

/** Passes the goods collected for a store's order to the form that ships them. */
export const goodsToShip = handover<{
  storeName?: string
  orderNo?: string
  entries: Collected[]
}>('agent-provider-order-shipment')
export const goodsToSign = handover<Collected[]>('agent-portal-distribution-sign')
