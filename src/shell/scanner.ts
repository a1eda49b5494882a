import { openFullScreen } from './fullScreen'

const loadView = () => import('./ScannerView.vue')

/** The text of a code that the user scans, types, or has in a picture. The hint stands below the frame. */
export const scanCodeWithHint = (hint?: string): Promise<string> => openFullScreen(loadView, { hint })

/** One code after the other. `take` says what became of each, and nothing once it needs no more. */
export const scanCodes = (take: (code: string) => string | undefined, hint?: string): Promise<string> =>
  openFullScreen(loadView, { hint, take })
