import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { inComponent } from '../../../../tests/inComponent'
import { purchases } from './purchases'
import { useCart } from './useCart'
import { notice } from '@/shell/message'
import { RequestError } from '@/signin/request'
import { useSubmit } from '@/utils/useSubmit'

const api = vi.hoisted(() => ({
  fetchOrderHeaderList: vi.fn(),
  fetchMerchantCartList: vi.fn(),
  updateSpareCartNum: vi.fn(),
}))
vi.mock('@/api/aftersaleHeader', () => api)
vi.mock('@/api/aftersaleCart', () => api)

/** A cart with one line of 3 pieces at 12.50, and a checkout that reports the quantity it gets. */
async function openCart() {
  const line = { id: '1', pctCode: 'BR2201', pctQty: 3, pctPrice: 12.5, pctAmount: 37.5 }
  api.fetchOrderHeaderList.mockResolvedValue({ data: [{ sapCustomerCode: '10200101' }] })
  api.fetchMerchantCartList.mockResolvedValue({ data: [{ cartItemVOList: [line] }] })
  const ordered = vi.fn()
  const { result } = inComponent(() => {
    const cart = useCart(purchases.spareParts.provider, 'provider')
    return { cart, checkOut: useSubmit(async () => ordered(cart.list.rows[0]!.pctQty)) }
  })
  await result.cart.list.more()
  return { ...result, line: result.cart.list.rows[0]!, ordered }
}

beforeEach(() => {
  vi.resetAllMocks()
  setActivePinia(createPinia())
})

it('goes back to the quantity that the backend has, and lets nobody order the other one', async () => {
  const { cart, line, checkOut, ordered } = await openCart()
  api.updateSpareCartNum.mockImplementation(async () => {
    throw new RequestError(0, 'no network')
  })
  cart.setQuantity(line, 4)
  expect(line.pctQty).toBe(4)
  await expect(checkOut()).rejects.toThrow('no network')
  expect([line.pctQty, line.pctAmount, notice.value?.text]).toEqual([3, 37.5, 'no network'])
  expect(ordered).not.toHaveBeenCalled()
})

it('sends quick taps one after the other, and orders what they came to', async () => {
  const { cart, line, checkOut, ordered } = await openCart()
  const answers: (() => void)[] = []
  api.updateSpareCartNum.mockImplementation(() => new Promise<void>(resolve => answers.push(resolve)))
  for (const quantity of [4, 5, 6]) cart.setQuantity(line, quantity)
  const done = checkOut()
  const sent = () => api.updateSpareCartNum.mock.calls.map(([{ pctQty }]) => pctQty)
  expect(sent()).toEqual([4])
  answers[0]!()
  await vi.waitFor(() => expect(sent()).toEqual([4, 6]))
  expect(ordered).not.toHaveBeenCalled()
  answers[1]!()
  await done
  expect(ordered).toHaveBeenCalledWith(6)
  expect(line.pctAmount).toBe(75)
})

it('keeps what changes while the cart is being read, and the row that a sheet is editing', async () => {
  const { cart, line } = await openCart()
  let answer!: (reply: unknown) => void
  api.fetchMerchantCartList.mockReturnValue(new Promise(resolve => (answer = resolve)))
  const reading = cart.list.refresh()
  await vi.waitFor(() => expect(api.fetchMerchantCartList).toHaveBeenCalledTimes(2))
  cart.setQuantity(line, 5)
  answer({ data: [{ cartItemVOList: [{ id: '1', pctQty: 3 }] }] })
  await reading
  expect(cart.list.rows.map(({ pctQty }) => pctQty)).toEqual([5])

  api.fetchMerchantCartList.mockResolvedValue({ data: [{ cartItemVOList: [{ id: '1', pctQty: 7 }] }] })
  await cart.list.refresh()
  line.itemMemo = 'typed in a sheet that was open'
  expect(cart.list.rows).toMatchObject([{ pctQty: 7, itemMemo: line.itemMemo }])
})
