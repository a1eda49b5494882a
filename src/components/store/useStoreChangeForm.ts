/** Shared by the sections of a store change and the sheets of its lists. */
import { watch, type Ref } from 'vue'
import { useForm, type Fields, type FormOptions } from '@/components/form/useForm'

const key = (name: string) => `storeChange.detail.relocationForm.${name}`

export const changeFormOptions: FormOptions = { viewPlaceholders: true, maxlength: 140 }

/** For a `photoField`: a recognised document fills only fields that the record has, and clears none. */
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
  // another store brings another record: the errors of the old one must go
  watch(record, form.forgetErrors)
  return form
}
