/*
 * Checks which order is taken for the one that was sent, here 'A 2' and 'B 1'. The list holds just
 * the order 'N', and each case supplies its lines and the numbers known before.
 */
import { expect, it, vi } from 'vitest'
import { findVehicleOrder } from './findVehicleOrder'
import type { SettleParams } from '@/api/saleCart'

/**
 * `vi.mock` is moved above the imports, so the function that its factory uses has to be hoisted as
 * well.
 */
const fetchDetail = vi.hoisted(() => vi.fn())
vi.mock('@/api/saleOrder', () => ({
  fetchAgentOrderPage: async () => ({ code: 200, success: true, data: { records: [{ orderNo: 'N' }] } }),
  fetchAgentOrderPageDetail: fetchDetail,
}))

// The quantity 1 gets past `match`, which compares only codes, and is turned down by `isOwn`.
it.each([
  ['a new order of what was sent', [], [['A', 2]], true],
  ['an order that was there before', ['N'], [['A', 2]], false],
  ['a new order of another quantity', [], [['A', 1]], false],
  [
    'a new order with other goods',
    [],
    [
      ['A', 2],
      ['C', 1],
    ],
    false,
  ],
  ['a new order that tells no lines', [], null, false],
])('whether %s is the one that got no answer', async (_case, known, lines, isFound) => {
  const orderItemDetailQueryVOList = lines?.map(([pctCode, orderQty]) => ({ pctCode, orderQty }))
  fetchDetail.mockResolvedValue({ code: 200, success: true, data: { orderItemDetailQueryVOList } })
  const { arrived } = findVehicleOrder({} as SettleParams)
  expect(!!(await arrived({ known, sent: ['A 2', 'B 1'] }))).toBe(isFound)
})
