// @vitest-environment node
import { expect, test, vi } from 'vitest'
import type { BpmFlowData, BpmOpinionRecord, BpmPage, BpmResult, BpmTaskRow } from '@/api/workflow'
import { fail } from '../../kit/calls'
import { copyTo, instances, mayRead, processes, startApproval } from '../../world/approvals'
import { people } from '../../world/people'
import { signIn } from '../../testing'

const maker = people[0]!
const store = people.find(({ account }) => account === 'store')!

/**
 * Signs in once and returns helpers bound to that account, so a test can hold several people's
 * inboxes side by side.
 */
async function inbox(account: string) {
  const { post } = await signIn(account)
  // Parameters travel in the query and actions in the body, because the endpoints read them from
  // different places.
  const ask = async <Reply>(path: string, query: Record<string, string> = {}, body = {}) =>
    (await post(`/vexor-vexorbpm${path}?${new URLSearchParams(query)}`, body)) as unknown as Reply
  const list = (path: string, query = {}) =>
    ask<BpmPage<BpmTaskRow>>(path, { offset: '0', limit: '20', ...query })
  const pending = (query = {}) => list('/qxr/bpm/my/todoTaskList', query)
  // The form value is JSON inside the JSON reply, hence the second parse.
  const formValues = async (path: string, query: Record<string, string>) =>
    JSON.parse((await ask<BpmResult<BpmFlowData>>(path, query)).data.form!.formValue)
  /** Opens the task with this number, performs the action, and returns the form's values. */
  async function act(bizKey: string, action: object) {
    // The search matches parts of a key and the first row is taken, so each test needs keys that
    // no other approval contains.
    const taskId = (await pending({ bizKey })).rows[0]!.taskId!
    // The form has to be read before the action: once the task is handled, getTaskData refuses it.
    const values = await formValues('/bpm/task/getTaskData', { taskId })
    expect(await ask('/bpm/task/doActionV2', {}, { taskId, ...action })).toMatchObject({ isOk: true })
    return values
  }
  return { ask, list, pending, formValues, act }
}

test('one sample approval has no form, and each made-up one is listed as the record that it shows', async () => {
  // The result doesn't matter; the first workflow call creates the samples that the rest of the
  // test inspects.
  await (await inbox('maker')).pending()
  const pageKeys = instances.rows.map(({ urlQuery }) => String(urlQuery.pageKey))
  expect(pageKeys.filter(key => !(key in processes))).toEqual(['supplierAuditDetail'])

  const madeUp = instances.rows.filter(({ standIn, refusal }) => standIn?.subject && !refusal)
  // Without this, the next check would also pass on an empty list.
  expect(madeUp.length).toBeGreaterThan(100)
  expect(madeUp.filter(({ subject, standIn }) => subject !== standIn!.subject)).toEqual([])
})

test('what one submits another finds and approves, once; the area learns of it', async () => {
  const onEnd = vi.fn()
  startApproval({ pageKey: 'storeChangeDetail', urlQuery: { bizKey: 'BG77' }, by: store, onEnd })
  const { ask, pending, list } = await inbox('maker')
  // Lower case on purpose: the search has to ignore case to find BG77.
  const { rows } = await pending({ bizKey: 'bg77' })
  expect(rows).toMatchObject([{ bizKey: 'BG77', defName: '门店变更', creator: '王海涛' }])

  const { taskId } = rows[0]!
  const { data } = await ask<BpmResult<BpmFlowData>>('/bpm/task/getTaskData', { taskId: taskId! })
  // The form's `taskId` is the business number, not the id of the workflow task that was used to
  // open it.
  expect(JSON.parse(data.form!.formValue)).toMatchObject({ pageKey: 'storeChangeDetail', taskId: 'BG77' })

  const agree = { taskId, action: 'agree', opinion: '同意 100%' }
  expect(await ask('/bpm/task/doActionV2', {}, agree)).toMatchObject({ isOk: true })
  // The same request again: the task now has an `approveStatus`, so the second one has to be
  // refused.
  expect(await ask('/bpm/task/doActionV2', {}, agree)).toMatchObject({ isOk: false })
  // Compares the whole list of calls, so a second notification from the repeated request would
  // fail here.
  expect(onEnd.mock.calls).toEqual([[true]])
  expect((await pending({ bizKey: 'BG77' })).rows).toEqual([])
  const [handled] = (await list('/qxr/bpm/my/approveList', { bizKey: 'BG77' })).rows
  // The two fields have different sources: `approveStatus` is this user's decision, `status` the
  // state of the whole approval.
  expect(handled).toMatchObject({ approveStatus: 'agree', status: 'end' })
  const steps = await ask<BpmResult<BpmOpinionRecord[]>>('/bpm/instance/getOpinion', { instId: handled!.id })
  // A chain of one step leaves three records, as start and end are recorded too.
  expect(steps.data.map(({ status }) => status)).toEqual(['start', 'agree', 'end'])
})

test('a task handed on moves to the colleague', async () => {
  startApproval({ pageKey: 'creditLimit', urlQuery: { taskId: 'XY88' }, by: store }, { to: maker })
  const from = await inbox('maker')
  const to = await inbox('agent')
  const [task] = (await from.pending({ bizKey: 'XY88' })).rows
  // The new person is listed under the node that the task is at now, and the id has to be that of
  // the agent account, whose inbox is checked below.
  const nodeUsers = { [task!.nodeId!]: [{ id: '103', name: '林嘉怡', type: 'user' }] }
  await from.ask('/bpm/task/doActionV2', {}, { taskId: task!.taskId, action: 'turn', nodeUsers })
  expect((await from.pending({ bizKey: 'XY88' })).total).toBe(0)
  expect((await to.pending({ bizKey: 'XY88' })).total).toBe(1)
})

test('several tasks are decided at once, or none when one of them cannot be', async () => {
  const { ask, pending } = await inbox('maker')
  const before = await pending()
  const total = before.total
  const bizKeys = before.rows.slice(0, 3).map(({ bizKey }) => bizKey)
  // Action `0` rejects; `1` would agree.
  const decide = (keys: unknown[]) =>
    ask('/bpm/task/doBatchAction', {}, { bizKeys: keys, action: '0', opinion: '退回' })
  // Four keys but three open tasks, so the batch is refused as a whole and the total below stays
  // the same.
  expect(await decide([...bizKeys, 'gone'])).toMatchObject({ isOk: false })
  expect((await pending()).total).toBe(total)
  expect(await decide(bizKeys)).toMatchObject({ isOk: true })
  // Holds as long as each of the three keys belongs to a single open task of this user.
  expect((await pending()).total).toBe(total - 3)
})

test('a chain goes by what the approvers enter, and only the task of a step has its values', async () => {
  // At 0 the condition of the small step is true at first. It turns false when the judge's data
  // sets the amount to 5000, which is the lowest value for the large step.
  let amount = 0
  const heard: string[] = []
  const { id } = startApproval<{ amount: number }>({
    pageKey: 'taskOrderDetail',
    urlQuery: { bizKey: 'RW55' },
    by: store,
    steps: [
      { nodeId: 'judge', values: { edit: '1' } },
      { nodeId: 'small', values: { node: '7' }, when: () => amount < 5000 },
      { nodeId: 'large', values: { node: '8' }, when: () => amount >= 5000 },
    ],
    onAction({ nodeId, result, data }) {
      heard.push(`${nodeId} ${result}`)
      // The second approver sends no data, so the amount known so far is kept.
      amount = data?.amount ?? amount
    },
    onEnd: approved => heard.push(`end ${approved}`),
  })
  const first = await inbox('maker')
  // Opened as an approval rather than as a task, the form lacks the values of the step, even for
  // the person whose turn it is.
  expect(await first.formValues('/bpm/instance/getInstanceData', { instanceId: id })).not.toHaveProperty(
    'edit',
  )
  // this destination was chosen before the amount was known
  const judged = { action: 'agree', destination: 'small', data: { amount: 5000 } }
  expect(await first.act('RW55', judged)).toMatchObject({ edit: '1', bizKey: 'RW55' })
  const second = await (await inbox('manager')).act('RW55', { action: 'agree' })
  // 8 is the value of the large step. `edit` belonged to the judge's step and must not carry over.
  expect([second.node, second.edit]).toEqual(['8', undefined])
  // The small step is missing from the list, so it was skipped rather than approved silently.
  expect(heard).toEqual(['judge agree', 'large agree', 'end true'])
})

test('where an area refuses one task of a batch, no area hears of any', async () => {
  const onAction = vi.fn()
  const start = (bizKey: string, check?: () => void) =>
    startApproval({ pageKey: 'taskOrderDetail', urlQuery: { bizKey }, by: store, check, onAction })
  start('RW661')
  // The refusing task stands in the middle, so a batch that checked and handled in one pass could
  // already have told the area about a neighbour.
  start('RW662', () => fail(500, '请先判责'))
  start('RW663')
  const { ask, pending } = await inbox('maker')
  const batch = { bizKeys: ['RW661', 'RW662', 'RW663'], action: '1', opinion: '同意' }
  expect(await ask('/bpm/task/doBatchAction', {}, batch)).toMatchObject({
    isOk: false,
    msg: 'RW662：请先判责',
  })
  // All three tasks are still open, found by their common beginning RW66, and the area's callback
  // was not called.
  expect([(await pending({ bizKey: 'RW66' })).total, onAction.mock.calls]).toEqual([3, []])
})

test('an approval is read by its starter and by whoever has or had a task or a copy', async () => {
  const urlQuery = { bizKey: 'BD44', taskId: '4401' }
  const instance = startApproval({ pageKey: 'storeClosureDetail', urlQuery, by: store, related: ['S44'] })
  // After this the maker has no open task here, so the access checked below rests on having had
  // one.
  await (await inbox('maker')).act('BD44', { action: 'reject' })
  copyTo(instance, people.find(({ account }) => account === 'agent')!.id)

  for (const person of people) {
    const { ask } = await inbox(person.account)
    // Each person tries to send a copy to themselves. The attempt must fail for those without
    // access, or it would be a way to gain it.
    const toSelf = { instanceId: instance.id, extendConf: { users: [person] } }
    const replies = [
      await ask<BpmResult>('/bpm/instance/getInstanceData', { instanceId: instance.id }),
      await ask<BpmResult>('/bpm/instance/getOpinion', { instId: instance.id }),
      await ask<BpmResult>('/bpm/instance/doCarbonCopyAction', {}, toSelf),
    ]
    // Computed after the requests, so a refused copy that still granted access would show here.
    // The three references are the business key, the task number as a number although it was given
    // as text, and a related record.
    const granted = [
      ...replies.map(({ isOk }) => isOk),
      ...['BD44', 4401, 'S44'].map(one => mayRead(person, one)),
    ]
    // Six equal answers per person: three replies and three references. The account is the
    // message, so a failure tells whose access is wrong.
    expect(granted, person.account).toEqual(
      Array(6).fill(['store', 'maker', 'agent'].includes(person.account)),
    )
  }
})
