import { expect, it } from 'vitest'
import { useSerials } from './useSerials'

it('has a place for each unit, and keeps what was entered before', () => {
  const places = (known: string[], needed: number) => useSerials(known, needed).serials.value
  expect(places([], 2)).toEqual(['', ''])
  expect(places([], 0)).toEqual([])
  expect(places([], NaN)).toEqual([])
  expect(places([], 2.9)).toEqual(['', ''])
  // the quantity went up, or down
  expect(places(['A', 'B'], 3)).toEqual(['A', 'B', ''])
  expect(places(['A', 'B', 'C'], 2)).toEqual(['A', 'B', 'C'])
})

it('fills the free places from the current one on, each number once, and says what is left', () => {
  const { serials, enter, entered, isFull } = useSerials(['A', '', '', '', ''], 5)
  expect(enter(['B', 'A', 'B', 'C'], 3)).toEqual({ twice: ['A', 'B'], left: [] })
  expect(serials.value).toEqual(['A', '', '', 'B', 'C'])
  expect(enter(['D', 'E', 'F'], 3)).toEqual({ twice: [], left: ['F'] })
  expect(serials.value).toEqual(['A', 'D', 'E', 'B', 'C'])
  expect([entered.value, isFull.value]).toEqual([5, true])
})

it('tells which earlier place has the same number', () => {
  expect(useSerials(['A', '', 'A', '', 'A'], 5).twins.value).toEqual([0, 0, 1, 0, 1])
})
