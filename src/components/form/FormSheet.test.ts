import { expect, it, vi } from 'vitest'
import { createApp, h, ref, shallowReactive } from 'vue'
import FormSheet, { type FormQuestion } from './FormSheet.vue'
import { i18n } from '@/locale'
import { question } from '@/shell/message'
import { providePage } from '@/shell/page'
import OpenedSheet from '@/shell/OpenedSheet.vue'
import type { Page } from '@/shell/pages'
import type { OpenSheet } from '@/shell/sheets'

const topPage = vi.hoisted(() => ({ value: undefined as unknown }))
vi.mock('@/shell/pages', async original => ({
  ...(await original<typeof import('@/shell/pages')>()),
  topPage,
}))

function draw(save: () => Promise<unknown>) {
  const root = document.body.appendChild(document.createElement('div'))
  const layers: (() => void)[] = []
  const ask: FormQuestion<{ text: string }> = {
    title: '',
    record: { text: '' },
    fields: () => [{ name: 'text', label: '' }],
    save,
  }
  const sheet: OpenSheet = shallowReactive({
    id: 1,
    component: FormSheet,
    props: { ask },
    show: true,
    confirm() {},
    dismiss: () => void (sheet.show = false),
  })
  const page = { element: root, layers, entries: new Set() } as unknown as Page
  topPage.value = page
  const Screen = {
    setup() {
      providePage(page, ref(root))
      return () => h(OpenedSheet, { sheet })
    },
  }
  createApp(Screen).use(i18n).mount(root)
  function type(text: string) {
    const input = root.querySelector('textarea')!
    input.value = text
    input.dispatchEvent(new Event('input', { bubbles: true }))
  }
  const tap = (selector: string) => root.querySelector<HTMLElement>(selector)!.click()
  return { root, sheet, type, tap, back: () => layers.at(-1)!() }
}

it('is closed by a tap beside it only while nothing was entered, and by the phone’s back after a question', async () => {
  const { root, sheet, type, tap, back } = draw(async () => undefined)
  await vi.waitFor(() => expect(root.querySelector('textarea')).toBeTruthy())
  type('a')
  tap('.van-overlay')
  expect(sheet.show).toBe(true)
  back()
  expect(sheet.show).toBe(true)
  question.value!.answer(0)
  await vi.waitFor(() => expect(sheet.show).toBe(false))

  const untouched = draw(async () => undefined)
  await vi.waitFor(() => expect(untouched.root.querySelector('.van-overlay')).toBeTruthy())
  untouched.tap('.van-overlay')
  expect(untouched.sheet.show).toBe(false)
})

it('stays while it is sending, whatever is tapped', async () => {
  let arrive = () => {}
  const { root, sheet, type, tap, back } = draw(() => new Promise<void>(resolve => (arrive = resolve)))
  await vi.waitFor(() => expect(root.querySelector('textarea')).toBeTruthy())
  type('a')
  tap('.van-button--primary')
  await vi.waitFor(() => expect(root.querySelector('footer')!.inert).toBe(true))
  back()
  tap('.van-overlay')
  tap('header button')
  expect([sheet.show, question.value]).toEqual([true, undefined])
  arrive()
  await vi.waitFor(() => expect(sheet.show).toBe(false))
})
