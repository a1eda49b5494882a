import { chooseOption } from './message'

/**
 * A browser opens choosers, the share sheet and new tabs only within seconds of a tap, and says nothing when it does
 * not. Where the last tap is too old, this asks for one on a button that names the action.
 */
export async function freshTap(action: string) {
  if (navigator.userActivation?.isActive === false) await chooseOption([action])
}
