/** A level of the cart or the confirmation page. Only the lowest level stores its tick; those above derive theirs. */
export interface Tickable {
  checked: boolean
  below?: Tickable[]
  /** Bundles are ticked together with their level, but do not affect its tick. */
  bundles?: { checked: boolean; packageQty: number }[]
}

export const isTicked = ({ checked, below }: Tickable): boolean =>
  below?.length ? below.every(isTicked) : checked

export function tick(node: Tickable, checked: boolean) {
  node.checked = checked
  for (const one of node.below ?? []) tick(one, checked)
  for (const bundle of node.bundles ?? []) bundle.checked = checked && bundle.packageQty > 0
}
