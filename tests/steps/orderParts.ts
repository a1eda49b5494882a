// A store orders a battery from its provider. Checks the stock of both.
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { button, top } from '../phone'
import { answer } from './handleWorkOrder'

export const folders = {
  provider: '/pages/service-provider-inventory',
  store: '/pages/service-portal-inventory',
}

export const lineOf = (phone: Page, text: string) => top(phone).getByRole('article').filter({ hasText: text })

/** Orders this battery through the cart and returns the order's number. */
export async function order(phone: Page, battery: string, quantity: string, warning?: string) {
  await phone.goto(`${folders.store}/spare-parts/item-list/index`)
  await top(phone).getByPlaceholder('请输入商品名称').fill(battery)
  await phone.keyboard.press('Enter')
  await lineOf(phone, battery).getByRole('textbox').fill(quantity)
  await lineOf(phone, battery).getByRole('button', { name: '加购' }).tap()
  if (warning) await answer(phone, warning, '确定')
  await phone.getByText('加购成功').waitFor()

  await top(phone).getByRole('button', { name: '购物车' }).tap()
  await lineOf(phone, battery).getByRole('checkbox').tap()
  await button(phone, '结算').tap()
  await phone.getByRole('button', { name: '确定' }).tap()
  await lineOf(phone, battery).getByText('不随车').tap()
  await button(phone, '提交订单').tap()
  await phone.getByText('订单提交成功').waitFor()
  return top(phone)
    .getByText(/^SO\d+$/)
    .innerText()
}

/** The user's own stock of the battery. */
export async function stockOf(phone: Page, side: keyof typeof folders, battery: string) {
  await phone.goto(`${folders[side]}/inventory-management/index`)
  await top(phone).getByPlaceholder('搜索车架号/产品名').fill(battery)
  await phone.keyboard.press('Enter')
  const line = top(phone).getByRole('button', { name: battery })
  await expect.poll(() => line.count()).toBe(1)
  return Number(await line.getByRole('strong').innerText())
}

/** Opens the lines of the order that have not been shipped. */
export async function chooseLines(phone: Page, orderNo: string) {
  await phone.goto(`${folders.provider}/wholesale-outbound/index`)
  await button(phone, '新建批发出库单').tap()
  const card = lineOf(phone, orderNo)
  await card.waitFor()
  return card
}
