// Helpers to order, scan and sell vehicles, for agents and their stores.
import type { Page } from 'playwright-core'
import { tab } from '../forms'
import { button, said, see, sheet, tap, top } from '../phone'

export const agentPages = '/pages/agent-provider-inventory'
export const ordering = `${agentPages}/ordering-management`
export const storePages = '/pages/agent-portal-inventory'

/** The line of a colour or an accessory, with its quantity. */
export const goods = (phone: Page, name: string) => top(phone).getByRole('group', { name, exact: true })
export const more = (phone: Page, name: string) => goods(phone, name).getByRole('button').last().tap()
export const newest = (phone: Page) => top(phone).getByRole('article').first()

/** Types what a scanner would read. */
export async function enterCode(phone: Page, code: string) {
  const field = sheet(phone, '扫码').getByPlaceholder('请用手机扫码')
  await field.fill(code)
  await field.press('Enter')
}

export async function pickGoods(phone: Page, name: string) {
  await tab(sheet(phone, '扫码'), '无码')
  await tap(sheet(phone, '扫码'), '请输入产品名称')
  await sheet(phone, '选择产品').getByText(name).tap()
  await tap(sheet(phone, '选择产品'), /^确定/)
  await sheet(phone, '选择产品').waitFor({ state: 'hidden' })
}

/** Starts a new sale with this unit. */
export async function beginSale(phone: Page, vin: string) {
  await phone.goto(`${agentPages}/retail-outbound/index`)
  await tap(phone, '创建出库单')
  await enterCode(phone, vin.toLowerCase())
  await see(phone, `VIN/SN：${vin}`)
  await tap(sheet(phone, '扫码'), '确定')
  await button(phone, '确认出库').waitFor()
}

export async function confirmSale(phone: Page) {
  await tap(phone, '确认出库')
  await said(phone, '提交成功！')
  await phone.waitForURL('**/retail-outbound/index')
}
