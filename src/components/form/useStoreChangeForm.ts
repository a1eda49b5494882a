/** What the sections of a store change, and the sheets of its lists, have in common. */
import { watch, type Ref } from 'vue'
import { useForm, type Fields, type FormOptions } from './useForm'

const key = (name: string) => `storeChange.detail.relocationForm.${name}`

export const changeFormOptions: FormOptions = { viewPlaceholders: true, maxlength: 140 }

/** For a `photoField`: a document fills only the fields that its record has, and empties none. */
export const changePhotos = {
  onlyKnown: true,
  readsAll: true,
  texts: {
    filled: key('recognitionSuccess'),
    unread: key('noValidInfoRecognized'),
    readFailed: (reason: string) => reason || key('recognitionFailedRetry'),
    reading: key('recognizing'),
    stored: key('uploadSuccess'),
    failed: key('uploadFailedRetry'),
    none: 'storeChange.common.noFiles',
  },
}

export function useStoreChangeForm<T extends object>(
  record: Readonly<Ref<T>>,
  fields: () => Fields<T>,
  options?: FormOptions,
) {
  const form = useForm(record, fields, { ...changeFormOptions, ...options })
  // another store brings another record, of which nothing is wrong yet
  watch(record, form.forgetErrors)
  return form
}
