/**
 * Knows on which page the running code began, also after its waits. If the user has left that page meanwhile, its
 * questions, messages and navigation must not appear on another one.
 */
import { topPage, type Page } from './pages'

/** The pages where an action has been: the one where it began, and those to which it has led the user. */
type Places = Set<Page | undefined>

let acting: Places | undefined

/** Applies until the next wait. */
function actFrom(places: Places) {
  acting = places
  queueMicrotask(() => (acting = undefined))
  return places
}

/** The page where the running action began, if the user has left it. */
export const leftPage = () => (hasLeft() ? [...acting!][0] : undefined)

export const hasLeft = () => !!acting && !acting.has(topPage.value)

/** Call it when another page has come to the top: if the running action has led there, it goes on there. */
export const moveAlong = () => void acting?.add(topPage.value)

/** Runs code that does not belong to the action that calls it. */
export function actApart(run: () => void) {
  const before = acting
  acting = undefined
  run()
  acting = before
}

/** The build puts `keepActing` and `goOn` around each wait, see scripts/keepActing.ts. */
export function keepActing<Result>(wait: Result | PromiseLike<Result>): Promise<() => Result> {
  const places = acting ?? actFrom(new Set([topPage.value]))
  return Promise.resolve(wait).then(
    result => () => (actFrom(places), result),
    (error: unknown) => () => {
      actFrom(places)
      throw error
    },
  )
}
export const goOn = <Result>(ended: () => Result): Result => ended()
