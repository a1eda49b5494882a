import { openFullScreen } from './fullScreen'

const loadView = () => import('./ScannerView.vue')

/** The text of a code that the user scans, types, or has in a picture. The hint stands below the frame. */
export const scanCodeWithHint = (hint?: string): Promise<string> => openFullScreen(loadView, { hint })
