/*
 * Tests the vehicle lookup with the three service calls replaced by mocks. By default they
 * describe one activated vehicle, and each test queues only the replies that differ. The last test
 * runs the lookup through `useVehicle` to see its effect on the report.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useVehicle } from './useVehicle'
import { identify, isActivatedNow } from './vehicle'
import { RequestError } from '@/signin/request'

/**
 * `vi.mock` is moved above the imports, so the mocks its factories use have to be hoisted as well.
 */
const { pairs, activations, signDate } = vi.hoisted(() => ({
  pairs: vi.fn(),
  activations: vi.fn(),
  signDate: vi.fn(),
}))
vi.mock('@/api/productRecord', () => ({ fetchVehicleSnList: pairs, fetchVehicleActivationPage: activations }))
vi.mock('@/api/saleShipment', () => ({ fetchVehicleSignDate: signDate }))

const reply = (data: object) => ({ code: 200, success: true, data })
const page = (...records: object[]) => reply({ records })

beforeEach(() => {
  // The reset also drops one-time replies that an earlier test left unused.
  pairs.mockReset().mockResolvedValue(page({ vin: 'V', vehicleSn: 'S' }))
  activations
    .mockReset()
    .mockResolvedValue(page({ partName: 'L7', inStoreTime: 'stored', activateState: '1' }))
  signDate.mockReset().mockResolvedValue(reply({ signDate: 'signed' }))
})

test.each([
  ['vin', 'V', 'stored'],
  ['sn', 'S', 'signed'],
] as const)('by %s, both names are known and the sign date has its own source', async (by, code, date) => {
  expect(await identify(by, code)).toMatchObject({
    fields: { vin: 'V', sn: 'S', projectName: 'L7', signDate: date },
    signDateMissing: false,
    isActivated: true,
  })
  // The activation is searched by VIN in both cases, even if the SN was entered, because the pair
  // has supplied the VIN.
  expect(activations.mock.lastCall![0].items).toMatchObject([{ field: 'vin', fieldValue: 'V' }])
})

test('a code has to name exactly one vehicle, which has a record', async () => {
  // The first reply has no vehicle and the second has two, so both are unknown. The third call
  // gets the default single vehicle, and only its empty activation page makes it unrecorded.
  pairs.mockResolvedValueOnce(page()).mockResolvedValueOnce(page({}, {}))
  activations.mockResolvedValue(page())
  for (const outcome of ['unknown', 'unknown', 'unrecorded']) expect(await identify('vin', 'V')).toBe(outcome)
})

test('a sign date that could not be asked for is not called missing', async () => {
  // An answer without a date becomes '', which counts as missing. A failed call gives undefined,
  // which does not.
  signDate.mockResolvedValueOnce(reply({})).mockRejectedValueOnce(new RequestError(0, ''))
  expect(await identify('sn', 'S')).toMatchObject({ fields: { signDate: '' }, signDateMissing: true })
  expect(await identify('sn', 'S')).toMatchObject({ fields: { signDate: '' }, signDateMissing: false })
})

test('a failed check of the activation lets the submission go on', async () => {
  // Only the first call fails. The second gets the default state '1' and reports true.
  activations.mockRejectedValueOnce(new RequestError(500, ''))
  expect([await isActivatedNow({ sn: 'S' }), await isActivatedNow({ sn: 'S' })]).toEqual([false, true])
})

test('a part is kept for another vehicle of the same model only', async () => {
  const report = ref({ attachments: [], sn: 'S', modelCode: 'L7', partCode: 'P' })
  const { sn } = useVehicle(report)
  // The first run finds L7 again and keeps part P; the second finds L5, so the part is cleared.
  activations
    .mockResolvedValueOnce(page({ modelCode: 'L7' }))
    .mockResolvedValueOnce(page({ modelCode: 'L5' }))
  await sn.lookup.run()
  expect(report.value.partCode).toBe('P')
  await sn.lookup.run()
  expect(report.value).toMatchObject({ modelCode: 'L5', partCode: '' })
})
