import { copyText } from './clipboard'
import { Cancelled } from './message'

/** Opens the phone's share sheet, or else copies the link or text. Returns false if neither worked. */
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
