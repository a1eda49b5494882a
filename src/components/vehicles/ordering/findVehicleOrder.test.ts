import { expect, it, vi } from 'vitest'
import { findVehicleOrder } from './findVehicleOrder'
import type { SettleParams } from '@/api/saleCart'

const fetchDetail = vi.hoisted(() => vi.fn())
vi.mock('@/api/saleOrder', () => ({
  fetchAgentOrderPage: async () => ({ code: 200, success: true, data: { records: [{ orderNo: 'N' }] } }),
  fetchAgentOrderPageDetail: fetchDetail,
}))

it.each([
  ['a new order of what was sent', [], ['A'], true],
  ['an order that was there before', ['N'], ['A'], false],
  ['a new order with other goods', [], ['A', 'C'], false],
  ['a new order that tells no lines', [], null, false],
])('whether %s is the one that got no answer', async (_case, known, codes, isFound) => {
  const orderItemDetailQueryVOList = codes?.map(pctCode => ({ pctCode }))
  fetchDetail.mockResolvedValue({ code: 200, success: true, data: { orderItemDetailQueryVOList } })
  const { arrived } = findVehicleOrder({} as SettleParams)
  expect(await arrived({ known, sent: ['A', 'B'] })).toBe(isFound || undefined)
})
