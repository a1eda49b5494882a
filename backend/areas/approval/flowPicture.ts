/*
 * Builds the bytes of a palette PNG by hand: each pixel gets a colour index from its distance to
 * the box edges, zlib compresses the rows, and a helper frames each part with its length and
 * checksum.
 */
import { crc32, deflateSync } from 'node:zlib'

const width = 1000
const height = 220

function chunk(type: string, data: Buffer) {
  const named = Buffer.concat([Buffer.from(type), data])
  const length = Buffer.alloc(4)
  length.writeUInt32BE(data.length)
  const sum = Buffer.alloc(4)
  sum.writeUInt32BE(crc32(named))
  return Buffer.concat([length, named, sum])
}

/**
 * Draws the steps of a process as boxes in a row, with the current one filled. Returns a PNG, like the workflow
 * service.
 */
export function flowPicture(steps: number, current: number) {
  const [white, grey, green] = [0, 1, 2]
  const pitch = width / steps
  const colourAt = (x: number, y: number) => {
    const step = Math.floor(x / pitch)
    // Distances to the four box edges, negative outside. With 4 steps the pitch is 250, so each
    // box is 190 wide and spans y 60 to 160.
    const [left, top] = [x - step * pitch - 30, y - 60]
    const [right, bottom] = [pitch - 60 - left, 100 - top]
    const edge = Math.min(left, top, right, bottom)
    if (edge < 0) return Math.abs(y - 110) < 2 && x > 30 && x < width - 30 ? grey : white
    return step === current ? green : edge < 3 ? grey : white
  }
  // One extra byte per row holds PNG's filter type; the zero from alloc means unfiltered.
  const pixels = Buffer.alloc((width + 1) * height)
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) pixels[y * (width + 1) + 1 + x] = colourAt(x, y)

  const header = Buffer.alloc(13)
  header.writeUInt32BE(width, 0)
  header.writeUInt32BE(height, 4)
  header.set([8, 3], 8)
  return Buffer.concat([
    Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]),
    chunk('IHDR', header),
    chunk('PLTE', Buffer.from('ffffff8a959a0a7a6b', 'hex')),
    chunk('IDAT', deflateSync(pixels)),
    chunk('IEND', Buffer.alloc(0)),
  ])
}
