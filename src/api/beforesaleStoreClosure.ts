/** Applications to close a store, and the data for their settlement. */
import type { Several, StoreController } from './beforesaleStore'
import type { PageQuery } from './query'
import { get, patient, post, type PageResult } from '@/signin/request'

const base = '/zentrik-beforesale'
type Figure = number | string | null

export interface AttachmentItem {
  attachLink?: string
  attachName?: string
  originalName?: string
  extension?: string
  attachType?: string
  fileName?: string
  fileUrl?: string
}

export interface StoreAsset {
  id?: string
  storeCode?: string
  constructionAssetCode?: string
  deferredAssetCode?: string
  constructionDisposalVoucherCode?: string
  deferredDisposalVoucherCode?: string
}

export interface RenovationCostRow {
  /** "1" the renovation, "2" the equipment. */
  costType?: Figure
  costTypeLabel?: string
  totalInvestmentAmount?: Figure
  /** In percent. */
  storeBearRatio?: Figure
  storeNeedBearAmount?: Figure
  /** Replaces the store's share if it is given. */
  storeSpecialApprovalAmount?: Figure
  zentrikActualBearAmount?: Figure
  remark?: string
}

export interface RenovationMaterialRow {
  materialName?: string
  materialCode?: string
  quantity?: Figure
}

/** The company that holds the deposit, and the one that collects further deductions. */
interface Belonging {
  remainingDepositSalesCompany?: string
  remainingDepositSalesCompanyCode?: string
  remainingDepositTitle?: string
  remainingDepositTitleCode?: string
  additionalDeductionSalesCompany?: string
  additionalDeductionSalesCompanyCode?: string
  /** "1" the sales company, "2" the authorised service centre. */
  additionalDeductionUndertaker?: Figure
  additionalDeductionUndertakerLabel?: string
  belongSalesCompanyName?: string
  belongHeaderName?: string
}

export interface BelongInfo extends Belonging {
  isAuthorizedServiceCenter?: boolean | Figure
  belongSalesCompanyCode?: string
  belongHeaderCode?: string
}

export interface RenovationOverview extends Belonging {
  remainingDepositAmount?: Figure
  currentDeductionAmount?: Figure
  needAdditionalDeductionAmount?: Figure
  refundableDepositAmount?: Figure
  additionalDeductionTitle?: string
}

export interface StoreClosureApply {
  id?: string
  applyNo?: string
  approvalStatus?: Figure
  createTime?: string
  storeId?: string
  storeCode?: string
  storeName?: string
  /** The store's current scopes, and the scopes to close. */
  businessScopeList?: Several | null
  closureBusinessScopeList?: Several | null
  actualController?: string
  actualControllerPhone?: string
  cooperationYear?: Figure
  closureDetailType?: string
  /** "1" to the agent's warehouse, "2" to another store. */
  inventoryDisposalPlan?: string
  acceptStoreCode?: string
  acceptStoreName?: string
  forceMajeure?: string
  forceMajeureReason?: string
  decorationSettlement?: Figure
  /** "1" to another store. */
  equipmentDisposalPlan?: string
  equipmentAcceptStoreCode?: string
  /** The store that gets the equipment. Some records use the next field. */
  equipmentAcceptStore?: string
  equipmentAcceptStoreName?: string
  financeClosureReason?: string
  closureReason?: string
  remark?: string
  renovationBearRatio?: Figure
  attachList?: AttachmentItem[] | null
  assetLiquidationList?: StoreAsset[] | null
  renovationSummaryList?: RenovationCostRow[] | null
  renovationDetailList?: RenovationMaterialRow[] | null
  renovationOverview?: RenovationOverview | null
  /** Sent with an approval's action: "1" if this step may change the record. */
  flowEdit?: string
}

const is = (field: string, fieldValue: string) => ({ field, fieldQueryType: 10, fieldValue })

export const fetchStoreClosureApplyPage = (query: PageQuery) =>
  post<PageResult<StoreClosureApply>>(`${base}/store/closure/apply/page`, query)

export const fetchStoreClosureApplyById = (id: string) =>
  fetchStoreClosureApplyPage({ current: 1, size: 10, items: [is('id', id)] })

export const saveOrUpdateStoreClosureApply = (record: StoreClosureApply) =>
  post(`${base}/store/closure/apply/saveOrUpdate`, record, patient)

/** Only the controllers in office. */
export const fetchStoreActualControllerPage = (storeCode: string) =>
  post<PageResult<StoreController>>(`${base}/store/archive/actual/page`, {
    size: 10,
    current: 1,
    items: [is('storeCode', storeCode), is('statusType', '1')],
  })

export const fetchStoreAssetApplyPage = (storeCode: string, page: PageQuery) =>
  post<PageResult<StoreAsset>>(`${base}/store/asset/apply/page`, {
    ...page,
    items: [is('storeCode', storeCode)],
  })

export const fetchStoreBelongInfo = (storeCode: string) =>
  get<BelongInfo | null>(`${base}/store/archive/service/belong-info`, { storeCode })

export const fetchDecorationStoreInfo = (storeCode: string) =>
  get<{ declarationArea?: Figure; decorationVersion?: string; storeDecorationLevel?: string } | null>(
    `${base}/store/archive/decoration/getStoreInfo`,
    { storeCode },
  )

/** `projectType`: "1" sales, "2" service, "3" both. */
export const fetchAmountByStoreInfo = (body: {
  configCategory: number
  effectiveYear: number
  projectType: string
}) =>
  post<Record<string, { undertakingRatio?: Figure } | null> | null>(
    `${base}/contractPolicyRules/getAmountByStoreInfo`,
    body,
  )
