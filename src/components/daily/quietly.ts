import { RequestError } from '@/signin/request'

/** For `.catch` on what a screen can do without: nothing is said, and a lost network does not lead away. */
export function quietly(error: unknown): undefined {
  if (!(error instanceof RequestError)) throw error
  error.claim()
}
