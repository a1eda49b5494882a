/*
 * Checks which name, quantity and known numbers `enterSerials` hands to the sheet for each kind of
 * order. The sheet is mocked, so the test reads the arguments of the latest call.
 */
import { expect, it, vi } from 'vitest'
import { enterSerials } from './enterSerials'
import { openSheet } from '@/shell/sheets'

vi.mock('@/shell/sheets', () => ({ openSheet: vi.fn() }))

it('asks for as many numbers as the kind of order moves, starting with those it knows', () => {
  const line = { pctName: '电池', sparePartsName: '旧电池', pendShipQty: 1, orderQty: 2, sendQuantity: 3 }
  const asked = (...args: Parameters<typeof enterSerials>) => {
    void enterSerials(...args)
    return vi.mocked(openSheet).mock.lastCall![1]
  }
  const stored = { ...line, vehicleInfoList: ['A'] }
  // The stored A is left out for a wholesale order.
  expect(asked('wholesale', stored)).toMatchObject({ name: '电池', quantity: 1, known: [] })
  expect(asked('transfer', stored)).toMatchObject({ name: '电池', quantity: 2, known: ['A'] })
  expect(asked('factoryReturn', stored)).toMatchObject({ name: '旧电池', quantity: 3, known: ['A'] })
  expect(asked('stocking', { ...stored, snInfoList: ['B'] })).toMatchObject({ known: ['B'] })
  // An empty `snInfoList` counts as nothing entered, so the stored numbers are used.
  expect(asked('storeReturn', { ...stored, snInfoList: [] })).toMatchObject({ known: ['A'] })
})
