// Helpers to order, scan and sell vehicles, for agents and their stores.
import type { Locator, Page } from 'playwright-core'
import { top } from '../phone'

export const agentPages = '/pages/agent-provider-inventory'
export const ordering = `${agentPages}/ordering-management`
export const sheet = (phone: Page) => phone.locator('.bottom-sheet:visible').last()
export const press = (within: Locator, name: string | RegExp) =>
  within.getByRole('button', { name, exact: true }).tap()
export const inSheet = (phone: Page, title: string) => phone.getByRole('dialog', { name: title, exact: true })
export const see = (phone: Page, text: string | RegExp) =>
  phone.getByText(text).filter({ visible: true }).first().waitFor()
export const row = (phone: Page, name: string) => top(phone).getByRole('group', { name, exact: true })
export const more = (phone: Page, name: string) => row(phone, name).getByRole('button').last().tap()
export const newest = (phone: Page) => top(phone).getByRole('article').first()

export async function enterCode(phone: Page, code: string) {
  const field = inSheet(phone, '扫码').getByPlaceholder('请用手机扫码')
  await field.fill(code)
  await field.press('Enter')
}

export async function pickGoods(phone: Page, name: string) {
  await inSheet(phone, '扫码').getByRole('tab', { name: '无码' }).tap()
  await press(inSheet(phone, '扫码'), '请输入产品名称')
  await inSheet(phone, '选择产品').getByText(name).tap()
  await press(inSheet(phone, '选择产品'), /^确定/)
  await inSheet(phone, '选择产品').waitFor({ state: 'hidden' })
}

export const storePages = '/pages/agent-portal-inventory'

/** Starts a new sale with this unit. */
export async function beginSale(phone: Page, vin: string) {
  await phone.goto(`${agentPages}/retail-outbound/index`)
  await press(top(phone), '创建出库单')
  await enterCode(phone, vin.toLowerCase())
  await see(phone, `VIN/SN：${vin}`)
  await press(inSheet(phone, '扫码'), '确定')
  await top(phone).getByRole('button', { name: '确认出库' }).waitFor()
}

export async function confirmSale(phone: Page) {
  await press(top(phone), '确认出库')
  await see(phone, '提交成功！')
  await phone.waitForURL('**/retail-outbound/index')
}
