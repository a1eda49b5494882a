/**
 * For which page the code acts that runs right now. A check may take long, and when it ends its user may have left: what
 * it then wants to ask must not lie on another page.
 */
import { topPage, type Page } from './pages'

let acting: Page | undefined

export const hasLeft = () => !!acting && acting !== topPage.value

/** What the page does now, up to its next wait for the backend or the user, belongs to it. */
export function actFor(page: Page | undefined) {
  acting = page
  setTimeout(() => (acting = undefined))
}

/** For these waits: what follows belongs to the same page as what came before. */
export async function goingOn<Result>(wait: Promise<Result>): Promise<Result> {
  const page = acting
  try {
    return await wait
  } finally {
    actFor(page)
  }
}
