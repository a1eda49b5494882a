import type { Page } from 'playwright-core'
import { signIn, top } from './phone'

/** Signs in `manager` and switches to this agent or agent's store. The account starts in a service store. */
export async function signInAsManagerOf(name: string | RegExp, page?: Page) {
  const phone = await signIn('manager', page)
  await top(phone).getByRole('button', { name: '切换' }).click()
  await phone.getByRole('radio', { name, exact: true }).click()
  await phone.getByRole('button', { name: '确定' }).click()
  await phone.getByText(/切换.+成功/).waitFor()
  await top(phone).getByText('整车统计数据').waitFor()
  return phone
}

/** The same for the agent that `agent` works for. */
export const signInAsAgentsManager = (page?: Page) => signInAsManagerOf('苏州新程电动车有限公司', page)
