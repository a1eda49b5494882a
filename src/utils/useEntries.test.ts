import { expect, it } from 'vitest'
import { createApp, h, ref } from 'vue'
import { confirmLoss, holdEntries, useEntries, useSentEntries } from './useEntries'
import { Cancelled, question } from '@/shell/message'
import { providePage } from '@/shell/page'
import type { Page } from '@/shell/pages'

/** A page with a form, and with a part that has its own form. */
function draw() {
  const [record, ofPart] = [{ name: '', types: [] as string[] }, { name: '' }]
  const page = {} as Page
  let sendPage!: () => void, sendPart!: () => void
  let begin!: () => void, beginPart!: () => void
  const Part = { setup: () => ((sendPart = useSentEntries()), () => h(PartForm)) }
  const PartForm = { setup: () => ((beginPart = useEntries(() => ofPart)), () => null) }
  const Form = {
    setup: () => ((begin = useEntries(() => (record.name === 'closed' ? undefined : record))), () => null),
  }
  const Frame = {
    setup() {
      page.entries = holdEntries() as Page['entries']
      return () => [h(Form), h(Part)]
    },
  }
  const Screen = { setup: () => ((sendPage = useSentEntries()), () => h(Frame)) }
  createApp({
    setup() {
      providePage(page, ref(null))
      return () => h(Screen)
    },
  }).mount(document.createElement('div'))
  return {
    record,
    ofPart,
    hasChanged: () => page.entries!.hasChanged(),
    begin,
    beginPart,
    sendPage,
    sendPart,
  }
}

it('tells what the user entered from what the form was filled with, and from what was taken back', () => {
  const { record, begin, hasChanged } = draw()
  record.name = 'recognised'
  expect(hasChanged()).toBe(false)
  begin()
  expect(hasChanged()).toBe(false)
  record.types = ['1']
  begin()
  expect(hasChanged()).toBe(true)
  Object.assign(record, { types: undefined })
  expect(hasChanged()).toBe(false)
  record.name = 'closed'
  expect(hasChanged()).toBe(false)
})

it('has nothing to lose once it was sent, but a part of a page sends only its own entries', () => {
  const { record, ofPart, begin, beginPart, hasChanged, sendPage, sendPart } = draw()
  begin()
  beginPart()
  ofPart.name = 'b'
  sendPart()
  expect(hasChanged()).toBe(false)
  record.name = 'a'
  sendPart()
  expect(hasChanged()).toBe(true)
  sendPage()
  expect(hasChanged()).toBe(false)
})

it('does not go on asking whether to lose what has meanwhile been sent', async () => {
  const { record, ofPart, begin, beginPart, sendPage, sendPart } = draw()
  begin()
  beginPart()
  record.name = ofPart.name = 'a'
  const leaving = confirmLoss()
  sendPart()
  expect(question.value).toBeDefined()
  sendPage()
  await expect(leaving).rejects.toBeInstanceOf(Cancelled)
  expect(question.value).toBeUndefined()
})
