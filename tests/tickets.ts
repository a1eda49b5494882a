// The way to a work order, and what its page offers.
import type { Page } from 'playwright-core'
import { top } from './phone'

export const button = (phone: Page, name: string) => top(phone).getByRole('button', { name, exact: true })
export const openTab = (phone: Page, name: string) => top(phone).getByRole('tab', { name }).tap()
export const statusIs = (phone: Page, status: string) =>
  top(phone).locator('.band').getByText(status).waitFor()

/** Waits for the dialog with these words, and presses one of its buttons. */
export const answer = (phone: Page, words: string, name: string) =>
  phone.locator('.van-dialog', { hasText: words }).getByRole('button', { name, exact: true }).tap()

/** Opens the work order from "我的工单". */
export async function openTicket(phone: Page, orderCode: string) {
  await phone.goto('/pages/work-order/my-tickets/index')
  await top(phone).getByRole('searchbox').fill(orderCode)
  await phone.keyboard.press('Enter')
  await top(phone).locator('tr:visible', { hasText: orderCode }).tap()
  await top(phone).locator('.band').waitFor()
}
