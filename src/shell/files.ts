import { previewImages, previewVideo } from './media'
import { toastError } from './message'
import { follow, openInBrowser, webAddress } from './system'
import { phoneText } from './texts'

const kinds = {
  image: /\.(png|jpe?g|gif|webp|bmp|svg)$/i,
  video: /\.(mp4|mov|avi|mkv|webm|m4v)$/i,
}

/** Judged by the ending of the name or address, whatever query follows. The address helps where the name has none. */
export function fileKind(name: string, address = ''): 'image' | 'video' | 'document' {
  for (const text of [name, address]) {
    const path = text.split(/[?#]/)[0]!
    if (kinds.image.test(path)) return 'image'
    if (kinds.video.test(path)) return 'video'
  }
  return 'document'
}

/**
 * Pictures and videos are shown in the app; documents are the browser's business, which shows or saves them.
 * false: the address was refused, and the user has been told.
 */
export async function openFile(url: string | null | undefined, name?: string | null): Promise<boolean> {
  const address = webAddress(url ?? '')
  const kind = fileKind(name ?? '', address)
  if (!address || kind === 'document') return openInBrowser(url ?? '')
  await (kind === 'image' ? previewImages([address]) : previewVideo(address))
  return true
}

/**
 * Puts a file among the phone's downloads, and answers whether it did. When it did not, nothing is left to phoneText: the
 * user has read `failure`, or sees the browser try the address by itself.
 */
export async function saveFile(
  source: Blob | string | null | undefined,
  name: string,
  failure = phoneText('saveFailed'),
): Promise<boolean> {
  let file = source instanceof Blob ? source : undefined
  const address = typeof source === 'string' && webAddress(source)
  if (address) {
    const reply = await fetch(address).catch(() => undefined)
    // many file servers let no other site read them; the browser itself may still fetch the file
    if (!reply && navigator.onLine && new URL(address).origin !== location.origin) {
      openInBrowser(address)
      return false
    }
    if (reply?.ok) file = await reply.blob().catch(() => undefined)
  }
  if (file) download(file, name)
  else toastError(failure)
  return !!file
}

function download(file: Blob, name: string) {
  const url = URL.createObjectURL(file)
  follow(url, { download: name })
  // the browser reads it in its own time
  setTimeout(() => URL.revokeObjectURL(url), 60_000)
}
