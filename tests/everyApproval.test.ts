// Opens one approval of every process in a user's lists, with its form and its record. Uses a store's user, who has the
// fewest rights to other people's records. ACCOUNTS, a regular expression, selects other users.
import type { Page } from 'playwright-core'
import { test } from 'vitest'
import { processes } from '../backend/world/approvals'
import { people } from '../backend/world/people'
import type { BpmPage, BpmTaskRow } from '../src/api/workflow'
import { inspect } from './inspect'
import { open } from './open'
import { signIn, takePhone, top } from './phone'

const wanted = new RegExp(process.env.ACCOUNTS ?? '^store$')

const lists: Record<string, (row: BpmTaskRow) => string> = {
  'qxr/bpm/my/todoTaskList': ({ taskId }) => `task-complete?taskId=${taskId}`,
  'qxr/bpm/my/approveList': ({ id, nodeId }) => `instance-detail?instanceId=${id}&nodeId=${nodeId}`,
  'bpm/instance/carbonCopy/receiveList': ({ id, instId, nodeId }) =>
    `instance-carbon?instanceId=${instId}&nodeId=${nodeId}&carbonId=${id}`,
  'bpm/my/applyTaskListV2': ({ id, nodeId }) => `instance-detail?instanceId=${id}&nodeId=${nodeId}`,
}

/** The rows of all four lists, loaded with the phone's sign-in. */
async function approvalsOn(phone: Page) {
  const asked = phone.waitForRequest('**/todoTaskList?*')
  await phone.goto('/pages/todo/index')
  const request = await asked
  const service = request.url().replace(/qxr.*/, '')
  const found = []
  for (const [path, address] of Object.entries(lists)) {
    const reply = await phone.request.post(`${service}${path}?offset=0&limit=999`, {
      headers: request.headers(),
    })
    const { rows } = (await reply.json()) as BpmPage<BpmTaskRow>
    found.push(...rows.map(row => ({ ...row, address: `/pages/bpm/${address(row)}` })))
  }
  return found
}

test.concurrent.for(people.map(({ account }) => account).filter(account => wanted.test(account)))(
  'the approvals of %s show their records',
  { timeout: 600_000 },
  async (account, { expect, onTestFinished }) => {
    const phone = await takePhone()
    phone.setDefaultTimeout(60_000)
    onTestFinished(() => phone.context().close())
    const faults = await inspect(phone)
    await signIn(account, phone)
    const approvals = await approvalsOn(phone)
    const refused: string[] = []
    phone.on('response', async response => {
      if (response.request().resourceType() !== 'fetch') return
      const reply = (await response.json().catch(() => ({}))) as { success?: boolean; isOk?: boolean }
      if ((reply.success ?? reply.isOk) === false) refused.push(new URL(response.url()).pathname)
    })

    for (const [pageKey, [name]] of Object.entries(processes)) {
      const approval = approvals.find(({ defName }) => defName === name)
      expect(approval, pageKey).toBeDefined()
      await open(phone, approval!.address)
      expect([...(await faults()), ...refused], pageKey).toEqual([])
      // every record contains a date, a long number or a company; an empty or failed form does not
      const shown = pageKey === 'welcomeView' ? /无法在移动端审批/ : /\d{4}|有限公司/
      await expect.poll(() => top(phone).innerText(), { message: pageKey }).toMatch(shown)
    }
  },
)
