import { onScopeDispose, ref } from 'vue'
import { Cancelled } from '@/shell/message'
import { speak, stopSpeaking } from '@/shell/speech'

/** Speaks the texts one after the other, until the component is unmounted. */
export function useAnnouncer(texts: string[]) {
  const state = ref<'speaking' | 'paused' | 'ended' | 'failed'>('paused')
  const sentence = ref('')
  /** The number of the current round. A voice may still report the end of a sentence that was interrupted. */
  let latest = 0

  function pause() {
    if (state.value !== 'speaking') return
    latest++
    state.value = 'paused'
    stopSpeaking()
  }

  /** Starts with the first text and interrupts the current one. */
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
      // the phone may interrupt the voice, for example for a call
      if (round === latest) state.value = error instanceof Cancelled ? 'paused' : 'failed'
    }
  }

  onScopeDispose(pause)
  return { state, sentence, start, pause }
}
