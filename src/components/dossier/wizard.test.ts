/*
 * Runs a four-step wizard inside a component, with fake timers and a stored draft, and checks what
 * a draft restores, how the user moves and submits, and when the draft is written. `start` builds
 * the wizard; each of its steps has one required text, so an empty step shows up by its own
 * message, such as 'a?'. The tests share the storage and the last notice, which are therefore
 * reset before each one.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { nextTick, ref, toRef } from 'vue'
import { inComponent } from '../../../tests/inComponent'
import { useWizard, type Step } from './useWizard'
import { restoreDraft } from './wizardDraft'
import { useForm } from '@/components/form/useForm'
import { t } from '@/locale'
import { notice } from '@/shell/message'
import { inFront } from '@/shell/page'
import { readStorage, removeStorage } from '@/shell/storage'

/**
 * No field asks for `kept`, so it shows whether a default outlives an entry that lacks it.
 */
const blank = () => ({ a: { text: '', kept: 'x' }, b: { text: '' }, c: { text: '' }, d: { text: '' } })
type Records = ReturnType<typeof blank>

/**
 * `special` is keyed by step number, from 1, and is spread last, so it can replace any part of a
 * step. `submit` is a bare mock that never calls `finish`; a test that needs a finished wizard
 * calls it itself.
 */
function start(special: Record<number, Partial<Step>> = {}, allowed = () => true) {
  const submit = vi.fn()
  const table = (records: Records) =>
    (['a', 'b', 'c', 'd'] as const).map((name, at) => ({
      title: name,
      form: useForm(toRef(records, name), () => [{ name: 'text', label: name, required: `${name}?` }], {
        toast: true,
      }),
      ...special[at + 1],
    }))
  const draft = { key: 'draft', version: 1, allowed }
  const { result, close } = inComponent(() => useWizard(blank(), table, { submit, checksAll: true, draft }))
  return { wizard: result, submit, close }
}

beforeEach(() => {
  vi.useFakeTimers()
  removeStorage('draft')
  notice.value = undefined
})
afterEach(() => vi.useRealTimers())

describe('restoreDraft', () => {
  // A current step beyond the furthest one is cut back to it (4 and 3 give 3), and numbers outside
  // the steps are pulled in (0 and 9 give 1 and 4). The text '2' does not count as a number. An
  // entry without a version is still read, but one of version 2 is dropped whole, with its
  // records.
  it.each([
    [{ version: 1, currentStep: 3, maxReachedStep: 4 }, 3, 4],
    [{ currentStep: 4, maxReachedStep: 3 }, 3, 3],
    [{ currentStep: 0, maxReachedStep: 9 }, 1, 4],
    [{ currentStep: '2', maxReachedStep: 2 }, 1, 2],
    [{ version: 2, currentStep: 2, maxReachedStep: 2, a: { text: 'later' } }, 1, 1],
    [{ a: 'nonsense', b: null, c: [1] }, 1, 1],
    ['nonsense', 1, 1],
  ])('opens %j at step %i of %i', (entry, currentStep, maxReachedStep) => {
    expect(restoreDraft(entry, blank(), 1)).toEqual({ records: blank(), currentStep, maxReachedStep })
  })

  it('keeps the fields that an entry lacks, and those that it adds', () => {
    const { records } = restoreDraft({ a: { text: '甲', more: 1 } }, blank(), 1)
    expect(records.a).toEqual({ text: '甲', kept: 'x', more: 1 })
  })
})

describe('moving', () => {
  it('checks the step, passes over skipped ones, and waits for what the next one loads', async () => {
    let loaded!: (value?: unknown) => void
    const enter = () => new Promise(resolve => (loaded = resolve))
    const { wizard } = start({ 2: { skipped: () => true }, 3: { enter } })
    await wizard.next()
    expect([wizard.currentStep, notice.value?.text]).toEqual([1, 'a?'])

    wizard.records.a.text = '甲'
    const moving = wizard.next()
    // Lets the pending promises run, so that `next` gets past the check and calls `enter`; until
    // then `loaded` is unassigned.
    await vi.advanceTimersByTimeAsync(0)
    expect(wizard.currentStep).toBe(1)
    loaded()
    await moving
    expect([wizard.currentStep, wizard.maxReachedStep]).toEqual([3, 3])

    await wizard.previous()
    expect([wizard.currentStep, wizard.maxReachedStep]).toEqual([1, 3])
    // Not awaited, because `enter` returns a new promise here that nobody resolves. The step must
    // change at once, unlike with `next`.
    void wizard.goToStep(3)
    expect(wizard.currentStep).toBe(3)
  })

  // Without `closed`, a skipped step still opens by a tap. With true the tap does nothing, and a
  // text is shown as the reason.
  it.each([
    [undefined, 2, undefined],
    [true as const, 1, undefined],
    ['why', 1, 'why'],
  ])('a tap on a skipped step with closed %s leads to step %i', async (closed, step, said) => {
    const { wizard } = start({ 2: { skipped: () => true, closed } })
    await wizard.goToStep(2)
    expect([wizard.currentStep, notice.value?.text]).toEqual([step, said])
  })

  it('submits after the last step, the terms and the earlier steps have passed, in this order', async () => {
    const agreed = ref(false)
    const { wizard, submit } = start({ 2: { skipped: () => true }, 4: { agreed } })
    // Goes back to step 4 each time, since a refused submit may have opened an earlier step.
    async function refusal() {
      await wizard.goToStep(4)
      await wizard.next()
      return [wizard.currentStep, notice.value?.text]
    }
    expect(await refusal()).toEqual([4, 'd?'])
    wizard.records.d.text = '丁'
    expect(await refusal()).toEqual([4, t('dossier.agreement.missing')])
    agreed.value = true
    expect(await refusal()).toEqual([1, 'a?'])
    wizard.records.a.text = '甲'
    expect(await refusal()).toEqual([3, 'c?'])
    expect(submit).not.toHaveBeenCalled()

    wizard.records.c.text = '丙'
    await wizard.goToStep(4)
    // `submit` must run once for three calls: `isLocked` covers both a send in progress and a
    // finished wizard.
    await Promise.all([wizard.next(), wizard.next()])
    wizard.finish('done')
    await wizard.next()
    expect(submit).toHaveBeenCalledOnce()
  })

  it('submits also if an earlier step lacks only its defaults', async () => {
    const { wizard, submit } = start({
      2: { enter: () => (wizard.records.b.text ||= wizard.records.a.text) },
    })
    // `enter` runs while `a` is still empty, so `b` stays empty too. Only the second `enter`,
    // during the submit, fills it, and the wizard stays on step 4.
    await wizard.goToStep(2)
    for (const name of ['a', 'c', 'd'] as const) wizard.records[name].text = '甲'
    await wizard.goToStep(4)
    await wizard.next()
    expect([wizard.currentStep, submit.mock.lastCall]).toMatchObject([4, [{ b: { text: '甲' } }]])
  })
})

describe('the draft', () => {
  it('is written after a pause and when the app is hidden, and restored without entering the step', async () => {
    const enter = vi.fn()
    const { wizard } = start({ 2: { enter } })
    wizard.records.a.text = '甲'
    vi.advanceTimersByTime(499)
    expect(readStorage('draft')).toBeUndefined()
    vi.advanceTimersByTime(1)
    expect(readStorage('draft')).toMatchObject({ version: 1, currentStep: 1, a: { text: '甲' } })

    await wizard.goToStep(2)
    // No timer advances here, so the step change is stored by the hiding alone.
    inFront.value = false
    await nextTick()
    inFront.value = true
    expect(start({ 2: { enter } }).wizard).toMatchObject({ currentStep: 2, records: { a: { text: '甲' } } })
    // The one call comes from `goToStep`; the second wizard opened at step 2 without another.
    expect(enter).toHaveBeenCalledOnce()
  })

  it.each([
    ['left', true],
    ['finished', false],
    ['no longer allowed', false],
  ])('a page that is %s keeps it: %s', (how, isKept) => {
    const { wizard, close } = start({}, () => how !== 'no longer allowed')
    if (how === 'finished') wizard.finish('done')
    // Edited after `finish`, so closing the page must not write the draft again. No time passes
    // before `close`, which means that the kept draft is written by the closing itself.
    wizard.records.a.text = '甲'
    close()
    expect(!!readStorage('draft')).toBe(isKept)
  })
})
