// @vitest-environment node
import { expect, test, vi } from 'vitest'
import type { BpmFlowData, BpmOpinionRecord, BpmPage, BpmResult, BpmTaskRow } from '@/api/workflow'
import { startApproval } from '../../world/approvals'
import { people } from '../../world/people'
import { signIn } from '../../testing'

const maker = people[0]!
const store = people.find(({ account }) => account === 'store')!

async function inbox(account: string) {
  const { post } = await signIn(account)
  const ask = async <Reply>(path: string, query: Record<string, string> = {}, body = {}) =>
    (await post(`/vexor-vexorbpm${path}?${new URLSearchParams(query)}`, body)) as unknown as Reply
  const list = (path: string, query = {}) =>
    ask<BpmPage<BpmTaskRow>>(path, { offset: '0', limit: '20', ...query })
  return { ask, list, pending: (query = {}) => list('/qxr/bpm/my/todoTaskList', query) }
}

test('what one submits another finds and approves, once; the area learns of it', async () => {
  const onEnd = vi.fn()
  startApproval({ pageKey: 'storeChangeDetail', urlQuery: { bizKey: 'BG77' }, by: store, onEnd })
  const { ask, pending, list } = await inbox('maker')
  const { rows } = await pending({ bizKey: 'bg77' })
  expect(rows).toMatchObject([{ bizKey: 'BG77', defName: '门店变更', creator: '王海涛' }])

  const { taskId } = rows[0]!
  const { data } = await ask<BpmResult<BpmFlowData>>('/bpm/task/getTaskData', { taskId: taskId! })
  expect(JSON.parse(data.form!.formValue)).toMatchObject({ pageKey: 'storeChangeDetail', taskId: 'BG77' })

  const agree = { taskId, action: 'agree', opinion: '同意 100%' }
  expect(await ask('/bpm/task/doActionV2', {}, agree)).toMatchObject({ isOk: true })
  expect(await ask('/bpm/task/doActionV2', {}, agree)).toMatchObject({ isOk: false })
  expect(onEnd.mock.calls).toEqual([[true]])
  expect((await pending({ bizKey: 'BG77' })).rows).toEqual([])
  const [handled] = (await list('/qxr/bpm/my/approveList', { bizKey: 'BG77' })).rows
  expect(handled).toMatchObject({ approveStatus: 'agree', status: 'end' })
  const steps = await ask<BpmResult<BpmOpinionRecord[]>>('/bpm/instance/getOpinion', { instId: handled!.id })
  expect(steps.data.map(({ status }) => status)).toEqual(['start', 'agree', 'end'])
})

test('a task handed on moves to the colleague', async () => {
  startApproval({ pageKey: 'creditLimit', urlQuery: { taskId: 'XY88' }, by: store }, { to: maker })
  const from = await inbox('maker')
  const to = await inbox('agent')
  const [task] = (await from.pending({ bizKey: 'XY88' })).rows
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
  const decide = (keys: unknown[]) =>
    ask('/bpm/task/doBatchAction', {}, { bizKeys: keys, action: '0', opinion: '退回' })
  expect(await decide([...bizKeys, 'gone'])).toMatchObject({ isOk: false })
  expect((await pending()).total).toBe(total)
  expect(await decide(bizKeys)).toMatchObject({ isOk: true })
  expect((await pending()).total).toBe(total - 3)
})
