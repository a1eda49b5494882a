/** The stores' archive. Each section is read on its own. */
import type { DeliveryAddress } from './beforesaleAddress'
import type { PageQuery, QueryItem } from './query'
import type { Region } from './system'
import { get, patient, post, type ApiResult, type PageResult } from '@/signin/request'

const archive = '/zentrik-beforesale/store/archive'
const portal = '/zentrik-beforesale/portal/store/archive'

/** Codes or addresses: stored as one text with commas, edited as a list. */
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
  /** "2" is frozen and "3" is closed; each has a reason in the next two fields. */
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

  // added by the backend from other sections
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
  /** The services that the store offers, unlike the `serviceRange` of other sections. */
  serviceRange?: Several
  vehiclesServiceType?: Several
  serviceBrand?: Several
  serviceManager?: string
  layerRating?: Figure
  gradeServices?: string
  storeServiceGrade?: string
  isExpressStore?: boolean
}

/** The store's premises. Amounts are in 10,000 yuan, areas in square metres. */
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
  /** "1" if in office. */
  statusType?: string
  /** The front of the card (with the portrait), then the back. */
  actualControllerIdCardImageUrls?: Several
  idCardFrontUrl?: string
  idCardBackUrl?: string
  currentlyValid?: boolean
}

/** The licence fields that have the same names in the archive and in applications. */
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
  /** "1" long-term, "2" fixed-term. The type of the identity card has the same codes. */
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
  /** Photos of the bank card in an application: front, then back. The archive has a single photo, in the next field. */
  bankAccountOpeningPermitUrls?: Several
  paymentBankAccountOcr?: string
  /** 1 for the store's own accounts, 4 for its direct supply by the maker. */
  bankCardTab?: number
}

/** The customer in charge of an express-train store. For the other fields see pages/store-change/records/express.ts. */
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

/** The store's data at the bank. */
export interface OnlineStoreInfo extends OfStore {
  adminAccount?: string
  adminName?: string
  adminPhone?: string
  /** Assigned by the bank. Empty if the store has not been onboarded. */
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

/** The store's record for one online platform. For its fields see components/store/platforms.ts. */
export interface PlatformRecord extends OfStore {
  storeBusinessLicenseInfo?: StoreLicence | null
  storeBusinessLicenseInfoDTOList?: StoreLicence[] | null
  [field: string]: unknown
}

type Platform = 'jd' | 'tm' | 'tb' | 'dy' | 'dy/local' | 'ks' | 'ks/local' | 'mt' | 'dewu' | 'pdd' | 'gaode'

/** The row types of the sections. The keys are part of the calls' paths. */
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

/** The stores to choose from in a report. To find a single store, filter by its code, without paging. */
export const fetchStorePage = (query: Partial<PageQuery>) =>
  post<PageResult<StoreArchiveUserRecord>>(`${archive}/user/storePage`, query, { timeout: 20_000 })

export const findStoreArchiveUsers = (items: (QueryItem | undefined)[] = []) =>
  fetchStoreArchiveUserPage({ ...firstPage, items: items.filter(Boolean) })

/**
 * The rows of a section. Also returns stores whose code only contains `storeCode`, so screens use `readStoreSection`.
 */
export const fetchStoreArchiveSectionPage = <Module extends StoreModule>(
  { module, storeCode }: { module: Module; storeCode: string },
  { items = [], ...page }: Partial<PageQuery> = {},
) =>
  inPlace(
    post<PageResult<StoreSections[Module]>>(`${archive}/${module}/page`, {
      ...firstPage,
      ...page,
      items: [{ field: 'storeCode', fieldQueryType: 3, fieldValue: storeCode }, ...items.filter(Boolean)],
    }),
  )

export const createExperienceStoreArchive = (store: object) => post(`${portal}/experience/create`, store)
export const createServiceStoreArchive = (store: object) => post(`${portal}/service/create`, store)
/** Updates any store, although the path says "experience". */
export const updateExperienceStoreArchive = (store: object) => post(`${portal}/experience/update`, store)

export interface CustomerGroup {
  merchantCode?: string
  merchantName?: string
}

/** The groups are in `data`, or else in `rows`. */
export const searchCustomerGroup = (body: { merchantName: string }) =>
  post<CustomerGroup[] | null>(`${archive}/external/customer/group`, body) as Promise<
    ApiResult<CustomerGroup[] | null> & { rows?: CustomerGroup[] | null }
  >

/** In the category fields, "1" means a sales header and "2" a service header. */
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

type Page<Row> = Partial<PageResult<Row>> | null

/** Some installations send the page one level deeper, or without the `data` around it. */
async function inPlace<Row>(asked: Promise<ApiResult<PageResult<Row>>>): Promise<ApiResult<PageResult<Row>>> {
  const reply = (await asked) as ApiResult<Page<Row> & { data?: Page<Row> }> & Page<Row> & { rows?: Row[] }
  const page = [reply.data, reply.data?.data, reply, { records: reply.rows }].find(one => one?.records)
  return { ...reply, data: (page ?? reply.data) as PageResult<Row> }
}

export const fetchOnlineAddressPage = (onlineInfoId: string, page?: Partial<PageQuery>) =>
  inPlace(
    post<PageResult<OnlineStoreAddress>>(`${archive}/online/address/page`, {
      ...firstPage,
      items: [{ field: 'onlineInfoId', fieldQueryType: 10, fieldValue: onlineInfoId }],
      ...page,
    }),
  )

export const fetchExternalStaffInfoPage = (storeCode: string, page?: Partial<PageQuery>) =>
  post<PageResult<StoreStaff>>(`${archive}/external/staff/info/page`, { storeCode, ...page })

export const fetchStoreBankPage = (query: PageQuery, quiet = false) =>
  inPlace(post<PageResult<StoreBankAccount>>(`${archive}/bank/page`, query, told(quiet)))

export interface Onboarding {
  /** The store's merchant number at the bank. */
  mchNo?: string
  onboardingMessage?: string
  data?: Onboarding
}

export const syncCiticStore = (store: object, quiet = false) =>
  post<Onboarding | null>('/zentrik-beforesale/store/citic/sync', store, { ...told(quiet), ...patient })

export const processCiticBankInfo = (body: { mchNo?: string; bankInfo: object }, quiet = false) =>
  post<Onboarding | null>('/zentrik-beforesale/store/citic/processBankInfo', body, told(quiet))
