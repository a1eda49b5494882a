import { copyText } from './clipboard'
import { Cancelled } from './message'

/** Through the phone's share sheet; where there is none, the link or else the text is copied. false: neither worked. */
export async function shareLink(link: { url?: string; title?: string; text?: string }): Promise<boolean> {
  const copy = () => copyText(link.url || link.text || link.title || '')
  if (!navigator.share) return copy()
  try {
    await navigator.share(link)
    return true
  } catch (error) {
    if ((error as Error).name === 'AbortError') throw new Cancelled()
    return copy()
  }
}
