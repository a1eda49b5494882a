/** One level of the cart or the confirmation. Only the lowest keep a tick; those above follow from them. */
export interface Tickable {
  checked: boolean
  below?: Tickable[]
  /** Bundles take over a tick from the level above, but do not count towards it. */
  bundles?: { checked: boolean; packageQty: number }[]
}

export const isTicked = ({ checked, below }: Tickable): boolean =>
  below?.length ? below.every(isTicked) : checked

export function tick(node: Tickable, checked: boolean) {
  node.checked = checked
  if (!node.below?.length) return
  for (const one of node.below) tick(one, checked)
  for (const bundle of node.bundles ?? []) bundle.checked = checked && bundle.packageQty > 0
}
