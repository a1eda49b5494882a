// The possible actions of a work order, depending on its state.
import {
  feeProof,
  isOver,
  serviceMode,
  serviceType,
  towedBy,
  workOrderStatus,
} from '@/components/workOrder/status'

/** The state of a work order. Codes are texts; missing ones are empty. */
export interface Standing {
  status: string
  /** A `serviceMode`. */
  mode: string
  /** A `serviceType`. */
  type: string
  /** For a towing: a value of `towedBy`. */
  method: string
  /** A `feeProof`. */
  feeType: string
  feeConfirmed: boolean
  /** The customer has asked for a cancellation, which has not been decided. */
  cancelWaits: boolean
  /** These two are undefined until they have loaded. `hasArrived` is null if the backend refuses to tell. */
  hasArrived?: boolean | null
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

const { created, toAssign, toStart, vehicleSent, pickedUp, inProgress, completed } = workOrderStatus
const { homeVisit, inStore, towing } = serviceMode
const among = (code: string, ...codes: string[]) => codes.includes(code)

/** An open order can be saved and has a menu. */
export const isOpen = ({ status }: Standing) =>
  among(status, created, toAssign, toStart, vehicleSent, pickedUp, inProgress)
export const isClosed = ({ status }: Pick<Standing, 'status'>) => isOver(status)
/** Parts, services and gifts can only be added during the work. */
export const linesLocked = ({ status }: Standing) =>
  isOver(status) || among(status, created, toAssign, toStart, vehicleSent, pickedUp)

function firstStep({ mode, hasArrived }: Standing): Action[] {
  if (mode === inStore) return ['save', 'startProcessing']
  if (mode === towing) return ['save', 'markVehicleDispatched']
  if (mode !== homeVisit) return []
  if (hasArrived === undefined) return ['save']
  // the engineer knows which of the two comes next
  if (hasArrived === null) return ['save', 'markVehiclePickedUp', 'startProcessing']
  return ['save', hasArrived ? 'startProcessing' : 'markVehiclePickedUp']
}

export function barActions(order: Standing): Action[] {
  const isTowed = order.mode === towing
  const byStatus: Record<string, Action[]> = {
    [created]: ['save'],
    [toAssign]: ['save', 'dispatchToStore', 'assignWork'],
    [toStart]: firstStep(order),
    [vehicleSent]: isTowed ? ['save', 'markVehicleDispatched', 'markVehiclePickedUp'] : ['save'],
    [pickedUp]: isTowed ? ['save', 'startProcessing'] : ['save'],
    [inProgress]: order.cancelWaits
      ? ['save', 'cancelWorkOrderRequest']
      : ['save', 'consultationCompleted', 'serviceCompleted'],
    [completed]: ['returnToProcessing'],
  }
  return byStatus[order.status] ?? []
}

export function menuActions({ status, mode, cancelWaits }: Standing): Action[] {
  const offered: [Action, boolean][] = [
    ['assignWork', among(status, created, toStart, vehicleSent, pickedUp, inProgress)],
    ['dispatchToStore', among(status, created, vehicleSent) || (status === toStart && mode !== homeVisit)],
    ['cancelService', among(status, created, toAssign, toStart, inProgress) && !cancelWaits],
    ['cancelWorkOrderRequest', status === inProgress && cancelWaits],
  ]
  return offered.filter(([, holds]) => holds).map(([action]) => action)
}

export const offers = (order: Standing, action: Action) =>
  [...barActions(order), ...menuActions(order)].includes(action)

/** The controls that can be used, on all tabs. */
export function usable(order: Standing) {
  const { status, mode, type, method, feeType, feeConfirmed, hasArrived, hasTripLines } = order
  const open = !isClosed(order)
  const goesOut = open && mode !== inStore
  const feeOpen = open && method !== towedBy.maker && !feeConfirmed
  const isTowedRescue = mode === towing && type === serviceType.rescue
  return {
    mode:
      open &&
      !among(status, inProgress, pickedUp) &&
      !isTowedRescue &&
      hasTripLines === false &&
      hasArrived === false,
    method: open && mode === towing && hasTripLines === false,
    plate: goesOut && status !== inProgress,
    addPhoto: goesOut,
    /** For photos and proofs. */
    removeFile: goesOut,
    feeType: feeOpen,
    amount: feeOpen && !!method && feeType !== feeProof.invoice,
    addProof: open && method === towedBy.outsider && feeType !== feeProof.invoice,
    addInvoice: !feeConfirmed,
    addItinerary: open && !among(status, created, toAssign, toStart),
  }
}

export type Controls = ReturnType<typeof usable>
