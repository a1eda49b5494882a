import { h } from 'vue'
import type { Flow, FlowName } from './flows'
import { mergeItemsByPctCode, type Allocation } from './rules'
import type { AllocateOrderLine as Line } from '@/api/aftersaleAllocate'
import { getOrderHeader, getSaleOrg } from '@/api/aftersaleOrder'
import { fetchActivityPartsPage, type CataloguePart } from '@/api/goodsPart'
import { fetchRefundableParts, type RefundablePart } from '@/api/stockQuery'
import { buyers, currentBuyer } from '@/components/ordering/rules/buyers'
import { orderKind } from '@/components/ordering/rules/orderCodes'
import { modelsOf } from '@/components/ordering/productLooks'
import { pickMany } from '@/components/picker/pick'
import type { Box, Words } from '@/components/picker/question'
import { atLeast, atMost, isNumber, isWhole } from '@/components/record/quantityChecks'
import PartRow from '@/components/stock/PartRow.vue'
import { t } from '@/locale'
import { useCurrentUser } from '@/signin/currentUser'
import { dataOf } from '@/signin/reply'
import { contains, queryItem } from '@/utils/query'

interface Picker {
  /** Asks for parts and returns the new lines of an order. */
  pick(order: Allocation): Promise<Line[]>
  /** Loads what every search needs, so that the user does not wait for it later. */
  prepare(order: Allocation): Promise<unknown>
}

export const usePartPicker = (flow: Flow): Picker => (flow.roles ? useStockPicker : useCataloguePicker)(flow)

/**
 * Loads data once for each key. The search also works without the data, so a failure is only reported, and the next
 * call tries again.
 */
function remembered<Data>(fetch: (key: string) => Promise<Data>) {
  const answers = new Map<string, Promise<Data>>()
  return async (key = '') => {
    const answer = answers.get(key) ?? fetch(key)
    answers.set(key, answer)
    try {
      return await answer
    } catch {
      answers.delete(key)
    }
  }
}
const useSales = () => ({
  organisation: remembered(() => getSaleOrg().then(dataOf)),
  header: remembered(merchantCode => getOrderHeader({ merchantCode }).then(dataOf)),
})

/** The fields of an order's line that repeat those of the part under other names. */
const lineFields = (part: CataloguePart | RefundablePart) => ({
  selected: true,
  pctPrice: part.discountBackPrice ?? undefined,
  controlPct: part.isSerialControlled,
  applicableCarList: part.applyCarVOList ?? [],
  pctPics: part.productPictureList ?? [],
  orderQty: part.leastQuantity || 1,
})

const byName = { name: 'name', placeholder: 'sparePartsOrder.messages.inputMatrialName' }
const byCode = { name: 'code', placeholder: 'sparePartsOrder.messages.inputMaterialNo' }
const worded = (boxes: Box[]) => boxes.map(box => ({ ...box, placeholder: t(box.placeholder!) }))
const title = () => t('returnOrders.returnExchangeDetail.chooseProducts')

// ---- from the sender's own stock

/** `occurrence` distinguishes rows for the same part. */
type StockRow = RefundablePart & Line & { sendQuantity: number; occurrence: number }

const stockRow = ({ row }: { row: StockRow }) =>
  h(PartRow, {
    name: row.pctName,
    facts: [
      [t('returnOrders.table.sparePartsCode'), row.pctCode],
      [t('inventoryTransfer.stockingQty'), row.totalQty],
    ],
    price: row.originalPrice ?? 0,
  })
stockRow.props = ['row']

function useStockPicker({ name }: Flow): Picker {
  const { storeDeptCode } = useCurrentUser()
  const isReturn = name === 'storeReturn'
  const [sales, kept] = [useSales(), {}]

  async function prepare() {
    const organisation = await sales.organisation()
    const header = organisation && (await sales.header(organisation.merchantCode))
    return { ...organisation, sapCustomerCode: header?.sapCustomerCode }
  }

  const checks = ({ totalQty }: StockRow) => [
    // an empty box counts as 0
    { ...isNumber(t('returnOrders.returnExchangeDetail.invalidNumber')), fails: Number.isNaN },
    atLeast(1, t('returnOrders.returnExchangeDetail.minQuantity')),
    atMost(
      totalQty,
      `${t(`inventoryTransfer.${isReturn ? 'quantityNotEnough' : 'stockQtyNotEnough'}`)} ${totalQty}`,
    ),
    isWhole(t('returnOrders.returnExchangeDetail.autoRound')),
  ]

  async function pick(order: Allocation) {
    let codes: string[] = []
    const picked = await pickMany<StockRow>({
      title: title(),
      code: ['pctCode', 'occurrence'],
      label: 'pctName',
      component: stockRow,
      boxes: worded([byName, byCode]),
      kept,
      async load(page, _keyword, { words }) {
        const reply = await fetchRefundableParts({
          ...page,
          isMerchant: (isReturn ? currentBuyer('store') : buyers.store).isMerchant,
          isDerivative: 2,
          isOffShelfMall: 0,
          ...(await prepare()),
          isDistribution: isReturn ? 2 : 1,
          storeCode: isReturn ? storeDeptCode.value : order.to.code,
          items: [contains('goodsName', words.name), contains('goodsCode', words.code)],
        })
        const found = dataOf(reply)
        if (page.current === 1) codes = []
        const records = (found?.records ?? []).map(part => {
          const occurrence = codes.filter(code => code === part.pctCode).length
          codes.push(part.pctCode)
          return { ...part, ...lineFields(part), sendQuantity: 1, occurrence }
        })
        return { ...found, records }
      },
      disabled: ({ totalQty }) => !(totalQty >= 1),
      quantity: { field: 'sendQuantity', checks },
      check: rows =>
        new Set(rows.map(row => row.pctCode)).size < rows.length
          ? t('inventoryTransfer.productDuplicate')
          : undefined,
    })
    const lines = picked.map(({ occurrence: _occurrence, ...row }) => ({
      ...row,
      orderQty: row.sendQuantity,
      snInfoList: row.snInfoList ?? [],
    }))
    return mergeItemsByPctCode(order.lines, lines)
  }
  return { pick, prepare }
}

// ---- from the catalogue

/** A single search box. Its text is searched in each of these fields, even if it is empty. */
const oneBox = (placeholder: string, ...fields: string[]) => ({
  boxes: [{ name: 'text', placeholder, scan: true }],
  items: ({ text = '' }: Words) => fields.map(field => queryItem(field, 3, text)),
})

const searches = {
  providerTransfer: oneBox('returnOrders.baseInfo.placeholder', 'partNameAndCode', 'vin'),
  storeTransfer: {
    boxes: [byName, byCode, { name: 'vin', placeholder: 'returnOrders.baseInfo.snCode', scan: true }],
    items: ({ name, vin, code }: Words) => [
      contains('partName', name),
      contains('vin', vin),
      contains('partCode', code),
    ],
  },
  agentTransfer: oneBox('inventoryTransfer.searchPart', 'partName', 'partCode'),
  agentStoreTransfer: oneBox('inventoryTransfer.searchPartOrVin', 'partNameAndCode', 'vin'),
} satisfies Partial<Record<FlowName, unknown>>

const catalogueRow = ({ row }: { row: Line }) =>
  h(PartRow, {
    name: row.productAbbreviation || row.partName || row.pctName,
    facts: [
      [t('spareParts.productCode'), row.pctCode],
      [t('spareParts.applicableModel'), modelsOf(row)],
    ],
    pictured: { productPictureList: row.productPictureList ?? row.pctPics ?? row.productDto?.pctPics },
    promotion: row.activityName,
  })
catalogueRow.props = ['row']

function useCataloguePicker({ name, orderType, isAgent }: Flow): Picker {
  const { boxes, items } = searches[name as keyof typeof searches]
  const isMerchant = orderType === orderKind.merchantTransfer
  const [sales, kept] = [useSales(), {}]

  /**
   * The buyer determines the prices: the agent, or else the receiving merchant or the merchant of the receiving store.
   */
  async function buyer({ to }: Allocation) {
    const organisation = await sales.organisation()
    if (isAgent) return organisation
    const merchantCode = isMerchant ? to.code : organisation?.merchantCode
    const header = merchantCode ? await sales.header(merchantCode) : undefined
    const agentCode = isMerchant ? header?.merchantCode : merchantCode
    return { ...organisation, agentCode, merchantCode: header?.sapCustomerCode }
  }

  async function pick(order: Allocation) {
    const picked = await pickMany<Line>({
      title: title(),
      code: 'pctCode',
      label: 'pctName',
      component: catalogueRow,
      boxes: worded(boxes),
      kept,
      chosen: order.lines,
      async load(page, _keyword, { words }) {
        const reply = await fetchActivityPartsPage({
          ...page,
          isMerchant: isMerchant ? 1 : 2,
          isDerivative: 2,
          isOffShelfMall: 0,
          ...(await buyer(order)),
          items: items(words),
        })
        const found = dataOf(reply)
        const records = (found?.records ?? []).map(part => ({
          ...part,
          ...lineFields(part),
          pctCode: part.partCode,
          minOrderQty: part.leastQuantity || 1,
        }))
        return { ...found, records }
      },
    })
    // a line that was unticked and ticked again keeps its quantity
    return picked.map(part => order.lines.find(line => line.pctCode === part.pctCode) ?? part)
  }
  return { pick, prepare: buyer }
}
