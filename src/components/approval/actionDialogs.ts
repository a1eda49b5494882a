import ActionDialog, { type Said } from './ActionDialog.vue'
import { flowTarget } from './flowTarget'
import HistoryDialog from './HistoryDialog.vue'
import {
  BpmRefusal,
  selectNodeFreeUsers,
  type BpmUser,
  type FlowButton,
  type FlowParam,
} from '@/api/workflow'
import { t } from '@/locale'
import { Cancelled } from '@/shell/message'
import { openSheet } from '@/shell/sheets'
import { RequestError } from '@/signin/request'

/** Completes an action with what the user says to it. Thinking better of it throws `Cancelled`. */
type Dialog = (flowParam: FlowParam, button: FlowButton) => Promise<FlowParam>

/**
 * What an action asks first, by its alias; every other one asks for an opinion. One set for each approval: to whom it
 * was to go and why is still there after a look at the form.
 */
export function useActionDialogs(): Record<string, Dialog> & { opinion: Dialog } {
  const drafts: Record<string, Said> = {}

  async function askUsers(alias: string, users: 'one' | 'many') {
    const said = await openSheet(ActionDialog, {
      title: t(`approval.${alias}`),
      users,
      said: drafts[alias],
      onChange: (now: Said) => (drafts[alias] = now),
    })
    return {
      opinion: said.opinion,
      users: said.users.map(({ id, name }): BpmUser => ({ id, name, type: 'user' })),
    }
  }

  return {
    async opinion(flowParam, { alias, name }) {
      const target = findTarget(flowParam)
      const { opinion } = await openSheet(ActionDialog, {
        title: t('approval.opinion'),
        // a refusal needs words of its own
        suggestion: /agree$/i.test(alias) ? name : undefined,
      })
      return { ...flowParam, opinion, ...(await target) }
    },

    async turn(flowParam) {
      const { opinion, users } = await askUsers('turn', 'one')
      return { ...flowParam, opinion, nodeUsers: { [flowParam.nodeId ?? '']: users } }
    },

    async carbonCopy(flowParam) {
      const { opinion, users } = await askUsers('carbonCopy', 'many')
      return { ...flowParam, opinion, extendConf: { msgType: 'inner,weixinQy', users } }
    },

    async taskOpinion({ instanceId = '', defId }) {
      await openSheet(HistoryDialog, { instanceId, defId })
      throw new Cancelled()
    },
  }
}

/** Asked while the user writes. Where it cannot be found out, the service decides. */
async function findTarget(flowParam: FlowParam): Promise<Partial<FlowParam>> {
  if (!['agree', 'start', 'oppose', 'reject'].includes(flowParam.action)) return {}
  try {
    return flowTarget(flowParam, (await selectNodeFreeUsers(flowParam)).data ?? {})
  } catch (error) {
    // of a lost connection the action itself will tell
    if (error instanceof RequestError && !(error instanceof BpmRefusal)) error.claim()
    return {}
  }
}
