/*
 * Checks how a node is chosen, how the person it waits for is recognised, how its data are read,
 * and what the store side lets a user edit and open. The cases share three nodes, and the last two
 * have the same person, so a match by person alone can be told from a match on a pending node. The
 * API module is mocked, and the edit cases decide what its query replies.
 */
import { expect, test, vi } from 'vitest'
import { extDataOf, firstPendingNode, firstSelection, isHandler } from './nodes'
import { sides } from './sides'
import { queryTaskNodeDetail, type TaskListInstance, type TaskNodeInstance } from '@/api/beforesaleTask'
import { RequestError } from '@/signin/failure'

vi.mock('@/api/beforesaleTask')

/**
 * Names the person in both forms that the code reads: as a record in `responsibleUsers` for
 * `isHandler`, and as a plain code in `responsibleUser` for `waitsFor`. `more` is spread last, so
 * a case can replace either.
 */
const node = (id: string, account: string, more?: TaskNodeInstance): TaskNodeInstance => ({
  id,
  responsibleUsers: [{ staffCode: account, staffName: account }],
  responsibleUser: [account],
  ...more,
})
const nodeInstances = [node('71', 'ann'), node('72', 'bo'), node('73', 'bo')]

// A number is a position from zero, so 2 gives the third node, and a string is an id. An unknown
// id falls back to the first node, but a position past the end gives none.
test.each([
  [[2], '73'],
  [['72'], '72'],
  [['99'], '71'],
  [null, '71'],
  [[9], undefined],
])('with %j pending, a form that is told of no node shows %s', (pendingNodes, id) => {
  expect(firstPendingNode({ nodeInstances, pendingNodes })?.id).toBe(id)
})

test('the handler is on a pending node, by staff code or else by account', () => {
  const byAccount = node('74', '', { responsibleUsers: [{ staffCode: '', account: 'cy' }] })
  // The entry 1 is the position of node 72, and '74' is an id. This leaves node 73 out, although
  // it has the same person as node 72.
  const task = { nodeInstances: [...nodeInstances, byAccount], pendingNodes: [1, '74'] }
  const asked = [
    ['72', 'bo'],
    ['74', 'cy'],
    ['72', 'ann'],
    ['73', 'bo'],
  ] as const
  expect(asked.map(([id, account]) => isHandler(task, id, account))).toEqual([true, true, false, false])
  expect(firstSelection(nodeInstances, 'bo')).toEqual({ position: 1, account: 'bo' })
  // An empty account selects nothing, even if the code on the node is just as empty.
  expect(firstSelection([node('75', '')], '')).toBeUndefined()
})

test('a node’s data are a record or the first of a list, with the result inside or beside them', () => {
  const callbackResult = { key: 'ZK1' }
  expect(extDataOf({ extData: [{ status: 2 }, { status: 3 }], callbackResult })).toEqual({
    status: 2,
    callbackResult,
  })
  // A null result beside the data must not replace the one inside.
  expect(extDataOf({ extData: { callbackResult }, callbackResult: null })).toEqual({ callbackResult })
  expect([null, { extData: null }, { extData: [] }].map(extDataOf)).toEqual([{}, {}, {}])
  // as a field, null would take the payer of a deposit from the store's data
  expect(extDataOf({ extData: { status: 0, sapCustomerCode: null } as object })).toStrictEqual({ status: 0 })
})

// After the pending nodes come the replied status, the submit flag and the expected answer. In the
// third case status '0' would allow editing, so the refusal comes from the pending check: the node
// is at position 1, not 0. The last two differ only in the flag, which decides because the request
// fails.
test.each<[string, TaskListInstance['pendingNodes'], string | null | 'fails', boolean, boolean]>([
  ['no status yet', [1], null, true, true],
  ['submitted', ['72'], '2', false, false],
  ['not pending', [0], '0', false, false],
  ['unknown, and not marked as submitted', [1], 'fails', false, true],
  ['unknown, and marked as submitted', [1], 'fails', true, false],
])('whether a store’s node is edited: %s', async (_, pendingNodes, status, submitFlag, isEdited) => {
  vi.mocked(queryTaskNodeDetail).mockImplementation(async () => {
    if (status === 'fails') throw new RequestError(0, 'lost')
    return { code: 200, success: true, msg: '', data: { extData: { status } } }
  })
  const mine = node('72', 'bo', { responsibleUsers: [{ staffCode: 'bo', submitFlag }] })
  expect(await sides.store.mayEdit({ task: { pendingNodes }, node: mine, position: 1, account: 'bo' })).toBe(
    isEdited,
  )
})

test('without a person only the profile opens, and an unknown node never does', () => {
  const target = (nodeCode: string, account: string) =>
    sides.store.target({ task: { refCode: 'MD1' }, node: { nodeCode }, position: 0, account }, 'view')
  expect(target('FILE_CREATION', '')).toEqual(['/pages/store-profile/detail/index', { id: 'MD1' }])
  expect(target('STORE_RENOVATION', '')).toBeUndefined()
  expect(target('OTHER', 'bo')).toBeUndefined()
})
