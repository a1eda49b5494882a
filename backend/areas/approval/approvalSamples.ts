/*
 * Builds the made-up records and lines that the approval forms show, grouped by the page that
 * displays them. Small functions turn a row index into a line, and `rows` repeats them to the
 * length a sample needs. Index arithmetic replaces chance, so the same index gives the same names
 * and amounts on every start; just the dates move with the current day. `sample` joins the facts
 * of an approval to its lines. Some totals are added up from the lines, others are written out and
 * must be kept in step by hand.
 */
import type { NonRepairProduct } from '@/api/aftersaleNonRepair'
import type { SubmittedContract } from '@/api/beforesaleContract'
import type { CreditLimitApplication } from '@/api/finance'
import type {
  ActivityPriceApproval,
  ActivityPriceLine,
  GuidePriceApproval,
  GuidePriceLine,
  MaintainPriceLine,
  PriceApproval,
  PriceLine,
  RaisePriceApproval,
  RaisePriceLine,
} from '@/api/goodsPrice'
import type { CustomerRebate, RebateApplication } from '@/api/rebate'
import { spareParts } from '../../world/goods'
import { departments } from '../../world/people'
import { hoursAgo, rows } from '../../kit/sample'

/**
 * A negative number of hours ago lies ahead, so `day(3)` is the date three days from now. The
 * slice keeps the date and drops the time.
 */
const day = (inDays: number) => hoursAgo(-24 * inDays).slice(0, 10)
/**
 * Only providers and agents act as merchants here. The list must not be empty, or `merchant` would
 * return undefined.
 */
const merchants = departments.filter(({ kind }) => kind === 'provider' || kind === 'agent')
const merchant = (i: number) => merchants[i % merchants.length]!
/**
 * Rounds to two decimals, which also clears the tiny errors of floating-point products.
 */
const round = (amount: number) => Math.round(amount * 100) / 100
const percent = (share: number) => `${(share * 100).toFixed(1)}%`

/**
 * Worked out once on loading and copied into many lines, so they all share one period.
 */
const period = { priceStartTime: `${day(3)} 00:00:00`, priceEndTime: `${day(368)} 23:59:59` }
const seller = {
  salesCompanyName: '岚拓华东销售有限公司',
  salesCompanyCode: 'N129',
  sellName: '国内销售',
  sellCode: '1000',
  distributionChannelName: '经销',
}
/**
 * The prices feed the guide price lines, whose totals are written out in the samples; see
 * `guideModel`.
 */
const models = [
  { modelName: 'L7 Pro', modelCode: 'ZT-L7P-7245', price: 4299 },
  { modelName: 'M5 通勤版', modelCode: 'ZT-M5C-4824', price: 2999 },
  { modelName: 'S9 长续航版（双电池，含智能防盗与坐垫感应）', modelCode: 'ZT-S9L-7250', price: 5699 },
  { modelName: 'K3 亲子版', modelCode: 'ZT-K3F-4820', price: 2599 },
  { modelName: 'T6 货运三轮', modelCode: 'ZT-T6C-6058', price: 7980 },
  { modelName: 'V2 校园版', modelCode: 'ZT-V2S-4812', price: 1999 },
]
/**
 * Leaves `price` out, so that spreading a model into a line does not bring in a field the line
 * does not have.
 */
const modelOf = (i: number) => {
  const { modelName, modelCode } = models[i % models.length]!
  return { modelName, modelCode }
}

// ---- the lines, by the type of approval

const financePrice = (i: number): PriceLine => {
  const part = spareParts[i % spareParts.length]!
  // The percentages hang together with these factors. A part at 100 gets a guideline price of 130,
  // and 30 / 130 gives 23.1%. The promotion price is 119.6, and 19.6 / 119.6 gives the 16.4%
  // written below. Change 1.3 or 0.92 and that text has to change too.
  const guidelinePrice = round(part.price * 1.3)
  // At indexes 4, 9, 14 and so on both promotion fields are absent, since spreading `false` adds
  // nothing, and `discountPrice` is 0.
  return {
    merchantName: merchant(i).name,
    partName: part.name,
    partCode: part.code,
    ...period,
    ...seller,
    guidelinePrice,
    guidelinePriceGross: percent(0.3 / 1.3),
    // every fifth part has no promotion
    ...(i % 5 < 4 && { activityPrice: round(guidelinePrice * 0.92), activityPriceGross: '16.4%' }),
    shippingTerms: '物流发运',
    discountPrice: i % 5 < 4 ? 0.92 : 0,
    isSyncE3: i % 4 ? '1' : '0',
    derivativeRebate: i % 3 ? null : '2%',
  }
}

const channelPrice = (i: number): PriceLine => {
  // Steps through the parts in fives, so seven lines read the indexes 0, 5, 10 and on to 30,
  // wrapped at the end of the list.
  const part = spareParts[(i * 5) % spareParts.length]!
  return {
    merchantCode: merchant(i).code,
    partName: part.name,
    partCode: part.code,
    salesPrice: round(part.price * 1.12),
    ...period,
    ...seller,
    shippingTerms: '工厂交货',
    isSyncE3: '1',
  }
}

/**
 * Eight repairs with three levels make 24 combinations. `repairPrice` relies on that number when
 * it changes the service.
 */
const repairs = ['电机', '控制器', '车架', '仪表', '刹车', '轮胎', '线束', '减震']
const levels = ['小修', '中修', '大修']
const services = ['到店维修', '上门维修']
/**
 * The level changes with every row, the repair with every third and the service with every 24th.
 * Row 25 is therefore the first repair again, at the second level, as a home visit. Both prices
 * follow the level: 15, 35, 55 and 25, 60.5, 96.
 */
const repairPrice = (i: number): MaintainPriceLine => ({
  classifyName: repairs[Math.floor(i / 3) % repairs.length],
  maintenanceLevel: levels[i % 3],
  serviceType: services[Math.floor(i / 24) % 2],
  paonePrice: 15 + (i % 3) * 20,
  releaseBailPrice: 25 + (i % 3) * 35.5,
  remark: i % 6 === 2 ? '含拆装与路试；超出两小时的部分另计' : '',
})

/**
 * Lists of two and four are read with the same index, so batteries fall on even rows and chargers
 * on odd ones. Keep that alternation when adding items, or a charger would be listed as a battery.
 * Names and amounts pair up by position.
 */
const nonRepair = (i: number): NonRepairProduct => ({
  classifyName: ['电池', '充电器'][i % 2],
  itemName: ['石墨烯电池组 72V45Ah', '智能充电器 72V', '锂电池 60V20Ah', '快充充电器 60V'][i % 4],
  serviceType: services[i % 2],
  processMethod: i % 2 ? '以旧换新，旧件三十天内返厂；外壳破损的按保外处理' : '整组更换',
  warrantyMonths: i % 2 ? 12 : 24,
  inWarrantyAmount: 0,
  outWarrantyAmount: [1680, 168, 1299, 218][i % 4],
})

/**
 * Each merchant gets all six models before the next one starts. The samples state totals for these
 * lines: the six prices add up to 25,575, so 30 rows make 127,875, and 82% of that is the channel
 * total of 104,857.5. A changed price, factor or row count needs new totals.
 */
const guideModel = (i: number): GuidePriceLine => {
  const guideRetailPrice = models[i % models.length]!.price
  return {
    merchantName: merchant(Math.floor(i / models.length)).name,
    ...modelOf(i),
    guideRetailPrice,
    channelGuidePrice: round(guideRetailPrice * 0.82),
    activityPriceGross: '15.8%',
    elePowerSku: 'CH7203-S',
    elePowerChannelPrice: 118,
    batterySku: 'BT7245-G3',
    batteryChannelPrice: 1460.5,
    currency: 'CNY',
    ...seller,
    ...period,
  }
}

/**
 * Spare parts use the model fields for their name and code, and have no retail price.
 */
const guideMaterial = (i: number): GuidePriceLine => ({
  merchantName: merchant(i).name,
  modelName: spareParts[i % spareParts.length]!.name,
  modelCode: spareParts[i % spareParts.length]!.code,
  channelGuidePrice: spareParts[i % spareParts.length]!.price,
  currency: 'CNY',
  ...seller,
  ...period,
  isSyncE3: String(i % 2),
})

const cities = ['杭州', '南京', '成都', '苏州', '上海', '宁波']
/**
 * Takes the type first and returns the function that `rows` calls with an index. All four shapes
 * are built and one is picked, so only types 1 to 4 give a line. The amounts of type 3 add up: 300
 * is 90 + 210, 210 is 120 + 90, and 90 is 50 + 40.
 */
const activityPrice =
  (type: number) =>
  (i: number): ActivityPriceLine =>
    [
      {
        productCollectionName: modelOf(i).modelName,
        productCollection: `PC${3101 + i}`,
        nationwideRetailDownPrice: 200 + (i % 3) * 100,
        pickUpSubsidy: 80,
        activateSubsidy: 50,
      },
      {
        merchantName: `${cities[i % cities.length]}客户组`,
        merchantCode: `KZ${2201 + i}`,
        ...modelOf(i),
        nationwideRetailDownPrice: 200,
        cityAdditionalDownPrice: 100,
        cityAdditionalPickUpSubsidy: 60,
        cityAdditionalActivateSubsidy: 40,
        cityAdditionalRetailDownPrice: 150,
        mallSpecialZoneFlag: i % 3 ? '1' : '0',
      },
      {
        mallPlatform: ['天猫', '京东', '抖音'][i % 3],
        ...modelOf(i),
        ...period,
        couponAmount: 300,
        storeAffordCouponAmount: 90,
        zentAffordCouponAmount: 210,
        zentAffordImmediateSubsidy: 120,
        zentAffordNextMonthSubsidy: 90,
        zentAffordNextMonthChannelSubsidy: 50,
        zentAffordNextMonthMallSubsidy: 40,
      },
      modelOf(i),
    ][type - 1]!

/**
 * Works like `activityPrice`, with the merchant and period shared between the shapes. Type 2 has
 * no merchant. For type 3 the index sets the price band: row 2 covers 200–299 and is raised by 70.
 */
const raisePrice =
  (type: number) =>
  (i: number): RaisePriceLine => ({
    ...(type !== 2 && { merchantName: merchant(i).name }),
    ...[
      { channelRaisePrice: 60 + i * 10, remark: i ? '' : '原材料价格上涨，按季度调整' },
      { ...modelOf(i), wholesaleRaisePrice: 120 },
      { retailRaiseLevelPrice: `${i * 100}–${i * 100 + 99}`, retailRaiseLevelWholesalePrice: 40 + i * 15 },
      {
        ...modelOf(i),
        nationwideWholesaleRaisePrice: 3525.18,
        specialApproveWholeRaisePrice: 3380,
        storePriceGross: '18.2%',
      },
    ][type - 1],
    ...period,
  })

/**
 * The first five rows name merchants from `departments`; later names are put together from a city
 * and a counter, so row 5 is number 1 in the sixth city. Codes grow by 7 and never repeat. Row 0
 * gets 250, and the others run from 150 to 625 in steps of 25.
 */
const customerRebate = (i: number): Omit<CustomerRebate, 'rebateApplicationCode'> => ({
  rebateAccountName: i < 5 ? merchant(i).name : `${cities[i % cities.length]}智行第${i - 4}车辆服务有限公司`,
  rebateAccountCode: `10${20101 + i * 7}`,
  rebateAmount: i ? 150 + (i % 20) * 25 : 250,
  companyCode: 'N129',
  segment: i % 4 ? 'S001' : 'S002',
})

// ---- the records to approve

type Facts<Record> = Omit<Record, 'flowNo' | 'applicantName' | 'submissionTime'>
/**
 * Number, applicant and time are missing from the facts, because `record` in the calls takes them
 * from the approval.
 */
export interface Sample {
  /**
   * Typed loosely because each kind has its own record; `sample` does the checking.
   */
  facts: object
  /** The subject in the task lists. The first sample of a kind has the usual subject of its process. */
  subject?: string
  /** The lines of the approval, by their `applyType`. */
  lines?: Record<string, object[]>
}
/**
 * `Record` is a type parameter here, not TypeScript's utility type. Naming it at each call checks
 * the facts against that approval's type before they are stored as a plain object.
 */
const sample = <Record>(facts: Facts<Record>, lines?: Sample['lines'], subject?: string): Sample => ({
  facts,
  lines,
  subject,
})

/**
 * Shared by the four activity samples, which differ in type, remark and lines.
 */
const activityFacts = { activityName: '夏季焕新活动', startTime: day(3), endTime: day(64) }
/**
 * Kept in a constant so that the sample's totals are added up from the very lines it shows.
 */
const prices = rows(12, financePrice)
/**
 * Long enough to fill many pages. Parts and merchants repeat once their lists run out.
 */
const manyPrices = rows(320, financePrice)
/**
 * A line without a promotion price counts as 0. Among the twelve lines of `prices` these are the
 * ones at indexes 4 and 9. The sum is rounded at the end because adding decimals leaves small
 * errors.
 */
const total = (lines: PriceLine[], field: 'guidelinePrice' | 'activityPrice') =>
  round(lines.reduce((sum, line) => sum + Number(line[field] ?? 0), 0))
/**
 * Used twice below, for the customer lines and for the total amount of the rebate, so the two
 * agree.
 */
const rebates = rows(96, customerRebate)

/** The first sample of each kind also stands in for approvals of that kind without their own record. */
export const samples: Record<string, Sample[]> = {
  priceInfoFlowDetail: [
    sample<PriceApproval>(
      {
        applyType: '1',
        guidelinePriceTotal: total(prices, 'guidelinePrice'),
        activityPriceTotal: total(prices, 'activityPrice'),
        remark: '三季度备件调价，电池类单独议价',
      },
      { 1: prices },
    ),
    sample<PriceApproval>(
      { applyType: '2', productLine: '9', applyReason: '电机供应商更换，渠道价随采购价下调' },
      { 2: rows(7, channelPrice) },
      '渠道价，电机等 7 个物料',
    ),
    sample<PriceApproval>(
      { applyType: 3, applyReason: '上门维修工时费两年未调整，按各城市人工成本统一上调' },
      { 3: rows(24, repairPrice), products: rows(4, nonRepair) },
      '维修价，8 类维修的工时',
    ),
    sample<PriceApproval>(
      {
        applyType: '1',
        guidelinePriceTotal: total(manyPrices, 'guidelinePrice'),
        activityPriceTotal: total(manyPrices, 'activityPrice'),
      },
      { 1: manyPrices },
      '全部客户年度调价，320 行',
    ),
  ],
  guidePriceInfoDetail: [
    sample<GuidePriceApproval>(
      { retailPriceTotal: 4299, channelPriceTotal: 3525.18 },
      { 1: rows(1, guideModel), 2: [] },
    ),
    sample<GuidePriceApproval>(
      {
        retailPriceTotal: 127875,
        channelPriceTotal: 104857.5,
        remark: '新国标车型上市，全部客户执行同一指导价',
      },
      { 1: rows(30, guideModel), 2: rows(12, guideMaterial) },
      '全系车型与备件指导价',
    ),
  ],
  activityPriceInfoDetail: [1, 2, 3, 4].map(applyType =>
    sample<ActivityPriceApproval>(
      { applyType, ...activityFacts, remark: applyType === 2 ? '与全国直降叠加，六个城市' : '' },
      { [applyType]: rows(6, activityPrice(applyType)) },
      [undefined, '城市追加直降，6 个城市', '线上补贴活动，3 个平台', '线上限售，6 个车型'][applyType - 1],
    ),
  ),
  raisePriceInfoDetail: [2, 1, 3, 4].map((applyType, i) =>
    sample<RaisePriceApproval>(
      { applyType: String(applyType), remark: i ? '' : '锂电池成本上涨，整车批发价同步上调 3%' },
      { [applyType]: rows(5, raisePrice(applyType)) },
      [undefined, '渠道加价，5 个客户组', '零售加价，5 档', '批发价特批，5 个客户组'][i],
    ),
  ),
  rebateDetails: [
    sample<Omit<RebateApplication, 'rebateApplicationCode'>>(
      {
        calYear: 2025,
        calMonth: '03',
        rebateTotalAmount: rebates.reduce((sum, { rebateAmount }) => sum + Number(rebateAmount), 0),
        memo: '一季度提货返利',
        rebateApplicationBelong: 1,
        rebateType: '0',
        rebateApplicationTarget: 1,
        approvalMemo: '提货量已与仓库出库记录核对',
      },
      { customers: rebates },
    ),
  ],
  creditLimit: [
    sample<CreditLimitApplication>({
      sapCustomerCode: '10210101',
      customerName: '苏州新程电动车有限公司',
      creditCode: 'S001',
      creditName: '整车信用',
      currency: 'CNY',
      paymentTerm: 30,
      applyLimit: 200000,
      creditEnd: day(90),
      memo: '旺季备货，销售回款后恢复原额度',
    }),
  ],
  contractManagementDetail: [
    sample<Omit<SubmittedContract, 'id'>>({
      contractName: '苏州新程 2025 年度代理合同',
      contractNo: 'HT-2025-0317',
      contractNoOa: 'OA202503170086',
      customerName: '苏州新程',
      headerName: '苏州新程电动车有限公司',
      contractDescribe:
        '授权在苏州市姑苏区、虎丘区、吴中区和工业园区代理销售岚拓全系车型，年度提货目标 3,600 台；未完成目标的八成时，次年重新议定代理区域。',
      startTime: day(14),
      endTime: day(379),
    }),
  ],
}
