import { expect, it } from 'vitest'
import { countsAfter } from './stockTable'

const before = { all: 9, A01: 4, A02: 5 }

it('counts each category and their sum anew, forgetting those that the reply leaves out', () => {
  const counted = [
    { productCategoryCode: 'A01', totalQty: '2' },
    { productCategoryCode: 'A03', totalQty: 10 },
    { productCategoryCode: 'A04', totalQty: null },
  ]
  expect(countsAfter(before, counted)).toEqual({ all: 12, A01: 2, A03: 10, A04: 0 })
})

it.each([[[]], [null], [undefined]])('keeps the counts when a reply has %j for them', none => {
  expect(countsAfter(before, none)).toEqual(before)
})
