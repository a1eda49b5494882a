// Creating, finding and working on a work order.
import type { Page } from 'playwright-core'
import { choose, openPicker } from '../forms'
import { said, see, takePhone, tap, top } from '../phone'

export const openTab = (phone: Page, name: string) => top(phone).getByRole('tab', { name }).tap()
/**
 * Looks in the band of the top page alone, so the same word elsewhere on the page does not count.
 */
export const statusIs = (phone: Page, status: string) => see(top(phone).locator('.band'), status)

export async function fromMenu(phone: Page, name: string) {
  await tap(phone, '更多')
  // Limited to the action sheet, because the page behind it may have a button with the same name.
  await phone.locator('.van-action-sheet').getByRole('button', { name }).tap()
}

/** Opens the work order from "我的工单". */
export async function openTicket(phone: Page, orderCode: string) {
  await phone.goto('/pages/work-order/my-tickets/index')
  await top(phone).getByRole('searchbox').fill(orderCode)
  await phone.keyboard.press('Enter')
  await top(phone).locator('tr:visible', { hasText: orderCode }).tap()
  // The band shows that the order's page has opened. `statusIs` reads the status from it.
  await top(phone).locator('.band').waitFor()
}

/** A phone that knows where it is. */
export const located = () =>
  takePhone({ geolocation: { latitude: 30.27, longitude: 120.13 }, permissions: ['geolocation'] })

/**
 * Fills in the form but does not submit it, which is left to the caller.
 */
export async function fillTicket(phone: Page, vin: string) {
  await phone.goto('/pages/work-order/create-ticket/index')
  await top(phone).getByPlaceholder('请扫描或输入车架号').fill(vin)
  await choose(phone, '故障类型', '无法充电')
  await top(phone).getByPlaceholder('请输入需求描述').fill('充不进电')
  await top(phone).getByPlaceholder('请输入报修用户').fill('林晓')
  await top(phone).getByPlaceholder('请输入用户电话').fill('13912345678')
  await choose(phone, '服务类型', '维修')
  await choose(phone, '服务方式', '到店')
  // Opens the sheet in which `bookSlot` then makes its choice.
  await openPicker(phone, ['预约日期', '期望服务时间'])
  await bookSlot(phone)
}

export async function bookSlot(phone: Page) {
  // Tomorrow's slot lies in the future at whatever hour the test runs. The pattern allows more
  // text after the word, such as a date.
  await tap(phone, /^明天/)
  await tap(phone, /^13:00 - 15:00/)
  await tap(phone, '确定')
}

export async function assign(phone: Page) {
  await tap(phone, '派工')
  await top(phone).getByRole('searchbox').fill('张')
  await tap(phone, /^张伟/)
  // Returns once the new status is visible, so the next step does not act on the order's old
  // state.
  await statusIs(phone, '待处理')
}

/** Taps a button and waits until the order's page is visible again. */
export async function finish(phone: Page, name: string, words: string) {
  await tap(phone, name)
  // The message is awaited first, because the band might still be that of the page before the tap.
  await said(phone, words)
  await top(phone).locator('.band').waitFor()
}
