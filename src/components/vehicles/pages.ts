const agent = '/pages/agent-provider-inventory'
const store = '/pages/agent-portal-inventory'
const ordering = `${agent}/ordering-management`

/** The pages of the vehicle business that other pages open. */
export const vehiclePages = {
  search: `${ordering}/agent-ordering/search`,
  model: `${ordering}/agent-ordering/detail`,
  cart: `${ordering}/agent-ordering/cart`,
  confirmation: `${ordering}/agent-ordering/confirm-order`,
  agentOrders: `${agent}/my-order/index`,
  shipments: `${ordering}/shipment-sign/list`,
  shipment: `${ordering}/shipment-sign/order-detail`,
  shipmentLines: `${ordering}/shipment-sign/sign-detail`,
  orderToShip: `${ordering}/order-shipment/order-detail`,
  shipForm: `${ordering}/order-shipment/shipment-detail`,
  batchShipment: `${ordering}/order-shipment/batch-shipment-detail`,
  storeOrders: `${agent}/portal-order/index`,
  storeOrder: `${agent}/portal-order/order-detail`,
  ownStoreOrders: `${store}/my-order/index`,
  distribution: `${store}/distribution-sign/order-detail`,
  signForm: `${store}/distribution-sign/distribution-detail`,
}
