import { toast, toastError, toastSuccess } from './message'
import { t } from '@/locale'

/** Copies, and tells the user so. */
export async function copyText(text: string) {
  if (!text) return toast(t('common.noContentToCopy'))
  const copied = await navigator.clipboard?.writeText(text).then(
    () => true,
    () => false,
  )
  if (copied || copyBySelection(text)) toastSuccess(t('common.copySuccessfully'))
  else toastError(t('common.copyFailed'))
}

/** The way that also works without a secure connection and in web views that keep their clipboard closed. */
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
