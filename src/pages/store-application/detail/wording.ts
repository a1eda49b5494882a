import type { Photos } from '@/components/dossier/photoField'
import type { Values } from '@/components/store/section'

export const text = (key: string) => `storeApplication.${key}`

/** A required row. Its placeholder is also its error message, unless there is a `message`. */
export const asks = (label: string, placeholder = label, message = placeholder) => ({
  label: text(label),
  placeholder: text(placeholder),
  required: text(message),
})

export const readingTexts: Photos<Values>['texts'] = {
  reading: text('license.ocrRecognizing'),
  stored: text('license.ocrSuccess'),
  unread: text('license.ocrFailed'),
  failed: text('license.imageUploadFailed'),
}
