import { openFullScreen } from './fullScreen'

const loadView = () => import('./ScannerView.vue')

/** The text of a code that the user scans, types or selects in a picture. The hint is shown below the frame. */
export const scanCodeWithHint = (hint?: string): Promise<string> => openFullScreen(loadView, { hint })
