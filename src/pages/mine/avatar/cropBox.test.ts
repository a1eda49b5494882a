/*
 * Checks the geometry of the crop frame on a landscape picture of 600 by 300, where the shorter
 * side sets both the initial size and the minimum.
 */
import { expect, test } from 'vitest'
import { firstBox, moveBox, resizeBox } from './cropBox'

const photo = { width: 600, height: 300 }
const box = { left: 100, top: 100, right: 200, bottom: 200 }

test('the frame begins as a square in the middle', () => {
  // Half a side is 300 * 11 / 30 = 110, measured from the centre at (300, 150).
  expect(firstBox(photo)).toEqual({ left: 190, top: 40, right: 410, bottom: 260 })
})

test('moved against a side, the frame stops there and keeps its size', () => {
  expect(moveBox(box, -300, 20, photo)).toEqual({ left: 0, top: 120, right: 100, bottom: 220 })
  expect(moveBox(box, 900, 900, photo)).toEqual({ left: 500, top: 200, right: 600, bottom: 300 })
})

test('an edge leaves neither the picture nor too little to keep', () => {
  expect(resizeBox(box, ['right', 'bottom'], 900, 50, photo)).toEqual({ ...box, right: 600, bottom: 250 })
  // The minimum is 300 / 8 = 37.5, so the right edge stops at 100 + 37.5; `dy` has no effect
  // because no horizontal edge is named.
  expect(resizeBox(box, ['right'], -900, -900, photo)).toEqual({ ...box, right: 137.5 })
  expect(resizeBox(box, ['left', 'top'], 900, -900, photo)).toEqual({ ...box, left: 162.5, top: 0 })
})
