import { toastError } from '@/shell/message'
import { usePage } from '@/shell/page'
import { goBack, topPage } from '@/shell/pages'

/**
 * For a page that was opened without its record: shows the message, and closes the page once the user has had time to
 * read it.
 */
export function closeWithNotice(text: string) {
  const page = usePage()
  toastError(text)
  setTimeout(() => topPage.value === page && void goBack(), 1500)
}
