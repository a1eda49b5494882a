/*
 * Describes, as plain data, which fields of a price approval's lines are shown, with their labels
 * and formats. There is a list for finance, channel and repair prices, and two for products that
 * are not repaired, which share their last entries. `priceTitle` gives the matching heading for
 * the first three kinds. Labels are keys of texts, except that `synced` translates its result
 * itself.
 */
import type { NonRepairProduct } from '@/api/aftersaleNonRepair'
import type { MaintainPriceLine, PriceLine } from '@/api/goodsPrice'
import type { Fact } from '@/components/approval/RecordFacts.vue'
import { t } from '@/locale'

/** The columns of a price approval's lines, for the tables and for the page of a single line. */

/** The title for a kind of price approval; by default that of finance prices. */
export const priceTitle = (applyType: unknown) =>
  ({ 1: 'price.caiWuJiaShenPi', 2: 'price.quDaoJiaShenPi', 3: 'price.weiXiuJiaShenPi' })[
    String(applyType || 1)
  ] ?? ''

/**
 * Takes the flag as a number or a string: 1 and '1' give the text for yes, 0 and '0' that for no.
 * Anything else, null included, gives undefined. The text is looked up at the call, not when the
 * module loads.
 */
const synced = (value: unknown) => {
  const key = { 1: 'spareParts.shi', 0: 'spareParts.fou' }[String(value)]
  return key && t(key)
}

/**
 * Only the two prices are formatted as amounts. The margins, the discount and the rebate are not,
 * although `discountPrice` sounds like one. The sync flag needs `value`, as the field itself holds
 * just a code.
 */
export const financePrice: Fact<PriceLine>[] = [
  { label: 'price.keHu', field: 'merchantName', decides: true },
  { label: 'spareParts.chanPin', field: 'partName', decides: true },
  { label: 'price.wuLiao-0', field: 'partCode', as: 'code' },
  { label: 'price.jiaGeKaiShiShiJian-0', field: 'priceStartTime', as: 'code' },
  { label: 'price.jiaGeShiXiaoShiJian-0', field: 'priceEndTime', as: 'code' },
  { label: 'price.zhiDaoJia', field: 'guidelinePrice', as: 'amount', decides: true },
  { label: 'price.huoDongJia', field: 'activityPrice', as: 'amount', decides: true },
  { label: 'price.huoDongHouMaoLiShuai', field: 'activityPriceGross', as: 'code' },
  { label: 'derivativesOrdering.salesCompany', field: 'salesCompanyName' },
  { label: 'price.fenXiaoQuDao-0', field: 'distributionChannelName' },
  { label: 'price.faYunQuDao', field: 'shippingTerms' },
  { label: 'price.zheKou', field: 'discountPrice', as: 'code' },
  { label: 'price.maoLiRunShuai', field: 'guidelinePriceGross', as: 'code' },
  { label: 'price.shiFouTongBuTongBuE3-0', field: 'isSyncE3', value: line => synced(line.isSyncE3) },
  { label: 'price.yanShengPinFanLiBi', field: 'derivativeRebate', as: 'code' },
]

/**
 * Has the same line type as the finance list, but names the customer by code and has a single
 * sales price. `shippingTerms` carries another label here than there, so the entries cannot simply
 * be shared.
 */
export const channelPrice: Fact<PriceLine>[] = [
  { label: 'resourceType.agent', field: 'merchantCode', as: 'code', decides: true },
  { label: 'spareParts.chanPin', field: 'partName', decides: true },
  { label: 'price.wuLiao-0', field: 'partCode', as: 'code' },
  { label: 'price.xiaoShouJiaGe', field: 'salesPrice', as: 'amount', decides: true },
  { label: 'price.jiaGeKaiShiShiJian-0', field: 'priceStartTime', as: 'code' },
  { label: 'price.jiaGeShiXiaoShiJian-0', field: 'priceEndTime', as: 'code' },
  { label: 'derivativesOrdering.salesCompany', field: 'salesCompanyName' },
  { label: 'price.xiaoShouZuZhi', field: 'sellName' },
  { label: 'price.fenXiaoQuDao-0', field: 'distributionChannelName' },
  { label: 'price.faYunTiaoKuang', field: 'shippingTerms' },
  { label: 'price.shiFouTongBuTongBuE3-0', field: 'isSyncE3', value: line => synced(line.isSyncE3) },
]

/**
 * These lines have a type of their own, with two prices for one combination of category and level.
 */
export const repairPrice: Fact<MaintainPriceLine>[] = [
  { label: 'ticketDetail.productCategory', field: 'classifyName', decides: true },
  { label: 'price.weiXiuDengJi', field: 'maintenanceLevel', decides: true },
  { label: 'createTicket.serviceType', field: 'serviceType' },
  { label: 'price.baoNeiGongShiJiaGe', field: 'paonePrice', as: 'amount', decides: true },
  { label: 'price.baoWaiGongShiJiaGe', field: 'releaseBailPrice', as: 'amount', decides: true },
  { label: 'price.beiZhu-0', field: 'remark' },
]

/**
 * Shared by the table and the single line's page below, so a change here shows in both.
 */
const replacement: Fact<NonRepairProduct>[] = [
  { label: 'createTicket.serviceType', field: 'serviceType' },
  { label: 'price.chuLiFangShi', field: 'processMethod' },
  { label: 'price.zhiBaoYue', field: 'warrantyMonths', as: 'code' },
  { label: 'price.baoNeiJinE', field: 'inWarrantyAmount', as: 'amount', decides: true },
  { label: 'price.baoWaiJinE', field: 'outWarrantyAmount', as: 'amount', decides: true },
]
/**
 * The table identifies a row by its model, which is therefore flagged with `decides` like the two
 * amounts.
 */
export const nonRepairTable: Fact<NonRepairProduct>[] = [
  { label: 'createTicket.productModel', field: 'itemName', decides: true },
  ...replacement,
]
/**
 * Starts with the category instead of the model; `itemName` is not among these facts, so a page
 * that needs it must show it separately.
 */
export const nonRepairFacts: Fact<NonRepairProduct>[] = [
  { label: 'ticketDetail.productCategory', field: 'classifyName' },
  ...replacement,
]
