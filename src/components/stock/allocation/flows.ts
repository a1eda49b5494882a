import { orderKind } from '@/components/ordering/rules/orderCodes'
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

/** The sender or the receiver of an order. */
export interface End {
  kind: 'Merchant' | 'Store'
  label: string
  /** The placeholder of the picker. If undefined, this end is always the user's own merchant or store. */
  placeholder?: string
  /** The field for the code of this end, if the backend expects one. */
  code?: 'outCode' | 'inCode' | 'outMerchantCode' | 'inMerchantCode'
}

/** The ways to move parts between merchants and stores. Labels are keys of the catalogue. */
export interface Flow {
  name: FlowName
  orderType: string
  /** The folder of the list page. The editor is in a subfolder. */
  folder: string
  title: string
  linesTitle: string
  from: End
  to: End
  /** The list with the writer's orders, and a second one if outgoing orders are in another list. */
  fetchPage: typeof fetchStockingPage
  fetchOutPage?: typeof fetchStockingPage
  /**
   * Between a provider and its stores, one type of user writes and ships the order, from its own stock and at list
   * prices, and the other signs for it. Undefined for transfers: their parts come from the catalogue, and the backend
   * decides who may do what.
   */
  roles?: { sender: UserKind; receiver: UserKind }
  /** For agents, who can also withdraw an order. */
  isAgent?: boolean
  /** When the sender can enter serial numbers. */
  serials?: 'shipping' | 'always'
  /** The start of the error messages. The backend's reason follows. */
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
  orderType: orderKind.merchantTransfer,
  fetchPage: fetchMerchantAllocateInPage,
  fetchOutPage: fetchMerchantAllocateOutPage,
}
const betweenStores = {
  ...transfer,
  orderType: orderKind.storeTransfer,
  from: chosen('out', 'Store'),
  to: end('in', 'Store'),
  fetchPage: fetchStoreAllocateInPage,
  fetchOutPage: fetchStoreAllocateOutPage,
  serials: 'always',
} as const

export const flows: Record<FlowName, Flow> = {
  stocking: {
    name: 'stocking',
    orderType: orderKind.stocking,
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
    orderType: orderKind.storeReturn,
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
