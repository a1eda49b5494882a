import { computed, type Ref } from 'vue'
import { useActionDialogs } from './actionDialogs'
import type { ComeFrom } from './businessForm'
import { fetchBpmEnum, type FlowButton, type FlowParam } from '@/api/workflow'
import { t } from '@/locale'
import { alert, toast, toastSuccess } from '@/shell/message'
import { goBack } from '@/shell/pages'
import { bpmFormHelper, type BpmBusinessForm, type LoadedFlow } from './bpm'
import { latestDecision, useHandling } from './useHandling'
import { seenIn } from './seenIn'
import { quietly } from '@/signin/failure'
import { readFirst } from '@/utils/readFirst'
import { showTime } from '@/utils/showTime'
import { seenText } from '@/utils/reportEdits'
import { needAnswer, needLoaded, optional, renew, type Source } from '@/utils/sources'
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
  /** The records that the form sends back, and the data that it only shows. */
  records: () => Source[]
  shown: () => Source[]
}

/** Handles an action from the tap on its button until the page closes. */
export function useFlowActions({ comeFrom, flow, form, records, shown }: Approval) {
  const write = useWrite()
  const drafts: Parameters<typeof useActionDialogs>[0] = {}
  const actionDialogByAlias = useActionDialogs(drafts)
  /** Whether something of the form is still loading. */
  const waiting = computed(() =>
    [...records(), ...shown()].some(({ state, data }) => state === 'loading' && data === undefined),
  )
  const task = () => {
    const { taskId, instanceId } = flow().flowRequestParam
    return { taskId: taskId!, instId: instanceId }
  }
  const handling = useHandling(() => [task()])

  const press = useSubmit(async (button: FlowButton) => {
    const { alias, configPage } = button
    if (!form.value) return toast(t('bpm.customFormComponentNotFound'))
    if (alias !== 'taskOpinion') await checkShown(records(), shown())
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
    if (alias === 'carbonCopy') return copy(complete, button)
    await (flowRequestParam.taskId ? handleTask(complete, button) : act(complete, button))
    await alert(t(successTexts[comeFrom]), t('bpm.tip'))
    await goBack()
  })

  /** Sends a carbon copy. The approval stays open, since its task still has to be decided. */
  async function copy(flowParam: FlowParam, { name }: FlowButton) {
    await write(bpmFormHelper.submit, flowParam, { key: `copy ${flowParam.instanceId}`, name })
    // a further copy is for other people
    delete drafts.carbonCopy
    toastSuccess(t('bpm.instanceSuccess'))
  }

  /** For processes there is no way to find out whether a lost action has arrived. */
  const act = (flowParam: FlowParam, { name }: FlowButton) =>
    write(bpmFormHelper.submit, flowParam, {
      name,
      key: comeFrom === 'start' ? `start ${flowParam.defId}` : `process ${flowParam.instanceId}`,
    })

  /** Whether the form's data is another one at each read. That must not stop the approver more than once. */
  let movesByItself = false

  /** Reads the form's data again when it sends, because by then it has been merged with the changes of others. */
  async function handleTask(flowParam: FlowParam, button: FlowButton) {
    const seen = shown().filter(({ data }) => data !== undefined)
    const over = [...records(), ...seen.map(optional)]
    const sees = () => movesByItself || [...records(), ...seen].map(({ data }) => seenIn(data))
    const submit = async (action: FlowParam) =>
      bpmFormHelper.submit({ ...action, data: await bpmFormHelper.getFormData(form.value!, button) })
    try {
      await write(submit, flowParam, {
        key: `task ${flowParam.taskId}`,
        ...handling.how(flowParam.opinion, flowParam.action),
        over: [handling.waiting, ...over],
        sees,
        async closed() {
          if (handling.closed().length) return tellDecision(await latestDecision(task()).catch(quietly))
          const before = seenText(sees())
          await renew(...over)
          movesByItself = before !== seenText(sees())
          return undefined
        },
      })
    } catch (error) {
      // without an answer, the user stays to read that
      if (handling.closed().length && !gotNoAnswer(error)) void goBack()
      throw error
    }
  }

  return { press, waiting }
}

/** Stops the action if something has only just loaded: the user has to look at it first. */
async function checkShown(records: Source[], shown: Source[]) {
  const late = [...records, ...shown].filter(({ data }) => !data)
  await needLoaded(...records)
  for (const one of shown) await needAnswer(one, t('approval.askUnseen'))
  if (late.some(({ data }) => data)) readFirst()
}

/** Says that the task needs no decision any more, and who made the latest one in its process. */
async function tellDecision(latest?: Awaited<ReturnType<typeof latestDecision>>) {
  if (!latest) return t('approval.handled')
  const names = await fetchBpmEnum().catch(quietly)
  const action = Object.values(names ?? {}).find(({ key }) => key === latest.status)?.value ?? latest.status
  const decision = [latest.approverName, action, showTime(latest.approveTime)].filter(Boolean).join(' ')
  return `${t('approval.handled')}\n${t('approval.latestDecision')}\n${decision}`
}
