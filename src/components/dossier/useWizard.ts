import { computed, markRaw, reactive, ref, toRefs, type Ref } from 'vue'
import { restoreDraft, useStoredDraft, type DraftOptions, type Progress } from './wizardDraft'
import type { Form } from '@/components/form/useForm'
import { t } from '@/locale'
import { Cancelled, toast, toastSuccess } from '@/shell/message'
import { usePage } from '@/shell/page'
import { goBack, topPage } from '@/shell/pages'
import { readStorage } from '@/shell/storage'
import { useSubmit } from '@/utils/useSubmit'

export interface Step {
  /** The text's key, or the text itself. */
  title: string
  /** Checked before the step is left forwards, and drawn unless the page fills the step's slot. */
  form?: Form
  /** A check of its own, after the form's. It tells the user what is wrong, and answers false. */
  check?: () => boolean | Promise<boolean>
  /** While true, the button passes the step over, and nothing checks it. */
  skipped?: () => boolean
  /** While the step is skipped, a tap on the indicator does not open it either. A text tells the user why. */
  closed?: true | string
  /**
   * Runs each time the user comes to the step, but not when a draft is restored. The button waits for it; a tap on the
   * indicator does not.
   */
  enter?: () => unknown
  /** Of the last step: gives it the row of terms, which have to be accepted. */
  agreed?: Ref<boolean>
}

interface Options<Records> {
  /** Runs like a `useSubmit`, once the checks have passed. After a success it calls `finish`. */
  submit: (records: Records) => unknown
  /** The submit checks the earlier steps too, after the last. A list: only the steps of these numbers. */
  checksAll?: boolean | number[]
  /** false: the indicator only shows the progress. */
  jumps?: boolean
  draft?: DraftOptions
}

/** A record that is filled in step by step. `blank` has one record for each step; steps are counted from 1. */
export function useWizard<Records extends Record<string, object>>(
  blank: Records,
  table: (records: Records) => Step[],
  { submit, checksAll, jumps = true, draft }: Options<NoInfer<Records>>,
) {
  const page = usePage()
  const restored = restoreDraft(draft && readStorage(draft.key), blank, draft?.version ?? 0)
  const progress = reactive(restored) as Progress<Records>
  const stored = draft && useStoredDraft(progress, draft)
  const steps = markRaw(table(progress.records))
  const step = computed(() => markRaw(steps[progress.currentStep - 1]!))
  const isLast = computed(() => progress.currentStep === steps.length)
  const isMoving = ref(false)
  const isFinished = ref(false)

  function show(number: number) {
    progress.currentStep = number
    progress.maxReachedStep = Math.max(progress.maxReachedStep, number)
  }
  function open(number: number) {
    show(number)
    return step.value.enter?.()
  }

  async function validate({ form, check, skipped }: Step) {
    if (skipped?.()) return
    await form?.validate()
    if ((await check?.()) === false) throw new Cancelled()
  }

  /** Ends the submit at the first step that is incomplete, with that step in front. */
  async function validateEarlier() {
    for (const [at, one] of steps.slice(0, -1).entries()) {
      if (one.skipped?.() || (Array.isArray(checksAll) && !checksAll.includes(at + 1))) continue
      const hasProblems = !!one.form?.problems().length
      if (!hasProblems && (await one.check?.()) !== false) continue
      // entering may fill defaults, so the form says only afterwards what is still missing
      await open(at + 1)
      await one.form?.validate()
      throw new Cancelled()
    }
  }

  const send = useSubmit(async () => {
    await validate(step.value)
    if (step.value.agreed?.value === false) return toast(t('customerProfileCreation.agreementToast'))
    if (checksAll) await validateEarlier()
    stored?.flush()
    await submit(progress.records)
  })
  const keepsDraft = computed(() => !!draft && draft.allowed?.() !== false)
  const isLocked = computed(() => send.busy || isFinished.value)

  /** The main button. `settled` waits for what the fields of the step in front have not reported yet. */
  async function next(settled?: () => unknown) {
    if (isLocked.value || isMoving.value) return
    if (isLast.value) return void (await send())
    const from = progress.currentStep
    isMoving.value = true
    try {
      await settled?.()
      if (progress.currentStep !== from) return
      await validate(step.value)
      const to = steps.findIndex((one, at) => at >= from && !one.skipped?.())
      await steps[to]!.enter?.()
      if (progress.currentStep === from) show(to + 1)
    } catch (error) {
      if (!(error instanceof Cancelled)) throw error
    } finally {
      isMoving.value = false
    }
  }

  /** A tap on the indicator. It checks nothing. */
  async function goToStep(number: number) {
    if (!jumps || isLocked.value || number === progress.currentStep) return
    const { skipped, closed } = steps[number - 1]!
    if (!closed || !skipped?.()) await open(number)
    else if (closed !== true) toast(t(closed))
  }

  /** One step back; from the first, out of the page. */
  async function previous() {
    if (isLocked.value) return
    const to = steps.findLastIndex((one, at) => at < progress.currentStep - 1 && !one.skipped?.())
    await (to < 0 ? goBack() : open(to + 1))
  }

  /** Drops the draft, and keeps the page locked until the user has read the text and it closes. */
  function finish(text: string) {
    isFinished.value = true
    stored?.clear()
    toastSuccess(t(text))
    setTimeout(() => topPage.value === page && void goBack(), 1500)
  }

  const { currentStep, maxReachedStep } = toRefs(progress)
  const state = { currentStep, maxReachedStep, steps, step, jumps, isLast, isMoving, isLocked, keepsDraft }
  return Object.assign(reactive({ ...state, next, goToStep, previous, finish }), {
    records: progress.records,
  })
}

export type Wizard = Omit<ReturnType<typeof useWizard>, 'records'>
