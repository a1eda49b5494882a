/** Plays a sound to its end, or until `signal` aborts. Rejects if it cannot be played. */
export async function playSound(url: string, signal: AbortSignal) {
  const audio = new Audio(url)
  const listening = new AbortController()
  try {
    await new Promise((resolve, reject) => {
      signal.addEventListener('abort', resolve, { signal: listening.signal })
      audio.onended = resolve
      audio.onerror = () => reject(new Error(audio.error?.message))
      audio.play().catch(reject)
    })
  } finally {
    listening.abort()
    // the browser releases the player only when it has no source
    audio.removeAttribute('src')
    audio.load()
  }
}
