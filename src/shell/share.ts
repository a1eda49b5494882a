import { copyText } from './clipboard'
import { Cancelled } from './message'

/** Through the phone's share sheet; where there is none, the link is copied. */
export async function shareLink(link: { url: string; title?: string; text?: string }) {
  if (!navigator.share) return copyText(link.url)
  try {
    await navigator.share(link)
  } catch (error) {
    if ((error as Error).name === 'AbortError') throw new Cancelled()
    await copyText(link.url)
  }
}
