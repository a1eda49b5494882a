import type { Action } from './flows'
import type { OrderControl } from '@/components/ordering/orders/OrderBar.vue'

const looks: Record<Action, Omit<OrderControl<Action>, 'action'>> = {
  draft: { label: 'inventoryTransfer.saveDraft' },
  delete: { label: 'inventoryTransfer.delete', type: 'danger' },
  submit: { label: 'inventoryTransfer.submit', type: 'primary' },
  update: { label: 'inventoryTransfer.submit', type: 'primary' },
  withdraw: { label: 'inventoryTransfer.withdraw' },
  ship: { label: 'inventoryTransfer.ship', type: 'primary' },
  sign: { label: 'inventoryTransfer.signOff', type: 'primary' },
}

/** The buttons for these actions, for `OrderBar`. */
export const controlsOf = <One extends Action>(actions: One[]) =>
  actions.map(action => ({ action, ...looks[action] }))
