import type { ProductLine } from './aftersaleLine'
import type { DeliveryAddress } from './beforesaleAddress'
import type { BillingHeader } from './beforesaleHeader'
import type { PageQuery } from './query'
import { get, post, type PageResult } from '@/signin/request'

/** Two kinds of customers order parts: merchants from the maker, and their stores from them. */
export type Side = 'provider' | 'store'

/** What a list tells of an order, a return or a transfer between merchants and stores. */
export interface OrderSummary {
  orderNo: string
  orderType: string
  /** 1 for spare parts, 2 for derivatives. */
  accessoryType: number | string
  orderStatus: string
  createTime: string
  submitTime?: string
  orderAmount: number
  /** Pieces: ordered, shipped so far, signed for so far. */
  orderTotalQty?: number
  shipTotalQty?: number
  signTotalQty?: number
  /** The work order that needs the goods. */
  billNo?: string
  warehouseCode?: string

  /** Who ordered, or receives a transfer; the store only where it is one. */
  merchantId?: string
  merchantCode?: string
  merchantName?: string
  storeId?: string
  storeCode?: string
  storeName?: string
}

/** Goods of one line that were sent together, to be signed for together. */
export interface ShippedLine extends ProductLine {
  shipItemId: string
  /** The order's line. */
  itemId: string
  warehouseId?: string
  warehouseCode?: string
  warehouseName?: string
}

/** Where an order goes. */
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
  /** What the user may do with it now: "draft", "submit", "delete", "withdraw", "pay", "refund", "ship", "sign". */
  dispatch: string[]
  requestedDeliveryDate?: string
  orderMemo?: string
  rebateAmount?: number
  refundReason?: string
  /** Of a refund: the order that it takes back. */
  srcOrderNo?: string
  headerDto?: BillingHeader | null

  customerCode?: string

  /** Who sends a transfer. */
  outMerchantId?: string
  outMerchantCode?: string
  outMerchantName?: string
  outStoreId?: string
  outStoreCode?: string
  outStoreName?: string
  /** The agent's side names the receiving store's code here. */
  inStoreCode?: string

  orderItemList: ProductLine[]
  /** What was shipped and waits to be signed for, and what was. */
  pendSignItemList: ShippedLine[]
  signedItemList: ShippedLine[]
}

export const fetchSpareMerchantOrderPage = (query: PageQuery) =>
  post<PageResult<OrderSummary>>('/zentrik-aftersale/order/merchant/page', query)

export const fetchSpareStoreOrderPage = (query: PageQuery) =>
  post<PageResult<OrderSummary>>('/zentrik-aftersale/order/store/page', query)

export const getOrderDetail = (params: { orderNo: string }) =>
  get<OrderRecord>('/zentrik-aftersale/order/detail', params)

/** The order that an approval is about. */
export const getOrderDetailByApplyCode = (params: { applyCode: string }) =>
  get<OrderRecord>('/zentrik-aftersale/order/detailByApplyCode', params)

export const fetchOrderItems = (params: { orderNo: string; pctCode: string }) =>
  get<ProductLine[]>('/zentrik-aftersale/order/orderItems', params)

// ---- who buys, and on whose account

export interface SalesOrganisation {
  merchantCode: string
  merchantName: string
  /** Of the dictionary "sales_company". */
  salesCompanyCode: string
  salesCompanyName: string
  distributionChannelCode: string
  sellCode: string
  shippingTerms: string
}

export const getSaleOrg = () => get<SalesOrganisation>('/zentrik-aftersale/order/saleOrg')

/** The header on which a merchant's stores order. */
export const getOrderHeader = (params: { merchantCode: string }) =>
  get<(BillingHeader & { merchantCode: string }) | null>('/zentrik-aftersale/order/header', params)

/** What the header's spare-parts account holds at this moment. */
export const fetchAvailableBalance = (params: { sapCustomerCode: string }) =>
  get<number>('/zentrik-aftersale/order/availableBalance', params)

// ---- saving and submitting

/** One line's share of a promotion or a rebate. */
export interface Discount {
  pctCode: string
  discountAmount: number | string
}

/** An order as it is saved and submitted; whatever else the screen knows of it may come along. */
export interface OrderParams extends Omit<DeliveryAddress, 'id'>, OrderAddress {
  /** Empty until the order was saved. */
  orderNo?: string
  orderType: string
  accessoryType: number | string
  orderMemo?: string
  header?: Partial<BillingHeader> | null
  rebateAmount?: number | string
  activityInfo?: Discount[]
  rebateInfo?: Discount[]
  orderAmount: number | string
  /** `cartId` where the line comes from a cart: submitting takes it out of there. */
  orderItemSubmitDtoList: (ProductLine & { cartId?: string })[]
}

/** Large orders take long to check, and after a time-out the user would not know what became of the order. */
const patient = { timeout: 30_000 }

export const saveOrderDraft = (order: OrderParams) =>
  post<Pick<OrderRecord, 'orderNo' | 'createTime' | 'submitTime'>>(
    '/zentrik-aftersale/order/draft',
    order,
    patient,
  )

/** A refusal comes as an answer, with its reasons. */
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

/** The service reads what merchants send in the body, and what stores send in the address. */
const postAs = (side: Side, url: string, field: Record<string, string>) =>
  side === 'provider' ? post(url, field) : post(url, undefined, { params: field })

export const deleteOrders = (side: Side, orderNo: string) =>
  postAs(side, '/zentrik-aftersale/order/delete', { orderNos: orderNo })

export const withdrawOrder = (orderNo: string) => post('/zentrik-aftersale/order/withdrawOrder', { orderNo })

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
  /** true at the checkout of derivatives. */
  isYsp?: boolean
}) => post<Discount[] | null>('/zentrik-aftersale/order/rebateDiscountList', query)

// ---- paying, and taking it back

/** Answers with the data for the phone's payment service, which the app passes on unread. */
export const requestAppPayment = (params: { orderNo: string; payType: string }) =>
  get<unknown>('/zentrik-aftersale/order/appPayRequest', params)

export const getOrderRefundAmount = (query: {
  orderNo: string
  itemList: Pick<ProductLine, 'pctCode' | 'orderQty'>[]
}) => post<number>('/zentrik-aftersale/order/orderRefundAmount', query)

export const refundOrder = (
  order: Omit<OrderParams, 'orderType'> & { srcOrderNo: string; orderType?: string },
) => post<SubmitVerdict | null>('/zentrik-aftersale/order/refundOrder', order)
