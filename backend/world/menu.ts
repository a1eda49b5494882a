/*
 * Sets out which pages, workbench blocks and actions each kind of user has a right to, as plain
 * data built once when the module loads. Small lists of kinds are combined with path prefixes by
 * one builder into trees of pages: the grouped app centre and the tabs, plus cards that have no
 * page. Rights for actions are kept apart as bare codes by area, and the store change rights are a
 * table of their own that is also spread into them. Nothing here filters by user: an entry only
 * carries its kinds, and whoever reads the exports has to select by them.
 */
import type { Kind } from './people'

/** A page in the menu. */
export interface Tile {
  /**
   * Identifies the right and is matched as an exact string, so case, spaces and hyphens count:
   * 'inventory-transfer ' and 'inventory transfer' are two different codes. The tests require
   * codes to be unique within one person's menu and, for the tiles directly in a group, to be a
   * key of the icon map. A renamed code therefore needs its icon entry renamed too.
   */
  code: string
  /**
   * Starts with '/pages/' when there is a page and is empty for a right without one, as with the
   * cards. The tests look up each path that is not empty among the routes, so a page that moves
   * has to be changed here as well.
   */
  path: string
  zh: string
  /**
   * Labels are not keys. 'My orders' stands on tiles for providers, stores, agents and agents'
   * stores, each with its own code and path, so entries have to be told apart by code.
   */
  en: string
  /** The kinds of user who have it. */
  for: Kind[]
  /** Pages that open from this one and need the same right. */
  children?: Tile[]
}

/**
 * A heading in the app centre. It has no kinds of its own, since access is set on each tile, so
 * one group can hold different tiles for different users. In 'app_vehicle_sales' each tile is for
 * agents, their stores or both, which leaves a provider with nothing in it.
 */
export interface Group {
  code: string
  zh: string
  en: string
  /**
   * Only the top level. Pages that open from a tile sit in its children, so code that needs every
   * page has to descend, as the tests do with the menus.
   */
  tiles: Tile[]
}

/**
 * The lists of one kind are passed to tiles as they are, so the tiles for providers alone share
 * this very array in their 'for' field. Changing it in place would change the access of all of
 * them at once. The combined lists below are copies made by spreading.
 */
const provider: Kind[] = ['provider']
/**
 * A direct store has the same rights as an ordinary store wherever this list is used. The one tile
 * that separates them is 'app_zentrik_dispatch_orders', which names 'directStore' by itself and so
 * leaves ordinary stores out.
 */
const stores: Kind[] = ['store', 'directStore']
/**
 * The repair side of the network: provider, store and directStore. Agents and their stores are not
 * in it, so a tile that they need as well has to add them or use a wider list.
 */
const service: Kind[] = [...provider, ...stores]
const agent: Kind[] = ['agent']
const agentStore: Kind[] = ['agentStore']
/**
 * All three kinds of store. The choice between this and the narrower list matters: with
 * 'storeRecord:call' an agent's store is included, while 'storeRecord:take' is given to the other
 * two kinds only.
 */
const allStores: Kind[] = [...stores, ...agentStore]
/**
 * The same two kinds that asUser treats as being their own merchant. Store change type 3 spreads
 * the provider list instead of this one, so agents can start types 1 and 2 but not 3.
 */
const merchants: Kind[] = [...provider, ...agent]
/**
 * Headquarters is not implied by any list except the one for everybody. A tile that it should see
 * has to name it, which is why so many entries add this list to another.
 */
const maker: Kind[] = ['maker']

/** The rights to start a store change, by its type. */
export const storeChangeRights = {
  1: { area: 'storeDecoration', codes: ['appStoreChangeDecoration'], for: [...maker, ...merchants] },
  2: { area: 'storeBusiness', codes: ['appStoreChangeBusiness'], for: [...maker, ...merchants] },
  3: { area: 'storeExpress', codes: ['appStoreChangeExpress'], for: [...maker, ...provider] },
  4: { area: 'storeHeader', codes: ['appStoreChangeHeader'], for: maker },
}
/**
 * Comes to six kinds: maker, provider, agent, store, directStore and agentStore, each once. That
 * is the whole of Kind today, but the list is written out by hand. A kind added to the type would
 * not join it, and the compiler would not complain. It has to stay above the groups, which read it
 * while the module loads.
 */
const everybody: Kind[] = [...maker, ...merchants, ...allStores]

const tile = (
  code: string,
  path: string,
  zh: string,
  en: string,
  who: Kind[],
  ...children: Tile[]
): Tile => ({
  code,
  path: path && `/pages/${path}`,
  zh,
  en,
  for: who,
  children,
})

/**
 * First folder of a path, without slashes at either end: the builder adds '/pages/' before it and
 * each template adds the slash after it, as in
 * '/pages/service-provider-inventory/battery-return/index'. It says where a page lies and not who
 * may open it. 'app_portal_stocking' lies here and is open to stores too.
 */
const forProvider = 'service-provider-inventory'
/**
 * Many pages exist here and under the provider's folder with the same label, each with its own
 * code. 'app_portal_return' lies here but is also open to providers.
 */
const forStore = 'service-portal-inventory'
/**
 * Also holds pages for others than agents: retail sales are shared with agents' stores, and the
 * stock list and stock log with headquarters.
 */
const forAgent = 'agent-provider-inventory'
/**
 * The tiles with this prefix are for agents' stores alone, unlike those of the other three
 * folders.
 */
const forAgentStore = 'agent-portal-inventory'

/** The app centre by group. */
// prettier-ignore
export const groups: Group[] = [
  {
    code: 'app_parts',
    zh: '备件与衍生品',
    en: 'Parts and derivatives',
    tiles: [
      tile('app_service_provider_spare_parts_ordering', `${forProvider}/spare-parts/item-list/index`, '备件下单', 'Order parts', provider),
      tile('app_portal_spare_parts_ordering', `${forStore}/spare-parts/item-list/index`, '备件下单', 'Order parts', stores),
      tile('app_service_provider_derivatives_ordering', `${forProvider}/derivatives-ordering/list/index`, '衍生品下单', 'Order derivatives', provider),
      tile('app_portal_derivative_ordering', `${forStore}/derivatives-ordering/list/index`, '衍生品下单', 'Order derivatives', stores,
        tile('app_portal_derivative_return', `${forStore}/derivatives-ordering/return-order/index`, '衍生品退款', 'Derivatives refund', stores),
      ),
      tile('app_service_provider_my_order', `${forProvider}/my-orders/list/index`, '我的订单', 'My orders', provider,
        tile('app_service_provider_my_order_s', 'cart/list/index', '订单示例', 'Sample orders', provider),
      ),
      tile('app_portal_my_order', `${forStore}/my-orders/list/index`, '我的订单', 'My orders', stores),
      tile('app_zentrik_dispatch_orders', `${forProvider}/zentrik-dispatch-orders/index`, '岚拓发货单', 'Deliveries', [...provider, 'directStore']),
      tile('app_service-provider_wholesale_outbound', `${forProvider}/wholesale-outbound/index`, '批发出库', 'Ship to stores', provider),
      tile('spare parts search', 'spare-parts/search/index', '备件查询', 'Find parts', [...service, ...maker]),
      tile('app_vehicle_archive', 'spare-parts/vehicles-archives/index', '车辆查询', 'Find a vehicle', everybody),
    ],
  },
  {
    code: 'app_service_stock',
    zh: '服务库存',
    en: 'Service stock',
    tiles: [
      tile('app_inventory_management', `${forProvider}/inventory-management/index`, '库存查询', 'Stock', provider),
      tile('app_portal_inventory_management', `${forStore}/inventory-management/index`, '库存查询', 'Stock', stores),
      tile('app_inventory_log', `${forProvider}/inventory-management/inventory-log/index`, '库存日志', 'Stock log', provider),
      tile('app_portal_inventory_log', `${forStore}/inventory-management/inventory-log/index`, '库存日志', 'Stock log', stores),
      tile('inventory-adjustment', `${forProvider}/inventory-adjustment/index`, '库存调整', 'Stock adjustment', provider,
        tile('inventory-adjustment-order', `${forProvider}/inventory-adjustment/wholesale-outbound-order/index`, '库存调整单', 'Stock adjustment order', provider),
      ),
      tile('APPInventoryAdjustment', `${forStore}/inventory-adjustment/index`, '库存调整', 'Stock adjustment', stores,
        tile('APPInventoryAdjustmentOrder', `${forStore}/inventory-adjustment/wholesale-outbound-order/index`, '库存调整单', 'Stock adjustment order', stores),
      ),
      tile('app_service_provider_inventory_transfer', `${forProvider}/inventory-transfer/index`, '库存调拨', 'Stock transfer', [...provider, ...maker]),
      tile('app_portal_inventory_transfer', `${forStore}/inventory-transfer/index`, '库存调拨', 'Stock transfer', stores),
      tile('app_portal_stocking', `${forProvider}/portal-stocking/index`, '门店铺货', 'Stock a store', service),
      tile('app_portal_return', `${forStore}/portal-return/index`, '门店退货', 'Return to provider', service),
    ],
  },
  {
    code: 'app_returns',
    zh: '退换与返厂',
    en: 'Returns',
    tiles: [
      tile('app_return-exchange_bussiness', `${forProvider}/return-exchange-business/index`, '退换货业务', 'Returns and exchanges', [...service, ...maker]),
      tile('app_battery_return', `${forProvider}/battery-return/index`, '电池返厂', 'Battery returns', [...provider, ...maker]),
      tile('app_service_provider_core_return_details', `${forProvider}/core-return-details/index`, '旧件返厂明细', 'Old-part returns', [...service, ...maker]),
    ],
  },
  {
    code: 'app_vehicle_sales',
    zh: '整车业务',
    en: 'Vehicles',
    tiles: [
      tile('agent ordering', `${forAgent}/ordering-management/agent-ordering/list`, '整车下单', 'Order vehicles', agent),
      tile('app_agent_provider_my_order', `${forAgent}/my-order/index`, '我的订单', 'My orders', agent),
      tile('app_agent_provider_my_order_sale', `${forAgentStore}/my-order/index`, '我的订单', 'My orders', agentStore,
        tile('app_agent_portal_order_detail', `${forAgentStore}/my-order/order-detail`, '订单详情', 'Order', agentStore),
      ),
      tile('app_agent_provider_portal_order', `${forAgent}/portal-order/index`, '门店订单', 'Store orders', agent,
        tile('app_agent_provider_portal_order_detail', `${forAgent}/portal-order/order-detail`, '门店订单详情', 'Store order', agent),
      ),
      tile('app order shipment', `${forAgent}/ordering-management/order-shipment/list`, '订单发货', 'Ship orders', agent),
      tile('app shipment sign', `${forAgent}/ordering-management/shipment-sign/list`, '到货签收', 'Sign for deliveries', agent),
      tile('app_agent_portal_distribution_sign', `${forAgentStore}/distribution-sign/list`, '我的签收', 'Sign for deliveries', agentStore),
      tile('app_agent_provider_retail_outbound', `${forAgent}/retail-outbound/index`, '零售出库', 'Retail sales', [...agent, ...agentStore]),
      tile('app_agent_portal_retail_refund', `${forAgentStore}/retail-refund/list`, '零售退货', 'Retail returns', agentStore),
      tile('app_agent_portal_activation', `${forAgentStore}/activation-query/index`, '激活查询', 'Activations', agentStore),
      tile('app_agent_provider_activation', `${forAgent}/activate-statistics/list`, '激活查询', 'Activations', agent),
      tile('app monthly forecast', `${forAgent}/forecast-management/monthly-list/index`, '月度预测', 'Monthly forecast', agent),
      tile('app monthly forecast submission', `${forAgent}/forecast-management/forecast-submission/index`, '月度预测提报', 'Submit forecast', agent),
      tile('pending invoice order', `${forAgent}/invoice-management/pending-invoice/index`, '待开票订单', 'Orders to invoice', agent),
      tile('invoice progress', `${forAgent}/invoice-management/progress-invoice/index`, '开票进度', 'Invoices', agent),
      tile('app_agent_provider_delivery', `${forAgent}/delivery-detail-list/list`, '交货单明细', 'Delivery lines', agent),
      tile('app_agent_provider_delivery_vin', `${forAgent}/delivery-vin-list/list`, '交货单条码', 'Delivered vehicles', agent),
    ],
  },
  {
    code: 'app_vehicle_stock',
    zh: '整车库存',
    en: 'Vehicle stock',
    tiles: [
      tile('app agent provider inventory list', `${forAgent}/inventory-list/index`, '库存查询', 'Stock', [...agent, ...maker]),
      tile('app agent portal inventory list', `${forAgentStore}/inventory-list/index`, '库存查询', 'Stock', agentStore),
      tile('app agent provider inventory log', `${forAgent}/inventory-log/index`, '库存日志', 'Stock log', [...agent, ...maker]),
      tile('app agent portal inventory log', `${forAgentStore}/inventory-log/index`, '库存日志', 'Stock log', agentStore),
      tile('app agent provider inventory-adjustment', `${forAgent}/inventory-adjustment/index`, '库存调整', 'Stock adjustment', agent),
      tile('app agent portal inventory adjustment', `${forAgentStore}/inventory-adjustment/index`, '库存调整', 'Stock adjustment', agentStore),
      tile('inventory-transfer ', `${forAgent}/inventory-transfer/index`, '库存调拨', 'Stock transfer', agent),
      tile('inventory transfer', `${forAgentStore}/inventory-transfer/index`, '库存调拨', 'Stock transfer', agentStore),
    ],
  },
  {
    code: 'app_after_sales',
    zh: '售后服务',
    en: 'Service',
    tiles: [
      tile('app_create_ticket', 'work-order/create-ticket/index', '新建工单', 'New work order', [...service, ...maker]),
      tile('app_my_tickets', 'work-order/my-tickets/index', '我的工单', 'Work orders', [...service, ...maker]),
      tile('app_task_order', 'task-order/task-list/index', '任务单', 'Tasks', everybody),
      tile('app_review_management', 'review-management/index', '评价管理', 'Reviews', [...service, ...maker]),
      tile('app_vehicle_return', 'vehicle-return/index', '整车退货', 'Vehicle returns', stores),
      tile('app_store_record', 'store-record/index', '到店记录', 'Store visits', allStores),
      tile('app_store_qrcode', 'store-qrcode/index', '门店二维码', 'Store QR code', allStores),
      tile('app_o2o_order_list', 'order-management/o2o-order/list/index', 'O2O核销', 'Coupons', allStores,
        tile('app_o2o_order_detail', 'order-management/o2o-order/detail/index', '核销详情', 'Coupon', allStores),
      ),
    ],
  },
  {
    code: 'app_customers',
    zh: '客户管理',
    en: 'Customers',
    tiles: [
      tile('m_customer_profile_list', 'customer-management/customer-profile/list/index', '客户档案', 'Customers', maker,
        tile('m_customer_profile_detail', 'customer-management/customer-profile/detail/index', '客户档案详情', 'Customer', maker),
      ),
      tile('app_customer_profile_creation', 'customer-management/customer-profile-creation/index', '客户建档', 'New customer', maker),
      tile('app_resource_pool_list', 'customer-management/resource-pool/list/index', '资源池', 'Prospects', maker),
      tile('app_customer_task_list', 'customer-task-list/index', '客户任务', 'Customer tasks', maker),
      tile('app_customer_close_list', 'customer-close/list/index', '闭户申请', 'Customer closures', maker),
    ],
  },
  {
    code: 'app_stores',
    zh: '门店管理',
    en: 'Stores',
    tiles: [
      tile('app_store_application_list', 'store-application/list/index', '建店申请', 'New stores', [...maker, ...merchants]),
      tile('app_store_profile_list', 'store-profile/list/index', '门店档案', 'Stores', [...maker, ...merchants]),
      tile('app_store_change_list', 'store-change/list/index', '门店变更', 'Store changes', [...maker, ...merchants]),
      tile('app_store_close_list', 'store-close/list/index', '闭店申请', 'Store closures', [...maker, ...merchants]),
      tile('app_shop_setup_task', 'shop-setup-task/index', '建店任务', 'Set-up tasks', everybody),
    ],
  },
  {
    code: 'app_finance',
    zh: '结算与财务',
    en: 'Finance',
    tiles: [
      tile('app_afterSalesSettlement', 'after-sales-settlement-management/fee-settlement/index', '售后费用结算', 'Service fees', [...provider, ...maker]),
      tile('app_AfterSalesSettlementManagement', 'after-sales-settlement-management/settlement-management/index', '售后结算管理', 'Rewards and fines', service),
      tile('app_financeStoreSettlement', 'after-sales-settlement-management/store-settlement/index', '门店结算', 'Store settlements', service),
      tile('app_payment_management', 'payment-management/index', '认款管理', 'Payments', [...merchants, ...maker]),
      tile('app_pledge_slip', 'pledge-slip/slip-list/index', '认款单', 'Pledge slips', agent),
      tile('app_customer_reconciliation', 'customer-reconciliation-management/index', '客户对账', 'Customer accounts', [...merchants, ...maker]),
      tile('app_store_reconciliation', 'store-reconciliation-management/index', '门店对账', 'Store accounts', everybody),
      tile('app_reconciliation_letter', 'reconciliation-letter-management/index', '对账函', 'Statements', [...merchants, ...maker]),
      tile('app_finance_board', 'work/index', '财务看板', 'Finance board', everybody),
    ],
  },
  {
    code: 'app_daily',
    zh: '日常管理',
    en: 'Daily work',
    tiles: [
      tile('account_list', 'account-list/index', '账户管理', 'Accounts', [...merchants, ...allStores]),
      tile('app_staff_management1', 'staff-management/index', '人员管理', 'Staff', [...merchants, ...allStores],
        tile('app_staff_profile', 'staff-management/personal-profile/index', '人员档案', 'Staff record', [...merchants, ...allStores]),
      ),
      tile('pre-sales-problem-reporting', 'daily-management/pre-sales-problem-reporting/index', '售前问题上报', 'Pre-sales problems', everybody),
      tile('app_abnormal_ops_reports', 'daily-management/abnormal-ops-reports/index', '经营异常提报', 'Abnormal operations', everybody),
      tile('app_pbi', 'mine/pbi/index', '数据报表', 'Reports', [...merchants, ...maker]),
      tile('app_clock', 'clock/index', '打卡', 'Clock in', everybody,
        tile('app_statistics', 'statistics/index', '统计', 'Statistics', everybody),
        tile('app_settings', 'settings/index', '设置', 'Settings', everybody),
      ),
    ],
  },
  {
    code: 'app_personal',
    zh: '个人服务',
    en: 'About you',
    tiles: [
      tile('app_mine_info_edit', 'mine/info/edit', '编辑资料', 'Edit profile', everybody),
      tile('app_mine_avatar', 'mine/avatar/index', '选择头像', 'New picture', everybody),
      tile('app_mine_settings', 'mine/setting/index', '应用设置', 'App settings', everybody,
        tile('app_mine_password', 'mine/pwd/index', '修改密码', 'Password', everybody),
      ),
      tile('app_mine_help', 'mine/help/index', '常见问题', 'Help', everybody,
        tile('app_mine_text', 'common/textview/index', '浏览文本', 'Text', everybody),
      ),
      tile('app_mine_about', 'mine/about/index', '关于我们', 'About us', everybody),
    ],
  },
]

/** Blocks of the workbench. They are rights without a page. */
export const cards = [
  tile('APPHomeCards', '', '首页卡片', 'Workbench cards', [...merchants, ...allStores]),
  tile('app-card-vehicle-statistics', '', '整车统计', 'Vehicle figures', [...agent, ...agentStore]),
  tile('today-work-order-statistics', '', '今日工单统计', 'Work orders today', service),
  tile('spare-parts-statistics', '', '备件统计', 'Parts figures', service),
]

// prettier-ignore
export const tabs = [
  tile('app_todo', 'todo/index', '待办', 'To do', everybody),
  tile('app_mine', 'mine/index', '我的', 'Me', everybody,
    tile('app_mine_info', 'mine/info/index', '个人信息', 'Profile', everybody),
    tile('app_mine_person', 'mine/person/index', '账户信息', 'Account', everybody),
    tile('app_mine_setup', 'mine/setup/index', '设置', 'Settings', everybody),
    tile('app_mine_language', 'mine/switch-language/index', '切换语言', 'Language', everybody),
    tile('app_mine_apps', 'home/apps/index', '应用中心', 'App centre', everybody),
  ),
]

/**
 * Actions without their area. The buttons table puts 'workOrder:' in front, so 'assign' becomes
 * 'workOrder:assign' and 'sparePart:add' becomes 'workOrder:sparePart:add', which is separate from
 * the codes of the 'sparePart' area. An entry that already had the prefix would get it twice. All
 * of these go to providers and their stores. Headquarters gets 'workOrder:serviceFeedback:add'
 * through the review area, where the full code is written out, so renaming that action means
 * changing both places.
 */
const workOrder = [
  'assign',
  'dispatchToStore',
  'saveDetail',
  'startProcessing',
  'consultationComplete',
  'serviceComplete',
  'receivedOrRescued',
  'vehicleDispatched',
  'reopenTicket',
  'cancelService',
  'rightsConfirm',
  'rightsUsage',
  'appeal',
  'serviceFeedback:add',
  'sparePart:add',
  'sparePart:transformOrder',
  'sparePart:delete',
  'nonRepairService:add',
  'nonRepairService:delete',
  'gift:add',
  'gift:delete',
  'rights:delete',
  'consumerFee:generateSettlement',
]

/** The rights for actions on pages, by area. */
export const buttons: { area: string; codes: string[]; for: Kind[] }[] = [
  { area: 'workOrder', codes: workOrder.map(code => `workOrder:${code}`), for: service },
  {
    area: 'workOrderReview',
    codes: ['workOrder:appealApproval', 'workOrder:serviceFeedback:add'],
    for: maker,
  },
  {
    area: 'sparePart',
    codes: ['save', 'submit', 'specialApproval', 'manMadeDamage'].map(code => `sparePart:${code}`),
    for: service,
  },
  { area: 'sparePartReview', codes: ['sparePart:processSpecialApproval'], for: maker },
  { area: 'taskOrder', codes: ['taskOrder:reply', 'taskOrder:complaint'], for: [...merchants, ...allStores] },
  { area: 'storeRecord', codes: ['storeRecord:call', 'storeRecord:next'], for: allStores },
  // agents' stores have no work orders
  { area: 'storeRecordService', codes: ['storeRecord:take', 'storeRecord:arrange'], for: stores },
  ...Object.values(storeChangeRights),
]
