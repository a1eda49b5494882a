import type { FlowParam, NodeFreeSelectResult } from '@/api/workflow'

/** The next node of an action if there is only one; with several, the service decides. */
export function flowTarget(
  { action, destination = '', extendConf }: FlowParam,
  choice: NodeFreeSelectResult,
): Partial<FlowParam> {
  if (action === 'reject') {
    const nodes = choice.canBackHistoryNodes
    return nodes ? { destination: only(nodes) ?? '' } : {}
  }
  const node = choice.type && choice.type !== 'no' ? only(choice.nodeNameMap) : undefined
  return {
    ...(choice.freeSelectNode ? { destination } : {}),
    ...(node && { destination: node, nodeUsers: { [node]: [] } }),
    ...(choice.ensureCandidate
      ? { extendConf: { ...extendConf, ensureCandidateInfo: choice.nodeInfoList ?? [] } }
      : {}),
  }
}

function only(nodes?: Record<string, string> | null) {
  const [node, ...others] = Object.keys(nodes ?? {})
  return others.length ? undefined : node
}
