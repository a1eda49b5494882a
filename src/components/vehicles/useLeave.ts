import { usePage } from '@/shell/page'
import { goBack, topPage } from '@/shell/pages'

/** Goes back at the end of an action, unless the user has already left the page. */
export function useLeave() {
  const page = usePage()
  return async () => topPage.value === page && goBack()
}
