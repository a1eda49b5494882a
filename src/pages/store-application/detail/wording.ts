import type { Photos } from '@/components/dossier/photoField'
import { isEmpty } from '@/components/form/field'
import type { Values } from '@/components/store/section'

export const text = (key: string) => `storeApplication.${key}`

/** A row that has to be filled in. Its placeholder is what it says when it is not, unless there is a `message`. */
export const asks = (label: string, placeholder = label, message = placeholder) => ({
  label: text(label),
  placeholder: text(placeholder),
  required: text(message),
})

export const fits = (pattern: RegExp, message: string) => ({
  check: (value: string) => !pattern.test(value) && message,
})

export const readingTexts: Photos<Values>['texts'] = {
  reading: text('license.ocrRecognizing'),
  stored: text('license.ocrSuccess'),
  unread: text('license.ocrFailed'),
  failed: text('license.imageUploadFailed'),
}

/** What is wrong with a stored entry: for each field what to say without a value, and of one that does not fit. */
export function firstFault<Row extends object>(
  row: Row,
  rules: [name: keyof Row, missing: string, pattern?: RegExp, invalid?: string][],
) {
  return rules
    .map(([name, missing, pattern, invalid]) =>
      isEmpty(row[name]) ? missing : pattern && !pattern.test(String(row[name])) && invalid,
    )
    .find(Boolean)
}
