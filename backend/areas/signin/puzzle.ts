import { randomInt, randomUUID } from 'node:crypto'
import type { Puzzle } from '@/api/entry'

const width = 330
const height = 155
const size = 46
/** The tolerance for the position of the piece, in pixels. */
const tolerance = 6

const places = new Map<string, number>()

const address = (svg: string) => `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`

/** A random landscape with hills, so that the gap can be recognised. */
function scenery() {
  const hue = randomInt(360)
  const hill = (level: number, light: number) => {
    const tops = Array.from({ length: 7 }, (_, i) => `${i * 55} ${level + randomInt(-18, 18)}`)
    return `<path fill="hsl(${hue} 45% ${light}%)" d="M0 ${height} L${tops.join(' L')} L${width} ${height}z"/>`
  }
  return `<rect width="${width}" height="${height}" fill="hsl(${hue} 60% 86%)"/>
    <circle cx="${randomInt(40, 290)}" cy="38" r="18" fill="hsl(${hue + 40} 90% 75%)"/>
    ${hill(62, 72)}${hill(88, 58)}${hill(118, 42)}`
}

/** Creates a puzzle. The piece belongs `left` pixels from the left edge, which only the server knows. */
export function newPuzzle(): Puzzle {
  const token = randomUUID()
  const left = randomInt(90, width - size - 10)
  const top = randomInt(10, height - size - 10)
  places.set(token, left)
  const picture = scenery()
  const shape = `M${left + 1} ${top + 13}h15a8 8 0 1 1 14 0h15v32h-44v-9a7 7 0 1 0 0-14z`
  const svg = (box: string, content: string) =>
    address(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}">${content}</svg>`)
  return {
    token,
    width,
    height,
    background: svg(`0 0 ${width} ${height}`, `${picture}<path d="${shape}" fill="#0009" stroke="#fff"/>`),
    piece: svg(
      `${left} ${top} ${size} ${size}`,
      `<clipPath id="p"><path d="${shape}"/></clipPath><g clip-path="url(#p)">${picture}</g>
       <path d="${shape}" fill="none" stroke="#fff" stroke-width="2"/>`,
    ),
    pieceSize: size,
    pieceTop: top,
  }
}

/** Checks a solution. Each puzzle can only be tried once. */
export function isSolved(token: string, left: number) {
  const place = places.get(token)
  places.delete(token)
  return place !== undefined && Math.abs(place - left) <= tolerance
}
