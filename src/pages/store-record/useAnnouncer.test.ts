/*
 * Drives the announcer with a fake voice whose sentences end or fail when the test says so. The
 * fake logs texts and interruptions in one list, so their order can be compared.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { inComponent } from '../../../tests/inComponent'
import { useAnnouncer } from './useAnnouncer'
import { Cancelled } from '@/shell/message'

/**
 * Hoisted, because the mock factory runs before the other statements of this module and needs this
 * object.
 */
const voice = vi.hoisted(() => ({
  heard: [] as string[],
  sentences: [] as { end(): void; fail(error: Error): void }[],
}))
vi.mock('@/shell/speech', () => ({
  speak: (text: string) =>
    new Promise<void>((end, fail) => {
      // A promise's executor runs at once, so the first text is in the list as soon as start has
      // been called.
      voice.heard.push(text)
      voice.sentences.push({ end, fail })
    }),
  stopSpeaking: () => voice.heard.push('(cut)'),
}))
beforeEach(() => void Object.assign(voice, { heard: [], sentences: [] }))

async function finish(place: number, error?: Error) {
  if (error) voice.sentences[place]!.fail(error)
  else voice.sentences[place]!.end()
  // The timer lets the awaiting loop go on before the test looks at the result.
  await new Promise(resolve => setTimeout(resolve))
}

function announce() {
  const { result, close } = inComponent(() => useAnnouncer(['one', 'two']))
  void result.start()
  return { ...result, close }
}

it('begins a text when the one before has ended', async () => {
  const { state } = announce()
  expect(voice.heard).toEqual(['one'])
  await finish(0)
  await finish(1)
  expect([voice.heard, state.value]).toEqual([['one', 'two'], 'ended'])
})

it.each(['pause', 'close'] as const)('is silent after %s, even if the voice reports an end', async way => {
  announce()[way]()
  await finish(0)
  expect(voice.heard).toEqual(['one', '(cut)'])
})

it.each([undefined, new Cancelled()])('starts over in the middle of a sentence, only once', async ending => {
  const { start, state } = announce()
  await finish(0)
  void start()
  // Sentence 1 belongs to the interrupted round. Its late end or cancellation must neither change
  // the state nor begin another text.
  await finish(1, ending)
  expect(state.value).toBe('speaking')
  await finish(2)
  expect(voice.heard).toEqual(['one', 'two', '(cut)', 'one', 'two'])
})

it('ends at a failure, and can try again', async () => {
  const { start, state } = announce()
  await finish(0, new Error('synthesis-failed'))
  expect(state.value).toBe('failed')
  void start()
  expect([voice.heard, state.value]).toEqual([['one', 'one'], 'speaking'])
})
