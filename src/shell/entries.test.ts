import { expect, it } from 'vitest'
import { createApp, h, ref } from 'vue'
import { confirmLoss, haveChanged, reportEntry, useSentEntries } from './entries'
import { Cancelled, question } from './message'
import { providePage } from './page'
import type { Page } from './pages'

/** A page with a form, and with a part that has its own form. */
function draw() {
  const page = { entries: new Map() } as unknown as Page
  const entered = { page: false, part: false }
  const report = (name: keyof typeof entered) =>
    reportEntry({ hasChanged: () => entered[name], forget: () => (entered[name] = false) })
  let sendPage!: () => void, sendPart!: () => void
  const PartForm = { setup: () => (report('part'), () => null) }
  const Part = { setup: () => ((sendPart = useSentEntries()), () => h(PartForm)) }
  const Screen = { setup: () => ((sendPage = useSentEntries()), report('page'), () => h(Part)) }
  createApp({
    setup() {
      providePage(page, ref(null))
      return () => h(Screen)
    },
  }).mount(document.createElement('div'))
  return { entered, hasChanged: () => haveChanged(page.entries), sendPage, sendPart }
}

it('has nothing to lose once it was sent, but a part of a page sends only its own entries', () => {
  const { entered, hasChanged, sendPage, sendPart } = draw()
  entered.part = true
  expect(hasChanged()).toBe(true)
  sendPart()
  expect(hasChanged()).toBe(false)
  entered.page = true
  sendPart()
  expect(hasChanged()).toBe(true)
  sendPage()
  expect(hasChanged()).toBe(false)
})

it('does not go on asking whether to lose what has meanwhile been sent', async () => {
  const { entered, sendPage, sendPart } = draw()
  Object.assign(entered, { page: true, part: true })
  const leaving = confirmLoss()
  sendPart()
  expect(question.value).toBeDefined()
  sendPage()
  await expect(leaving).rejects.toBeInstanceOf(Cancelled)
  expect(question.value).toBeUndefined()
})
