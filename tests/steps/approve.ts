// Helpers for journeys with an approval.
import type { Page } from 'playwright-core'
import { top } from '../phone'

/** Opens a waiting task by its number or the start of it. */
export async function openTask(phone: Page, number: string, subject = number) {
  await phone.goto('/pages/todo/index')
  await top(phone).getByPlaceholder('请输入订单号').fill(number)
  await top(phone).getByRole('button', { name: subject }).first().click()
  await phone.waitForURL('**/pages/bpm/task-complete?*')
}

/** Approves the open task, with an opinion if it is required. */
export async function agree(phone: Page) {
  await top(phone).getByRole('button', { name: '同意', exact: true }).click()
  const opinion = phone.getByRole('dialog', { name: '意见/备注' })
  const done = phone.getByText('任务处理成功')
  await opinion.or(done).filter({ visible: true }).first().waitFor()
  if (await done.isVisible()) return
  await opinion.locator('textarea').fill('同意')
  await opinion.getByRole('button', { name: '确定' }).click()
  await done.waitFor()
}
