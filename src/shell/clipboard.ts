import { toast, toastError, toastSuccess } from './message'
import { t } from '@/locale'

/** The catalogue keys of the messages that are shown after copying. */
export interface CopyTexts {
  done?: string
  failed?: string
}

export const orderNoCopied: CopyTexts = {
  done: 'sparePartsOrder.messages.copySuccess',
  failed: 'sparePartsOrder.messages.copyFail',
}

/** Copies, tells the user so, and answers whether it did. */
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
