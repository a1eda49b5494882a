import { h } from 'vue'
import { plainLabel, key, type AdjustmentLine } from './adjustment'
import { fetchStockOutDetail, type StockOutRow } from '@/api/stockOutIn'
import { pickMany } from '@/components/picker/pick'
import type { Words } from '@/components/picker/question'
import { atLeast, atMost, isWhole } from '@/components/record/quantityChecks'
import PartRow from '@/components/stock/PartRow.vue'
import { t } from '@/locale'
import { dataOf } from '@/signin/reply'
import { queryItem } from '@/utils/query'

type Row = StockOutRow & { pctQty: number; inventoryQct: number }

const stockRow = ({ row }: { row: Row }) =>
  h(PartRow, {
    name: row.goodsName,
    facts: [
      [plainLabel('code'), row.goodsCode],
      [t(key('addProduct.serialPlaceholder')), row.serialNumber],
      [plainLabel('inventoryQty'), row.totalQty],
    ],
    pictured: { pctPics: [{ pictureType: '1', pictureUrl: row.productPictureClientVO?.pictureUrl ?? '' }] },
  })
stockRow.props = ['row']

/**
 * Asks for goods in a warehouse, by name or serial number, and returns them as new lines. `kept` keeps the search
 * words.
 */
export async function pickStock(wareHouseCode: string, kept: Words): Promise<AdjustmentLine[]> {
  const picked = await pickMany<Row>({
    title: t(key('addProduct.tabs.selectProduct')),
    code: ['id', 'serialNumber'],
    label: 'goodsName',
    component: stockRow,
    size: 20,
    boxes: [
      { name: 'name', placeholder: t(key('addProduct.searchPlaceholder')) },
      { name: 'serialNumber', placeholder: t(key('addProduct.serialPlaceholder')), scan: true },
    ],
    oneBoxAtATime: true,
    kept,
    async load({ current, size }, _keyword, { words: { name = '', serialNumber } }) {
      const search = serialNumber
        ? { inputFlag: 0 as const, serialNumber }
        : { items: [queryItem('goodsDec', 3, name)] }
      const found = dataOf(
        await fetchStockOutDetail({ current: 1, size, page: current, wareHouseCode, ...search }),
      )
      return (found?.records ?? []).map(row => ({ ...row, pctQty: 0, inventoryQct: row.totalQty }))
    },
    quantity: { field: 'pctQty', checks: row => [atLeast(0), atMost(row.totalQty ?? 0), isWhole()] },
    check(rows) {
      const row = rows.find(({ pctQty }) => !pctQty)
      // named, because a later search may have hidden it
      return (
        row &&
        [t(key('toast.pleaseSelectQuantity')), row.goodsName, row.serialNumber].filter(Boolean).join(' ')
      )
    },
  })
  // without the id of the stock row, which the backend would take for the id of a stored line
  return picked.map(({ id: _id, ...row }) => ({ ...row, selected: true }))
}
