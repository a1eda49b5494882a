/** Plays a sound to its end, or until `signal` says so. Rejects when it cannot be played. */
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
    // only without a source does the browser let go of the player
    audio.removeAttribute('src')
    audio.load()
  }
}
