import { upload } from '@/signin/upload'

/** The address of the stored file comes under one of three names. */
export interface UploadResult {
  link?: string
  url?: string
  fileUrl?: string
  name?: string
  /** With its extension. */
  originalName?: string
  attachId?: string | number
}

export const uploadToOss = (options: {
  file: File
  timeout?: number
  onProgress?: (percent: number) => void
}) => upload<UploadResult>({ url: '/vexor-resource/oss/endpoint/put-file', ...options })
