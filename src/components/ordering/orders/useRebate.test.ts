import { beforeEach, expect, it, onTestFinished, test, vi } from 'vitest'
import { reactive } from 'vue'
import { inComponent } from '../../../../tests/inComponent'
import { useRebate } from './useRebate'
import type { OrderRecord } from '@/api/aftersaleOrder'
import { loadTexts } from '@/locale'
import { Cancelled, hideMessage, notice } from '@/shell/message'
import { RequestError } from '@/signin/request'
import { flushPending } from '@/utils/usePending'

const api = vi.hoisted(() => ({ fetchRebateDiscountList: vi.fn() }))
vi.mock('@/api/aftersaleOrder', () => api)

beforeEach(async () => {
  api.fetchRebateDiscountList.mockReset().mockResolvedValue({ data: [{ pctCode: 'P2', discountAmount: 9 }] })
  hideMessage()
  await loadTexts('zh-CN')
})

function open() {
  const order = reactive({
    orderType: 'Z003',
    rebateAmount: 20,
    headerDto: { id: '1', accountDto: { accountType: '60', accountBalance: '100' } },
    orderItemList: [
      { pctCode: 'P1', pctFee: 50, activityCode: 'A', activityDiscountFee: 5 },
      { pctCode: 'P2', pctFee: 80 },
    ],
  }) as unknown as OrderRecord
  const { result, close } = inComponent(() => useRebate(() => order))
  onTestFinished(close)
  return { order, rebate: result }
}

test.each([
  [-5, 0, '返利金额不能小于0'],
  [150, 100, '返利金额不能大于账户余额'],
  [100, 100, undefined],
])('of %d wanted, %d can be had', (wanted, had, message) => {
  const { order, rebate } = open()
  expect([rebate.use(wanted), order.rebateAmount, notice.value?.text]).toEqual([had, had, message])
})

it('is for the lines without a promotion, and what it took off goes with it', async () => {
  const { rebate } = open()
  expect(rebate.info).toBeUndefined()
  rebate.use(9)
  await flushPending(undefined)
  expect(api.fetchRebateDiscountList).toHaveBeenCalledExactlyOnceWith({
    orderType: 'Z003',
    rebateAmount: 9,
    itemList: [{ pctCode: 'P2', pctFee: 80 }],
  })
  expect(rebate.info).toEqual([{ pctCode: 'P2', discountAmount: 9 }])
  rebate.use(0)
  await flushPending(undefined)
  expect([rebate.info, api.fetchRebateDiscountList.mock.calls.length]).toEqual([[], 1])
})

it('counts the rebates of a header that was chosen', () => {
  const { order, rebate } = open()
  order.headerDto = { id: '2', accountDtoList: [{ accountType: '60', accountBalance: 500 }] }
  expect(rebate.use(300)).toBe(300)
})

it('lets nothing be sent with a sum that could not be worked out', async () => {
  const { rebate } = open()
  api.fetchRebateDiscountList.mockRejectedValue(new RequestError(500, 'no'))
  rebate.use(9)
  await expect(flushPending(undefined)).rejects.toThrow(Cancelled)
  expect(notice.value?.text).toContain('no')
})

it('lets nothing be sent with a corrected rebate that the user has not seen', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const { rebate } = open()
  rebate.use(150)
  await expect(flushPending(undefined)).rejects.toBeInstanceOf(Cancelled)
  vi.advanceTimersByTime(1500)
  await flushPending(undefined)
})
