import { contentText } from './reportEdits'
import { usePending } from './usePending'
import { t } from '@/locale'
import { Cancelled, toast } from '@/shell/message'

/** Ends an action if what it is about came only after the tap. `label`: the text that names it. */
export function readFirst(label = 'app.pageContent'): never {
  toast(t('app.readFirst', { name: t(label) }))
  throw new Cancelled()
}

/**
 * For what may still be loading at the tap that sends the page, such as an amount. The returned function ends the action
 * if `shown` has changed since then.
 */
export function useSeen(shown: () => unknown, label?: string) {
  let seen: string
  usePending(() => void (seen = contentText(shown())))
  return () => contentText(shown()) === seen || readFirst(label)
}
