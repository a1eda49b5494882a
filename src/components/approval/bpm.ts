/** The layer between the approval screens and the workflow service. */
import { isDesktopOnly, tellTasksHandled } from './taskEvents'
import {
  BpmRefusal,
  doCarbonCopyAction,
  doInstanceAction,
  doTaskAction,
  fetchBpmInstanceData,
  fetchBpmTaskData,
  type BpmFlowData,
  type FlowButton,
  type FlowParam,
  type FlowRequestParam,
  type InstanceQuery,
} from '@/api/workflow'
import { t } from '@/locale'
import { alert, Cancelled, notice, toast } from '@/shell/message'
import { goBack, topPage } from '@/shell/pages'

/** The business form is checked before these actions. An action counts if its alias is a substring of this text. */
const validatedActionAliases = 'start,agree,oppose,signAgree,dynamicTaskAgree,addDoAgree'

/** Actions that do not store the form's data. */
const readingActionAliases = ['carbonCopy', 'taskOpinion']

/** Actions that the phone does not offer. */
export const hiddenButtonAliases = [
  'print',
  'reminder',
  'taskFreeJump',
  'flowImage',
  'custTask',
  'instanceEnd',
]

/** The result of a form's check. Only `false` and `{ valid: false }` stop the action. */
export type Verdict = boolean | { valid: boolean; message?: string } | void

/** The functions that a business form exposes to the approval: its data, and exactly one of the first two checks. */
export interface BpmBusinessForm {
  getBpmData?(): unknown
  customValid?(): Verdict
  asyncCustomValid?(): Promise<Verdict>
  checkEdits?(): Promise<Verdict>
}

/** With a `taskId`, opens a task; otherwise a process, to view or to start it. */
type FlowQuery = InstanceQuery & { taskId?: string }

export interface LoadedFlow extends BpmFlowData {
  /** The parsed form value: the page key, and the data to find the record. */
  urlQuery: Record<string, unknown> & { pageKey?: string }
  flowRequestParam: FlowRequestParam
}

export const bpmFormHelper = {
  /** Loads the data of an approval page. If the service refuses, it shows the reason and closes the page. */
  async init(query: FlowQuery): Promise<LoadedFlow> {
    const page = topPage.value
    try {
      const call = query.taskId ? fetchBpmTaskData(query.taskId) : fetchBpmInstanceData(query)
      const data = (await call).data ?? {}
      return {
        ...data,
        urlQuery: readFormValue(data.form?.formValue),
        flowRequestParam: bpmFormHelper.getSubmitFlowParam(data, query),
      }
    } catch (error) {
      if (error instanceof BpmRefusal && page === topPage.value) {
        error.claim()
        await (isDesktopOnly(error)
          ? alert(t('approval.desktopOnly'), t('approval.noticeTitle'))
          : alert(error.message, t('approval.errorTitle')))
        void goBack()
      }
      throw error
    }
  },

  getSubmitFlowParam({ task, instance, defId }: BpmFlowData, query: InstanceQuery): FlowRequestParam {
    if (task) return { taskId: task.id, instanceId: task.instId, nodeId: task.nodeId }
    if (instance) return { instanceId: instance.id, defId: instance.defId, started: instance.actDefId }
    return { defId: defId ?? query.defId, instanceId: query.instanceId }
  },

  /** Checks the form and returns its data. If the check fails, the user is told why and the action ends. */
  async getFormData(form: BpmBusinessForm, { alias }: FlowButton): Promise<unknown> {
    const before = notice.value
    const pass = (answer: unknown) => {
      const refusal = answer as { valid?: boolean; message?: string } | false | null | undefined
      if (refusal !== false && refusal?.valid !== false) return
      // the form may have shown a more exact message already
      if (refusal) toast(refusal.message || t('bpm.formValidationFailed'))
      else if (notice.value === before) toast(t('bpm.formValidationFailed'))
      throw new Cancelled()
    }
    if (validatedActionAliases.includes(alias)) {
      const isComplete = !form.customValid !== !form.asyncCustomValid
      pass(isComplete && (await (form.customValid ?? form.asyncCustomValid)!()))
    }
    if (!readingActionAliases.includes(alias)) pass(await form.checkEdits?.())
    if (!form.getBpmData) return pass({ valid: false, message: t('bpm.getBpmDataFailed') })
    const data = await form.getBpmData()
    pass(data)
    return data
  },

  /** Sends a complete action. If the service refuses it, the user is told why before this rejects. */
  async submit(flowParam: FlowParam) {
    const { action, taskId } = flowParam
    try {
      if (action === 'carbonCopy') return await doCarbonCopyAction(flowParam)
      const reply = await (taskId ? doTaskAction : doInstanceAction)(flowParam)
      if (taskId) tellTasksHandled([taskId])
      return reply
    } catch (error) {
      if (!(error instanceof BpmRefusal)) throw error
      void alert(error.claim().message, t('approval.errorTitle'))
      throw error
    }
  },
}

function readFormValue(text?: string): LoadedFlow['urlQuery'] {
  try {
    const value: unknown = JSON.parse(text ?? '')
    return value && typeof value === 'object' ? { ...value } : {}
  } catch {
    return {}
  }
}
