// The list of tasks that follows when a store or a customer is opened or closed.
import type { Page } from 'playwright-core'
import { answer, listed, see, tap, top } from '../phone'

export async function submit(phone: Page, question?: string) {
  await tap(phone, '提交')
  // Without a question no dialog is awaited, so a caller that expects one must pass its text.
  if (question) await answer(phone, question)
}

export async function openTaskList(phone: Page, list: string, name: string) {
  await phone.goto(`/pages/${list}/index`)
  await top(phone).getByPlaceholder('代办名称').fill(name)
  await phone.keyboard.press('Enter')
  await listed(phone, name).first().tap()
  await see(phone, '任务详情')
}

export async function select(phone: Page, name: string) {
  const node = top(phone).locator('.node', { hasText: name })
  // A node is tapped if it says it is closed; one that is open, or has no such attribute, is left
  // as it is.
  if ((await node.getAttribute('aria-expanded')) === 'false') await node.tap()
}

export async function openNode(phone: Page, name: string, button = '编辑') {
  await select(phone, name)
  await tap(phone, button)
  await phone.waitForURL(/nodeId=/)
}

export async function submitNode(phone: Page, question?: string) {
  await submit(phone, question)
  // The return to the detail address shows that the node's form was left, so the next node can be
  // opened.
  await phone.waitForURL(/\/detail\?id=/)
}
