// What can be done with a work order, by where it stands.

/** Codes are texts here, and empty where the order has none. */
export interface Standing {
  status: string
  /** "1" home visit, "2" in the store, "3" towing. */
  mode: string
  type: string
  /** Of a towing: "1" by an outside company, "2" at the maker's rates. */
  method: string
  /** "1" proven by an invoice, "2" by photos. */
  feeType: string
  feeConfirmed: boolean
  /** The customer has asked to cancel, and nobody has answered. */
  cancelWaits: boolean
  /** These two are unknown until their call has answered. */
  hasArrived?: boolean
  hasTripLines?: boolean
}

export type Action =
  | 'save'
  | 'dispatchToStore'
  | 'assignWork'
  | 'startProcessing'
  | 'consultationCompleted'
  | 'serviceCompleted'
  | 'markVehiclePickedUp'
  | 'markVehicleDispatched'
  | 'returnToProcessing'
  | 'cancelWorkOrderRequest'
  | 'cancelService'

const among = (code: string, ...codes: string[]) => codes.includes(code)

/** An open order can be saved, and has a more-menu. */
export const isOpen = ({ status }: Standing) => among(status, '1', '2', '0', '11', '12', '3')
export const isClosed = ({ status }: Pick<Standing, 'status'>) => among(status, '4', '5', '6')
/** Parts, services and gifts can be added only while the work is being done. */
export const linesLocked = ({ status }: Standing) => among(status, '0', '1', '2', '4', '5', '6', '11', '12')

function firstStep({ mode, hasArrived }: Standing): Action[] {
  if (mode === '2') return ['save', 'startProcessing']
  if (mode === '3') return ['save', 'markVehicleDispatched']
  if (mode !== '1') return []
  if (hasArrived === undefined) return ['save']
  return ['save', hasArrived ? 'startProcessing' : 'markVehiclePickedUp']
}

export function barActions(order: Standing): Action[] {
  const isTowed = order.mode === '3'
  const byStatus: Record<string, Action[]> = {
    1: ['save'],
    2: ['save', 'dispatchToStore', 'assignWork'],
    0: firstStep(order),
    11: isTowed ? ['save', 'markVehicleDispatched', 'markVehiclePickedUp'] : ['save'],
    12: isTowed ? ['save', 'startProcessing'] : ['save'],
    3: order.cancelWaits
      ? ['save', 'cancelWorkOrderRequest']
      : ['save', 'consultationCompleted', 'serviceCompleted'],
    4: ['returnToProcessing'],
  }
  return byStatus[order.status] ?? []
}

export function menuActions({ status, mode, cancelWaits }: Standing): Action[] {
  const offered: [Action, boolean][] = [
    ['assignWork', among(status, '1', '0', '11', '12', '3')],
    ['dispatchToStore', among(status, '1', '11') || (status === '0' && mode !== '1')],
    ['cancelService', among(status, '1', '2', '0', '3') && !cancelWaits],
    ['cancelWorkOrderRequest', status === '3' && cancelWaits],
  ]
  return offered.filter(([, holds]) => holds).map(([action]) => action)
}

export const offers = (order: Standing, action: Action) =>
  [...barActions(order), ...menuActions(order)].includes(action)

/** Which controls of the tabs can be used. */
export function usable(order: Standing) {
  const { status, mode, type, method, feeType, feeConfirmed, hasArrived, hasTripLines } = order
  const open = !isClosed(order)
  const goesOut = open && mode !== '2'
  const feeOpen = open && method !== '2' && !feeConfirmed
  const isTowedRescue = mode === '3' && type === '2'
  return {
    mode:
      open && !among(status, '3', '12') && !isTowedRescue && hasTripLines === false && hasArrived === false,
    method: mode === '3' && hasTripLines === false,
    plate: goesOut && status !== '3',
    addPhoto: goesOut,
    /** For both photos and proofs. */
    removeFile: goesOut,
    feeType: feeOpen,
    amount: feeOpen && !!method && feeType !== '1',
    addProof: open && method === '1' && feeType !== '1',
    addInvoice: !feeConfirmed,
    addItinerary: open && !among(status, '0', '1', '2'),
  }
}

export type Controls = ReturnType<typeof usable>
