import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Cancelled } from './message'
import { speak, stopSpeaking } from './speech'

interface Utterance {
  text: string
  voice: { name: string } | null
  onend(): void
}
let spoken: Utterance[]
let voices: object[]
let synthesis: EventTarget

beforeEach(() => {
  spoken = []
  voices = []
  synthesis = Object.assign(new EventTarget(), {
    getVoices: () => voices,
    speak: (utterance: Utterance) => spoken.push(utterance),
    cancel: () => undefined,
  })
  vi.stubGlobal('speechSynthesis', synthesis)
  vi.stubGlobal(
    'SpeechSynthesisUtterance',
    class {
      constructor(public text: string) {}
    },
  )
})
afterEach(() => vi.unstubAllGlobals())

function voicesArrive() {
  voices = [
    { name: 'English', lang: 'en-US', localService: true },
    { name: 'far', lang: 'zh-CN', localService: false },
    { name: 'near', lang: 'zh_CN', localService: true },
  ]
  synthesis.dispatchEvent(new Event('voiceschanged'))
}

it('waits for late voices and takes one that needs no network', async () => {
  const done = speak('请A12号到店')
  expect(spoken).toHaveLength(0)
  voicesArrive()
  await vi.waitFor(() => expect(spoken).toMatchObject([{ text: '请A12号到店', voice: { name: 'near' } }]))
  spoken[0]!.onend()
  await done
})

it('says nothing that was stopped before it began', async () => {
  const done = speak('请A12号到店')
  stopSpeaking()
  voicesArrive()
  await expect(done).rejects.toBeInstanceOf(Cancelled)
  expect(spoken).toHaveLength(0)
})
