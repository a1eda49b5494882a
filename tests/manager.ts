import type { Page } from 'playwright-core'
import { signIn, top } from './phone'

/** `manager` signs in for a store, and goes over to the agent that `agent` works for. */
export async function signInAsAgentsManager(page?: Page) {
  const phone = await signIn('manager', page)
  await top(phone).getByRole('button', { name: '切换' }).click()
  await phone.getByRole('radio', { name: '苏州新程电动车有限公司', exact: true }).click()
  await phone.getByRole('button', { name: '确定' }).click()
  await phone.getByText('切换客户成功').waitFor()
  await top(phone).getByText('整车统计数据').waitFor()
  return phone
}
