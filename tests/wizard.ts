// Helpers for journeys through wizards.
import type { Locator, Page } from 'playwright-core'
import { choose, press } from './forms'
import { top } from './phone'

export const step = (phone: Page, name: string) => top(phone).getByRole('region', { name, exact: true })

/** Goes on to the next step, which has this name. */
export async function next(phone: Page, name: string) {
  await press(top(phone), '下一步')
  await step(phone, name).waitFor()
  return step(phone, name)
}
export async function jump(phone: Page, name: string) {
  await top(phone).getByRole('navigation').getByText(name).click()
  return step(phone, name)
}
export async function pick(within: Locator, label: string, ...options: string[]) {
  await (await choose(within, label, ...options)).waitFor({ state: 'hidden' })
}
