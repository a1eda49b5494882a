import { previewImages, previewVideo } from './media'
import { toastError } from './message'
import { topPage } from './pages'
import { follow, openInBrowser, openTab, webAddress } from './system'
import { phoneText } from './texts'

const kinds = {
  image: /\.(png|jpe?g|gif|webp|bmp|svg)$/i,
  video: /\.(mp4|mov|avi|mkv|webm|m4v)$/i,
}

/** Judged by the extension of the name, or else of the address. A query is ignored. */
export function fileKind(name: string, address = ''): 'image' | 'video' | 'document' {
  for (const text of [name, address]) {
    const path = text.split(/[?#]/)[0]!
    if (kinds.image.test(path)) return 'image'
    if (kinds.video.test(path)) return 'video'
  }
  return 'document'
}

/**
 * Shows pictures and videos in the app, and leaves documents to the browser. Returns false if the address was refused;
 * the user has been told.
 */
export async function openFile(url: string | null | undefined, name?: string | null): Promise<boolean> {
  const address = webAddress(url ?? '')
  const kind = fileKind(name ?? '', address)
  if (!address || kind === 'document') return openInBrowser(url ?? '')
  await (kind === 'image' ? previewImages([address]) : previewVideo(address))
  return true
}

/**
 * Saves a file to the phone's downloads and returns whether it did. If not, the user has already seen `failure`, or the
 * browser has opened the address instead.
 */
export async function saveFile(
  source: Blob | string | null | undefined,
  name: string,
  failure = phoneText('saveFailed'),
): Promise<boolean> {
  let file = source instanceof Blob ? source : undefined
  const address = typeof source === 'string' && webAddress(source)
  if (address) {
    const page = topPage.value
    const reply = await fetch(address).catch(() => undefined)
    // many file servers do not allow other sites to read their files, but the browser itself can still download them
    if (!reply && navigator.onLine && new URL(address).origin !== location.origin) {
      // whoever has gone on to another page is not asked for another tap there
      if (page === topPage.value) await openInBrowser(address)
      else if (!openTab(address)) toastError(failure)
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
  // the browser may read it later
  setTimeout(() => URL.revokeObjectURL(url), 60_000)
}
