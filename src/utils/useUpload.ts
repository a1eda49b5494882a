import { getCurrentInstance, nextTick, onBeforeUnmount, ref, watch } from 'vue'
import { usePending } from './usePending'
import { uploadToOss } from '@/api/resource'
import { t } from '@/locale'
import { reportEntry } from '@/shell/entries'
import { fileKind } from '@/shell/files'
import { compressImage } from '@/shell/media'
import { Cancelled, toast } from '@/shell/message'
import { failsWith, RequestError, tell } from '@/signin/failure'
import { SessionOver } from '@/signin/session'

export interface StoredFile {
  url: string
  name: string
  /** The file's name in the file storage, if it differs from its own. */
  storedName?: string
  attachId?: string | number
}

interface SendOptions {
  /** Sends pictures as smaller copies. */
  compress?: boolean
  onProgress?: (percent: number) => void
  /** The message for a failed upload, as a text's key. */
  failedText?: string
}

/** Uploads a file to the file storage. On failure it shows a message and throws. */
export async function storeFile(
  file: File,
  { compress, onProgress, failedText = 'app.files.uploadFailed' }: SendOptions = {},
): Promise<StoredFile> {
  const { data } = await uploadToOss({
    file: compress ? await compressImage(file) : file,
    timeout: isVideo(file) ? 120_000 : undefined,
    onProgress,
  }).catch(failsWith(t(failedText)))
  const url = data?.link || data?.url || data?.fileUrl
  if (!url) throw tell(new RequestError(500, t(failedText)))
  const name = data.originalName || file.name
  return {
    url,
    name,
    attachId: data.attachId,
    ...(data.name && data.name !== name && { storedName: data.name }),
  }
}

const isVideo = ({ type, name }: File) => type.startsWith('video/') || fileKind(name) === 'video'

/**
 * For a file field: the page or sheet cannot be sent until the chosen files have been uploaded, and leaving it asks
 * first while some are `waiting`.
 */
export function useUnsent(isUnsent: (closing: boolean) => Promise<boolean>, waiting: () => number) {
  const field = getCurrentInstance()?.proxy
  usePending(async closing => {
    if (!(await isUnsent(closing))) return
    toast(t('app.filesUnsent'))
    const element = field?.$el as HTMLElement
    // opens the tab that contains the field
    element.dispatchEvent(new Event('reveal', { bubbles: true }))
    await nextTick()
    element.scrollIntoView({ block: 'center', behavior: 'smooth' })
    throw new Cancelled()
  })
  // if the page sends something else, these files are still not sent
  reportEntry({ hasChanged: () => waiting() > 0 })
}

/** A file that is being uploaded. It stays until the upload succeeds or the user removes it. */
interface PendingFile {
  id: number
  file: File
  /** A local address, to show the file before it is uploaded. */
  address: string
  progress: number
  failed: boolean
  /** The reason of the failure. */
  fault: string
  /** Set if the upload succeeded but `save` failed: the next try only needs to save. */
  sent?: StoredFile
}
let lastId = 0

interface UploadOptions extends SendOptions {
  /** Adds the file to its record on the backend. The upload is complete only after that. */
  save?: (file: StoredFile) => Promise<unknown>
}

/**
 * Uploads files one after the other. A failed file does not stop the others. The user can retry it, and the page cannot
 * be sent without it.
 */
export function useUpload(
  stored: (file: StoredFile, chosen: File) => void,
  options: () => UploadOptions = () => ({}),
) {
  const pending = ref<PendingFile[]>([])
  let queue = Promise.resolve()

  function add(files: File[]) {
    for (const file of files) {
      const address = URL.createObjectURL(file)
      pending.value.push({ id: ++lastId, file, address, progress: 0, failed: false, fault: '' })
      send(pending.value.at(-1)!)
    }
  }

  function send(item: PendingFile) {
    item.failed = false
    item.fault = ''
    item.progress = 0
    queue = queue.then(() => new Promise(next => void transfer(item, next).finally(next)))
  }

  async function transfer(item: PendingFile, next: () => void) {
    if (!pending.value.includes(item) || item.failed) return
    try {
      const { compress, save } = options()
      item.sent ??= await storeFile(item.file, {
        compress,
        onProgress: percent => (item.progress = percent),
      })
      // the next file is uploaded while this one is being saved
      if (save) next()
      // removed by the user during the upload
      if (!pending.value.includes(item)) return
      await save?.(item.sent)
      if (!pending.value.includes(item)) return
      drop(item)
      stored(item.sent, item.file)
    } catch (error) {
      item.failed = true
      item.fault = error instanceof RequestError ? error.message : ''
      // the session has ended, so the other files would fail too
      if (error instanceof SessionOver) pending.value.forEach(other => (other.failed = true))
      if (!item.sent) return
      // the app's error handler gets the other errors of `save`, without stopping the queue
      if (!(error instanceof RequestError)) void Promise.reject(error)
    }
  }

  function drop(item: PendingFile) {
    pending.value = pending.value.filter(other => other !== item)
    URL.revokeObjectURL(item.address)
  }
  onBeforeUnmount(() => pending.value.forEach(drop))
  useUnsent(
    async closing => {
      // Files with `save` are not part of what the page sends. Waiting for them would also block a `save` that calls a
      // `useSubmit`.
      if (options().save && !closing) return false
      while (pending.value.some(({ failed }) => !failed))
        await new Promise(resolve => watch(pending, resolve, { once: true, deep: true }))
      return pending.value.length > 0
    },
    () => pending.value.length,
  )

  return { pending, add, retry: send, drop }
}
