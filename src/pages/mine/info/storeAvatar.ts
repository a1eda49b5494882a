import { uploadToOss } from '@/api/resource'
import { t } from '@/locale'
import { failsWith, RequestError, UnreadableReply } from '@/signin/failure'

interface Addressed {
  link?: string | null
  url?: string | null
  data?: Addressed | null
}
const addressIn = (reply?: Addressed | null): string | undefined =>
  (reply && (addressIn(reply.data) || reply.link || reply.url)) || undefined

/**
 * Uploads the picture and returns its address. The address may be in several places, and the reply's code does not
 * matter.
 */
export async function storeAvatar(file: File) {
  try {
    return addressIn(await uploadToOss({ file }))
  } catch (error) {
    if (!(error instanceof RequestError)) throw error
    const address = addressIn(error.reply as Addressed | undefined)
    if (address) {
      error.claim()
      return address
    }
    if (error instanceof UnreadableReply) error.message = t('mine.uploadResponseError')
    else failsWith(t(error.reply ? 'mine.uploadMissingFileUrl' : 'mine.uploadFailed'))(error)
    throw error
  }
}
