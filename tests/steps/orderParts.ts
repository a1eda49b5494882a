// Steps of an order for parts, such as a battery that a store buys from its provider. Checks the stock of both.
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { answer, listed, said, sheet, tap, top } from '../phone'

export const folders = {
  provider: '/pages/service-provider-inventory',
  store: '/pages/service-portal-inventory',
}

/** Orders this battery through the cart and returns the order's number. */
export async function order(phone: Page, battery: string, quantity: string, warning?: string) {
  await phone.goto(`${folders.store}/spare-parts/item-list/index`)
  await top(phone).getByPlaceholder('请输入商品名称').fill(battery)
  await phone.keyboard.press('Enter')
  await listed(phone, battery).getByRole('textbox').fill(quantity)
  await tap(listed(phone, battery), '加购')
  if (warning) await answer(phone, warning)
  await said(phone, '加购成功')

  await tap(phone, /^购物车/)
  await listed(phone, battery).getByRole('checkbox').tap()
  await tap(phone, '结算')
  await answer(phone, '是否去结算')
  await listed(phone, battery).getByText('不随车').tap()
  await tap(phone, '提交订单')
  await said(phone, '订单提交成功')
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
  await tap(phone, '新建批发出库单')
  const card = listed(phone, orderNo)
  await card.waitFor()
  return card
}

/** Chooses another billing header for an order or a return. */
export async function chooseHeader(phone: Page, index: number) {
  await tap(phone, /开票信息/)
  await tap(phone, '编辑')
  await sheet(phone).getByRole('radio').nth(index).getByRole('strong').tap()
  await tap(sheet(phone), '确定')
  await tap(phone, /开票信息/)
}
