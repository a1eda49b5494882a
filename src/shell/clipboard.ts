import { toast, toastError, toastSuccess } from './message'
import { t } from '@/locale'

/** The messages after copying, as keys of the catalogue. */
export interface CopyTexts {
  done?: string
  failed?: string
}

/** Copies the text and shows a message. Returns whether it worked. */
export async function copyText(
  text: string,
  { done = 'common.copySuccessfully', failed = 'common.copyFailed' }: CopyTexts = {},
): Promise<boolean> {
  if (!text) {
    toast(t('common.noContentToCopy'))
    return false
  }
  const written = await navigator.clipboard?.writeText(text).then(
    () => true,
    () => false,
  )
  const copied = written || copyBySelection(text)
  if (copied) toastSuccess(t(done))
  else toastError(t(failed))
  return copied
}

/** Also works without https, and in web views that block the clipboard. */
function copyBySelection(text: string): boolean {
  const area = document.createElement('textarea')
  Object.assign(area, { value: text, readOnly: true })
  area.style.cssText = 'position: fixed; opacity: 0'
  document.body.append(area)
  area.select()
  try {
    return document.execCommand('copy')
  } finally {
    area.remove()
  }
}
