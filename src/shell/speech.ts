import { Cancelled } from './message'
import { platform } from './system'

/** Web views often have no voices. */
export const canSpeak = () => 'speechSynthesis' in window

/** An iPhone speaks only if the app has once spoken within a tap. */
if (canSpeak() && platform() === 'ios')
  addEventListener('click', () => speechSynthesis.speak(new SpeechSynthesisUtterance('')), {
    once: true,
    capture: true,
  })

/** Keeps a reference: Chrome drops an utterance without one and never reports its end. */
const speaking = new Set<SpeechSynthesisUtterance>()
let stops = 0

/** Resolves when the text has been spoken. 1 is the normal pitch and rate. */
export async function speak(text: string, { lang = 'zh-CN', pitch = 1, rate = 1 } = {}): Promise<void> {
  if (!canSpeak()) throw new Error('no speech on this device')
  const before = stops
  const voice = findVoice(await loadVoices(), lang)
  if (stops !== before) throw new Cancelled()
  const utterance = Object.assign(new SpeechSynthesisUtterance(text), { lang, pitch, rate, voice })
  speaking.add(utterance)
  await new Promise<void>((resolve, reject) => {
    utterance.onend = () => resolve()
    utterance.onerror = ({ error }) =>
      reject(error === 'canceled' || error === 'interrupted' ? new Cancelled() : new Error(error))
    speechSynthesis.speak(utterance)
  }).finally(() => speaking.delete(utterance))
}

export function stopSpeaking() {
  stops++
  if (canSpeak()) speechSynthesis.cancel()
}

/** Some browsers load their voices only after they were first asked for. */
async function loadVoices() {
  if (!speechSynthesis.getVoices().length) {
    await new Promise(resolve => {
      speechSynthesis.addEventListener('voiceschanged', resolve, { once: true })
      setTimeout(resolve, 1000)
    })
  }
  return speechSynthesis.getVoices()
}

/** Prefers a voice on the phone to one that needs the network. Without a match, the browser chooses. */
function findVoice(voices: SpeechSynthesisVoice[], lang: string) {
  const fitting = voices.filter(voice => voice.lang.replace('_', '-').toLowerCase() === lang.toLowerCase())
  return fitting.find(voice => voice.localService) ?? fitting[0] ?? null
}
