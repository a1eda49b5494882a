import { expect, it, vi } from 'vitest'
import { createApp, h, ref } from 'vue'
import FormSheet, { type FormQuestion } from './FormSheet.vue'
import { i18n } from '@/locale'
import { question } from '@/shell/message'
import { providePage } from '@/shell/page'
import type { Page } from '@/shell/pages'

function draw(save: () => Promise<unknown>) {
  const root = document.body.appendChild(document.createElement('div'))
  const layers: (() => void)[] = []
  const show = ref(true)
  const ask: FormQuestion<{ text: string }> = {
    title: '',
    record: { text: '' },
    fields: () => [{ name: 'text', label: '' }],
    save,
  }
  const Screen = {
    setup() {
      providePage({ element: root, layers } as unknown as Page, ref(root))
      return () =>
        h(FormSheet<{ text: string }>, {
          ask,
          show: show.value,
          'onUpdate:show': (now: boolean) => (show.value = now),
        })
    },
  }
  createApp(Screen).use(i18n).mount(root)
  function type(text: string) {
    const input = root.querySelector('textarea')!
    input.value = text
    input.dispatchEvent(new Event('input', { bubbles: true }))
  }
  const tap = (selector: string) => root.querySelector<HTMLElement>(selector)!.click()
  return { root, show, type, tap, back: () => layers.at(-1)!() }
}

it('is closed by a tap beside it only while nothing was entered, and by the phone’s back after a question', async () => {
  const { root, show, type, tap, back } = draw(async () => undefined)
  await vi.waitFor(() => expect(root.querySelector('textarea')).toBeTruthy())
  type('a')
  tap('.van-overlay')
  expect(show.value).toBe(true)
  back()
  expect(show.value).toBe(true)
  question.value!.answer(0)
  await vi.waitFor(() => expect(show.value).toBe(false))

  show.value = true
  await vi.waitFor(() => expect(root.querySelector('.van-overlay')).toBeTruthy())
  tap('.van-overlay')
  expect(show.value).toBe(false)
})

it('stays while it is sending, whatever is tapped', async () => {
  let arrive = () => {}
  const { root, show, type, tap, back } = draw(() => new Promise<void>(resolve => (arrive = resolve)))
  await vi.waitFor(() => expect(root.querySelector('textarea')).toBeTruthy())
  type('a')
  tap('.van-button--primary')
  await vi.waitFor(() => expect(root.querySelector('footer')!.inert).toBe(true))
  back()
  tap('.van-overlay')
  tap('header button')
  expect([show.value, question.value]).toEqual([true, undefined])
  arrive()
  await vi.waitFor(() => expect(show.value).toBe(false))
})
