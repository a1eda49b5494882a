import { computed, shallowRef } from 'vue'
import { fetchOrderHeaderList } from '@/api/aftersaleHeader'
import {
  addMerchantCartItem,
  addStoreCartItem,
  fetchMerchantCartCount,
  fetchStoreCartCount,
} from '@/api/aftersaleCart'
import { getOrderHeader, getSaleOrg, type SalesOrganisation, type Side } from '@/api/aftersaleOrder'
import type { BillingHeader } from '@/api/beforesaleHeader'
import { buyers, currentBuyer } from '../rules/buyers'
import { useCurrentUser } from '@/signin/currentUser'
import { quietly } from '@/signin/failure'
import { sameCode } from '@/utils/sameCode'

/** The cart of a merchant or a store, and whether its parts start at their minimum quantity. */
const carts = {
  provider: { startsAtLeast: true, addToCart: addMerchantCartItem, countCart: fetchMerchantCartCount },
  store: { startsAtLeast: false, addToCart: addStoreCartItem, countCart: fetchStoreCartCount },
}

/** The current buyer and the billing header. */
export function useBuyer(side: Side) {
  const { merchantDeptCode } = useCurrentUser()
  // whoever may open the merchants' catalogue buys as a merchant, also if supplied directly
  const { kind, headersFor, isMerchant } = side === 'provider' ? buyers.provider : currentBuyer(side)

  const headers = shallowRef<BillingHeader[]>([])
  const header = shallowRef<BillingHeader>()
  let organisation: SalesOrganisation | undefined

  async function loadHeader() {
    if (header.value) return
    if (!headersFor) {
      // the catalogue also works without the header; the next page of parts tries to load it again
      const reply = await getOrderHeader({ merchantCode: merchantDeptCode.value }).catch(quietly)
      header.value = reply?.data ?? undefined
    } else {
      headers.value = (await fetchOrderHeaderList({ orderType: headersFor })).data ?? []
      header.value = headers.value.find(one => sameCode(one.isDefaultHeader, 1)) ?? headers.value[0]
    }
  }
  const loadOrganisation = async () => (organisation ??= (await getSaleOrg()).data)

  return {
    ...carts[kind],
    headers,
    header,
    customerCode: computed(() => header.value?.sapCustomerCode ?? ''),
    /** The buyer's fields for every query of the catalogue. They are loaded only once. */
    async identity() {
      await Promise.all([loadOrganisation(), loadHeader()])
      return {
        isMerchant,
        ...organisation,
        merchantCode: header.value?.sapCustomerCode ?? (headersFor ? undefined : ''),
        agentCode: merchantDeptCode.value,
      }
    },
  }
}

export type Buyer = ReturnType<typeof useBuyer>
