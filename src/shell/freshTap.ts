import { chooseOption } from './message'

/**
 * Browsers open file choosers and the share sheet only within seconds of a tap, and otherwise fail silently. If the last
 * tap is too old, this asks for a new one on a button with the name of the action.
 */
export async function freshTap(action: string) {
  if (navigator.userActivation?.isActive === false) await chooseOption([action])
}
