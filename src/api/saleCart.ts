import type { ProductPicture } from './goodsPrice'
import type { VehicleBundle, VehicleVariant } from './sale'
import { get, patient, post } from '@/signin/request'

/** Fees, balances and quantities may be numbers or texts. */
export type Figure = number | string | null

/** The lines of the cart for one model, with one type of packing and one production base. */
export interface CartModel {
  id: string
  modelCode: string
  modelName: string
  productOriginLocation: string
  globalCarStatus: string
  globalCarStatusName?: string
  categoryCode: string
  /** "1" hides the prices. */
  isPriceShow?: string
  modelPictures?: ProductPicture[] | null
  products?: (VehicleVariant & { cartId: string; pctQty: Figure })[] | null
  /** All bundles of the model, including those not in the cart. */
  bundles?: VehicleBundle[] | null
}

export const fetchVehicleCart = (params: { sapCustomerCode: string }) =>
  get<{ finishedAutomobileDetailList?: CartModel[] | null }[] | null>(
    '/zentrik-sale/cart/merchant/finishedAutomobile/cartList',
    params,
  )

export const deleteVehicleCartLines = (ids: string[]) =>
  post('/zentrik-sale/cart/deleteCart', undefined, { params: { ids: ids.join() } })

/** The price of some lines of the cart, at one of the maker's sales companies. */
export interface CompanyFee {
  /** A code of the dictionary "sales_company". */
  saleCompany: string
  businessLicenseName?: string
  pctFee?: Figure
  accountBalance?: Figure
}

export const fetchCartCompanyFees = (lines: { sapCustomerCode: string; cartIdList: string[] }) =>
  post<CompanyFee[] | null>('/zentrik-sale/cart/saleOrgListByCartIds', lines)

// ---- checkout

interface SettledColour {
  pctCode: string
  pctColor?: string
  categoryCode: string
  sellVoltageCapacity?: string
  batteryBrand?: string
  pctNum: Figure
  originalPrice?: Figure
  totalFee?: Figure
  /** The maker's allocation. Both fields are sent back unchanged. */
  assignNum?: Figure
  dateAssignVOList?: unknown[] | null
}

interface SettledBundle {
  productPackageCode: string
  productPackageName?: string
  totalChannelPrice?: Figure
  packageNum: Figure
  modelQueryPackageDetailVOList?:
    { pctCode: string; pctName?: string; pctPrice?: Figure; pctNum: Figure }[] | null
}

export interface SettledModel {
  pctModelCode: string
  pctModelName?: string
  globalCarStatus: string
  globalCarStatusName?: string
  /** "1" hides the prices. */
  hiddenPrice?: string
  pctPics?: ProductPicture[] | null
  pctModelColorList?: SettledColour[] | null
  pctModelPackageList?: SettledBundle[] | null
  companyFeeVOList?: { saleCompany: string; fee?: Figure; pctModelTotalNum?: Figure }[] | null
}

export interface DeliveryWindow {
  /** "1" within three days, "2" within seven, "3" later. */
  dateFlag: string
  estimatedDeliveryDate?: string | null
  pctTotalNum?: Figure
  pctTotalFee?: Figure
  itemModelQueryVOList?: SettledModel[] | null
}

interface Account {
  accountCode: string
  accountBalance?: Figure
}

export interface CompanyAccounts {
  saleCompany: string
  goodsAccount?: Account | null
  rebateAccount?: (Account & { useAmount?: Figure }) | null
}

/** Lines of the cart with their prices, grouped by production base and delivery time. */
export interface OrderSettleRecord {
  /** The percentage to be paid now for later deliveries. */
  planRate?: Figure
  /** The percentage of near deliveries that can be paid with rebates. */
  rebateLimitRate?: Figure
  expireSeconds?: Figure
  pctBaseVOList?: { pctBaseCode: string; dateRangeVOList?: DeliveryWindow[] | null }[] | null
  orderSettleAccountVOList?: CompanyAccounts[] | null
}

export const orderSettle = (lines: {
  sapCustomerCode: string
  settleDetailDtoList: { cartId: string; pctCode: string; pctQty: number }[]
}) => post<OrderSettleRecord | null>('/zentrik-sale/order/orderSettle', lines)

export interface SettleParams {
  orderAmount: number
  sapCustomerCode: string
  orderMemo: string
  linkMan?: string
  linkPhone?: string
  province?: string
  city?: string
  district?: string
  detailAddr?: string
  warehouseCode?: string
  baseDtoList: {
    pctBaseCode: string
    dateRangeDtoList: {
      dateFlag: string
      itemModelDtoList: {
        pctModelCode: string
        globalCarStatus: string
        pctModelColorDtoList: Pick<SettledColour, 'pctCode' | 'pctNum' | 'assignNum' | 'dateAssignVOList'>[]
        pctModelPackageList: {
          productPackageCode: string
          packageNum: Figure
          modelQueryPackageDetailDtoList: { pctCode: string; pctNum: Figure }[]
        }[]
      }[]
    }[]
  }[]
  modelAccountSumDtoList: {
    saleCompanyCode: string
    /** "10" the goods account, "30" the rebate account. */
    accountDtoList: { accountType: '10' | '30'; accountCode?: string; useAmount: number }[]
  }[]
}

export const submitSettle = (order: SettleParams) => post('/zentrik-sale/order/submitSettle', order, patient)
