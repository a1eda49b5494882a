/*
 * Drives a lookup through its control, with requests that each test answers or fails by hand.
 * `draw` shares one ref between `useLookup` and `LookupControl` and records each request in
 * `asked`, so answers can come late or in the wrong order. Lookups start on Enter, on leaving the
 * field or through `flushPending`.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import LookupControl from './LookupControl.vue'
import { useLookup } from './useLookup'
import { i18n } from '@/locale'
import { RequestError } from '@/signin/request'
import { flushPending } from '@/utils/usePending'

function draw({ pause = false, stored = '' } = {}) {
  const code = ref<string | null | undefined>(stored)
  const asked: { text: string; answer(model: string): void; fail(error: Error): void }[] = []
  const found = vi.fn()
  const lookup = useLookup(
    () => code.value,
    text => new Promise<string>((answer, fail) => asked.push({ text, answer, fail })),
    { found },
  )
  const root = document.createElement('div')
  const control = () =>
    h(LookupControl, {
      lookup,
      pause,
      modelValue: code.value,
      'onUpdate:modelValue': now => (code.value = now),
    })
  const app = createApp(control).use(i18n)
  app.mount(root)
  onTestFinished(() => app.unmount())
  const input = root.querySelector('textarea')!
  async function type(text: string) {
    input.value = text
    input.dispatchEvent(new Event('input'))
    await nextTick()
  }
  const enter = () => input.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  return { code, asked, found, lookup, input, type, enter }
}

it('keeps a result only for the text that was looked up', async () => {
  const { asked, found, lookup, type, enter } = draw()
  await type('VIN1')
  enter()
  // A second Enter for the same text, while its request is still open, does not ask again.
  enter()
  await type(' VIN2 ')
  enter()
  expect(asked.map(({ text }) => text)).toEqual(['VIN1', 'VIN2'])
  // The newer request is answered first. The late "N1" belongs to a text that is gone, so it
  // neither reaches `found` nor replaces "N2".
  asked[1]!.answer('N2')
  asked[0]!.answer('N1')
  await lookup.settled()
  expect(found.mock.calls).toEqual([['N2', 'VIN2']])
  expect(lookup).toMatchObject({ state: 'ready', result: 'N2' })

  await type('VIN23')
  expect(lookup).toMatchObject({ state: 'idle', result: undefined })
})

it('keeps the text when no answer comes, to be tried again', async () => {
  const { code, asked, lookup, type, enter } = draw()
  await type('VIN1')
  enter()
  asked[0]!.fail(new RequestError(0, '网络异常'))
  await lookup.settled()
  expect([lookup.state, code.value]).toEqual(['failed', 'VIN1'])
  // After a failure without an answer, the same text may be asked for again.
  enter()
  expect(asked).toHaveLength(2)
  asked[1]!.answer('N1')
})

it('looks up what was typed, and not what was loaded, before anything is sent', async () => {
  const { asked, lookup, type } = draw({ pause: true, stored: 'SN0' })
  // The stored "SN0" causes no request, as the list below shows.
  await flushPending(undefined)
  await type('SN1')
  await type('SN12')
  // The result is read as soon as the flush ends, which proves that the flush waits for the
  // answer.
  const sending = flushPending(undefined).then(() => lookup.result)
  expect(asked.map(({ text }) => text)).toEqual(['SN12'])
  asked[0]!.answer('电池')
  expect(await sending).toBe('电池')
  expect(lookup.isNews).toBe(true)
  // A flush without a new lookup in between turns `isNews` off.
  await flushPending(undefined)
  expect(lookup.isNews).toBe(false)
})

it('looks up on leaving only what was typed there, and again before sending if no answer came', async () => {
  const { code, asked, lookup, input, type } = draw()
  const leave = () => input.dispatchEvent(new Event('blur'))
  // A value set from outside is not looked up on leaving.
  code.value = 'VIN0'
  await nextTick()
  leave()
  await type('VI N1 ')
  leave()
  leave()
  expect(asked.map(({ text }) => text)).toEqual(['VIN1'])
  asked[0]!.fail(new RequestError(0, '网络异常'))
  await lookup.settled()

  const sending = flushPending(undefined)
  // The repeated request need not start synchronously with the flush, so the test waits for it.
  await vi.waitUntil(() => asked[1])
  // Unlike status 0, this counts as an answer: the flush still resolves, and the next one does not
  // ask a third time.
  asked[1]!.fail(new RequestError(500, '车辆不存在', {}))
  await sending
  await flushPending(undefined)
  expect([asked.length, code.value]).toEqual([2, 'VIN1'])
})
