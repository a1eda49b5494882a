/**
 * Remembers which page the running code belongs to. If the user leaves that page during a long check, the question that
 * follows must not appear on another page.
 */
import { topPage, type Page } from './pages'

let acting: Page | undefined

export const hasLeft = () => !!acting && acting !== topPage.value

/** Assigns the following code to the page, until its next wait for the backend or the user. */
export function actFor(page: Page | undefined) {
  acting = page
  setTimeout(() => (acting = undefined))
}

/** For these waits: the code after `wait` belongs to the same page as the code before it. */
export async function goingOn<Result>(wait: Promise<Result>): Promise<Result> {
  const page = acting
  try {
    return await wait
  } finally {
    actFor(page)
  }
}
