// The steps of a closure, and of the task lists after an opening or a closure.
import type { Locator, Page } from 'playwright-core'
import { press, row } from '../forms'
import { top } from '../phone'

export const shows = (within: Locator, text: string) =>
  within.getByText(text, { exact: true }).first().waitFor()

export const card = (phone: Page, text: string) =>
  top(phone).locator('[data-index]', { hasText: text }).first()

export const fact = (phone: Page, label: string) => () =>
  top(phone).locator(`dt:text-is("${label}") + dd`).innerText()

export async function open(phone: Page, label: string, search?: string) {
  await row(top(phone), label).getByRole('button').first().click()
  const picker = phone.getByRole('dialog').last()
  if (search) await picker.locator('input').fill(search)
  return picker
}

export async function choose(
  phone: Page,
  label: string,
  option: string,
  { search = '', several = false } = {},
) {
  const picker = await open(phone, label, search)
  await picker.getByText(option, { exact: true }).click()
  if (several) await picker.getByRole('button', { name: /^确/ }).click()
  await picker.waitFor({ state: 'hidden' })
}

export const answer = (phone: Page, text: string) =>
  phone.getByRole('dialog').filter({ hasText: text }).getByRole('button', { name: /^确/ }).click()

export async function submit(phone: Page, question?: string) {
  await press(top(phone), '提交')
  if (question) await answer(phone, question)
}

export async function openTaskList(phone: Page, list: string, name: string) {
  await phone.goto(`/pages/${list}/index`)
  await top(phone).getByPlaceholder('代办名称').fill(name)
  await phone.keyboard.press('Enter')
  await card(phone, name).click()
  await shows(top(phone), '任务详情')
}

export async function select(phone: Page, name: string) {
  const node = top(phone).locator('.node', { hasText: name })
  if ((await node.getAttribute('aria-expanded')) === 'false') await node.click()
}

export async function openNode(phone: Page, name: string, button = '编辑') {
  await select(phone, name)
  await press(top(phone), button)
  await phone.waitForURL(/nodeId=/)
}

export async function submitNode(phone: Page, question?: string) {
  await submit(phone, question)
  await phone.waitForURL(/\/detail\?id=/)
}
