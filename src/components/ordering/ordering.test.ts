import { createPinia } from 'pinia'
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { createApp, h, nextTick, reactive, ref, type Component } from 'vue'
import AddressPopup from './AddressPopup.vue'
import InvoicePopup from './InvoicePopup.vue'
import ProductItem from './ProductItem.vue'
import QuorinAttachment from './QuorinAttachment.vue'
import type { ProductLine, SnInfo } from '@/api/aftersaleLine'
import { i18n, loadTexts } from '@/locale'
import { haveChanged, holdEntries, type Entries } from '@/shell/entries'
import { hideMessage, notice } from '@/shell/message'
import { RequestError } from '@/signin/request'
import { useUserStore } from '@/signin/user'
import { missingMaterials } from './rules/unitMaterial'
import { flushPending } from '@/utils/usePending'

const api = vi.hoisted(() => ({
  getVehicleInfoByVin: vi.fn(),
  updateItemSnInfo: vi.fn(),
  fetchOrderHeaderList: vi.fn(),
  setDefaultHeader: vi.fn(),
  fetchHeaderInfoPage: vi.fn(),
  fetchCustomerDeliveryAddressPage: vi.fn(),
  fetchStoreWarehouseAddressList: vi.fn(),
  scanCodeWithHint: vi.fn(),
}))
vi.mock('@/api/aftersaleHeader', () => api)
vi.mock('@/api/aftersaleLine', () => api)
vi.mock('@/api/aftersaleLogistics', () => api)
vi.mock('@/api/beforesaleAddress', () => api)
vi.mock('@/api/beforesaleHeader', () => api)
vi.mock('@/shell/scanner', () => api)

beforeEach(async () => {
  vi.resetAllMocks()
  api.getVehicleInfoByVin.mockResolvedValue({ data: null })
  await loadTexts('zh-CN')
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

/** Draws a component for a merchant ("2") or a store ("3"). */
function draw<Exposed>(component: Component, props: object, zentrikType = '2') {
  const root = document.createElement('div')
  const instance = ref<Exposed>()
  const pinia = createPinia()
  useUserStore(pinia).userInfo = {
    extraInfo: { zentrikType, merchantDeptCode: 'F330101', storeDeptCode: 'MD330106' },
  } as never
  const entries: Entries = new Set()
  const app = createApp({
    setup() {
      holdEntries(entries)
      return () => h(component, { ref: instance, ...props })
    },
  })
  app.use(i18n).use(pinia).mount(root)
  onTestFinished(() => app.unmount())
  return { app, root, entries, exposed: instance.value! }
}

const buttons = (root: Element) => [...root.querySelectorAll<HTMLButtonElement>('.quantity-box button')]

it.each([
  ['2', 5, 5, '订购数量不能小于最小订购量5'],
  ['3', 5, 4, undefined],
  ['3', 1, 1, '订购数量不能小于1'],
])('lets a user of type %s go down from %i to %i', (zentrikType, pctQty, result, message) => {
  hideMessage()
  const line = reactive<ProductLine>({ pctQty, minOrderQty: 5 })
  const onUpdateQuantity = (of: ProductLine, step: number) => (of.pctQty = Number(of.pctQty) + step)
  const { root } = draw(ProductItem, { order: line, onUpdateQuantity }, zentrikType)
  buttons(root)[0]!.click()
  expect([line.pctQty, notice.value?.text]).toEqual([result, message])
})

it('tells the screen each quantity that the line gets, also a corrected one', () => {
  const line = reactive<ProductLine>({ pctQty: 8, minOrderQty: 5 })
  const onInputChange = vi.fn()
  const input = draw(ProductItem, { order: line, onInputChange }).root.querySelector('input')!
  for (const typed of ['3', '33', '2']) {
    input.value = typed
    input.dispatchEvent(new Event('input'))
  }
  // a number that is too small is corrected later, since the user may still be typing
  vi.advanceTimersByTime(2400)
  expect(line.pctQty).toBe(5)
  expect(onInputChange.mock.calls).toEqual([[line, 5, 8]])
})

it.each([
  [{ batteryWithCar: '' }, undefined],
  [{ batteryWithCar: '0' }, '不随车'],
  [{ productDto: { batteryWithCar: 1 } }, '随车'],
])('marks of a battery with %j what the order will be checked for', (said, marked) => {
  const { root } = draw(ProductItem, { order: { componentType: '1', ...said }, type: 'order-confirm-page' })
  expect(root.querySelector('[role=radio][aria-checked=true]')?.textContent).toBe(marked)
})

it('offers no buttons that do nothing', () => {
  const look = { order: { orderQty: 3 }, type: 'awaiting-sign-order' }
  expect(buttons(draw(ProductItem, look).root)).toEqual([])
  const listening = draw(ProductItem, { ...look, counts: true }).root
  expect(buttons(listening).map(button => button.disabled)).toEqual([true, false])
})

it('names what each unit of a traced part lacks', () => {
  const partPictureMaterial = { isVin: '1', isElectricalMachinery: '0', isCertificate: '1' }
  const unit = { vin: 'V1', vinPic: '/1.jpg', confCertPic: '/2.jpg' } as SnInfo
  const line = { pctQty: 2, snInfoList: [unit], productDto: { partPictureMaterial } }
  expect(missingMaterials(line)).toEqual([
    '物料 2 的车架号为必填项',
    '物料 2 的车架号照片为必填项',
    '物料 2 的合格证照片为必填项',
  ])
  expect(missingMaterials({ pctQty: 2 })).toEqual([])
})

it('reports a scanned frame number before its look-up, and drops the look-up of an older number', async () => {
  const onUpdate = vi.fn()
  const { root } = draw(QuorinAttachment, { index: 0, onUpdate })
  const answers: ((reply: object) => void)[] = []
  api.getVehicleInfoByVin.mockImplementation(() => new Promise(resolve => answers.push(resolve)))
  const scan = async (vin: string) => {
    api.scanCodeWithHint.mockResolvedValue(vin)
    root.querySelector<HTMLButtonElement>('button[aria-label=扫一扫]')!.click()
    await vi.advanceTimersByTimeAsync(0)
  }
  await scan('OLD')
  await scan('NEW')
  expect(onUpdate.mock.calls.map(([, unit]) => unit.vin)).toEqual(['OLD', 'NEW'])
  answers[1]!({ data: { motorCode: 'M-NEW' } })
  answers[0]!({ data: { motorCode: 'M-OLD' } })
  await vi.advanceTimersByTimeAsync(0)
  expect(onUpdate).toHaveBeenLastCalledWith(0, expect.objectContaining({ vin: 'NEW', motorCode: 'M-NEW' }))
})

it.each([
  ['forgets the motor code that it had found', undefined, undefined, ''],
  ['forgets the stored motor code', { vin: 'STORED', motorCode: 'M-OLD' }, undefined, ''],
  ['keeps a typed motor code', undefined, 'M-TYPED', 'M-TYPED'],
])('%s when the frame number is corrected', async (_what, snInfo, typed, left) => {
  const onUpdate = vi.fn()
  const { root } = draw(QuorinAttachment, { index: 0, snInfo, onUpdate })
  const [vin, motor] = root.querySelectorAll('textarea')
  async function type(field: HTMLTextAreaElement, text: string) {
    field.value = text
    field.dispatchEvent(new Event('input'))
    await vi.advanceTimersByTimeAsync(800)
  }
  if (!snInfo) {
    api.getVehicleInfoByVin.mockResolvedValueOnce({ data: { motorCode: 'M-OLD' } })
    await type(vin!, 'OLD')
  }
  expect(motor!.value).toBe('M-OLD')
  if (typed) await type(motor!, typed)
  api.getVehicleInfoByVin.mockResolvedValueOnce({ data: {} })
  await type(vin!, 'NEW')
  expect(onUpdate).toHaveBeenLastCalledWith(0, expect.objectContaining({ vin: 'NEW', motorCode: left }))
})

it.each([
  [false, 1],
  [true, 0],
])('keeps what is recorded of a unit (saved order: %s) with %i calls', async (isSaved, calls) => {
  const line = reactive<ProductLine>({ id: '7', pctQty: 2, partPictureMaterial: { isVin: '1' } })
  const { root } = draw(ProductItem, { order: line, type: 'order-confirm-page', isSaved })
  const field = root.querySelectorAll('textarea')[2]!
  // pasted with a blank
  field.value = 'VIN2 '
  field.dispatchEvent(new Event('input'))
  await flushPending(undefined)
  expect(line.snInfoList?.map(({ vin }) => vin)).toEqual(['', 'VIN2'])
  expect(api.updateItemSnInfo).toHaveBeenCalledTimes(calls)
})

it('shows what a line has after it was loaded again, and keeps what is being typed', async () => {
  const unitOf = (vin: string) => ({
    id: '7',
    pctQty: 1,
    snInfoList: [{ vin }],
    partPictureMaterial: { isVin: '1' },
  })
  const props = reactive({ order: unitOf('STORED'), type: 'shop-cart-page' })
  const { root, entries } = draw(ProductItem, props)
  const field = root.querySelector('textarea')!
  const type = (text: string) => {
    field.value = text
    field.dispatchEvent(new Event('input'))
  }
  api.updateItemSnInfo.mockRejectedValueOnce(new RequestError(0, 'offline'))
  type('LOST')
  await vi.advanceTimersByTimeAsync(800)
  // leaving the page would lose it
  expect([field.value, haveChanged(entries)]).toEqual(['LOST', true])
  props.order = unitOf('STORED')
  await nextTick()
  expect([field.value, haveChanged(entries)]).toEqual(['STORED', false])
  type('NEW')
  props.order = unitOf('STORED')
  await nextTick()
  expect(field.value).toBe('NEW')
})

interface Addresses {
  waitForAddressLoad(): Promise<void>
  defaultAddress?: { id: string }
}

it('looks for an address that serves beyond the first page', async () => {
  const page = (from: number, count: number, addrServiceRange: string) =>
    Array.from({ length: count }, (_, i) => ({ id: String(from + i), addrServiceRange, defaultAddress: i }))
  api.fetchStoreWarehouseAddressList
    .mockResolvedValueOnce({ data: page(0, 10, '1') })
    .mockResolvedValueOnce({ data: page(10, 3, '1,2') })
  const onDefaultAddressLoaded = vi.fn()
  const { exposed } = draw<Addresses>(AddressPopup, { onDefaultAddressLoaded }, '3')
  await exposed.waitForAddressLoad()
  expect(exposed.defaultAddress?.id).toBe('11')
  await nextTick()
  expect(onDefaultAddressLoaded).toHaveBeenCalledOnce()
})

it('finds the default header on a later page', async () => {
  const page = (from: number, count: number) =>
    Array.from({ length: count }, (_, i) => ({
      id: String(from + i),
      isDefaultHeader: from + i === 11 ? '1' : '0',
    }))
  api.fetchHeaderInfoPage.mockImplementation(async ({ current }: { current: number }) => ({
    data: { records: page(current * 10 - 10, 10), total: 30 },
  }))
  const onDefaultHeaderLoaded = vi.fn()
  draw(InvoicePopup, { onDefaultHeaderLoaded })
  await vi.advanceTimersByTimeAsync(0)
  expect(onDefaultHeaderLoaded).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: '11' }))
  expect(api.fetchHeaderInfoPage).toHaveBeenCalledTimes(2)
})

it('finds the default header also when the user has to try again', async () => {
  api.fetchHeaderInfoPage
    .mockRejectedValueOnce(new RequestError(500, 'busy').claim())
    .mockResolvedValueOnce({ data: [{ id: '1', isDefaultHeader: 1 }] })
  const onDefaultHeaderLoaded = vi.fn()
  const { root } = draw(InvoicePopup, { onDefaultHeaderLoaded, visible: true })
  await vi.advanceTimersByTimeAsync(0)
  const retry = [...root.querySelectorAll('button')].find(({ textContent }) => textContent!.includes('重试'))
  retry!.click()
  await vi.advanceTimersByTimeAsync(0)
  expect(onDefaultHeaderLoaded).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ id: '1' }))
})

it.each([
  [InvoicePopup, '数据加载中，请稍后'],
  [AddressPopup, '地址加载中，请稍后'],
])('asks to wait when a sheet is confirmed before its rows have come (%#)', async (popup, message) => {
  api.fetchHeaderInfoPage.mockReturnValue(new Promise(() => undefined))
  api.fetchCustomerDeliveryAddressPage.mockReturnValue(new Promise(() => undefined))
  const onConfirm = vi.fn()
  const { root, exposed } = draw<{ open(): void }>(popup, { onConfirm })
  exposed.open()
  await vi.advanceTimersByTimeAsync(1000)
  const buttons = [...root.querySelectorAll('button')]
  buttons.find(({ textContent }) => textContent!.includes('确定'))!.click()
  expect(notice.value?.text).toBe(message)
  expect(onConfirm).not.toHaveBeenCalled()
})

it.each([
  [true, 0],
  [false, 1],
])('takes a header for the default only if the backend did (success: %s)', async (success, offersLeft) => {
  api.fetchHeaderInfoPage.mockResolvedValue({ data: { records: [{ id: '1' }], total: 1 } })
  api.setDefaultHeader.mockResolvedValue({ code: 200, success, msg: '', data: null })
  const { app, root } = draw(InvoicePopup, { visible: true })
  const failures = (app.config.errorHandler = vi.fn())
  const offers = () => root.querySelectorAll<HTMLElement>('.action button')
  await vi.advanceTimersByTimeAsync(0)
  offers()[0]!.click()
  await vi.advanceTimersByTimeAsync(1000)
  expect(api.setDefaultHeader).toHaveBeenCalledExactlyOnceWith('1')
  expect(offers()).toHaveLength(offersLeft)
  expect(failures).toHaveBeenCalledTimes(success ? 0 : 1)
})
