interface Tile {
  name: string
  english: string
  /** The menu entry whose icon is used. */
  code: string
  path: string
}

const provider = 'service-provider-inventory'
const store = 'service-portal-inventory'
const agent = 'agent-provider-inventory'
const agentStore = 'agent-portal-inventory'

/** The tiles are the same for all users. The right is checked when a page is opened. */
// prettier-ignore
export const tiles: Tile[] = (
  [
    ['渠道流程', 'Channel process', 'app_customer_task_list', 'bpm/start?defKey=MTP0000'],
    ['新建工单', 'New work order', 'app_create_ticket', 'work-order/create-ticket/index'],
    ['我的工单', 'Work orders', 'app_my_tickets', 'work-order/my-tickets/index'],
    ['备件下单-商', 'Order parts (provider)', 'app_service_provider_spare_parts_ordering', `${provider}/spare-parts/item-list/index`],
    ['备件下单-店', 'Order parts (store)', 'app_portal_spare_parts_ordering', `${store}/spare-parts/item-list/index`],
    ['衍生品下单-商', 'Order derivatives (provider)', 'app_service_provider_derivatives_ordering', `${provider}/derivatives-ordering/list/index`],
    ['衍生品下单-店', 'Order derivatives (store)', 'app_portal_derivative_ordering', `${store}/derivatives-ordering/list/index`],
    ['库存调整-商', 'Stock adjustment (provider)', 'inventory-adjustment', `${provider}/inventory-adjustment/index`],
    ['库存调整-店', 'Stock adjustment (store)', 'APPInventoryAdjustment', `${store}/inventory-adjustment/index`],
    ['库存查询-商', 'Stock (provider)', 'app_inventory_management', `${provider}/inventory-management/index`],
    ['库存查询-店', 'Stock (store)', 'app_portal_inventory_management', `${store}/inventory-management/index`],
    ['库存日志-商', 'Stock log (provider)', 'app_inventory_log', `${provider}/inventory-management/inventory-log/index`],
    ['库存日志-店', 'Stock log (store)', 'app_portal_inventory_log', `${store}/inventory-management/inventory-log/index`],
    ['我的订单-商', 'My orders (provider)', 'app_service_provider_my_order', `${provider}/my-orders/list/index`],
    ['我的订单-店', 'My orders (store)', 'app_portal_my_order', `${store}/my-orders/list/index`],
    ['批发出库-商', 'Wholesale outbound (provider)', 'app_service-provider_wholesale_outbound', `${provider}/wholesale-outbound/index`],
    ['电池返厂发运需求', 'Battery return', 'app_battery_return', `${provider}/battery-return/index`],
    ['退换货业务', 'Returns and exchanges', 'app_return-exchange_bussiness', `${provider}/return-exchange-business/index`],
    ['车辆查询', 'Find a vehicle', 'app_vehicle_archive', 'spare-parts/vehicles-archives/index'],
    ['库存日志-销售', 'Stock log (agent)', 'app agent provider inventory log', `${agent}/inventory-log/index`],
    ['库存查询-销售', 'Stock (agent)', 'app agent provider inventory list', `${agent}/inventory-list/index`],
    ['月度预测', 'Monthly forecast', 'app monthly forecast', `${agent}/forecast-management/monthly-list/index`],
    ['待开票订单', 'Orders to invoice', 'pending invoice order', `${agent}/invoice-management/pending-invoice/index`],
    ['开票进度查询', 'Invoicing progress', 'invoice progress', `${agent}/invoice-management/progress-invoice/index`],
    ['旧件返厂明细', 'Old part returns', 'app_service_provider_core_return_details', `${provider}/core-return-details/index`],
    ['库存调拨-商', 'Stock transfer (provider)', 'app_service_provider_inventory_transfer', `${provider}/inventory-transfer/index`],
    ['库存调拨-店', 'Stock transfer (store)', 'app_portal_inventory_transfer', `${store}/inventory-transfer/index`],
    ['门店订单', 'Store orders', 'app_agent_provider_portal_order', `${agent}/portal-order/index`],
    ['我的订单-代理店', 'My orders (agent’s store)', 'app_agent_provider_my_order_sale', `${agentStore}/my-order/index`],
    ['零售出库', 'Retail outbound', 'app_agent_provider_retail_outbound', `${agent}/retail-outbound/index`],
    ['我的订单-代理商', 'My orders (agent)', 'app_agent_provider_my_order', `${agent}/my-order/index`],
    ['O2O核销', 'O2O coupons', 'app_o2o_order_list', 'order-management/o2o-order/list/index'],
    ['客户档案', 'Customers', 'm_customer_profile_list', 'customer-management/customer-profile/list/index'],
    ['资源池', 'Resource pool', 'app_resource_pool_list', 'customer-management/resource-pool/list/index'],
    ['人员管理', 'Staff', 'app_staff_management1', 'staff-management/index'],
    ['门店二维码', 'Store QR code', 'app_store_qrcode', 'store-qrcode/index'],
    ['到店记录', 'Store visits', 'app_store_record', 'store-record/index'],
    ['任务单', 'Task orders', 'app_task_order', 'task-order/task-list/index'],
    ['评价管理', 'Reviews', 'app_review_management', 'review-management/index'],
  ] as const
).map(([name, english, code, path]) => ({ name, english, code, path: `/pages/${path}` }))
