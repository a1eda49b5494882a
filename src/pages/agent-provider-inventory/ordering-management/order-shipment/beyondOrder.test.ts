import { expect, it } from 'vitest'
import { beyondOrder } from './beyondOrder'
import { mergeIntoLines } from '@/components/stock/collected'

const unit = (vin: string, pctName: string, pctModelCode = '') => ({
  vin,
  pctName,
  pctModelCode,
  pctCode: `code of ${pctName}`,
})

it.each([
  ['with codes', (pctName: string) => `code of ${pctName}`],
  ['with names only', () => undefined],
])('finds what an order %s lacks, over several lines', (_what, codeOf) => {
  const line = (pctName: string, orderQty: string) => ({ pctName, orderQty, pctCode: codeOf(pctName) })
  const order = {
    orderNo: 'MO1',
    orderStatus: '02',
    orderItemList: [line('灰', '1'), line('灰', '1'), line('白', '3')],
  }
  const shipped = [unit('A', '灰'), unit('B', '灰', 'M'), unit('C', '白')]
  const beyond = (more: typeof shipped, now = {}) =>
    beyondOrder(mergeIntoLines([], [...shipped, ...more]), { ...order, ...now })
  expect(beyond([])).toEqual([])
  expect(beyond([unit('D', '灰'), unit('E', '红')])).toEqual([
    ['灰', 1],
    ['红', 1],
  ])
  const shippedBefore = beyond([], { orderStatus: '04' })
  expect(shippedBefore).toEqual([
    ['灰', 2],
    ['白', 1],
  ])
  expect(beyond([], { orderItemList: null })).toEqual([])
})
