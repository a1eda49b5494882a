import { t } from '@/locale'

/** A file as records keep it: only its address, or a record that names it in one of several ways. */
export type FileEntry =
  | string
  | {
      url?: string
      fileUrl?: string
      link?: string
      attachLink?: string
      name?: string
      fileName?: string
      attachName?: string
      originalName?: string
    }

export const fileAddress = (entry: FileEntry): string =>
  typeof entry === 'string' ? entry : entry.attachLink || entry.fileUrl || entry.url || entry.link || ''

export function fileName(entry: FileEntry): string {
  const given =
    typeof entry === 'string' ? '' : entry.name || entry.fileName || entry.attachName || entry.originalName
  return given || nameIn(fileAddress(entry)) || t('storeApplication.upload.file')
}

function nameIn(address: string) {
  const last = address.split('?')[0]!.split('/').pop()!
  try {
    return decodeURIComponent(last)
  } catch {
    return last
  }
}

/** The extension without its dot; empty when there is none. */
export const fileExtension = (name: string) => /\.([^./]+)$/.exec(name)?.[1] ?? ''
