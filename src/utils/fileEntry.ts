import { t } from '@/locale'

/** A file in a record: its address, or an object that has the address in one of several fields. */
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
  return given || nameIn(fileAddress(entry)) || t('app.files.name')
}

function nameIn(address: string) {
  const last = address.split('?')[0]!.split('/').pop()!
  try {
    return decodeURIComponent(last)
  } catch {
    return last
  }
}

/** The extension without the dot, or an empty text. */
export const fileExtension = (name: string) => /\.([^./]+)$/.exec(name)?.[1] ?? ''
