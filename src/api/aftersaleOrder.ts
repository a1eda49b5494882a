import type { ProductLine } from './aftersaleLine'
import type { DeliveryAddress } from './beforesaleAddress'
import type { BillingHeader } from './beforesaleHeader'
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

/** Who orders parts: merchants from the maker, or stores from their merchant. */
export type Side = 'provider' | 'store'

/** A list row for an order, a return or a transfer between merchants and stores. */
export interface OrderSummary {
  orderNo: string
  orderType: string
  /** 1 for spare parts, 2 for derivatives. */
  accessoryType: number | string
  orderStatus: string
  createTime: string
  submitTime?: string
  orderAmount: number
  /** Numbers of pieces: ordered, shipped and signed for. */
  orderTotalQty?: number
  shipTotalQty?: number
  signTotalQty?: number
  /** The work order that needs the goods. */
  billNo?: string
  warehouseCode?: string

  /** The buyer, or the receiver of a transfer. The store is empty if it is a merchant. */
  merchantId?: string
  merchantCode?: string
  merchantName?: string
  storeId?: string
  storeCode?: string
  storeName?: string
}

/** Goods of one line that were shipped together. They are also signed for together. */
export interface ShippedLine extends ProductLine {
  shipItemId: string
  /** The id of the order's line. */
  itemId: string
  warehouseId?: string
  warehouseCode?: string
  warehouseName?: string
}

/** The delivery address of an order. */
export interface OrderAddress extends Pick<
  DeliveryAddress,
  'warehouseCode' | 'warehouseName' | 'province' | 'provinceName' | 'city' | 'cityName'
> {
  district?: string
  districtName?: string
  detailAddr?: string
  linkMan?: string
  linkPhone?: string
}

export interface OrderRecord extends OrderSummary, OrderAddress {
  /**
   * The user's possible actions at the moment: "draft", "submit", "delete", "withdraw", "pay", "refund", "ship",
   * "sign".
   */
  dispatch: string[]
  requestedDeliveryDate?: string
  orderMemo?: string
  rebateAmount?: number
  refundReason?: string
  /** For a refund: the original order. */
  srcOrderNo?: string
  headerDto?: BillingHeader | null

  customerCode?: string

  /** The sender of a transfer. */
  outMerchantId?: string
  outMerchantCode?: string
  outMerchantName?: string
  outStoreId?: string
  outStoreCode?: string
  outStoreName?: string
  /** The code of the receiving store, as agents' orders call it. */
  inStoreCode?: string

  orderItemList: ProductLine[]
  /** Shipped goods: not yet signed for, and signed for. */
  pendSignItemList: ShippedLine[]
  signedItemList: ShippedLine[]
}

export const fetchSpareMerchantOrderPage = (query: PageQuery) =>
  post<PageResult<OrderSummary>>('/zentrik-aftersale/order/merchant/page', query)

export const fetchSpareStoreOrderPage = (query: PageQuery) =>
  post<PageResult<OrderSummary>>('/zentrik-aftersale/order/store/page', query)

export const getOrderDetail = (params: { orderNo: string }) =>
  get<OrderRecord>('/zentrik-aftersale/order/detail', params)

/** The order of an approval. */
export const getOrderDetailByApplyCode = (params: { applyCode: string }) =>
  get<OrderRecord>('/zentrik-aftersale/order/detailByApplyCode', params)

export const fetchOrderItems = (params: { orderNo: string; pctCode: string }) =>
  get<ProductLine[]>('/zentrik-aftersale/order/orderItems', params)

// ---- buyers and their accounts

export interface SalesOrganisation {
  merchantCode: string
  merchantName: string
  /** A code of the dictionary "sales_company". */
  salesCompanyCode: string
  salesCompanyName: string
  distributionChannelCode: string
  sellCode: string
  shippingTerms: string
}

export const getSaleOrg = () => get<SalesOrganisation>('/zentrik-aftersale/order/saleOrg')

/** The billing header for orders by the merchant's stores. */
export const getOrderHeader = (params: { merchantCode: string }) =>
  get<(BillingHeader & { merchantCode: string }) | null>('/zentrik-aftersale/order/header', params)

/** The current balance of the header's account for spare parts. */
export const fetchAvailableBalance = (params: { sapCustomerCode: string }) =>
  get<number>('/zentrik-aftersale/order/availableBalance', params)

// ---- saving and submitting

/** The discount that one line gets from a promotion or a rebate. */
export interface Discount {
  pctCode: string
  discountAmount: number | string
}

/** An order to save or submit. Further fields of the screen are allowed. */
export interface OrderParams extends Omit<DeliveryAddress, 'id'>, OrderAddress {
  /** Empty until the order has been saved. */
  orderNo?: string
  orderType: string
  accessoryType: number | string
  orderMemo?: string
  header?: Partial<BillingHeader> | null
  rebateAmount?: number | string
  activityInfo?: Discount[]
  rebateInfo?: Discount[]
  orderAmount: number | string
  /** `cartId`: the line of the cart to remove when the order is submitted. */
  orderItemSubmitDtoList: (ProductLine & { cartId?: string })[]
}

export const saveOrderDraft = (order: OrderParams) =>
  post<Pick<OrderRecord, 'orderNo' | 'createTime' | 'submitTime'>>(
    '/zentrik-aftersale/order/draft',
    order,
    patient,
  )

/** The backend refuses an order with a successful reply that has the reasons. */
export interface SubmitVerdict {
  submitResult?: boolean
  mainErrorMessages?: string[] | null
  itemErrorMessages?:
    { pctCode: string; itemFieldErrorList?: { errorMsgList?: { errMsg: string }[] | null }[] | null }[] | null
  /** The order as it was stored. */
  orderVO?: { orderNo: string } | null
}

export const submitOrder = (order: OrderParams) =>
  post<SubmitVerdict | null>('/zentrik-aftersale/order/submit', order, patient)

/** The backend expects merchants' fields in the body and stores' fields in the address. */
const postAs = (side: Side, url: string, field: Record<string, string>) =>
  side === 'provider' ? post(url, field) : post(url, undefined, { params: field })

export const deleteOrders = (side: Side, orderNo: string) =>
  postAs(side, '/zentrik-aftersale/order/delete', { orderNos: orderNo })

export const withdrawOrder = (orderNo: string) =>
  post('/zentrik-aftersale/order/withdrawOrder', { orderNo }, patient)

/** Whether the vehicle is one of these models. */
export const validateVinModel = (query: { vin: string; modelCodeList: string[] }) =>
  post<boolean>('/zentrik-aftersale/order/validateVinModel', query)

export const fetchActivityDiscountList = (query: {
  orderType: string
  itemList: Pick<ProductLine, 'pctCode' | 'pctPrice' | 'pctFee' | 'orderQty'>[]
}) => post<Discount[] | null>('/zentrik-aftersale/order/activityDiscountList', query)

export const fetchRebateDiscountList = (query: {
  orderType: string
  rebateAmount: number | string
  itemList: Pick<ProductLine, 'pctCode' | 'pctFee'>[]
  /** true for derivatives at the checkout. */
  isYsp?: boolean
}) => post<Discount[] | null>('/zentrik-aftersale/order/rebateDiscountList', query)

// ---- payments and refunds

/** Returns the request for the payment service. The app does not read it. */
export const requestAppPayment = (params: { orderNo: string; payType: string }) =>
  get<unknown>('/zentrik-aftersale/order/appPayRequest', params)

export const getOrderRefundAmount = (query: {
  orderNo: string
  itemList: Pick<ProductLine, 'pctCode' | 'orderQty'>[]
}) => post<number>('/zentrik-aftersale/order/orderRefundAmount', query)

export const refundOrder = (
  order: Omit<OrderParams, 'orderType'> & { srcOrderNo: string; orderType?: string },
) => post<SubmitVerdict | null>('/zentrik-aftersale/order/refundOrder', order, patient)
