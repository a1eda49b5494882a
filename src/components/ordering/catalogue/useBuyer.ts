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
import { useCurrentUser } from '@/signin/currentUser'
import { sameCode } from '@/utils/sameCode'
import type { RequestError } from '@/signin/request'

/** The differences between the buyers in a catalogue. */
const buyers = {
  provider: {
    isMerchant: 1,
    headersFor: 'Z003',
    startsAtLeast: true,
    addToCart: addMerchantCartItem,
    countCart: fetchMerchantCartCount,
  },
  /** A store that the maker supplies directly. */
  direct: {
    isMerchant: 3,
    headersFor: 'Z001',
    startsAtLeast: false,
    addToCart: addStoreCartItem,
    countCart: fetchStoreCartCount,
  },
  /** Any other store. It buys with the header of its merchant and has no choice. */
  store: {
    isMerchant: 2,
    headersFor: undefined,
    startsAtLeast: false,
    addToCart: addStoreCartItem,
    countCart: fetchStoreCartCount,
  },
} as const

/** The current buyer and the billing header. */
export function useBuyer(side: Side) {
  const { isDirect, merchantDeptCode } = useCurrentUser()
  const kind = side === 'store' && isDirect.value ? 'direct' : side
  const buyer = buyers[kind]

  const headers = shallowRef<BillingHeader[]>([])
  const header = shallowRef<BillingHeader>()
  let organisation: SalesOrganisation | undefined

  async function loadHeader() {
    if (header.value) return
    if (!buyer.headersFor) {
      // the catalogue also works without the header; the next page of parts tries to load it again
      const reply = await getOrderHeader({ merchantCode: merchantDeptCode.value }).catch(
        (error: RequestError) => void error.claim(),
      )
      header.value = reply?.data ?? undefined
    } else {
      headers.value = (await fetchOrderHeaderList({ orderType: buyer.headersFor })).data ?? []
      header.value = headers.value.find(one => sameCode(one.isDefaultHeader, 1)) ?? headers.value[0]
    }
  }
  const loadOrganisation = async () => (organisation ??= (await getSaleOrg()).data)

  return {
    ...buyer,
    headers,
    header,
    customerCode: computed(() => header.value?.sapCustomerCode ?? ''),
    /** The buyer's fields for every query of the catalogue. They are loaded only once. */
    async identity() {
      await Promise.all([loadOrganisation(), loadHeader()])
      return {
        isMerchant: buyer.isMerchant,
        ...organisation,
        merchantCode: header.value?.sapCustomerCode ?? (buyer.headersFor ? undefined : ''),
        agentCode: merchantDeptCode.value,
      }
    },
  }
}

export type Buyer = ReturnType<typeof useBuyer>
