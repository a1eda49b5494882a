/*
 * Checks the rules of the ticket detail page: the actions on offer, the locked controls, the
 * current step, the first tab and the bodies that are sent. The tables for actions and controls
 * name only what differs from the state in `standing`.
 */
import { describe, expect, it } from 'vitest'
import { completionBody, lacksFee, saveBody, towingFee } from './bodies'
import { barActions, menuActions, usable, type Standing } from './rules'
import { currentStep, stepName } from './steps'
import { firstTab } from './tabs'

/**
 * The starting point is a towing in status '0', with no arrival, no trip lines and an unconfirmed
 * fee. A row that gives no status therefore tests the first step of the work.
 */
const standing = (given: Partial<Standing>): Standing => ({
  status: '0',
  mode: '3',
  type: '1',
  method: '1',
  feeType: '2',
  feeConfirmed: false,
  cancelWaits: false,
  hasArrived: false,
  hasTripLines: false,
  ...given,
})

const [assign, dispatch, cancel] = ['assignWork', 'dispatchToStore', 'cancelService']

// Each row holds a state, the bar and the menu, both in their order. In mode '1' the next step
// depends on `hasArrived`: false offers the pickup, true the start, null both, and undefined only
// saving. In status '2', assigning and dispatching move from the menu to the bar. The unknown
// status '99' offers nothing.
it.each<[Partial<Standing>, string[], string[]]>([
  [{ status: '1' }, ['save'], [assign, dispatch, cancel]],
  [{ status: '2' }, ['save', dispatch, assign], [cancel]],
  [{ status: '2', cancelWaits: true }, ['save', dispatch, assign], []],
  [{ mode: '2' }, ['save', 'startProcessing'], [assign, dispatch, cancel]],
  [{ mode: '1' }, ['save', 'markVehiclePickedUp'], [assign, cancel]],
  [{ mode: '1', hasArrived: true }, ['save', 'startProcessing'], [assign, cancel]],
  [{ mode: '1', hasArrived: undefined }, ['save'], [assign, cancel]],
  [{ mode: '1', hasArrived: null }, ['save', 'markVehiclePickedUp', 'startProcessing'], [assign, cancel]],
  [{ mode: '3' }, ['save', 'markVehicleDispatched'], [assign, dispatch, cancel]],
  [{ mode: '' }, [], [assign, dispatch, cancel]],
  [{ status: '11' }, ['save', 'markVehicleDispatched', 'markVehiclePickedUp'], [assign, dispatch]],
  [{ status: '11', mode: '1' }, ['save'], [assign, dispatch]],
  [{ status: '12' }, ['save', 'startProcessing'], [assign]],
  [{ status: '12', mode: '1' }, ['save'], [assign]],
  [{ status: '3' }, ['save', 'consultationCompleted', 'serviceCompleted'], [assign, cancel]],
  [
    { status: '3', cancelWaits: true },
    ['save', 'cancelWorkOrderRequest'],
    [assign, 'cancelWorkOrderRequest'],
  ],
  [{ status: '4' }, ['returnToProcessing'], []],
  [{ status: '5' }, [], []],
  [{ status: '6' }, [], []],
  [{ status: '99' }, [], []],
])('offers the bar and the menu of %j', (given, bar, menu) => {
  expect(barActions(standing(given))).toEqual(bar)
  expect(menuActions(standing(given))).toEqual(menu)
})

// The text lists the locked controls in the order in which `usable` returns them. In status '11'
// the standard state locks nothing, so the rows that add one field to it show the effect of that
// field alone. Trip lines that have not loaded lock as much as existing ones, because the rule
// asks for exactly false. In the last row `addInvoice` is not locked, since it depends on
// `feeConfirmed` alone.
it.each<[Partial<Standing>, string]>([
  [{}, 'addItinerary'],
  [{ status: '11' }, ''],
  [{ status: '11', type: '2' }, 'mode'],
  [{ status: '11', hasArrived: true }, 'mode'],
  [{ status: '11', hasTripLines: true }, 'mode method'],
  [{ status: '11', hasTripLines: undefined }, 'mode method'],
  [{ status: '12' }, 'mode'],
  [{ status: '3' }, 'mode plate'],
  [{ status: '11', mode: '2' }, 'method plate addPhoto removeFile'],
  [{ status: '11', method: '2' }, 'feeType amount addProof'],
  [{ status: '11', method: '' }, 'amount addProof'],
  [{ status: '11', feeType: '1' }, 'amount addProof'],
  [{ status: '11', feeConfirmed: true }, 'feeType amount addInvoice'],
  [
    { status: '4', hasTripLines: true },
    'mode method plate addPhoto removeFile feeType amount addProof addItinerary',
  ],
])('locks the controls of %j: "%s"', (given, locked) => {
  const controls = Object.entries(usable(standing(given)))
  // `flatMap` drops the empty arrays, so only the names of locked controls remain.
  expect(controls.flatMap(([name, can]) => (can ? [] : name)).join(' ')).toBe(locked)
})

// The last step with progress 1 is the current one, even if a 2 follows. Without a 1 it is the
// last 2, and without either the result is -1.
it.each([
  [[2, 1, 1, 0], 2],
  [[2, 2, 0], 1],
  [[1, 2, 0], 0],
  [[0, 5, 0], -1],
])('finds the current step of %j', (progresses, current) =>
  expect(currentStep(progresses.map(progress => ({ progress })))).toBe(current),
)

it('names a step that it does not know as unknown', () => {
  expect([8, 9, null].map(status => stepName({ status }))).toEqual([
    'workOrder.steps.8',
    'workOrder.unknownStatus',
    'workOrder.unknownStatus',
  ])
})

// `current` takes precedence over `from`. Every plain object inherits `constructor`, so this value
// must not be taken for a known origin.
it.each([
  [{}, 'basic'],
  [{ current: '0' }, 'progress'],
  [{ from: 'reviewManagement' }, 'evaluation'],
  [{ from: 'reviewManagement', current: '2' }, 'processing'],
  [{ from: 'sparePart', current: '17' }, 'service'],
  [{ from: 'constructor' }, 'basic'],
])('opens the link %j on its tab', (query, tab) => expect(firstTab(query)).toBe(tab))

describe('what is sent', () => {
  const keys = { orderCode: 'GD1', richOrderCode: 'GD12026' }
  const { richOrderCode } = keys

  it('takes a fee that is proven by invoice from the one invoice, once the invoices are known', () => {
    const invoice = { id: '1', invoiceTotal: 150 }
    const byInvoice = { repairFeeType: '1', repairFee: 99 }
    // No invoice, one and two: only the single invoice gives its total.
    const fees = [[], [invoice], [invoice, invoice]].map(invoices => towingFee(byInvoice, invoices))
    expect(fees).toEqual([0, 150, 0])
    expect(towingFee({ repairFeeType: '2', repairFee: 99 }, [invoice])).toBe(99)
    // Without the second argument the invoices have not loaded, so the entered 99 stays.
    expect(towingFee(byInvoice)).toBe(99)
  })

  it('saves a fee of 0, but no empty one', () => {
    // This is the combination that requires a fee. With the method '2' below, an empty one is
    // accepted.
    const outside = { pullRepairMethod: '1', repairFeeType: '2' }
    expect(['', 0].map(repairFee => lacksFee({ ...outside, repairFee }))).toEqual([true, false])
    expect(lacksFee({ ...outside, pullRepairMethod: '2', repairFee: '' })).toBe(false)
  })

  it('saves every edit in its place, and the judgement under this order', () => {
    const base = { serviceMode: '3', pullRepairMethod: '1' }
    const process = { dispatchVehicleNumber: '浙A1', repairFee: '12.00', repairFeeType: '2' }
    // The judgement carries a foreign `orderNo`, which 'GD1' has to replace.
    const bill = { id: 'B1', internalJudgmentData: { judgmentStatus: 2, orderNo: 'other' } }
    expect(saveBody(keys, { ...base, ...process, storeDiscountFee: 5 }, bill)).toEqual({
      richOrderCode,
      consumerBillSummaryDTO: { id: 'B1', storeDiscountFee: 5 },
      orderBaseSaveDTO: { richOrderCode, ...base },
      orderProcessSaveDTO: { richOrderCode, ...process },
      partJudgmentDTO: { richOrderCode, judgmentStatus: 2, orderNo: 'GD1' },
    })
  })

  it('completes with empty coordinates and no advisor fields where there are none', () => {
    // The head has an `id` of its own, which must not be sent in place of the '7' from the base.
    const head = { ...keys, id: 'of the head', serviceMode: '2' }
    // `toStrictEqual` also fails on keys whose value is undefined, so the advisor's fields must
    // really be absent.
    expect(completionBody(head, { id: '7', serviceType: '1' }, { completedMode: 2 })).toStrictEqual({
      ...keys,
      id: '7',
      completedMode: 2,
      serviceType: '1',
      serviceMode: '2',
      userLatitude: '',
      userLongitude: '',
    })
  })
})
