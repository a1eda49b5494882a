import dayjs from 'dayjs'
import { createPinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import PaymentPage from './PaymentPage.vue'
import { i18n, loadTexts } from '@/locale'
import { RequestError } from '@/signin/request'

const api = vi.hoisted(() => ({
  getOrderDetail: vi.fn(),
  requestAppPayment: vi.fn(),
  openPayment: vi.fn(),
  goBack: vi.fn(),
}))
vi.mock('@/api/aftersaleOrder', () => api)
vi.mock('@/shell/payment', () => api)
vi.mock('@/shell/pages', async original => ({ ...(await original<object>()), goBack: api.goBack }))

beforeEach(async () => {
  vi.resetAllMocks()
  api.goBack.mockResolvedValue(true)
  await loadTexts('zh-CN')
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

const order = (record: object) => ({ code: 200, success: true, data: record })

async function open() {
  const root = document.createElement('div')
  createApp(PaymentPage).use(i18n).use(createPinia()).mount(root)
  await vi.advanceTimersByTimeAsync(0)
  return root
}

it.each([
  [10, '00:20:00'],
  [31, '00:00:00'],
  [undefined, '00:30:00'],
])('leaves an order that was submitted %s minutes ago %s', async (minutes, left) => {
  const submitTime = minutes && dayjs().subtract(minutes, 'minute').format('YYYY-MM-DD HH:mm:ss')
  vi.setSystemTime(dayjs().startOf('second').valueOf())
  api.getOrderDetail.mockResolvedValue(order({ orderStatus: '12', submitTime }))
  expect((await open()).textContent).toContain(`请在${left}内付款`)
})

it('asks until the order is paid, also after a failure, and then closes once', async () => {
  const answers = [
    async () => order({ orderStatus: '12' }),
    () => Promise.reject(new RequestError(0, 'no network')),
    // slower than the interval between two calls
    () => new Promise(resolve => setTimeout(resolve, 7000, order({ orderStatus: 16 as never }))),
  ]
  api.getOrderDetail.mockImplementation(() => answers.shift()!())
  api.requestAppPayment.mockResolvedValue({ data: { payUrl: '/pay' } })
  api.openPayment.mockReturnValue(true)
  const root = await open()
  const pay = [...root.querySelectorAll('button')].find(({ textContent }) => textContent === '确认付款')
  pay!.click()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(api.openPayment).toHaveBeenCalledWith({ payUrl: '/pay' })
  expect([answers.length, api.goBack.mock.calls.length]).toEqual([0, 1])
})
