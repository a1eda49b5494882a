/** Applications to change a store. Most parts use the types and field names of the archive. */
import type {
  ExpressHead,
  SoftwareFee,
  StoreArchiveUserRecord,
  StoreBankAccount,
  StoreController,
  StoreDecoration,
  StoreLicence,
  StorePlatformAccount,
  StorePremises,
  StoreSales,
  StoreService,
  StoreWarehouse,
} from './beforesaleStore'
import type { PageQuery } from './query'
import { post, type PageResult } from '@/signin/request'

const path = '/zentrik-beforesale/store/archive/change'

type Open = Record<string, unknown>

/** Moves all stores of one customer to another. The customer codes are SAP codes. */
export interface HeadTransfer {
  fromMerchantCode?: string
  fromMerchantName?: string
  fromCustomerCode?: string
  fromCustomerName?: string
  /** The business range: "1" sales, "2" service. */
  serviceRange?: string
  toMerchantCode?: string
  toMerchantName?: string
  toCustomerCode?: string
  toCustomerName?: string
}

export interface MovedStore extends HeadTransfer {
  id?: string
  fromStoreCode?: string
  fromStoreName?: string
  refundAmount?: number | string | null
  businessStatus?: string
  /** false if this store does not move. */
  change?: boolean
}

/** The parts of a store change. Each class of change sets only some of them. */
export interface ChangeMembers {
  /** Data without a place in the archive: the reason, the files, and the store before the change. */
  features?: Open
  storeDecorationInfoDTO?: StoreDecoration & Open
  storeUserBasicInfoDTO?: StoreArchiveUserRecord & Open
  storeBasicInfoDTO?: StorePremises & Open
  storeSalesInfoDTO?: StoreSales
  storeServiceInfoDTO?: StoreService & Open
  storeAttachmentDTO?: Open
  storeBusinessLicenseInfoDTOList?: StoreLicence[]
  storeActualControllerInfoDTOList?: StoreController[]
  storeOnlinePlatformAccountInfoDTOList?: StorePlatformAccount[]
  storeWarehouseAddressInfoDTOList?: StoreWarehouse[]
  storeBankInfoDTOList?: StoreBankAccount[] | StoreBankAccount
  softwareFeePaymentStatusDTOList?: SoftwareFee[]
  /** The same as `softwareFeePaymentStatusDTOList` in some replies. */
  softwareFeePaymentStatusList?: SoftwareFee[]
  storeDirectTrainHeadUpDTOList?: ExpressHead[]
  /** The bank accounts of an express-train store. */
  storeBankInfoList?: StoreBankAccount[]
  adjustmentList?: MovedStore[]
}

export interface StoreChange {
  storeCode?: string
  storeName?: string
  businessStatus?: string
  changeType?: string
  changeClass?: string
  storeChangeDTO?: ChangeMembers | null

  // added by the backend
  applyCode?: string
  approvalStatus?: string
  createTime?: string
  instanceId?: string
  nodeId?: string
}

export const fetchStoreChangePage = (query: PageQuery) => post<PageResult<StoreChange>>(`${path}/page`, query)

export const fetchStoreChangeDetail = (applyCode: string) =>
  post<StoreChange | null>(`${path}/detail`, undefined, { params: { applyCode } })

export const applyStoreChange = (change: StoreChange) => post(`${path}/apply`, change, { timeout: 20_000 })

/** Returns a warning or nothing. */
export const checkExpressHead = (body: {
  storeDirectTrainHeadUpDTOList?: ExpressHead[]
  userConfirmedVerification: boolean
}) => post<string | null>(`${path}/checkVerification`, body)

export const fetchStoresByHead = (params: { serviceRange?: string; headCode?: string }) =>
  post<MovedStore[] | null>(`${path}/queryStoresByHead`, undefined, { params })
