/** The calls for a store's profile and its online platforms, apart from the archive's sections. */
import {
  told,
  type OnlineStoreAddress,
  type OnlineStoreInfo,
  type PlatformRecord,
  type StoreArchiveUserRecord,
  type StoreMiniProgram,
} from './beforesaleStore'
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

const service = '/zentrik-beforesale'
const archive = `${service}/store/archive`

export type StoreProfileRow = StoreArchiveUserRecord & { code?: string }

export const fetchStoreProfilePage = (query: PageQuery) =>
  post<PageResult<StoreProfileRow>>(`${service}/portal/store/archive/user/page`, query)

/**
 * Each key is both the section's path below the archive and the choice of its record type, so a
 * new section needs only an entry here whose key matches its path.
 */
export interface SectionUpdates {
  'online/info': OnlineStoreInfo & { onlineStoreDetailAddressList?: OnlineStoreAddress[] }
  'min/program': StoreMiniProgram
}

/**
 * A literal `module` fixes the type of `record`, so a mini program's data can't be sent to the
 * online section by mistake. With 'min/program' the call posts to
 * `/zentrik-beforesale/store/archive/min/program/update`.
 */
export const updateStoreArchiveSection = <Module extends keyof SectionUpdates>(
  module: Module,
  record: SectionUpdates[Module],
) => post(`${archive}/${module}/update`, record)

export const deleteOnlineAddress = (body: { id: string }) => post(`${archive}/online/address/delete`, body)

export const fetchAgentChannelInfo = (params: { merchantCode: string }) =>
  get<{ salesperson?: string; salespersonName?: string } | null>(
    `${service}/agentcustomerchannelinfo/queryByMerchantCode`,
    params,
  )

interface RegionInfo {
  serviceManager?: string
  serviceManagerName?: string
  /**
   * The type allows the manager at the top or wrapped in here, in the same shape, so look at both
   * levels before treating the manager as missing.
   */
  data?: RegionInfo
}

export const fetchCustomerTypeRegionInfo = (params: { merchantCode: string }) =>
  get<RegionInfo | null>(`${service}/client/customer-type-region-info-by-merchant-code`, params)

/** The store's code, and the record of one platform. The platform is the key. */
export type ListingRequest = { storeCode: string } & Record<string, PlatformRecord | string>

/**
 * `patient` is spread last, so its value wins for an option that `told(quiet)` sets too.
 */
export const submitOnlinePlatformApproval = (payload: ListingRequest, quiet = false) =>
  post(`${archive}/online-platform/approval`, payload, { ...told(quiet), ...patient })

export interface ListingApplication {
  applyCode?: string
  storeCode?: string
  platformType?: number | string
  /** The store's code on the platform. */
  onlineStoreCode?: string
  onlineStoreId?: string
  onlineStoreName?: string
  /**
   * The application can also sit one level down, in the same shape.
   */
  data?: ListingApplication
}

export const fetchListingApplication = (params: { applyCode: string }) =>
  get<ListingApplication | null>(`${archive}/store-online/info/getStoreOnlineStoreInfoByApplyCode`, params)
