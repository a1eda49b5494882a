/*
 * Turns compact one-line strings into the dictionary items that the system API type describes, and
 * keeps them in a map by dictionary code. Value lists that serve several codes, along with some
 * that serve one, are constants at the top, and `tables` assigns them or inline lists to the
 * codes. When the module loads, the map at the end passes each list through `read`, so a malformed
 * entry fails at import and not at lookup. The position of an entry in its list becomes its sort
 * number, so the order of the strings is data too.
 */
import type { DictionaryItem } from '@/api/system'

/** Each entry has the stored value, the Chinese name and the English name. */
const yesNo = ['1 是 / Yes', '0 否 / No']
/**
 * Here "0" comes first and so gets sort 1, unlike `yesNo`, which starts with "1". The same list
 * serves a status and the filter for that status, so both must keep the same stored values for the
 * filter to match.
 */
const soldOrNot = ['0 未出库 / Not sold', '1 已出库 / Sold']
/**
 * The general four-step approval, shared by customers, vehicle returns, payment adjustments, store
 * addresses and authorizations. A change here reaches all of those codes at once. Approved is "3"
 * in this list, but "1" in `decision` and "2" in `appealReview`, so a stored value means nothing
 * without its dictionary code.
 */
const approval = [
  '1 草稿 / Draft',
  '2 审批中 / In approval',
  '3 审批通过 / Approved',
  '4 审批驳回 / Rejected',
]
/**
 * A review without a draft step, used for changes of warranty. It counts from "0", so the value
 * "2" means rejected here but still in approval in `approval`.
 */
const decision = ['0 待审核 / Pending', '1 审核通过 / Approved', '2 审核不通过 / Rejected']
/**
 * Shared by `task_approval_status` and `approve_status`. The extra state "0" stands for a task
 * that nobody has appealed yet, which moves the outcomes to "2" and "3". Despite its similar name,
 * `approve_status` does not use the same values as `approval_status`.
 */
const appealReview = [
  '0 待申诉 / To be appealed',
  '1 审核中 / Under review',
  '2 审核通过 / Approved',
  '3 审核不通过 / Rejected',
]
/**
 * The good result is "1" here, whereas `metric_status` has its own list in which "1" is the bad
 * one. The two can't be merged without turning the meaning of stored values around.
 */
const passOrFail = ['1 合格 / Passed', '2 不合格 / Failed']
/**
 * Used as it stands for the online business scope, and spread into `store_service_range`, which
 * adds "3" and "4" for rental and used-vehicle stores. An entry added here would also land in
 * front of those two, so its value must not be "3" or "4".
 */
const storeScope = ['1 销售门店 / Sales store', '2 服务门店 / Service store']
/**
 * Shared by the category of a customer and the business scope, so that a value such as "2" means
 * service in both.
 */
const scope = ['1 代理 / Agent', '2 服务 / Service', '3 租车 / Rental', '4 二手车 / Used vehicles']
/**
 * Says whether a store serves one brand or all of them. `brand_name` is a separate list in which
 * "2" means other two-wheeler brands, so the two are not interchangeable.
 */
const brands = ['1 岚拓 / ZenTrik', '2 全品牌 / All brands']
/**
 * Used both for the legal relation of a customer and for the relationship to a store's actual
 * controller. Since it covers shareholders as well as family, "6" is the fallback for both.
 */
const kinship = [
  '1 本人 / Self',
  '2 配偶 / Spouse',
  '3 父母 / Parent',
  '4 子女 / Child',
  '5 股东 / Shareholder',
  '6 其他 / Other',
]
/**
 * Store status takes the list whole. Customer status takes `slice(1)`, which drops the first
 * entry, and puts its own wording for "1" in front. The active state must therefore stay first: if
 * another entry were moved there, customers would lose that one and get "1" twice.
 */
const inUse = ['1 正常 / Active', '2 冻结 / Frozen', '3 终止 / Ended']
/**
 * Shared by customers and store headers. The closure reasons of merchants and stores are lists of
 * their own with other numbers: contract expired is "3" here but "1" in `merchant_closure_reason`.
 */
const freezeReasons = [
  '1 欠款 / Overdue payments',
  '2 违规经营 / Breach of rules',
  '3 合同到期 / Contract expired',
  '4 其他 / Other',
]
/**
 * The stored value is the amount itself in yuan: "5000 5000元 / CNY 5,000" gives the key "5000",
 * the Chinese name "5000元" and the English name "CNY 5,000". `store_head_after_sales_deposit`
 * offers the same three amounts and the exemption, but numbers them, so "10000" here corresponds
 * to "2" there, and no deposit is "0" here and "3" there.
 */
const deposits = [
  '0 免押金 / None',
  '5000 5000元 / CNY 5,000',
  '10000 10000元 / CNY 10,000',
  '20000 20000元 / CNY 20,000',
]
/**
 * One list for the bank cards of customers and for both store card codes, so a card type can be
 * carried from one to the other without translation.
 */
const cards = [
  '1 对公账户 / Company account',
  '2 法人银行卡 / Legal representative’s card',
  '3 其他个人卡 / Other personal card',
]
/**
 * The values are the reverse of those in `effective_type`, where "2" is long-term and "1" is fixed
 * term. Using this list for both would swap the meaning of one of them.
 */
const validity = ['1 长期有效 / Long-term', '2 非长期有效 / Fixed term']
/**
 * Shared by the addresses of customers and the warehouse addresses of stores.
 * `store_address_label` and `store_online_address_type` also describe addresses, but they classify
 * them by goods and by direction, with numbers of their own.
 */
const addresses = [
  '1 收货地址 / Delivery address',
  '2 收票地址 / Invoice address',
  '3 直通车地址 / Direct supply address',
]
/**
 * The same values for the billing type of a customer and the invoice type of a store header, so
 * "1" is the special VAT invoice in both.
 */
const invoices = ['1 增值税专用发票 / Special VAT invoice', '2 增值税普通发票 / Ordinary VAT invoice']
/**
 * Shared by the online accounts of stores and `mall_platform_dict`. `channel` repeats the first
 * four with the same numbers but has no "5", so a value from this list may have no name there.
 */
const platforms = [
  '1 天猫 / Tmall',
  '2 京东 / JD',
  '3 抖音 / Douyin',
  '4 美团 / Meituan',
  '5 拼多多 / Pinduoduo',
]
/**
 * From here to `authorisations`, each list serves a pair of codes, one for the service provider
 * and one with the prefix `store_head_`. Keeping one constant for both makes sure that their
 * values agree.
 */
const networks = ['1 城区网点 / Urban', '2 县城网点 / County', '3 乡镇网点 / Township']
/**
 * These numbers differ from those in `service_type`, which classifies work orders: maintenance is
 * "2" here and "3" there, and roadside help is "4" here and "2" there.
 */
const functions = [
  '1 维修 / Repair',
  '2 保养 / Maintenance',
  '3 换电 / Battery swap',
  '4 救援 / Roadside assistance',
]
/**
 * Covers batteries as a category beside the vehicles, which `vehicles` does not.
 */
const categories = ['1 两轮车 / Two-wheelers', '2 三轮车 / Three-wheelers', '3 电池 / Batteries']
/**
 * The type of authorization, not its progress: `authorization_status` takes the `approval` list
 * instead.
 */
const authorisations = ['1 授权服务 / Authorized service', '2 特约服务 / Appointed service']
/**
 * Finer than `categories`: it splits two-wheelers into bicycles and motorcycles, so tricycles are
 * "3" here but "2" there. A value can't be passed from one to the other.
 */
const vehicles = [
  '1 电动自行车 / Electric bicycles',
  '2 电动摩托车 / Electric motorcycles',
  '3 电动三轮车 / Electric tricycles',
]
/**
 * Separates repairs by who pays. In `warranty_status` the same split has the same numbers, "1" in
 * warranty and "2" out of it, but "3" exists only here.
 */
const bikeServices = [
  '1 保内维修 / Warranty repairs',
  '2 保外维修 / Paid repairs',
  '3 上门救援 / Roadside assistance',
]

/**
 * The property names are the lookup keys, so they must stay exactly as the callers spell them,
 * whether with underscores, hyphens or capitals. Stored values are text and need not be
 * consecutive or numeric: "01" is not "1", and "N129", "CNY" or "morning" work as well. The order
 * of the entries is the order of display by sort number, not by value: in `work_order_status`, "0"
 * stands third and gets sort 3. A value must be unique within its list, or a name can no longer be
 * found from it.
 */
const tables: Record<string, string[]> = {
  // general
  is_true: yesNo,
  zentrik_approval_status: approval,
  approval_status: approval,
  sales_company: [
    'N129 岚拓华东销售有限公司 / ZenTrik Sales East',
    'N107 岚拓华南销售有限公司 / ZenTrik Sales South',
    'N132 岚拓华北销售有限公司 / ZenTrik Sales North',
    'N101 岚拓科技集团有限公司 / ZenTrik Group',
    'N135 岚拓西南销售有限公司 / ZenTrik Sales Southwest',
    'N115 岚拓售后服务有限公司 / ZenTrik Service',
  ],
  sales_organization: [
    '1000 国内销售 / Domestic sales',
    '2000 售后服务 / After-sales',
    '3000 大客户 / Key accounts',
  ],
  product_origin_location: ['1 无锡 / Wuxi', '2 天津 / Tianjin', '3 东莞 / Dongguan'],
  currency: ['CNY 人民币 / Renminbi', 'USD 美元 / US dollar', 'EUR 欧元 / Euro'],
  account_period: ['0 款到发货 / Prepaid', '30 30天 / 30 days', '60 60天 / 60 days', '90 90天 / 90 days'],

  // orders and deliveries
  order_status: [
    '01 待提交 / Draft',
    '02 待发货 / To be shipped',
    '03 部分发货待签收 / Partly shipped',
    '04 全部发货待签收 / Shipped',
    '05 部分签收 / Partly received',
    '06 全部签收 / Received',
    '10 审核中 / Under review',
    '11 已驳回 / Rejected',
    '12 待支付 / To be paid',
    '13 退款中 / Refunding',
    '14 已退款 / Refunded',
    '15 已完成 / Completed',
    '16 已支付 / Paid',
    '31 已提交 / Submitted',
    '99 已取消 / Canceled',
  ],
  order_waybill_status: [
    '1 待发货 / To be shipped',
    '2 运输中 / In transit',
    '3 已到达 / Arrived',
    '4 已签收 / Received',
  ],
  ship_source: [
    '1 整车发运 / With vehicles',
    '2 物流发运 / Freight',
    '3 快递发运 / Express',
    '4 自提 / Collected',
  ],
  suggestions_source_type: [
    '1 工单需求 / Work orders',
    '2 门店订单 / Store orders',
    '3 安全库存 / Safety stock',
  ],
  shipment_sign_status: ['1 待签收 / To be received', '2 已签收 / Received', '3 部分签收 / Partly received'],
  app_sign_order_type: ['1 采购签收 / Purchase', '2 配送签收 / Distribution', '3 调拨签收 / Transfer'],
  forecast_status: ['1 草稿 / Draft', '2 已提报 / Submitted', '3 已驳回 / Rejected', '4 已确认 / Confirmed'],
  retail_outbound_status: soldOrNot,
  // used as the filter for `retail_outbound_status`
  agent_distribute_status: soldOrNot,
  vehicle_returns_approve_status: approval,

  // stock and returns
  out_in_bound_type: [
    '1 门店收货入库 / Received by store',
    '2 服务商收货入库 / Received by provider',
    '3 调拨入库 / Transferred in',
    '4 工单出库 / Used in work order',
    '5 工单出库-保外 / Used in work order, paid',
    '6 库存调整单-销售 / Adjustment, sold',
    '7 库存调整单-盘点 / Adjustment, counted',
    '8 调拨出库 / Transferred out',
    '9 批发出库 / Shipped to store',
    '12 门店零售 / Sold at retail',
    '13 门店核销 / Verified in store',
    '14 零售退货 / Taken back',
  ],
  returm_category: ['1 旧件返厂 / Old parts', '2 备件退货 / Spare parts', '3 逆向采购 / Reverse purchase'],
  return_order_status: [
    '1 待发运 / To be shipped',
    '2 已发运 / Shipped',
    '3 WMS部分签收 / Partly received by WMS',
    '4 WMS全部签收 / Received by WMS',
    '5 SAP已签收 / Received by SAP',
    '6 已驳回 / Rejected',
  ],
  return_type: [
    '1 质量问题 / Quality',
    '2 发错货 / Wrong goods',
    '3 多发货 / Too many',
    '4 滞销 / Slow-moving',
  ],
  old_parts_return_type: [
    '1 三包旧件 / Warranty parts',
    '2 召回旧件 / Recalled parts',
    '3 质量分析件 / For analysis',
    '5 常规返厂 / Regular return',
  ],
  return_way: ['1 物流 / Freight', '2 自送 / Own delivery', '3 回程车 / Return load'],

  // work orders
  work_order_status: [
    '1 待受理 / New',
    '2 待派工 / To be assigned',
    '0 待处理 / To be started',
    '11 已派车 / Vehicle sent',
    '12 已接车/救援 / Picked up or rescued',
    '3 处理中 / In progress',
    '4 已完工 / Completed',
    '5 已关闭 / Closed',
    '6 已取消 / Canceled',
  ],
  work_order_service_status: ['1 未开始 / Not started', '2 服务中 / In service', '3 已结束 / Ended'],
  work_order_yes_no: yesNo,
  work_order_cancel_status: [
    '1 未申请 / None',
    '2 待处理 / Pending',
    '3 已同意 / Agreed',
    '4 已拒绝 / Refused',
  ],
  work_order_source: [
    '1 用户APP / Customer app',
    '2 客服热线 / Hotline',
    '3 门店新建 / Store',
    '4 电商平台 / E-commerce',
  ],
  work_order_quick_search: ['1 近30天 / Last 30 days', '2 今天 / Today', '3 近7天 / Last 7 days'],
  work_order_time_span: ['morning 上午 / Morning', 'afternoon 下午 / Afternoon'],
  service_type: [
    '1 维修 / Repair',
    '2 道路救援 / Roadside rescue',
    '3 保养 / Maintenance',
    '4 售前 / Pre-sale',
    '6 召回 / Recall',
    '7 电商安装 / Online order assembly',
  ],
  service_mode: ['1 上门 / Home visit', '2 到店 / In store', '3 拖车 / Towing'],
  service_evalution: [
    '5 非常满意 / Excellent',
    '4 满意 / Good',
    '3 一般 / Fair',
    '2 不满意 / Poor',
    '1 非常不满意 / Very poor',
  ],
  home_repaire_mode: ['1 第三方拉修 / Outside towing', '2 标准拉修 / Standard towing'],
  repair_fee_type: ['1 发票 / Invoice', '2 费用凭证 / Proof of payment'],
  settlement_status: ['1 待核验 / To be checked', '2 核验通过 / Checked', '3 核验不通过 / Refused'],
  ability_level: ['1 初级 / Junior', '2 中级 / Intermediate', '3 高级 / Senior', '4 专家 / Expert'],
  maintenance_level: ['1 小修 / Minor', '2 中修 / Medium', '3 大修 / Major'],
  warranty_status: ['1 保内 / In warranty', '2 保外 / Out of warranty'],
  warranty_change_type: ['1 特批保内 / Granted warranty', '2 人为损坏 / Damaged by user'],
  warranty_change_approve_status: decision,
  part_order_status: ['1 未转订单 / Not ordered', '2 已转订单 / Ordered', '3 已到货 / Arrived'],
  benefits_type: [
    '1 代金券 / Voucher',
    '2 免费保养 / Free maintenance',
    '3 延保 / Extended warranty',
    '4 道路救援 / Roadside assistance',
  ],
  benefits_equity_product_list: [
    '1 未生效 / Not yet valid',
    '2 可使用 / Usable',
    '3 已使用 / Used',
    '4 已过期 / Expired',
    '5 已占用 / Reserved',
  ],
  record_status: ['1 待核销 / To be redeemed', '2 已核销 / Redeemed', '3 已取消 / Canceled'],
  handler_type: ['1 门店 / Store', '2 服务商 / Provider', '3 厂家 / Maker'],
  queue_status: [
    '0 排队中 / Waiting',
    '1 已叫号 / Called',
    '2 服务中 / In service',
    '3 已过号 / Missed',
    '4 已完成 / Done',
  ],
  appeal_mode: ['1 线上申诉 / Online', '2 电话申诉 / By phone'],
  appeal_approval_status: ['0 未申诉 / Not appealed', '1 审核中 / Under review', '2 审核结束 / Ended'],
  evaluation_appeal_result: ['1 申诉成功 / Upheld', '2 申诉失败 / Dismissed'],

  // task orders
  task_work_status: [
    '1 待下发 / To be issued',
    '2 待查看 / Unread',
    '3 待反馈 / To be answered',
    '4 待判责 / To be judged',
    '5 已完成 / Completed',
  ],
  task_work_type: [
    '1 客诉 / Complaint',
    '2 催单 / Reminder',
    '3 回访 / Follow-up',
    '4 质量反馈 / Quality report',
    '5 其他 / Other',
    '6 电商退货 / Online return',
    '7 电商换货 / Online exchange',
    '8 电商投诉 / Online complaint',
    '9 电商咨询 / Online question',
  ],
  task_handle_type: ['1 售后服务侧 / Service', '2 销售渠道侧 / Sales'],
  task_approval_status: appealReview,
  approve_status: appealReview,
  payment_adjustment_approval_status: approval,
  appeal_review_node: ['1 一级判责 / First judgment', '2 门店申诉 / Appeal', '4 判责决策 / Decision'],
  channel_review_node: [
    '1 判责发起 / First judgment',
    '2 门店申诉 / Appeal',
    '4 渠道小组 / Channel team',
    '10 渠道经理 / Channel manager',
    '5 大区 / Region',
    '6 战区 / Zone',
    '7 渠道总监 / Channel director',
    '8 总经理 / General manager',
  ],
  notify_type: ['1 整改通知 / Rectification', '2 处罚通知 / Penalty', '3 表扬通知 / Commendation'],
  responsible_party: ['1 服务商 / Provider', '2 门店 / Store', '3 厂家 / Maker', '4 用户 / Customer'],

  // customers and prospects
  customer_category: scope,
  business_scope: scope,
  zentrik_customer_class: ['1 公司 / Company', '2 个体工商户 / Sole trader', '3 个人 / Individual'],
  zentrik_customer_type: ['1 经销客户 / Dealer', '2 大客户 / Key account', '3 电商客户 / Online dealer'],
  zentrik_customer_status: ['1 启用 / Active', ...inUse.slice(1)],
  freeze_reason: freezeReasons,
  sales_deposit: deposits,
  after_sales_deposit: deposits,
  legal_relation: kinship,
  taxpayer_qualification_type: ['1 一般纳税人 / General taxpayer', '2 小规模纳税人 / Small-scale taxpayer'],
  billing_type: invoices,
  effective_type: ['2 长期有效 / Long-term', '1 非长期有效 / Fixed term'],
  bank_card_type: cards,
  address_type: addresses,
  staff_type: [
    '1 业务员 / Salesperson',
    '2 财务 / Accountant',
    '3 库管 / Storekeeper',
    '4 售后经理 / Service manager',
  ],
  contract_status: [
    '1 待签署 / To be signed',
    '2 生效中 / In force',
    '3 已到期 / Expired',
    '4 已终止 / Ended',
  ],
  cooperation_agreement: [
    '1 代理协议 / Agency',
    '2 服务协议 / Service',
    '3 代理服务协议 / Agency and service',
  ],
  authorized_area_level: ['1 省级 / Province', '2 市级 / City', '3 区县级 / County'],
  service_provider_type: [
    '1 核心服务商 / Core provider',
    '2 普通服务商 / Provider',
    '3 社会服务商 / Outside provider',
  ],
  service_network: networks,
  service_function: functions,
  service_category: categories,
  authorization_type: authorisations,
  rebate_type: ['1 销售返利 / Sales rebate', '2 服务返利 / Service rebate', '3 专项返利 / Special rebate'],
  store_online_platform_account: platforms,
  resource_type: ['1 客户 / Merchant', '2 门店 / Store'],
  cooperation_status: [
    '1 未转化 / unconverted',
    '2 合作进行中 / Collaboration in progress',
    '3 合作成功 / Successful cooperation',
    '4 不合格 / unqualified',
    '5 退出合作 / Exit cooperation',
    '6 黑名单客户 / Blacklist customers',
  ],
  interview_type: ['1 线下面谈 / In person', '2 电话面谈 / By phone', '3 视频面谈 / By video'],
  interview_opinion: ['1 同意 / In favour', '2 不同意 / Against', '3 待定 / Undecided'],
  review_result: passOrFail,
  metric_status: ['1 不达标 / Not met', '2 达标 / Met'],
  brand_name: [
    '1 岚拓 / ZenTrik',
    '2 其他两轮车品牌 / Other two-wheelers',
    '3 汽车品牌 / Cars',
    '4 其他 / Other',
  ],
  market_ranking: ['1 第一名 / First', '2 第二名 / Second', '3 第三名 / Third', '4 三名以后 / Lower'],
  education: [
    '1 初中及以下 / Lower secondary',
    '2 高中 / Upper secondary',
    '3 大专 / College',
    '4 本科 / Bachelor',
    '5 硕士及以上 / Master or higher',
  ],
  merchant_closure_reason: [
    '1 合同到期 / Contract expired',
    '2 经营不善 / Poor business',
    '3 违规清退 / Breach of rules',
    '4 主动退出 / Withdrawal',
  ],
  merchant_closure_method: ['1 直接闭户 / Close', '2 转让 / Hand over to a successor'],
  task_status: ['1 待开始 / Waiting', '2 进行中 / In progress', '3 已完成 / Completed'],

  // stores
  store_service_range: [...storeScope, '3 租车门店 / Rental store', '4 二手车门店 / Used-vehicle store'],
  store_online_business_scope: storeScope,
  store_store_type: ['1 零售店 / Retail store', '2 服务店 / Service store', '3 综合店 / Combined store'],
  store_store_status: inUse,
  store_business_status: [
    '1 未营业 / Not open yet',
    '2 营业中 / Open',
    '3 装修中 / Under renovation',
    '4 休息中 / On break',
    '5 停止营业 / Closed down',
  ],
  store_subject_type: ['1 公司 / Company', '2 个体工商户 / Sole trader'],
  store_service_grade: ['A A级 / Grade A', 'B B级 / Grade B', 'C C级 / Grade C'],
  store_service_level: [
    '1 一星 / One star',
    '2 二星 / Two stars',
    '3 三星 / Three stars',
    '4 四星 / Four stars',
    '5 五星 / Five stars',
  ],
  store_location_level: [
    '1 核心商圈 / Prime',
    '2 次级商圈 / Secondary',
    '3 社区街道 / Neighbourhood',
    '4 乡镇 / Township',
  ],
  store_application_type: ['1 新建店 / New store', '2 迁址店 / Moved store', '3 翻牌店 / Converted store'],
  store_service_brand: brands,
  store_vehicles_service_type: vehicles,
  store_bike_service_range: bikeServices,
  store_decoration_level: [
    '1 旗舰店 / Flagship',
    '2 标准店 / Standard',
    '3 社区店 / Neighbourhood',
    '4 乡镇店 / Township',
    '5 形象体验店 / Showcase',
  ],
  store_decoration_version: ['1 V3.0 / V3.0', '2 V4.0 / V4.0', '3 V5.0 / V5.0'],
  store_decoration_mode: ['1 总部统一装修 / By the maker', '2 自行装修 / By the store'],
  store_decoration_progress: ['1 未开始 / Not started', '2 装修中 / Under way', '3 已验收 / Accepted'],
  store_decoration_payment_status: ['1 未付款 / Unpaid', '2 部分付款 / Partly paid', '3 已付款 / Paid'],
  store_renovation_application_type: ['1 新店装修 / New store', '2 重装 / Renovation', '3 扩店 / Extension'],
  store_change_type: [
    '1 装修变更 / Decoration',
    '2 经营变更 / Business',
    '3 直通车变更 / Direct supply',
    '4 抬头变更 / Invoice header',
  ],
  store_change_category: [
    '1 扩店 / Extension',
    '2 重装 / Renovation',
    '3 扩店重装 / Extension and renovation',
    '4 迁址 / Relocation',
    '5 经营范围变更 / Business scope',
    '6 实控人变更 / Actual controller',
    '7 营业执照变更 / Business license',
    '8 直通车申请 / Direct supply application',
    '10 直通车档案变更 / Direct supply record',
    '9 抬头变更 / Invoice header',
  ],
  store_closure_reason: [
    '1 经营亏损 / Losses',
    '2 房租到期 / Lease ended',
    '3 拆迁 / Demolition',
    '4 违规清退 / Breach of rules',
    '5 其他 / Other',
  ],
  equipment_disposal_plan: [
    '1 转移到其他门店 / Move to another store',
    '2 返还厂家 / Return to maker',
    '3 自行处置 / Dispose of',
  ],
  additional_deduction_undertaker: [
    '1 销售公司 / Sales company',
    '2 授权服务中心 / Authorized service center',
  ],
  store_document_validity: validity,
  store_actual_controller_relationship: kinship,
  store_actual_controller_status: ['1 在职 / In office', '2 离任 / Left'],
  store_bank_card_type: cards,
  store_bank_card_type_citic: cards,
  store_warehouse_address: addresses,
  store_address_label: ['1 整车 / Vehicles', '2 备件 / Parts', '3 物料 / Materials'],
  store_address_approval_status: approval,
  store_online_address_type: ['1 发货地址 / Ship from', '2 退货地址 / Return to'],
  store_online_platform_status: [
    '1 未上架 / Not listed',
    '2 上架中 / Being listed',
    '3 已上架 / Listed',
    '4 已下架 / Taken down',
  ],
  store_charge_category: ['1 门店管理软件 / Store management', '2 收银软件 / Till', '3 营销软件 / Marketing'],
  mall_platform_dict: platforms,
  store_head_archive_type: ['1 服务档案 / Service record', '2 销售档案 / Sales record'],
  store_head_freeze_reason: freezeReasons,
  store_head_invoice_type: invoices,
  store_head_service_functions: functions,
  store_head_service_categories: categories,
  store_head_service_network: networks,
  store_head_authorization_type: authorisations,
  store_head_after_sales_deposit: ['1 5000元 / CNY 5,000', '2 10000元 / CNY 10,000', '3 免押金 / None'],
  authorization_status: approval,
  licence_type: ['1 销售授权书 / Sales license', '2 服务授权书 / Service license'],
  agent_product_line: ['1 城市出行 / City', '2 运动 / Sport', '3 高端 / Premium'],

  // money
  aftersale_settlement_status: [
    '1 待结算 / To be settled',
    '2 冻结 / Frozen',
    '3 已创建费用支出单 / Expense application created',
    '4 结算中 / In settlement',
    '5 已结算 / Settled',
    '6 放弃结算 / Waived',
  ],
  credit_segment: ['1 整车信用 / Vehicles', '2 备件信用 / Parts'],
  rebate_type_constant: [
    '1 销售返利 / Sales rebate',
    '2 装修补贴 / Decoration subsidy',
    '3 活动补贴 / Campaign subsidy',
  ],
  reconciliation_customer_category: ['01 代理业务 / Agency', '02 服务业务 / Service'],
  reconciliation_customer_account_type: [
    '10 货款 / Vehicle payments',
    '20 保证金 / Sales deposit',
    '30 返利 / Sales rebate',
    '40 备件款 / Parts payments',
    '50 服务保证金 / Service deposit',
    '60 服务返利 / Service rebate',
  ],
  reconciliation_customer_payment_type: [
    '1 现金 / Cash',
    '2 转账 / Transfer',
    '3 承兑汇票 / Bank draft',
    '4 履约保证金 / Performance deposit',
    '5 装修保证金 / Decoration deposit',
    '6 门店翻新押金 / Renovation deposit',
  ],
  reconciliation_store_limit_type: [
    '10 货款额度 / Vehicle quota',
    '20 销售押金额度 / Sales deposit',
    '30 销售补贴额度 / Sales subsidy',
    '40 销售奖惩额度 / Sales rewards',
    '50 备件款额度 / Parts quota',
    '60 售后押金额度 / Service deposit',
    '70 售后补贴额度 / Service subsidy',
    '80 售后奖惩额度 / Service rewards',
  ],
  reconciliation_letter_status: ['1 待确认 / To be confirmed', '2 已确认 / Confirmed', '3 有异议 / Disputed'],

  // daily work
  account_type: ['1 厂家账户 / Maker', '2 客户账户 / Merchant', '3 门店账户 / Store'],
  channel: ['1 天猫 / Tmall', '2 京东 / JD', '3 抖音 / Douyin', '4 美团 / Meituan'],
  verifyStatus: [
    '0 待核销 / To verify',
    '15 部分核销 / Partly verified',
    '10 已核销 / Verified',
    '20 已取消 / Canceled',
  ],
  couponStatus: [
    '1 待核销 / To verify',
    '10 已核销 / Verified',
    '20 已取消 / Canceled',
    '25 退款中 / Being refunded',
    '30 已退款 / Refunded',
    '31 已过期 / Expired',
    '32 核销失败 / Failed',
    '40 已冻结 / Frozen',
  ],
  'need-assistance-handling': ['0 否 / No', '1 是 / Yes'],
  'assist-handling-departments': ['1 质量部 / Quality', '2 物流部 / Logistics', '3 研发中心 / Development'],
  'responsible-department-problem': [
    '1 总装车间 / Assembly',
    '2 涂装车间 / Paint shop',
    '3 物流部 / Logistics',
    '4 供应商 / Supplier',
  ],
  'classification-problems-factory': [
    '1 装配问题 / Assembly',
    '2 来料问题 / Supplied parts',
    '3 包装问题 / Packing',
    '4 运输损坏 / Transport damage',
  ],
  abnormal_type: ['1 临时歇业 / Temporary closure', '2 门店整改 / Rectification'],
  handle_status: [
    '1 已创建 / Created',
    '2 审批中 / In approval',
    '3 审核通过 / Approved',
    '4 审核不通过 / Rejected',
    '5 已作废 / Voided',
  ],
}

/**
 * Parses one entry. It is passed directly to `map`, which supplies the index as the second
 * argument, so the sort number starts at 1 in each list. A list used under two codes is parsed
 * once for each, so the resulting items are separate objects even though the strings are shared.
 */
function read(entry: string, i: number): DictionaryItem {
  // The value runs to the first space and so can't contain one. The names are split at the last
  // slash that has a space on both sides; a slash without spaces stays in the name. "12 已接车/救援 /
  // Picked up or rescued" gives "12", "已接车/救援" and "Picked up or rescued". An English name must
  // not contain a spaced slash, since its first part would move into the Chinese name. An entry
  // that lacks a part does not match, and taking the result apart then throws while the module
  // loads.
  const [, dictKey, dictValue, english] = /^(\S+) (.+) \/ (.+)$/.exec(entry)!
  // The Chinese name appears twice, as `dictValue` and as the zh-CN entry, so that a reader of
  // either gets the same text. The English name is found only in the language list.
  return {
    dictKey,
    dictValue,
    sort: i + 1,
    dictLanguageList: [
      { languageType: 'zh-CN', languageValue: dictValue },
      { languageType: 'en', languageValue: english },
    ],
  }
}

/** All dictionaries by code. */
export const dictionaries = new Map(
  Object.entries(tables).map(([code, entries]) => [code, entries.map(read)]),
)
