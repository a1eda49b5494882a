import type { ProductLine } from '@/api/aftersaleLine'

/** All facts that a row can show about its product, in the order of the screen. */
export const productFacts = {
  code: { label: 'spareParts.productCode', of: line => line.pctCode || line.partCode },
  vin: { label: 'vin', of: line => line.vin },
  order: { label: 'derivativesOrdering.orderCode', of: line => line.orderNo },
  delivery: { label: 'derivativesOrdering.deliveryNo', of: line => line.deliveryNo },
  required: { label: 'inventoryTransfer.requirementsAmounts', of: line => line.orderQty },
  left: { label: 'inventoryTransfer.pendShipQty', of: line => line.pendShipQty },
  stocked: { label: 'inventoryTransfer.inventoryQty', of: line => line.orderQty },
  takenBack: { label: 'inventoryTransfer.returnQty', of: line => line.orderQty },
  stock: { label: 'agentProviderOrder.stockQuantity', of: line => line.curQty ?? line.inventoryQct },
  tracking: { label: 'sparePartsOrder.signDetail.logisticsNo', of: line => line.logisticsNo },
  shipped: { label: 'spareParts.shipmentQuantity', of: line => line.orderQty },
  signed: { label: 'spareParts.signOffQuantity', of: line => line.orderQty },
  sent: { label: 'inventoryTransfer.shipmentQuantity', of: line => line.orderQty },
  received: { label: 'inventoryTransfer.signOffQuantity', of: line => line.orderQty },
  minimum: { label: 'spareParts.minimumOrder', of: line => line.minOrderQty },
  bought: { label: 'sparePartsOrder.orderCount', of: line => line.pctQty },
  returned: { label: 'spareParts.returnQuantity', of: line => line.orderQty },
  shippedInAll: { label: 'spareParts.totalShipmentQuantity', of: line => line.shipQty },
  models: { label: 'spareParts.applicableModel', of: line => modelsOf(line) },
  signDate: { label: '', of: line => line.signDate },
} satisfies Record<string, { label: string; of: (line: ProductLine) => unknown }>

/** The names of the vehicles that a part fits. */
export const modelsOf = ({
  applicableCarList,
  productDto,
}: Pick<ProductLine, 'applicableCarList' | 'productDto'>) =>
  (applicableCarList ?? productDto?.applicableCarList)?.flatMap(({ modelName }) => modelName || []).join()

/** Quantities with minus and plus buttons. */
export const productCounts = {
  count: { field: 'orderQty', label: '' },
  countRequired: { field: 'orderQty', label: 'inventoryTransfer.requirementsAmounts' },
  countSigned: { field: 'orderQty', label: 'spareParts.signOffQuantity' },
  countReturned: { field: 'orderQty', label: 'spareParts.returnQuantity' },
  countSent: { field: 'shipQty', label: 'returnOrders.returnExchangeDetail.sendQuantity' },
} satisfies Record<string, { field: keyof ProductLine; label: string }>

export type ProductPiece =
  | keyof typeof productFacts
  | keyof typeof productCounts
  | 'select'
  | 'picture'
  | 'name'
  | 'promotion'
  | 'price'
  /** The ordered quantity: `input` can be edited, `times` is read-only. */
  | 'input'
  | 'times'
  | 'advice'
  | 'memo'
  | 'add'
  | 'battery'
  | 'material'

const goods: ProductPiece[] = ['picture', 'name', 'code']
const cart: ProductPiece[] = [
  ...(['select', 'models', 'minimum', 'promotion', 'price', 'input', 'memo', 'material'] as const),
  ...goods,
]
const choice: ProductPiece[] = ['select', 'name', 'code', 'promotion', 'price', 'count']

/** The elements of a row, for each kind of list. */
export const productLooks = {
  'product-list': [...goods, 'models', 'minimum', 'promotion', 'price', 'input', 'add'],
  'shop-cart-page': cart,
  'spare_parts_shop-cart-page': [...cart, 'advice'],
  'order-confirm-page': [...goods, 'models', 'promotion', 'price', 'battery', 'times', 'memo', 'material'],
  'order-detail': [...goods, 'battery', 'times', 'memo', 'material', 'shippedInAll'],
  'awaiting-sign-order': [...goods, 'vin', 'tracking', 'shipped', 'countSigned'],
  'has-signed-order': [...goods, 'vin', 'tracking', 'shipped', 'signed', 'promotion', 'signDate'],
  'order-shipping-detail': [...goods, 'times'],
  'return-order-detail': [
    ...goods,
    ...(['models', 'minimum', 'promotion', 'bought', 'countReturned', 'returned'] as const),
  ],
  'scan-sign-detail-page': [...goods, 'order', 'delivery', 'shipped', 'promotion', 'countSigned'],
  'allocation-sent': [...goods, 'price', 'times'],
  'allocation-shipped': [...goods, 'shippedInAll', 'times'],
  'allocation-stocked': [...goods, 'stocked', 'price'],
  'allocation-returned': [...goods, 'takenBack', 'price'],
  'allocation-on-its-way': [...goods, 'vin', 'sent', 'received'],
  'allocation-received': [...goods, 'vin', 'received'],
  'inventory-transfer-choose-product': [...goods, 'select', 'models', 'promotion'],
  'inventory-transfer-detail': [...goods, 'promotion', 'countRequired'],
  'inventory-transfer-out-choose-product': [...goods, 'required', 'left', 'stock', 'promotion', 'countSent'],
  'inventory-transfer-out-detail': [...goods, 'required', 'left', 'promotion'],
  'inventory-transfer-out-shipping-detail': [...goods, 'required', 'left', 'promotion', 'countSent'],
  'wholesale-dispatch-order-choose-product': [...goods, 'select', 'stock', 'promotion', 'count'],
  'old-parts-return-choose-product': choice,
  'spare-parts-return-choose-product': choice,
  'battery-return-choose-product': ['select', 'promotion', 'price'],
} satisfies Record<string, ProductPiece[]>

export type ProductLook = keyof typeof productLooks
