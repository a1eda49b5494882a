import { t } from '@/locale'
import { RequestError, tell } from '@/signin/failure'

/** Fails if a successful reply has no record. */
export function noRecord(): never {
  const error = new RequestError(404, t('app.noData'))
  tell(error)
  throw error
}

/** Like `Promise.all`, but only the first failure is shown to the user. */
export async function together<Calls extends Promise<unknown>[]>(...calls: Calls) {
  let hasFailed = false
  for (const call of calls)
    call.catch((error: RequestError) => {
      if (hasFailed) error.claim?.()
      hasFailed = true
    })
  return Promise.all(calls)
}
