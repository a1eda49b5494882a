import type { NewAttachment } from '@/api/aftersaleRescue'
import type { StoredFile } from '@/utils/useUpload'

export const asAttachment = ({ name, url }: StoredFile): NewAttachment => ({ fileName: name, fileUrl: url })

/** The backend takes any number of files of any size. */
export const unlimited = { max: Infinity, maxSize: Infinity }
