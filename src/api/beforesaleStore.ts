/** The archive of stores, which is read section by section. */
import type { DeliveryAddress } from './beforesaleAddress'
import type { PageQuery, QueryItem } from './query'
import type { Region } from './system'
import { get, post, type PageResult } from '@/signin/request'

const archive = '/zentrik-beforesale/store/archive'
const portal = '/zentrik-beforesale/portal/store/archive'

/** Several codes or addresses: stored as one text with commas, edited as a list. */
export type Several = string | string[]
type Figure = number | string | null

interface OfStore {
  id?: string
  storeCode?: string
}

export interface StoreArchiveUserRecord extends OfStore, Region {
  storeId?: string
  storeName?: string
  storeAbbrev?: string
  storeAuthCode?: string
  storeType?: string
  /** "2" frozen and "3" closed have their reason. */
  storeStatus?: string
  freezeReason?: string
  closureReason?: string
  businessStatus?: string
  businessStartTime?: string
  businessEndTime?: string
  /** The business range: "1" sales, "2" service. */
  serviceRange?: Several
  belongCustomerGroupCode?: string
  belongCustomerGroupName?: string
  applicationType?: string
  originalStore?: string
  originalStoreName?: string
  storeCreateTime?: string

  // what the backend adds from the other sections
  serviceRangeList?: string[]
  headerName?: string
  serviceBelongHeaderCode?: string
  serviceBelongHeaderName?: string
  acreage?: Figure
  actualBusinessAddress?: string
  /** Years since the last decoration. */
  cooperationYear?: number
  actualControllerName?: string
  controllerPhone?: string
  isExpressStore?: boolean
}

export interface StoreSales extends OfStore {
  belongSalesCompanyCode?: string
  belongSalesCompanyName?: string
  agentBelongingHeaderCode?: string
  agentBelongingHeaderName?: string
  /** The salesperson. */
  systemUserId?: string
  storeGrade?: string
  serviceStarLevel?: string
  tydAllScore?: Figure
}

export interface StoreService extends OfStore {
  serviceBelongSalesCompanyCode?: string
  serviceBelongSalesCompanyName?: string
  serviceBelongSalesOrganizationCode?: string
  serviceBelongSalesOrganizationName?: string
  serviceBelongHeaderCode?: string
  serviceBelongHeaderName?: string
  /** The services that it offers; not the business range of the same name. */
  serviceRange?: Several
  vehiclesServiceType?: Several
  serviceBrand?: Several
  serviceManager?: string
  layerRating?: Figure
  gradeServices?: string
  storeServiceGrade?: string
  isExpressStore?: boolean
}

/** Amounts are in ten thousands of yuan, areas in square metres. */
export interface StorePremises extends OfStore {
  ownStore?: boolean | string | number | null
  contractStartDate?: string | null
  contractEndDate?: string | null
  storeRent?: Figure
  transferFee?: Figure
  warehouseRent?: Figure
  annualPropertyFee?: Figure
  declarationArea?: Figure
  warehouseArea?: Figure
  maintenanceArea?: Figure
  sparePartWarehouseArea?: Figure
}

export interface StoreDecoration extends OfStore {
  storeDecorationLevel?: string
  decorationVersion?: string
  decorationMode?: string
  /** In yuan. */
  decorationDeposit?: Figure
}

export interface StoreController extends OfStore {
  actualControllerName?: string
  actualControllerIdcard?: string
  controllerPhone?: string
  relationshipWithLegalPerson?: string
  /** "1": in office. */
  statusType?: string
  /** The portrait side, then the emblem side. */
  actualControllerIdCardImageUrls?: Several
  idCardFrontUrl?: string
  idCardBackUrl?: string
  currentlyValid?: boolean
}

/** The fields of a licence that have the same names in the archive and in an application. */
export interface LicenceCommon extends OfStore {
  businessLicenseName?: string
  registeredAddress?: string
  registeredCapital?: Figure
  registeredPhone?: string
  legalPersonName?: string
  legalPersonPhone?: string
  registeredEqualsActualBusinessAddress?: boolean | null
  actualBusinessAddress?: string
  longitude?: Figure
  latitude?: Figure
  currentlyValid?: boolean
}

export interface StoreLicence extends LicenceCommon {
  taxpayerIdentificationNumber?: string
  /** "1" long-term, "2" fixed-term. The identity card's type has the same codes. */
  businessLicenseType?: string
  businessLicenseStartDate?: string
  businessLicenseEndDate?: string
  legalPersonIdcard?: string
  legalPersonIdcardType?: string
  legalPersonIdcardStartDate?: string
  legalPersonIdcardEndDate?: string
  electronicSignatureContact?: string
  electronicSignaturePhone?: string
  electronicSignatureIdcard?: string
  electronicSignatureEmail?: string
  businessLicenseUrl?: string
  idCardFrontUrl?: string
  idCardBackUrl?: string
}

export interface StoreWarehouse extends DeliveryAddress {
  storeCode?: string
  addressType?: string
  area?: string | number
  approvalStatus?: string
}

export interface StoreBankAccount extends OfStore {
  bankType?: string
  bankName?: string
  unionPayNumber?: string
  paymentBankAccount?: string
  cardholderName?: string
  /** An application's photos of the card: front, then back. The archive keeps one, in the next field. */
  bankAccountOpeningPermitUrls?: Several
  paymentBankAccountOcr?: string
  /** 1 the store's own accounts, 4 those of its direct supply. */
  bankCardTab?: number
}

/** The customer that heads an express-train store. Its further fields: pages/store-change/records/express.ts. */
export interface ExpressHead extends OfStore {
  customerCode?: string
  customerName?: string
  sapCode?: string
  businessLicenseName?: string
  createTime?: string
  [field: string]: unknown
}

export interface StorePlatformAccount extends OfStore {
  serviceRange?: Several
  platformName?: string
  accountCode?: string
  accountName?: string
}

/** What the bank knows the store by. */
export interface OnlineStoreInfo extends OfStore {
  adminAccount?: string
  adminName?: string
  adminPhone?: string
  /** Given by the bank; a store without one is not onboarded yet. */
  merchantNo?: string
  onboardingMessage?: string
  onlineBusinessScope?: Several
  storeBankInfoId?: string
  bankCardBoundMobile?: string
  accountType?: string
  merchantType?: string
}

export interface OnlineStoreAddress extends Region {
  id?: string
  onlineInfoId?: string
  addressType?: string
  detailAddress?: string
  poiId?: string
}

export interface StoreMiniProgram extends OfStore {
  storeName?: string
  platformStoreStatus?: string
  miniProgramAccount?: string
  storeBankInfoDisplayName?: string
}

export interface StoreStaff extends OfStore {
  staffName?: string
  staffCode?: string
  mobilePhone?: string
  idCard?: string
}

/** A store on one platform. Each has fields of its own: see components/store/platforms.ts. */
export interface PlatformRecord extends OfStore {
  storeBusinessLicenseInfo?: StoreLicence | null
  storeBusinessLicenseInfoDTOList?: StoreLicence[] | null
  [field: string]: unknown
}

type Platform = 'jd' | 'tm' | 'tb' | 'dy' | 'dy/local' | 'ks' | 'ks/local' | 'mt' | 'dewu' | 'pdd' | 'gaode'

/** The rows of each section, by its place in the path. */
export interface StoreSections extends Record<Platform, PlatformRecord> {
  user: StoreArchiveUserRecord
  sales: StoreSales
  service: StoreService
  basic: StorePremises
  decoration: StoreDecoration
  actual: StoreController
  business: StoreLicence
  warehouse: StoreWarehouse
  bank: StoreBankAccount
  head: ExpressHead
  'online/account': StorePlatformAccount
  'online/info': OnlineStoreInfo
  'min/program': StoreMiniProgram
}
export type StoreModule = keyof StoreSections

const firstPage = { size: 10, current: 1, sortField: '', sortOrder: '' }
export const told = (quiet: boolean) => (quiet ? { headers: { 'X-No-Toast': 'true' } } : {})

export const fetchStoreArchiveUserPage = (query: PageQuery) =>
  post<PageResult<StoreArchiveUserRecord>>(`${archive}/user/page`, query)

/** The stores that a report can be about. One store is asked for by its code, without paging. */
export const fetchStorePage = (query: Partial<PageQuery>) =>
  post<PageResult<StoreArchiveUserRecord>>(`${archive}/user/storePage`, query, { timeout: 20_000 })

export const findStoreArchiveUsers = (items: (QueryItem | undefined)[] = []) =>
  fetchStoreArchiveUserPage({ ...firstPage, items: items.filter(Boolean) })

/** Also finds the rows of stores whose code only contains this one: screens use `readStoreSection`. */
export const fetchStoreArchiveSectionPage = <Module extends StoreModule>(
  { module, storeCode }: { module: Module; storeCode: string },
  { items = [], ...page }: Partial<PageQuery> = {},
) =>
  post<PageResult<StoreSections[Module]>>(`${archive}/${module}/page`, {
    ...firstPage,
    ...page,
    items: [{ field: 'storeCode', fieldQueryType: 3, fieldValue: storeCode }, ...items.filter(Boolean)],
  })

export const createExperienceStoreArchive = (store: object) => post(`${portal}/experience/create`, store)
export const createServiceStoreArchive = (store: object) => post(`${portal}/service/create`, store)
/** Despite its name, also for service stores. */
export const updateExperienceStoreArchive = (store: object) => post(`${portal}/experience/update`, store)

export interface CustomerGroup {
  merchantCode?: string
  merchantName?: string
}

export const searchCustomerGroup = (body: { merchantName: string }) =>
  post<CustomerGroup[] | null>(`${archive}/external/customer/group`, body)

/** In the categories, "1" marks a header for sales and "2" one for service. */
export interface GroupHeader {
  id?: string | number
  headerId?: string | number
  customerName?: string
  sapCustomerCode?: string
  customerCode?: string
  sapCode?: string
  customerCategoryList?: Several
  customerCategory?: Several
  serviceCategoryList?: string[]
}

export const fetchHeads = (merchantCode: string) =>
  get<GroupHeader[] | { data?: GroupHeader[] } | null>('/zentrik-beforesale/headerinfo/queryByMerchantCode', {
    merchantCode,
  })

export const fetchHeaderInfoList = (
  body: { merchantCode?: string; customerBasicInfoId?: string; search?: string },
  quiet = false,
) => post<GroupHeader[] | null>('/zentrik-beforesale/headerinfo/list', body, told(quiet))

export const geocodeAddress = (params: { address: string }) =>
  get<{ lng?: Figure; lat?: Figure; longitude?: Figure; latitude?: Figure } | null>(
    `${archive}/external/geocoding`,
    params,
    told(true),
  )

export interface SoftwareFee extends OfStore {
  chargeCategory?: string
  totalAmount?: Figure
  startDate?: string
  endDate?: string
}

export const fetchRenewalFeeStatus = (storeCodes: string[]) =>
  post<SoftwareFee[] | { data?: SoftwareFee[] } | null>(
    '/zentrik-beforesale/store/renewal/apply/feeStatus',
    storeCodes,
  )

export const fetchOnlineAddressPage = (onlineInfoId: string, page?: Partial<PageQuery>) =>
  post<PageResult<OnlineStoreAddress>>(`${archive}/online/address/page`, {
    ...firstPage,
    items: [{ field: 'onlineInfoId', fieldQueryType: 10, fieldValue: onlineInfoId }],
    ...page,
  })

export const fetchExternalStaffInfoPage = (storeCode: string, page?: Partial<PageQuery>) =>
  post<PageResult<StoreStaff>>(`${archive}/external/staff/info/page`, { storeCode, ...page })

export const fetchStoreBankPage = (query: PageQuery, quiet = false) =>
  post<PageResult<StoreBankAccount>>(`${archive}/bank/page`, query, told(quiet))

export interface Onboarding {
  /** The store's merchant number at the bank. */
  mchNo?: string
  onboardingMessage?: string
  data?: Onboarding
}

export const syncCiticStore = (store: object, quiet = false) =>
  post<Onboarding | null>('/zentrik-beforesale/store/citic/sync', store, told(quiet))

export const processCiticBankInfo = (body: { mchNo?: string; bankInfo: object }, quiet = false) =>
  post<Onboarding | null>('/zentrik-beforesale/store/citic/processBankInfo', body, told(quiet))
