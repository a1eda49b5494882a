import { toastError } from '@/shell/message'
import { goBack } from '@/shell/pages'

/**
 * Shows the message, and closes the page once the user has had time to read it. By default, the page was opened without
 * its record.
 */
export async function closeWithNotice(text: string, say = toastError) {
  say(text)
  await new Promise(resolve => setTimeout(resolve, 1500))
  await goBack()
}
