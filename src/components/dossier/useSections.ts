import { computed, reactive, ref, watch } from 'vue'
import type { ChildList } from './useChildList'
import { Incomplete, type Form } from '@/components/form/useForm'
import { t } from '@/locale'
import { toast } from '@/shell/message'
import type { Latest } from '@/utils/useLatest'

export interface Section {
  key: string
  /** A text's key, or the text itself. */
  title: string
  /** The section's form. `TabbedRecord` draws it, unless the page fills the slot with the section's key. */
  form?: Form
  list?: Pick<ChildList<object>, 'problem'>
  /** For a section that loads its own data. Checks wait for it, and skip the section if the load failed. */
  source?: Latest<unknown, never[]>
  /** The section is checked but has no tab. */
  hidden?: boolean
  /** false: the back and next buttons skip the tab. */
  step?: boolean
}

interface Options {
  /**
   * Rules about several sections, checked after all sections have passed. An error names the section to show, and the
   * message.
   */
  rules?: () => ([key: string, message: string] | false | undefined)[]
  /** Opens a section, if the sections are folded cards instead of tabs. */
  reveal?: (key: string) => unknown
}

/**
 * The sections of a large record: which one is open, and their checks. A section is checked even if it was never
 * opened.
 */
export function useSections(table: () => (Section | false | undefined)[], { rules, reveal }: Options = {}) {
  const all = computed(() => table().filter(section => !!section))
  const shown = computed(() => all.value.filter(({ hidden }) => !hidden))
  const steps = computed(() => shown.value.filter(({ step }) => step !== false))

  const chosen = ref('')
  const active = computed({
    get: () => (shown.value.find(({ key }) => key === chosen.value) ?? shown.value[0])?.key ?? '',
    set: key => (chosen.value = key),
  })
  /**
   * The index of the current step. A tab that is not a step counts as the step after it, or as the end if there is
   * none.
   */
  const step = computed(() => {
    const before = shown.value.slice(
      0,
      shown.value.findIndex(({ key }) => key === active.value),
    )
    return before.filter(section => steps.value.includes(section)).length
  })

  async function show(key: string) {
    if (shown.value.some(section => section.key === key)) active.value = key
    await reveal?.(key)
  }

  async function refuse(key: string, complaint: string): Promise<never> {
    await show(key)
    toast(t(complaint))
    throw new Incomplete([{ name: key, message: t(complaint) }])
  }

  async function check({ key, form, list, source }: Section) {
    await arrival(source)
    if (source?.state === 'failed') return
    const [problem] = form?.problems() ?? []
    if (problem) toast(problem.message)
    await form?.validate(() => show(key))
    const complaint = list?.problem()
    if (complaint) await refuse(key, complaint)
  }

  /**
   * Checks these sections in this order, or else all sections and then the rules. Opens the first with an error and
   * shows its message.
   */
  async function validate(...keys: string[]) {
    const named = keys.flatMap(key => all.value.filter(section => section.key === key))
    for (const section of keys.length ? named : all.value) await check(section)
    const broken = !keys.length && rules?.().find(Boolean)
    if (broken) await refuse(...broken)
  }

  /** Resolves when every section that loads its own data has loaded or failed. */
  const loaded = () => Promise.all(all.value.map(({ source }) => arrival(source)))

  const open = (key: string) => (active.value = key)
  function go(by: number) {
    const isBetween = steps.value[step.value]?.key !== active.value
    active.value = steps.value[step.value + (isBetween ? Math.min(by, 0) : by)]?.key ?? active.value
  }
  async function next() {
    const checked = active.value
    await validate(checked)
    if (active.value === checked) go(1)
  }

  return reactive({ shown, steps, step, active, open, validate, loaded, next, previous: () => go(-1) })
}

export type Sections = ReturnType<typeof useSections>

const arrival = (source: Section['source']) =>
  source?.state === 'loading'
    ? new Promise(resolve => watch(() => source.state, resolve, { once: true }))
    : Promise.resolve()
