import { computed, markRaw, reactive, ref, toRefs, type Ref } from 'vue'
import { restoreDraft, useStoredDraft, type DraftOptions, type Progress } from './wizardDraft'
import type { Form } from '@/components/form/useForm'
import { t } from '@/locale'
import { Cancelled, toast, toastSuccess } from '@/shell/message'
import { leavePage } from '@/shell/pages'
import { readStorage } from '@/shell/storage'
import { closeWithNotice } from '@/utils/closeWithNotice'
import { copyOf } from '@/utils/copyOf'
import { reportEdits } from '@/utils/reportEdits'
import { useSubmit } from '@/utils/useSubmit'

export interface Step {
  /** A text's key, or the text itself. */
  title: string
  /** Checked when the user goes on to the next step. `WizardPage` draws it, unless the page fills the step's slot. */
  form?: Form
  /** A further check after the form's. If it fails, it shows its own message and returns false. */
  check?: () => boolean | Promise<boolean>
  /** While true, the next button jumps over the step, and it is not checked. */
  skipped?: () => boolean
  /** While the step is skipped, it cannot be opened from the step indicator either. A text tells the user why. */
  closed?: true | string
  /**
   * Runs whenever the user opens the step, but not when a draft is restored. The next button waits for it; the step
   * indicator does not.
   */
  enter?: () => unknown
  /** For the last step: adds a checkbox for the terms, which the user has to accept. */
  agreed?: Ref<boolean>
}

interface Options<Records> {
  /** Sends the records after all checks have passed, as a `useSubmit`. It calls `finish` on success. */
  submit: (records: Records) => unknown
  /** Submitting also checks the earlier steps, or only those with the listed numbers. */
  checksAll?: boolean | number[]
  /** false: the step indicator only shows the progress and cannot be tapped. */
  jumps?: boolean
  draft?: DraftOptions
}

/** A record that the user fills in step by step. `blank` has one record for each step; steps are numbered from 1. */
export function useWizard<Records extends Record<string, object>>(
  blank: Records,
  table: (records: Records) => Step[],
  { submit, checksAll, jumps = true, draft }: Options<NoInfer<Records>>,
) {
  const given = copyOf(blank)
  const restored = restoreDraft(draft && readStorage(draft.key), blank, draft?.version ?? 0)
  const progress = reactive(restored) as Progress<Records>
  const stored = draft && useStoredDraft(progress, draft)
  const edits = reportEdits(
    () => progress.records,
    () => given,
  )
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

  /** Opens the first incomplete step and cancels the submit. */
  async function validateEarlier() {
    for (const [at, one] of steps.slice(0, -1).entries()) {
      if (one.skipped?.() || (Array.isArray(checksAll) && !checksAll.includes(at + 1))) continue
      const hasProblems = () => !!one.form?.problems().length
      // it may lack only the defaults that it gets when it is opened
      if (hasProblems()) await one.enter?.()
      if (!hasProblems() && (await one.check?.()) !== false) continue
      await open(at + 1)
      await one.form?.validate()
      throw new Cancelled()
    }
  }

  const send = useSubmit(async () => {
    await validate(step.value)
    if (step.value.agreed?.value === false) return toast(t('dossier.agreement.missing'))
    if (checksAll) await validateEarlier()
    stored?.flush()
    await submit(progress.records)
  })
  const keepsDraft = computed(() => !!draft && draft.allowed?.() !== false)
  const isLocked = computed(() => send.busy || isFinished.value)

  /** The main button. `settled` waits for pending input in the fields of the current step. */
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

  /** Opens a step from the step indicator, without checks. */
  async function goToStep(number: number) {
    if (!jumps || isLocked.value || number === progress.currentStep) return
    const { skipped, closed } = steps[number - 1]!
    if (!closed || !skipped?.()) await open(number)
    else if (closed !== true) toast(t(closed))
  }

  /** Goes one step back, or leaves the page from the first step. */
  async function previous() {
    if (isLocked.value) return
    const to = steps.findLastIndex((one, at) => at < progress.currentStep - 1 && !one.skipped?.())
    await (to < 0 ? leavePage() : open(to + 1))
  }

  /** Deletes the draft, shows the message, and closes the page once the user has had time to read it. */
  function finish(text: string) {
    isFinished.value = true
    edits.begin()
    stored?.clear()
    void closeWithNotice(t(text), toastSuccess)
  }

  const { currentStep, maxReachedStep } = toRefs(progress)
  const state = { currentStep, maxReachedStep, steps, step, jumps, isLast, isMoving, isLocked, keepsDraft }
  return Object.assign(reactive({ ...state, next, goToStep, previous, finish }), {
    records: progress.records,
  })
}

export type Wizard = Omit<ReturnType<typeof useWizard>, 'records'>
