import type { Photos } from '@/components/dossier/photoField'
import type { Values } from '@/components/store/section'

export const key = (name: string) => `storeApplication.${name}`

/** A required row. By default, the placeholder is also the error message. */
export const asks = (label: string, placeholder = label, message = placeholder) => ({
  label: key(label),
  placeholder: key(placeholder),
  required: key(message),
})

export const readingTexts: Photos<Values>['texts'] = {
  reading: key('license.ocrRecognizing'),
  stored: key('license.ocrSuccess'),
  unread: key('license.ocrFailed'),
  failed: key('license.imageUploadFailed'),
}
