// Helpers for journeys with an approval.
import type { Page } from 'playwright-core'
import { answer, sheet, tap, top } from '../phone'

/** Opens a waiting task by its number or the start of it. */
export async function openTask(phone: Page, number: string, subject = number) {
  await phone.goto('/pages/todo/index')
  // a tap on the list that the search replaces would be lost
  const found = phone.waitForResponse(reply => reply.url().includes(`bizKey=${number}`))
  await top(phone).getByPlaceholder('请输入订单号').fill(number)
  await found
  await tap(phone, new RegExp(subject))
  await phone.waitForURL('**/pages/bpm/task-complete?*')
}

/** Returns the open task to whoever it came from. */
export async function sendBack(phone: Page, reason: string) {
  await tap(phone, '退回')
  await sheet(phone).locator('textarea').fill(reason)
  await tap(sheet(phone), '确定')
  await answer(phone, '任务处理成功')
}

/** Approves the open task, with an opinion if it is required. */
export async function agree(phone: Page) {
  await tap(phone, '同意')
  const opinion = sheet(phone, '意见/备注')
  const done = phone.getByText('任务处理成功')
  await opinion.or(done).filter({ visible: true }).first().waitFor()
  if (await done.isVisible()) return
  await opinion.locator('textarea').fill('同意')
  await tap(opinion, '确定')
  await done.waitFor()
}
