/*
 * Mounts the search box under a parent that owns its text, with fake timers, and checks which
 * events it reports and in which order. Typing is held back for 500 ms, a search first lets the
 * held text out, and a change by the parent is shown without an event.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import { createPinia } from 'pinia'
import CommonSearchInput from './CommonSearchInput.vue'
import { i18n } from '@/locale'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function draw() {
  const keyword = ref('')
  const events: string[] = []
  // An event without text is logged by its bare name, because `trim` drops the space after it.
  const note = (name: string) => (text?: string) => void events.push(`${name} ${text ?? ''}`.trim())
  // Rendering reads `keyword`, so a text that the box emits comes back to it as `modelValue`.
  const box = () =>
    h(CommonSearchInput, {
      modelValue: keyword.value,
      'onUpdate:modelValue': (text: string) => (keyword.value = text),
      onInput: note('input'),
      onConfirm: note('confirm'),
      onClearInput: note('clearInput'),
    })
  const root = document.createElement('div')
  createApp(box).use(createPinia()).use(i18n).mount(root)
  const input = root.querySelector('input')!
  const type = (text: string) => {
    input.value = text
    input.dispatchEvent(new Event('input'))
  }
  return { keyword, events, root, input, type }
}

it('reports a burst of typing once, and at the latest before it searches', async () => {
  const { keyword, events, root, type } = draw()
  for (const text of ['S', 'SP', 'SP1']) type(text)
  // No time passes between the three inputs, so the wait is one millisecond short here, and the
  // next one reports only the last text.
  vi.advanceTimersByTime(499)
  expect(events).toEqual([])
  vi.advanceTimersByTime(1)
  expect([events, keyword.value]).toEqual([['input SP1'], 'SP1'])

  await nextTick()
  type('SP12')
  await nextTick()
  // The clock stands still from here on, so the `input` before `confirm` can only come from the
  // submit.
  root.querySelector('form')!.dispatchEvent(new Event('submit'))
  expect(events.slice(1)).toEqual(['input SP12', 'confirm SP12'])
})

it('follows its screen without a word, and tells when the user empties it', async () => {
  const { keyword, events, root, input } = draw()
  keyword.value = 'SP1'
  await nextTick()
  expect(input.value).toBe('SP1')
  root.querySelector<HTMLElement>('label button')!.click()
  await nextTick()
  // Gives a delayed report time to run, so that a second `input` after the clearing would be
  // noticed.
  vi.advanceTimersByTime(500)
  expect([events, keyword.value]).toEqual([['input', 'clearInput'], ''])
})
