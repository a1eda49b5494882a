/*
 * Checks how store orders are converted for shipping and how their serial numbers are validated.
 * The helpers build lines from one default line with 5 ordered and 3 pending, and each case
 * overrides only what it is about.
 */
import { beforeAll, expect, it } from 'vitest'
import { storeOrders, validateSnItems } from './delivery'
import type { PendingShipLine } from '@/api/aftersaleShipment'
import { loadTexts } from '@/locale'

// The expected messages are Chinese texts, so these must be loaded before the first case runs.
beforeAll(() => loadTexts('zh-CN'))

const line = (more: Partial<PendingShipLine>): PendingShipLine => ({
  itemNo: '10',
  pctCode: 'P01',
  pctName: '电池',
  orderQty: 5,
  pendShipQty: 3,
  ...more,
})

it('takes an order that comes without lines', () =>
  expect(
    storeOrders().take({ orderNo: 'SO1', orgName: '文三路店', orderItemVOS: null }).orderItemVOS,
  ).toEqual([]))

const controlled = (snInfoList?: string[], snControl: string | number = '1') =>
  line({ productDto: { snControl }, snInfoList })

it.each([
  ['no numbers at all', controlled(), '商品 P01 缺少SN码信息'],
  ['one is still blank', controlled(['A', 'B', '']), '商品 P01 的SN码数量(2)与发货数量(3)不匹配'],
  ['the control given as a number', controlled([], 1), '商品 P01 的SN码数量(0)与发货数量(3)不匹配'],
  ['numbers for a part that has none', line({ snList: ['A'] }), '商品 电池 不需要SN管理，但存在SN数据'],
  ['complete', controlled(['D', 'E', 'F']), undefined],
  ['one of another part’s', controlled(['D', 'B', 'F']), 'SN码重复录入：B'],
  ['nothing to enter', line({ snList: [] }), undefined],
])('checks the serial numbers: %s', (_, wrong, problem) => {
  // The first line is correct and holds A, B and C. That is why D, B, F fails in the second one: B
  // is then entered twice.
  expect(validateSnItems([controlled(['A', 'B', 'C']), wrong])).toBe(problem)
})

it('ships no more of a line than is still due', () => {
  const { orderItemVOS } = storeOrders().take({
    orderNo: 'SO1',
    orgName: '',
    orderItemVOS: [line({}), line({ pendShipQty: undefined })],
  })
  // Without a pending quantity the whole order quantity of 5 is still due, but 0 is proposed.
  expect(orderItemVOS).toMatchObject([
    { most: 3, pendShipQty: 3, selected: false },
    { most: 5, pendShipQty: 0 },
  ])
})

it('keeps what was chosen when the orders are loaded again, but not of a line that was shipped', () => {
  const orders = storeOrders()
  // Item numbers come from the position, so a second load addresses the same lines again.
  const load = (...due: number[]) =>
    orders.take({
      orderNo: 'SO1',
      orgName: '',
      orderItemVOS: due.map((pendShipQty, itemNo) => line({ itemNo: `${itemNo}`, pendShipQty })),
    }).orderItemVOS
  const loaded = load(3, 5)
  expect(orders.changed()).toEqual([])
  for (const one of loaded) Object.assign(one, { pendShipQty: 1, selected: true })
  expect(orders.changed()).toHaveLength(2)
  // The first line still has 3 due and keeps the input. The second went from 5 to 4, so it starts
  // afresh.
  expect(load(3, 4)).toMatchObject([
    { most: 3, pendShipQty: 1, selected: true },
    { most: 4, pendShipQty: 4, selected: false },
  ])
})
