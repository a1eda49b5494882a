import { usePage } from '@/shell/page'
import { goBack, topPage } from '@/shell/pages'

/** Goes back at the end of an action, unless the user has left the page meanwhile. */
export function useLeave() {
  const page = usePage()
  return async () => topPage.value === page && goBack()
}
