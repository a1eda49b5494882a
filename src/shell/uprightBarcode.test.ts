import { expect, it } from 'vitest'
import { slantOf } from './uprightBarcode'

/** A long, low barcode label in the middle of a plain picture. */
function label(degrees: number, contrast = 100) {
  const [width, height] = [400, 400]
  const data = new Uint8ClampedArray(width * height * 4).fill(220)
  const [cos, sin] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)]
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [(i % width) - 200, Math.floor(i / width) - 200]
    const [along, across] = [x * cos + y * sin, y * cos - x * sin]
    if (Math.abs(along) < 180 && Math.abs(across) < 30)
      data.fill(220 - contrast * (1 + Math.sin(along)), i * 4, i * 4 + 3)
  }
  return { data, width, height }
}

it.each([-45, -15, 0, 7, 30, 45])('finds bars that are turned by %d degrees', degrees => {
  expect(Math.abs(slantOf(label(degrees))! - degrees)).toBeLessThan(1)
})

it('finds no slant in a blank picture', () => expect(slantOf(label(20, 0))).toBeUndefined())
