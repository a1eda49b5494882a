import { onScopeDispose, ref } from 'vue'
import { Cancelled } from '@/shell/message'
import { speak, stopSpeaking } from '@/shell/speech'

/** Speaks the texts one after the other, for no longer than its component lives. */
export function useAnnouncer(texts: string[]) {
  const state = ref<'speaking' | 'paused' | 'ended' | 'failed'>('paused')
  const sentence = ref('')
  /** A voice may report the end of a sentence that was cut off: only the latest round goes on. */
  let latest = 0

  function pause() {
    if (state.value !== 'speaking') return
    latest++
    state.value = 'paused'
    stopSpeaking()
  }

  /** From the first text, cutting off what is being spoken. */
  async function start() {
    pause()
    const round = ++latest
    state.value = 'speaking'
    try {
      for (const text of texts) {
        sentence.value = text
        await speak(text)
        if (round !== latest) return
      }
      state.value = 'ended'
    } catch (error) {
      // the phone itself may silence the voice, for an incoming call
      if (round === latest) state.value = error instanceof Cancelled ? 'paused' : 'failed'
    }
  }

  onScopeDispose(pause)
  return { state, sentence, start, pause }
}
