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

/** Asks the user for the input of an action, such as an opinion. Throws `Cancelled` if the dialog is closed. */
type Dialog = (flowParam: FlowParam, button: FlowButton) => Promise<FlowParam>

/**
 * The dialogs by the action's alias. All other actions ask for an opinion. `drafts` keeps the user's input by alias: an
 * opinion if its action fails, and the chosen people also while the user looks at the form again.
 */
export function useActionDialogs(drafts: Record<string, Said>): Record<string, Dialog> & { opinion: Dialog } {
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
    async opinion(flowParam) {
      const target = findTarget(flowParam)
      const { action } = flowParam
      drafts[action] = await openSheet(ActionDialog, { title: t('approval.opinion'), said: drafts[action] })
      return { ...flowParam, opinion: drafts[action].opinion, ...(await target) }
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

/** Finds the next node while the user writes an opinion. If that fails, the workflow service chooses the node. */
async function findTarget(flowParam: FlowParam): Promise<Partial<FlowParam>> {
  if (!['agree', 'start', 'oppose', 'reject'].includes(flowParam.action)) return {}
  try {
    return flowTarget(flowParam, (await selectNodeFreeUsers(flowParam)).data ?? {})
  } catch (error) {
    // a lost connection will be reported when the action itself is sent
    if (error instanceof RequestError && !(error instanceof BpmRefusal)) error.claim()
    return {}
  }
}
