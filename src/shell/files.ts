import { previewImages, previewVideo } from './media'
import { toastError } from './message'
import { follow, openInBrowser, webAddress } from './system'
import { say } from './texts'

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

/** Pictures and videos are shown in the app; documents are the browser's business, which shows or saves them. */
export async function openFile(url: string, name = url) {
  const address = webAddress(url)
  const kind = fileKind(name, url)
  if (address && kind === 'image') await previewImages([address])
  else if (address && kind === 'video') await previewVideo(address)
  else openInBrowser(url)
}

/** Puts a file among the phone's downloads. A failure is told to the user here, and thrown. */
export async function saveFile(source: Blob | string, name: string) {
  if (typeof source !== 'string') return download(source, name)
  const address = webAddress(source)
  const reply = address && (await fetch(address).catch(() => undefined))
  // many file servers let no other site read them; the browser itself may still fetch the file
  if (!reply && navigator.onLine) return void openInBrowser(source)
  if (!reply || !reply.ok) {
    toastError(say('saveFailed'))
    throw new Error(`${name} could not be fetched`)
  }
  download(await reply.blob(), name)
}

function download(file: Blob, name: string) {
  const url = URL.createObjectURL(file)
  follow(url, { download: name })
  // the browser reads it in its own time
  setTimeout(() => URL.revokeObjectURL(url), 60_000)
}
