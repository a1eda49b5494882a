// Helpers for the page of a work order.
import type { Page } from 'playwright-core'
import { button, said, takePhone, top } from '../phone'

export const openTab = (phone: Page, name: string) => top(phone).getByRole('tab', { name }).tap()
export const statusIs = (phone: Page, status: string) =>
  top(phone).locator('.band').getByText(status).waitFor()

/** Waits for a dialog with this text and taps one of its buttons. */
export const answer = (phone: Page, words: string, name: string) =>
  phone.locator('.van-dialog', { hasText: words }).getByRole('button', { name, exact: true }).tap()

export async function fromMenu(phone: Page, name: string) {
  await button(phone, '更多').tap()
  await phone.locator('.van-action-sheet').getByRole('button', { name }).tap()
}

/** Opens the work order from "我的工单". */
export async function openTicket(phone: Page, orderCode: string) {
  await phone.goto('/pages/work-order/my-tickets/index')
  await top(phone).getByRole('searchbox').fill(orderCode)
  await phone.keyboard.press('Enter')
  await top(phone).locator('tr:visible', { hasText: orderCode }).tap()
  await top(phone).locator('.band').waitFor()
}

export const located = () =>
  takePhone({ geolocation: { latitude: 30.27, longitude: 120.13 }, permissions: ['geolocation'] })
export const sheet = (phone: Page) => top(phone).locator('.bottom-sheet:visible').last()
export const field = (phone: Page, label: string) =>
  top(phone).locator('.form-row:visible', { hasText: label }).first()

export async function choose(phone: Page, label: string, option: string, search = false) {
  await field(phone, label).locator('.tap-field').tap()
  if (search) await sheet(phone).getByRole('searchbox').fill(option)
  await sheet(phone).getByRole('radio', { name: option }).first().tap()
}

export async function fillTicket(phone: Page, vin: string) {
  await phone.goto('/pages/work-order/create-ticket/index')
  await top(phone).getByPlaceholder('请扫描或输入车架号').fill(vin)
  await button(phone, '检查').tap()
  await field(phone, '故障类型').locator('.tap-field').tap()
  await top(phone).getByRole('checkbox', { name: '无法充电' }).tap()
  await button(phone, '确定').tap()
  await top(phone).getByPlaceholder('请输入需求描述').fill('充不进电')
  await top(phone).getByPlaceholder('请输入报修用户').fill('林晓')
  await top(phone).getByPlaceholder('请输入用户电话').fill('13912345678')
  await choose(phone, '服务类型', '维修')
  await choose(phone, '服务方式', '到店')
  await field(phone, '预约日期').locator('.tap-field').tap()
  await bookSlot(phone)
}

export async function bookSlot(phone: Page) {
  await top(phone).getByRole('button', { name: '明天' }).tap()
  await top(phone).getByRole('button', { name: '13:00 - 15:00' }).tap()
  await button(phone, '确定').tap()
}

export async function assign(phone: Page) {
  await button(phone, '派工').tap()
  await top(phone).getByRole('searchbox').fill('张')
  await top(phone).getByRole('button', { name: '张伟' }).tap()
  await statusIs(phone, '待处理')
}

/** Taps a button and waits until the order's page is visible again. */
export async function finish(phone: Page, name: string, words: string) {
  await button(phone, name).tap()
  await said(phone, words)
  await top(phone).locator('.band').waitFor()
}

export const fact = (phone: Page, label: string, value: string | RegExp) =>
  top(phone).locator(`dt:text-is("${label}") + dd:visible`, { hasText: value }).first().waitFor()

export async function openSheet(phone: Page, name: string, title = name) {
  await button(phone, name).tap()
  return phone.getByRole('dialog', { name: title })
}
