import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { inComponent } from '../../../../tests/inComponent'
import { ofVehicles } from './catalogueFilter'
import { useAddToCart } from './useAddToCart'
import { useBuyer } from './useBuyer'
import { useCatalogue, type PartToOrder } from './useCatalogue'
import type { ChoiceSection } from '@/components/list/filter'
import { Cancelled, hideMessage, notice, question } from '@/shell/message'
import type { Page } from '@/shell/pages'
import { RequestError } from '@/signin/request'
import { useUserStore } from '@/signin/user'

const api = vi.hoisted(() => ({
  fetchOrderHeaderList: vi.fn(),
  getOrderHeader: vi.fn(),
  getSaleOrg: vi.fn(),
  fetchActivityPartsPage: vi.fn(),
  fetchPartTips: vi.fn(),
  fetchProductModelList: vi.fn(),
  addMerchantCartItem: vi.fn(),
  addStoreCartItem: vi.fn(),
  fetchMerchantCartCount: vi.fn(),
  fetchStoreCartCount: vi.fn(),
}))
vi.mock('@/api/aftersaleHeader', () => api)
vi.mock('@/api/aftersaleOrder', () => api)
vi.mock('@/api/aftersaleCart', () => api)
vi.mock('@/api/goodsPart', () => api)

const part = { partCode: 'BR2201-A', discountBackPrice: 12.5, originalPrice: 15, leastQuantity: 20 }

beforeEach(() => {
  vi.resetAllMocks()
  hideMessage()
  api.getSaleOrg.mockResolvedValue({ data: { merchantCode: 'F330101', sellCode: '2000' } })
  api.getOrderHeader.mockResolvedValue({ data: { sapCustomerCode: '1' } })
  api.fetchOrderHeaderList.mockResolvedValue({
    data: [{ sapCustomerCode: '2' }, { sapCustomerCode: '3', isDefaultHeader: '1' }],
  })
  api.fetchActivityPartsPage.mockResolvedValue({ data: { records: [part], total: 1 } })
  api.fetchPartTips.mockResolvedValue({ data: null })
})

function start(side: 'provider' | 'store', directTrain = '0', page?: Partial<Page>) {
  setActivePinia(createPinia())
  useUserStore().userInfo = { extraInfo: { merchantDeptCode: 'F330101', directTrain } } as never
  return inComponent(() => {
    const buyer = useBuyer(side)
    return { ...useCatalogue(2, buyer), ...useAddToCart('01', buyer) }
  }, page).result
}

it.each([
  ['provider', '0', { isMerchant: 1, merchantCode: '3' }, 20, api.addMerchantCartItem],
  ['provider', '1', { isMerchant: 1, merchantCode: '3' }, 20, api.addMerchantCartItem],
  ['store', '1', { isMerchant: 3, merchantCode: '3' }, 1, api.addStoreCartItem],
  ['store', '0', { isMerchant: 2, merchantCode: '1' }, 1, api.addStoreCartItem],
] as const)('serves a %s, supplied directly: %s', async (side, direct, asked, pctQty, add) => {
  const { list, addToCart } = start(side, direct)
  await list.more()
  expect(api.fetchActivityPartsPage).toHaveBeenCalledWith(
    expect.objectContaining({ ...asked, agentCode: 'F330101', sellCode: '2000' }),
  )
  await addToCart(list.rows[0]!)
  const sapCustomerCode = asked.merchantCode
  expect(add).toHaveBeenCalledWith({ sapCustomerCode, cartType: '01', pctCode: 'BR2201-A', pctQty })
})

it('starts a part without a minimum at 1', async () => {
  api.fetchActivityPartsPage.mockResolvedValue({ data: { records: [{ ...part, leastQuantity: 0 }] } })
  const { list } = start('provider')
  await list.more()
  expect(list.rows[0]!.pctQty).toBe(1)
})

it('offers all models where those of the chosen series cannot be had', async () => {
  api.fetchProductModelList.mockImplementation(async (ofSeries?: object) => {
    if (ofSeries) throw new RequestError(0, '网络错误')
    return { code: 200, success: true, data: [{ modelCode: 'M1', modelName: '轻风' }] }
  })
  const { options } = ofVehicles()[1] as ChoiceSection<object>
  expect(typeof options === 'function' && (await options({ productSeries: ['S1'] }))).toEqual([
    { value: 'M1', label: '轻风' },
  ])
})

it('lists nothing in the name of nobody: what could not be loaded is asked for again, and only that', async () => {
  api.fetchOrderHeaderList.mockRejectedValueOnce(new RequestError(0, '网络错误').claim())
  const { list } = start('provider')
  await list.more()
  expect([list.state, api.fetchActivityPartsPage.mock.calls.length]).toEqual(['failed', 0])
  await list.more()
  expect([list.rows.length, api.getSaleOrg.mock.calls.length]).toEqual([1, 1])
})

it.each([
  [0, 15, 'sparePartsPriceEmpty'],
  [12.5, undefined, 'sparePartsPriceEmpty'],
  ['0.00', '12.00', 'sparePartsPriceZero'],
])('adds nothing that costs %s instead of %s', async (discountBackPrice, originalPrice, message) => {
  const { addToCart } = start('provider')
  await addToCart({ ...part, discountBackPrice, originalPrice } as PartToOrder)
  expect(notice.value?.text).toContain(message)
  expect(api.addMerchantCartItem).not.toHaveBeenCalled()
})

it('adds a part with a tip only once the user has agreed', async () => {
  api.fetchPartTips.mockResolvedValue({ data: { tipsDescribe: '只走陆运' } })
  const { addToCart } = start('provider')
  for (const answer of [-1, 0]) {
    const adding = addToCart(part as PartToOrder)
    await vi.waitFor(() => expect(question.value?.text).toBe('只走陆运'))
    expect(api.addMerchantCartItem).not.toHaveBeenCalled()
    question.value!.answer(answer)
    await adding.catch(error => expect(error).toBeInstanceOf(Cancelled))
  }
  expect(api.addMerchantCartItem).toHaveBeenCalledOnce()
})

it('shows the tips of two parts one after the other, by their names if the user has left the page', async () => {
  api.fetchPartTips.mockImplementation(async ({ partCode }) => ({ data: { tipsDescribe: partCode } }))
  const { addToCart } = start('provider', '0', { entries: new Set() })
  const adding = ['A', 'B'].map(partCode => addToCart({ ...part, partCode } as PartToOrder))
  for (const tip of ['A', 'B']) {
    await vi.waitFor(() => expect(question.value?.text).toContain(`${tip} × 1`))
    question.value!.answer(0)
  }
  await Promise.all(adding)
  expect(api.addMerchantCartItem).toHaveBeenCalledTimes(2)
})
