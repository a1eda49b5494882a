/** The three kinds of return order and their differences. */
import { userKind } from '@/signin/currentUser'
import { h, type FunctionalComponent } from 'vue'
import {
  addOldParts,
  addReversePurchases,
  addSpareParts,
  leftOf,
  moreThanLeft,
  sparePartLine,
  whyNotTogether,
} from './lines'
import type { Counted, Merged } from './lines'
import type { Draft, Writer } from './order'
import { fetchReturnableItems, fetchReturnableOrderLines } from '@/api/aftersaleReturn'
import type { ReturnableItem, ReturnableOrderLine, ReturnOrderLine } from '@/api/aftersaleReturn'
import { pickMany } from '@/components/picker/pick'
import type { QuestionForMany, Words } from '@/components/picker/question'
import type { InfoRow } from '@/components/record/InfoRows.vue'
import { atLeast, atMost, isNumber, isWhole } from '@/components/record/quantityChecks'
import PartRow from '@/components/stock/PartRow.vue'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import { showTime } from '@/utils/showTime'

type Facts = InfoRow<ReturnOrderLine>[]

export interface Category {
  /** The dictionary of return types, and the initial type. */
  types: string
  firstType?: number
  facts: Facts
  price: 'priceMerchant' | 'returnAmount'
  /** Whether the order shows the quantity as text or as a quantity box. */
  quantity?: 'text' | 'box'
  keyOf(line: ReturnOrderLine): unknown
  /** Whether those who buy from the maker have to choose a billing header before adding lines. */
  needsHeader?: boolean
  /** Asks for more lines. Returns undefined if none were chosen. `kept` keeps the search words. */
  choose(order: Draft, kept: Words, writer: Writer): Promise<Merged | undefined>
}

const key = (name: string) => `returnOrders.returnExchangeDetail.${name}`

export const quantityChecks = (most = Infinity) => [
  isNumber(t(key('invalidNumber'))),
  atLeast(1, t(key('minQuantity'))),
  atMost(most, moreThanLeft(most)),
  isWhole(t(key('autoRound'))),
]

/**
 * The settings shared by the three pickers. The first argument names the search boxes for the name and the serial
 * number.
 */
function pickRows<Row extends object>(
  [name, serial]: [string, string],
  draw: (row: Row) => { row: ReturnOrderLine; facts: Facts; price?: number | string | null },
  question: QuestionForMany<Row>,
) {
  const component: FunctionalComponent<{ row: Row }> = ({ row }) => {
    const { row: line, facts, price } = draw(row)
    return h(PartRow, {
      name: line.sparePartsName,
      facts: facts.flatMap(({ label, field, value, as }) => {
        if (field === 'sparePartsName') return []
        const shown = value ? value(line) : field && line[field]
        return [[t(label), as === 'time' && shown ? showTime(shown) : shown]] as [string, unknown][]
      }),
      price: price ?? 0,
    })
  }
  component.props = ['row']
  return pickMany<Row>({
    title: t(key('chooseProducts')),
    boxes: [
      { name, placeholder: t('returnOrders.baseInfo.inputpctName') },
      { name: serial, placeholder: t('returnOrders.baseInfo.snCode'), scan: true },
    ],
    oneBoxAtATime: true,
    emptyText: keyword => t(keyword ? 'common.noMatchingRecords' : 'app.noData'),
    component,
    ...question,
  })
}

const filtersOf = ({ merchantCode, storeCode, sapCustomerCode }: Draft) => ({
  merchantCode,
  storeCode,
  sapCustomerCode,
})

const oldParts: Category = {
  types: 'old_parts_return_type',
  firstType: 5,
  facts: [
    { label: 'returnOrders.table.oldPartsCode', field: 'sparePartsCode', as: 'code' },
    { label: 'returnOrders.table.oldPartsName', field: 'sparePartsName' },
    { label: 'inventoryTransfer.serviceNet', field: 'storeName' },
    { label: 'inventoryTransfer.workOrder', field: 'workOrderCode', as: 'code' },
  ],
  price: 'priceMerchant',
  keyOf: line => line.detailRowId,
  async choose(order, kept) {
    const filters = { ...filtersOf(order), invoiceHeadCode: order.sapCustomerCode }
    const draw = (row: ReturnableItem) => ({ row, facts: oldParts.facts, price: row.priceMerchant })
    const rows = await pickRows(['sparePartsName', 'snCode'], draw, {
      code: 'id',
      label: 'sparePartsName',
      kept,
      load: (page, _keyword, { words }) =>
        fetchReturnableItems({ returnCategory: 1, ...page, ...filters, ...words }),
      check: rows => whyNotTogether(order.detailList, rows),
    })
    return rows.length ? addOldParts(order.detailList, rows) : undefined
  },
}

const partFacts: Facts = [
  { label: 'returnOrders.table.sparePartsCode', field: 'sparePartsCode', as: 'code' },
  { label: 'returnOrders.table.sparePartsName', field: 'sparePartsName' },
]

const spareParts: Category = {
  types: 'return_type',
  facts: [
    ...partFacts,
    { label: 'returnOrders.table.createTime', field: 'createTime', as: 'time' },
    { label: 'returnOrders.table.detailRowCode', field: 'afterSaleOrderCode', as: 'code' },
  ],
  price: 'returnAmount',
  quantity: 'text',
  keyOf: line => `${line.afterSaleOrderCode} ${line.afterSaleOrderItemNo} ${line.sparePartsCode}`,
  needsHeader: true,
  async choose(order, kept, { zentrikType }) {
    const { merchantCode, storeCode, sapCustomerCode } = order
    const whose =
      zentrikType === userKind.merchant
        ? ({ queryType: 1, queryCode: merchantCode } as const)
        : ({ queryType: 2, queryCode: storeCode } as const)
    const facts: Facts = [...spareParts.facts, { label: 'returnOrders.table.remainingReturn', value: leftOf }]
    const draw = (row: Counted<ReturnableOrderLine>) => ({
      row: sparePartLine(row),
      facts,
      price: row.pctPrice,
    })
    const rows = await pickRows(['pctName', 'vin'], draw, {
      code: ['orderNo', 'itemNo', 'pctCode'],
      label: 'pctName',
      kept,
      async load(page, _keyword, { words }) {
        const found = dataOf(
          await fetchReturnableOrderLines({ ...page, ...whose, sapCustomerCode, ...words }),
        )
        return found?.records?.map(row => ({ ...row, sendQuantity: leftOf(row) }))
      },
      disabled: row => leftOf(row) < 1,
      quantity: { field: 'sendQuantity', inCorner: true, checks: row => quantityChecks(leftOf(row)) },
    })
    return rows.length ? addSpareParts(order.detailList, rows) : undefined
  },
}

const reversePurchase: Category = {
  types: 'return_type',
  facts: partFacts,
  price: 'returnAmount',
  quantity: 'box',
  keyOf: line => `${line.sparePartsCode} ${line.detailRowCode}`,
  async choose(order, kept) {
    const draw = (row: Counted<ReturnableItem>) => ({ row, facts: partFacts, price: row.sparePartsPrice })
    const rows = await pickRows(['sparePartsName', 'snCode'], draw, {
      code: ['id', 'sparePartsCode', 'detailRowCode'],
      label: 'sparePartsName',
      kept,
      async load(page, _keyword, { words }) {
        const found = dataOf(
          await fetchReturnableItems({ returnCategory: 3, ...page, ...filtersOf(order), ...words }),
        )
        return found?.records?.map(row => ({ ...row, sendQuantity: Number(row.quantity) || 1 }))
      },
      quantity: { field: 'sendQuantity', inCorner: true, checks: () => quantityChecks() },
    })
    return rows.length ? addReversePurchases(order.detailList, rows) : undefined
  },
}

export const categoryOf = ({ returnCategory }: Draft) =>
  [oldParts, spareParts, reversePurchase][Number(returnCategory) - 1] ?? spareParts
