import { openFullScreen } from './fullScreen'

/** The text of a code that the user scans, types, or has in a picture. The hint stands below the frame. */
export const scanCode = (hint?: string): Promise<string> =>
  openFullScreen(() => import('./ScannerView.vue'), { hint })
