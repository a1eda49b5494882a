/** Applications to change a store. Their members are sections of the archive, under the archive's field names. */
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

/** Whose stores go to whom. Customer codes are the SAP codes of heads. */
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
  /** false: this store stays with its present head. */
  change?: boolean
}

/** The parts of a store change. Each class of change sets only some of them. */
export interface ChangeMembers {
  /** What has no place in the archive: the reason, the files, the store as it was. */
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
  /** What some replies call `softwareFeePaymentStatusDTOList`. */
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

  // what the backend adds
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

/** Answers with a warning, or with nothing. */
export const checkExpressHead = (body: {
  storeDirectTrainHeadUpDTOList?: ExpressHead[]
  userConfirmedVerification: boolean
}) => post<string | null>(`${path}/checkVerification`, body)

export const fetchStoresByHead = (params: { serviceRange?: string; headCode?: string }) =>
  post<MovedStore[] | null>(`${path}/queryStoresByHead`, undefined, { params })
