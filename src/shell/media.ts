/** Lets the user take or choose pictures, videos and files, and shows them. */
import { reactive, type MaybeRef } from 'vue'
import { freshTap } from './freshTap'
import { openFullScreen } from './fullScreen'
import { Cancelled, chooseOption, toast } from './message'
import { platform } from './system'
import { phoneText } from './texts'

type Source = 'camera' | 'album'

/** Without a `source`, the user chooses between camera and album. */
export async function chooseImages({ count = 9, source }: { count?: number; source?: Source } = {}) {
  return choose('image/*', count, await whereFrom(phoneText('takePhoto'), source))
}

export async function chooseVideo({ source }: { source?: Source } = {}): Promise<File> {
  const [file] = await choose('video/*', 1, await whereFrom(phoneText('recordVideo'), source))
  return file!
}

export const chooseFiles = ({ count = 9, accept = '' } = {}) => choose(accept, count)

/** Asks for camera or album on Android, whose file chooser has no camera. Other systems ask by themselves. */
async function whereFrom(camera: string, source?: Source): Promise<Source | undefined> {
  if (source || platform() !== 'android') return source
  return (await chooseOption([camera, phoneText('fromAlbum')])) === 0 ? 'camera' : 'album'
}

async function choose(accept: string, count: number, source?: Source): Promise<File[]> {
  const camera = accept === 'video/*' ? 'recordVideo' : 'takePhoto'
  await freshTap(phoneText(source === 'camera' ? camera : source ? 'fromAlbum' : 'chooseFile'))
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple: count > 1 && source !== 'camera', hidden: true })
  if (source === 'camera') input.setAttribute('capture', 'environment')
  // some web views lose the user's choice if the input is not in the document
  document.body.append(input)
  try {
    // an iPhone ignores a click that follows a call
    const open = input.showPicker ?? input.click
    open.call(input)
    await settled(input)
  } finally {
    input.remove()
  }
  const files = [...(input.files ?? [])]
  if (!files.length) throw new Cancelled()
  if (files.length > count) toast(phoneText('tooMany', { count }))
  return files.slice(0, count)
}

/**
 * Older web views do not report that the user cancelled. It is assumed once the app has been back in front for a while.
 */
function settled(input: HTMLInputElement): Promise<unknown> {
  const listening = new AbortController()
  const { signal } = listening
  return new Promise(resolve => {
    let timer: ReturnType<typeof setTimeout>
    const watchReturn = () => {
      clearTimeout(timer)
      if (document.hasFocus()) timer = setTimeout(resolve, 3000)
    }
    for (const event of ['focus', 'blur']) window.addEventListener(event, watchReturn, { signal })
    for (const event of ['change', 'cancel']) input.addEventListener(event, resolve, { signal })
  }).finally(() => listening.abort())
}

/** Draws a picture upright, scaled down to `maxSide`. */
export async function drawPicture(file: Blob, maxSide: number): Promise<HTMLCanvasElement> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    await image.decode()
    const scale = Math.min(1, maxSide / Math.max(image.naturalWidth, image.naturalHeight))
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(image.naturalWidth * scale)
    canvas.height = Math.round(image.naturalHeight * scale)
    const context = canvas.getContext('2d')!
    // JPEG has no transparency: it would turn black
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(image, 0, 0, canvas.width, canvas.height)
    return canvas
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

/** Makes a smaller copy for the upload. Returns the original if it cannot be read or would not get smaller. */
export async function compressImage(file: File, { maxSide = 1920, quality = 0.8 } = {}): Promise<File> {
  // a canvas would keep only the first frame of an animation
  if (file.type === 'image/gif') return file
  const canvas = await drawPicture(file, maxSide).catch(() => undefined)
  const blob = await new Promise<Blob | null>(resolve =>
    canvas ? canvas.toBlob(resolve, 'image/jpeg', quality) : resolve(null),
  )
  if (!blob || blob.size >= file.size) return file
  return new File([blob], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: blob.type })
}

/** Shows pictures in full screen. Resolves when the user closes them. */
export async function previewImages(urls: string[], index = 0) {
  if (urls.length) await openFullScreen(() => import('./ImagesView.vue'), { urls, index })
}

/** Resolves when the player is closed. If `url` is a ref, the open player follows it. */
export async function previewVideo(
  url: MaybeRef<string>,
  options: { closeAtEnd?: boolean; onShown?: () => void } = {},
) {
  await openFullScreen(() => import('./VideoView.vue'), reactive({ url, ...options }))
}

/** In seconds; undefined if the browser cannot tell. */
export async function videoDuration(file: Blob): Promise<number | undefined> {
  const video = document.createElement('video')
  Object.assign(video, { preload: 'metadata', src: URL.createObjectURL(file) })
  await new Promise(resolve => {
    video.onloadedmetadata = video.onerror = resolve
    // some phones load nothing until the video is played
    setTimeout(resolve, 5000)
  })
  URL.revokeObjectURL(video.src)
  return Number.isFinite(video.duration) ? video.duration : undefined
}
