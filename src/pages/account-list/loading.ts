import { t } from '@/locale'
import { RequestError, tell } from '@/signin/failure'

/** For a call that succeeded without its record: it fails like any other. */
export function noRecord(): never {
  const error = new RequestError(404, t('app.noData'))
  tell(error)
  throw error
}

/** Like `Promise.all`, but the user hears only of the first failure, not of each. */
export async function together<Calls extends Promise<unknown>[]>(...calls: Calls) {
  let hasFailed = false
  for (const call of calls)
    call.catch((error: RequestError) => {
      if (hasFailed) error.claim?.()
      hasFailed = true
    })
  return Promise.all(calls)
}
