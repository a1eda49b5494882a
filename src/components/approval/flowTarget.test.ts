import { expect, test } from 'vitest'
import { flowTarget } from './flowTarget'

const one = { finance: '财务复核, 二审' }
const two = { finance: '财务复核', director: '总监审批' }

test.each([
  ['agree', { type: 'free', nodeNameMap: one }, { destination: 'finance', nodeUsers: { finance: [] } }],
  ['agree', { type: 'no', nodeNameMap: one }, {}],
  ['agree', { type: 'free', nodeNameMap: two }, {}],
  ['agree', { type: 'free', nodeNameMap: two, freeSelectNode: true }, { destination: '' }],
  ['start', { type: 'free', nodeNameMap: {} }, {}],
  ['agree', { ensureCandidate: 1 }, { extendConf: { nodeId: 'n1', ensureCandidateInfo: [] } }],
  ['reject', { canBackHistoryNodes: one }, { destination: 'finance' }],
  ['reject', { canBackHistoryNodes: two }, { destination: '' }],
  ['reject', {}, {}],
])('%s with %j leads to %j', (action, choice, expected) => {
  expect(flowTarget({ action, extendConf: { nodeId: 'n1' } }, choice)).toEqual(expected)
})
