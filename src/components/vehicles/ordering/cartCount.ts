import { defineStore } from 'pinia'
import { get } from '@/signin/request'
import { whenUserChanges } from '@/signin/user'

let asked = ''

/** The number of lines in the agent's cart, for all buttons that open it. */
export const useAgentOrderStore = defineStore('agentOrder', {
  state: () => ({ cartCount: 0 }),
  actions: {
    async fetchCartCount({ sapCustomerCode }: { sapCustomerCode: string }) {
      asked = sapCustomerCode
      const query = { cartType: '01', sapCustomerCode }
      const count = await get<number>('/zentrik-sale/cart/merchant/cartCount', query, {
        background: true,
      }).then(
        ({ data }) => data || 0,
        () => 0,
      )
      // ignores the reply if the agent has chosen another header meanwhile
      if (asked === sapCustomerCode) this.cartCount = count
    },
  },
})

whenUserChanges(() => useAgentOrderStore().$reset())
