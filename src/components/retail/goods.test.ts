/*
 * Follows retail lines from collecting to the request body: names are completed, a draft becomes
 * lines, new goods are merged in, and the lines are turned back into what is sent. Units are told
 * apart by `vin`, counted goods by product and model.
 */
import { expect, it } from 'vitest'
import { addToSale, completed, linesOfSale, piecesRefunded, refundBody, saleBody } from './goods'
import { mergeIntoLines } from '@/components/stock/collected'

/**
 * A round trip through JSON drops undefined fields, as in a request body.
 */
const asSent = (body: unknown) => JSON.parse(JSON.stringify(body))
const battery = { pctCode: 'B1', pctName: '电池', pctModelCode: 'E1' }
const unit = (vin: string) => completed({ ...battery, vin, totalQty: 1 })
/**
 * Goods from the list have a `count` and no `vin`.
 */
const counted = (count: number) => ({ ...completed(battery), isByList: true, count })

it('completes either set of names from the other, and overwrites neither', () => {
  expect(unit('A')).toMatchObject({ productCode: 'B1', productName: '电池', applicableModel: 'E1' })
  const sold = {
    productCode: 'B1',
    productName: '电池',
    pctName: '锂电池',
    applicableModelName: 'E',
    retailPrice: 9,
  }
  expect(completed(sold)).toMatchObject({ ...sold, pctCode: 'B1', pctModelName: 'E' })
})

it('lets a new quantity replace only that of the line without a code, and sends a draft back with all it came with', () => {
  const line = { productCode: 'B1', productName: '电池', pctModelCode: 'E1', lineId: 7 }
  const draft = {
    outInBoundCode: 'CK1',
    pendSignItemList: [],
    detailList: [
      { ...line, vin: 'A', totalQty: 1, qty: 3 },
      { ...line, vin: '', totalQty: '2' },
    ],
  }
  // Unit A is already in the draft, so its line keeps `qty` 3. The counted 5 replaces the '2' of
  // the line without a code instead of making 7, and B is appended.
  const lines = addToSale(linesOfSale(draft), [unit('A'), unit('B'), counted(5)])
  expect(saleBody(draft, lines, 2)).toMatchObject({
    ...draft,
    saveType: 2,
    detailList: [
      { ...line, vin: 'A', totalQty: 1, qty: 3, index: 1 },
      { ...line, vin: '', totalQty: 5, qty: 1, index: 2 },
      { productCode: 'B1', vin: 'B', key: 'B', totalQty: 1, qty: 1, index: 3 },
    ],
  })
})

it('keeps each stored line, also of the same goods, and adds to the first one that may be of that model', () => {
  const stored = (totalQty: number, model?: object) => ({ productCode: 'B1', totalQty, ...model })
  const draft = {
    detailList: [
      stored(4, { pctModelCode: 'E2' }),
      stored(1, { pctModelName: '快充' }),
      stored(2),
      stored(3),
      { productCode: 'B1', vin: 'A' },
    ],
  }
  const lines = linesOfSale(draft)
  // All five lines share a product code, yet each needs a key of its own, or lines would be merged
  // and lost.
  expect(new Set(lines.map(({ key }) => key)).size).toBe(5)
  const sent = (some: typeof lines) => saleBody({}, some, 2).detailList.map(({ totalQty }) => totalQty)
  expect(sent(lines)).toEqual([4, 1, 2, 3, undefined])
  // The first line has another model code and the second another model name. The third names no
  // model, so it takes the 5; the fourth stays at 3, and A is not added twice.
  const more = [{ ...counted(5), pctModelName: '石墨烯' }, unit('A')]
  expect(sent(addToSale(lines, more))).toEqual([4, 1, 5, 3, undefined])
})

it('refunds units and counted goods of one product apart, with the named fields only', () => {
  // The later count replaces the earlier one, so 2 and then 5 give 5, and the line keeps its first
  // place before the units.
  const lines = mergeIntoLines([], [counted(2), unit('A'), unit('B'), counted(5)])
  const product = { productCode: 'B1', productName: '电池', applicableModel: 'E1' }
  expect(asSent(refundBody(lines))).toEqual({
    detailList: [
      { ...product, totalQty: 5 },
      { ...product, vin: 'A', totalQty: 1 },
      { ...product, vin: 'B', totalQty: 1 },
    ],
  })
})

it('counts a refunded line without a quantity as one piece', () => {
  // The text '2' counts as 2, and both the missing quantity and the 0 count as 1, which makes 4.
  expect(piecesRefunded([{ totalQty: '2' }, {}, { totalQty: 0 }])).toBe(4)
})
