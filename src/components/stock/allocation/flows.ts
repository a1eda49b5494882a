import { userKind, type UserKind } from '@/signin/currentUser'
import {
  fetchMerchantAllocateInPage,
  fetchMerchantAllocateOutPage,
  fetchStockingPage,
  fetchStoreAllocateInPage,
  fetchStoreAllocateOutPage,
  fetchStoreReturnPage,
} from '@/api/aftersaleAllocate'

export type FlowName =
  'stocking' | 'storeReturn' | 'providerTransfer' | 'storeTransfer' | 'agentTransfer' | 'agentStoreTransfer'

export type Action = 'draft' | 'delete' | 'submit' | 'update' | 'ship' | 'sign' | 'withdraw'

/** One end of an order: who sends the goods, or who gets them. */
export interface End {
  kind: 'Merchant' | 'Store'
  label: string
  /** Asks the user to choose; without it, this end is the user's own merchant or store. */
  placeholder?: string
  /** The field in which the order is sent with this end's code, if it is. */
  code?: 'outCode' | 'inCode' | 'outMerchantCode' | 'inMerchantCode'
}

/** All that tells one way of moving parts from another. Labels are keys of the catalogue. */
export interface Flow {
  name: FlowName
  orderType: string
  /** The folder of the flow's list page; the editor's page lies below it. */
  folder: string
  title: string
  linesTitle: string
  from: End
  to: End
  /** The list in which the writer finds the order, and the one of what goes out where that is another. */
  fetchPage: typeof fetchStockingPage
  fetchOutPage?: typeof fetchStockingPage
  /**
   * Between a provider and its stores, one kind of user writes and ships, from its own stock and at list prices, and
   * the other kind signs. A transfer is picked from the catalogue, and the backend alone says who may do what.
   */
  roles?: { sender: UserKind; receiver: UserKind }
  /** On the agent's side, where an order can be withdrawn. */
  isAgent?: boolean
  /** When the sender is offered to enter serial numbers. */
  serials?: 'shipping' | 'always'
  /** The words before the backend's reason. */
  failures?: Partial<Record<Action, string>>
}

const key = (name: string) => `inventoryTransfer.${name}`
const end = (side: 'in' | 'out', kind: End['kind'], code?: End['code']): End => ({
  kind,
  label: key(side + kind),
  code,
})
const chosen = (side: 'in' | 'out', kind: End['kind'], code?: End['code']): End => ({
  ...end(side, kind, code),
  placeholder: key(`select${side === 'in' ? 'In' : 'Out'}${kind}`),
})

const transfer = { title: key('allocationDetail'), linesTitle: key('allocationDetails') }
const betweenMerchants = {
  ...transfer,
  orderType: 'X003',
  fetchPage: fetchMerchantAllocateInPage,
  fetchOutPage: fetchMerchantAllocateOutPage,
}
const betweenStores = {
  ...transfer,
  orderType: 'X002',
  from: chosen('out', 'Store'),
  to: end('in', 'Store'),
  fetchPage: fetchStoreAllocateInPage,
  fetchOutPage: fetchStoreAllocateOutPage,
  serials: 'always',
} as const

export const flows: Record<FlowName, Flow> = {
  stocking: {
    name: 'stocking',
    orderType: 'X004',
    folder: '/pages/service-provider-inventory/portal-stocking',
    title: key('stockingDetail'),
    linesTitle: key('stockingDetails'),
    from: end('out', 'Merchant', 'outCode'),
    to: chosen('in', 'Store', 'inCode'),
    fetchPage: fetchStockingPage,
    roles: { sender: userKind.merchant, receiver: userKind.store },
    serials: 'shipping',
  },
  storeReturn: {
    name: 'storeReturn',
    orderType: 'X005',
    folder: '/pages/service-portal-inventory/portal-return',
    title: key('returnDetail'),
    linesTitle: key('returnDetails'),
    from: end('out', 'Store', 'outCode'),
    to: end('in', 'Merchant', 'inCode'),
    fetchPage: fetchStoreReturnPage,
    roles: { sender: userKind.store, receiver: userKind.merchant },
    serials: 'shipping',
  },
  providerTransfer: {
    ...betweenMerchants,
    name: 'providerTransfer',
    folder: '/pages/service-provider-inventory/inventory-transfer',
    from: chosen('out', 'Merchant', 'outMerchantCode'),
    to: chosen('in', 'Merchant', 'inMerchantCode'),
    serials: 'shipping',
  },
  storeTransfer: {
    ...betweenStores,
    name: 'storeTransfer',
    folder: '/pages/service-portal-inventory/inventory-transfer',
  },
  agentTransfer: {
    ...betweenMerchants,
    name: 'agentTransfer',
    folder: '/pages/agent-provider-inventory/inventory-transfer',
    from: chosen('out', 'Merchant'),
    to: chosen('in', 'Merchant'),
    isAgent: true,
    failures: {
      submit: 'sparePartsOrder.messages.submitFail',
      delete: 'sparePartsOrder.messages.deleteFail',
      withdraw: 'sparePartsOrder.messages.withdrawFail',
      sign: key('signOffFail'),
    },
  },
  agentStoreTransfer: {
    ...betweenStores,
    name: 'agentStoreTransfer',
    folder: '/pages/agent-portal-inventory/inventory-transfer',
    isAgent: true,
  },
}
