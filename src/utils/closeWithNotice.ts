import { toastError } from '@/shell/message'
import { goBack, topPage } from '@/shell/pages'

/**
 * Shows the message, and closes the page once the user has had time to read it. By default, the page was opened without
 * its record.
 */
export async function closeWithNotice(text: string, say = toastError) {
  const page = topPage.value
  say(text)
  await new Promise(resolve => setTimeout(resolve, 1500))
  if (page === topPage.value) await goBack()
}
