/*
 * Checks that the number of fields is the larger of the known numbers and the whole units needed,
 * so a smaller quantity discards no entered number.
 */
import { expect, it } from 'vitest'
import { useSerials } from './useSerials'

it('has a place for each unit, and keeps what was entered before', () => {
  const places = (known: string[], needed: number) => useSerials(known, needed).serials.value
  expect(places([], 2)).toEqual(['', ''])
  expect(places([], 0)).toEqual([])
  expect(places([], NaN)).toEqual([])
  expect(places([], 2.9)).toEqual(['', ''])
  // the quantity has increased or decreased
  expect(places(['A', 'B'], 3)).toEqual(['A', 'B', ''])
  expect(places(['A', 'B', 'C'], 2)).toEqual(['A', 'B', 'C'])
})
