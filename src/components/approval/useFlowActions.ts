import { computed, ref, type Ref } from 'vue'
import { useActionDialogs } from './actionDialogs'
import type { ComeFrom, NeededRecord } from './businessForm'
import { BpmRefusal, fetchBpmTaskData, type FlowButton, type FlowParam } from '@/api/workflow'
import { t } from '@/locale'
import { alert, Cancelled, confirm, toast, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { goBack, switchTab, topPage } from '@/shell/pages'
import { bpmFormHelper, type BpmBusinessForm, type LoadedFlow } from './bpm'
import { tellTaskHandled } from './taskEvents'
import { useSubmit } from '@/utils/useSubmit'
import { gotNoAnswer, useWrite } from '@/utils/useWrite'

const successTexts: Record<ComeFrom, string> = {
  start: 'bpm.startSuccess',
  task: 'bpm.taskSuccess',
  instance: 'bpm.instanceSuccess',
  carbon: 'bpm.instanceSuccess',
}

interface Approval {
  comeFrom: ComeFrom
  flow: () => LoadedFlow
  form: Readonly<Ref<BpmBusinessForm | null>>
  /** What the form shows. */
  records: () => NeededRecord[]
  reload: () => Promise<void>
}

/** What happens from the tap on a button to the way back. */
export function useFlowActions({ comeFrom, flow, form, records, reload }: Approval) {
  const page = usePage()
  const isHere = () => topPage.value === page
  const write = useWrite()
  const actionDialogByAlias = useActionDialogs()
  /** An action was sent and no answer came. It may have gone through: look before acting again. */
  const unsure = ref(false)
  /** A record that the form needs is still on its way. */
  const waiting = computed(() =>
    records().some(({ state, data }) => state === 'loading' && data === undefined),
  )

  const press = useSubmit(async (button: FlowButton) => {
    const { alias, configPage } = button
    if (!form.value) return toast(t('bpm.customFormComponentNotFound'))
    if (alias !== 'taskOpinion') await checkShown(records())
    const { flowRequestParam, configSpecified } = flow()
    const { nodeId = '', carbonId = '' } = flowRequestParam
    const data = await bpmFormHelper.getFormData(form.value, button)
    const flowParam: FlowParam = {
      ...flowRequestParam,
      data,
      action: alias,
      extendConf: { nodeId, carbonId },
    }
    const ask =
      actionDialogByAlias[alias] ??
      (configSpecified?.requiredOpinion !== false && actionDialogByAlias.opinion)
    const complete = configPage && ask ? await ask(flowParam, button) : flowParam
    await send(complete)
    await leave()
  })

  async function send(flowParam: FlowParam) {
    const wording = { unanswered: t('approval.unsure'), inline: true }
    // a task is handled only once, and opening it reads it anew; a process can be started any number of times
    const how = comeFrom === 'start' ? { key: `start ${flowParam.defId}` } : { repeatable: true as const }
    try {
      await write((action: FlowParam) => bpmFormHelper.submit(action), flowParam, { ...how, ...wording })
    } catch (error) {
      unsure.value = gotNoAnswer(error)
      throw error
    }
  }

  async function leave() {
    const text = t(successTexts[comeFrom])
    if (!isHere()) return toastSuccess(text)
    await alert(text, t('bpm.tip'))
    await goBack()
  }

  const look = useSubmit(async () => {
    // after starting a process, go to the task lists: this page would only start it again
    if (comeFrom === 'start') return void switchTab('/pages/todo/index')
    const { taskId } = flow().flowRequestParam
    try {
      if (taskId) await fetchBpmTaskData(taskId)
    } catch (error) {
      if (!(error instanceof BpmRefusal)) throw error
      error.claim()
      tellTaskHandled(taskId!)
      await alert(t('approval.gone'), t('bpm.tip'))
      return void goBack()
    }
    unsure.value = false
    if (taskId) toast(t('approval.still'))
    await reload()
  })

  return { press, waiting, unsure, look }
}

/** Refuses the action when a record that the form needs could not be loaded, and offers to try again. */
async function checkShown(records: NeededRecord[]) {
  const failed = records.filter(({ state }) => state === 'failed')
  if (!failed.length) return
  await confirm(t('approval.notShown'), { title: t('app.loadFailed'), confirmText: t('app.retry') })
  await Promise.all(failed.map(record => record.retry()))
  throw new Cancelled()
}
