import { toastError } from '@/shell/message'
import { usePage } from '@/shell/page'
import { goBack, topPage } from '@/shell/pages'

/** For a page that was opened without what it should show: says so, and closes once that could be read. */
export function closeWithNotice(text: string) {
  const page = usePage()
  toastError(text)
  setTimeout(() => topPage.value === page && void goBack(), 1500)
}
