import { getCurrentInstance, nextTick, onBeforeUnmount, ref } from 'vue'
import { reportEntries } from './useEntries'
import { usePending } from './usePending'
import { uploadToOss } from '@/api/resource'
import { t } from '@/locale'
import { fileKind } from '@/shell/files'
import { compressImage } from '@/shell/media'
import { Cancelled, toast } from '@/shell/message'
import { failsWith, RequestError, tell } from '@/signin/failure'
import { SessionOver } from '@/signin/session'

export interface StoredFile {
  url: string
  name: string
  /** The file's name in the file storage, where that is not its own name. */
  storedName?: string
  attachId?: string | number
}

interface SendOptions {
  /** Pictures only: a smaller copy is enough. */
  compress?: boolean
  onProgress?: (percent: number) => void
  /** What to say when it fails, as a text's key. */
  failedText?: string
}

/** Sends one file to the file storage. The user is told of every failure. */
export async function storeFile(
  file: File,
  { compress, onProgress, failedText = 'storeApplication.upload.uploadFailed' }: SendOptions = {},
): Promise<StoredFile> {
  const { data } = await uploadToOss({
    file: compress ? await compressImage(file) : file,
    timeout: isVideo(file) ? 120_000 : undefined,
    onProgress,
  }).catch(failsWith(t(failedText)))
  const url = data?.link || data?.url || data?.fileUrl
  if (!url) {
    const error = new RequestError(500, t(failedText))
    tell(error)
    throw error
  }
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
 * For a field of files: nothing is sent from its page or sheet without those that the user has chosen, and neither is
 * left without a question while some are `waiting`.
 */
export function useUnsent(isUnsent: () => Promise<boolean>, waiting: () => number) {
  const field = getCurrentInstance()?.proxy
  usePending(async () => {
    if (!(await isUnsent())) return
    toast(t('app.filesUnsent'))
    const element = field?.$el as HTMLElement
    // for a tab that is not in front
    element.dispatchEvent(new Event('reveal', { bubbles: true }))
    await nextTick()
    element.scrollIntoView({ block: 'center', behavior: 'smooth' })
    throw new Cancelled()
  })
  // what is sent meanwhile goes without them
  reportEntries({ hasChanged: () => waiting() > 0, forget: () => {} })
}

/** A file on its way: it stays until it is stored, or until the user gives it up. */
interface PendingFile {
  id: number
  file: File
  /** The phone's own copy, to be seen meanwhile. */
  address: string
  progress: number
  failed: boolean
  /** Why it failed, in words. */
  fault: string
  /** The file is in the file storage already, so another try need not send it again. */
  sent?: StoredFile
}
let lastId = 0

interface UploadOptions extends SendOptions {
  /** Adds the file to its record at the backend. Until that is done, the file counts as on its way. */
  save?: (file: StoredFile) => Promise<unknown>
}

/**
 * Sends files one after the other. One that fails holds up none, and waits for the user to try again; nothing is sent
 * from the page without it.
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
    queue = queue.then(async () => {
      if (!pending.value.includes(item) || item.failed) return
      try {
        const { compress, save } = options()
        item.sent ??= await storeFile(item.file, {
          compress,
          onProgress: percent => (item.progress = percent),
        })
        // given up while it was under way
        if (!pending.value.includes(item)) return
        await save?.(item.sent)
        if (!pending.value.includes(item)) return
        drop(item)
        stored(item.sent, item.file)
      } catch (error) {
        item.failed = true
        item.fault = error instanceof RequestError ? error.message : ''
        // after the end of the session none of the others could be stored either
        if (error instanceof SessionOver) pending.value.forEach(other => (other.failed = true))
        if (!item.sent) return
        // without a network the user stays with the file, to try again
        if (error instanceof RequestError && !error.code) error.tellHere()
        // a fault in `save` goes to the app's handler of errors, without stopping the queue
        void Promise.reject(error)
      }
    })
  }

  function drop(item: PendingFile) {
    pending.value = pending.value.filter(other => other !== item)
    URL.revokeObjectURL(item.address)
  }
  onBeforeUnmount(() => pending.value.forEach(drop))
  useUnsent(
    async () => {
      // These files are no part of what the page sends, and a `save` that starts a submit would wait for itself.
      if (options().save) return false
      await queue
      return pending.value.length > 0
    },
    () => pending.value.length,
  )

  return { pending, add, retry: send, drop }
}
