/** The part of a picture to keep, in pixels of the picture. */
export interface Box {
  left: number
  top: number
  right: number
  bottom: number
}
export type Edge = keyof Box

interface Size {
  width: number
  height: number
}

const between = (value: number, least: number, most: number) => Math.min(Math.max(value, least), most)

/** The initial frame: a square in the middle. */
export function firstBox({ width, height }: Size): Box {
  const half = (Math.min(width, height) * 11) / 30
  return {
    left: width / 2 - half,
    top: height / 2 - half,
    right: width / 2 + half,
    bottom: height / 2 + half,
  }
}

/** Moves the frame. It keeps its size and stays within the picture. */
export function moveBox(
  { left, top, right, bottom }: Box,
  dx: number,
  dy: number,
  { width, height }: Size,
): Box {
  const x = between(dx, -left, width - right)
  const y = between(dy, -top, height - bottom)
  return { left: left + x, top: top + y, right: right + x, bottom: bottom + y }
}

/** Moves edges of the frame. They stay within the picture and keep a minimum distance. */
export function resizeBox(box: Box, edges: Edge[], dx: number, dy: number, { width, height }: Size): Box {
  const least = Math.min(width, height) / 8
  const moved = { ...box }
  for (const edge of edges) {
    if (edge === 'left') moved.left = between(box.left + dx, 0, box.right - least)
    if (edge === 'right') moved.right = between(box.right + dx, box.left + least, width)
    if (edge === 'top') moved.top = between(box.top + dy, 0, box.bottom - least)
    if (edge === 'bottom') moved.bottom = between(box.bottom + dy, box.top + least, height)
  }
  return moved
}
