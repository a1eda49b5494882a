import { RequestError } from '@/signin/request'

/** For `.catch` on a call that the screen can do without: shows neither a message nor the error page. */
export function quietly(error: unknown): undefined {
  if (!(error instanceof RequestError)) throw error
  error.claim()
}
