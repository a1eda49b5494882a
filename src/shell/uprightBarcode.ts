/** Barcodes are read along rows of pixels, so a long label that is held at an angle has to be turned upright first. */
type Picture = Pick<ImageData, 'data' | 'width' | 'height'>

const block = 32

/**
 * The angle of the bars from upright, in degrees clockwise. Each small block votes for the direction of its edges. Its
 * vote counts more if its edges agree, which they do in a barcode but not in text.
 */
export function slantOf({ data, width, height }: Picture): number | undefined {
  const green = (x: number, y: number) => data[(y * width + x) * 4 + 1]!
  const votes: { angle: number; weight: number }[] = []
  for (let top = 1; top + block < height; top += block) {
    for (let left = 1; left + block < width; left += block) {
      let [xx, yy, xy] = [0, 0, 0]
      for (let y = top; y < top + block; y += 2) {
        for (let x = left; x < left + block; x += 2) {
          // Scharr's weights, because plain differences distort the direction of thin bars
          const [a, b, c, d] = [
            green(x - 1, y - 1),
            green(x + 1, y - 1),
            green(x - 1, y + 1),
            green(x + 1, y + 1),
          ]
          const across = 3 * (b - a + d - c) + 10 * (green(x + 1, y) - green(x - 1, y))
          const down = 3 * (c - a + d - b) + 10 * (green(x, y + 1) - green(x, y - 1))
          xx += across * across
          yy += down * down
          xy += across * down
        }
      }
      const strength = Math.hypot(xx - yy, 2 * xy)
      if (!strength) continue
      const angle = (Math.atan2(2 * xy, xx - yy) * 90) / Math.PI
      votes.push({ angle, weight: strength * (strength / (xx + yy)) ** 8 })
    }
  }

  const apart = (angle: number, from: number) => ((angle - from + 270) % 180) - 90
  let best = { angle: 0, weight: 0 }
  for (let middle = -90; middle < 90; middle += 2) {
    const near = votes.filter(({ angle }) => Math.abs(apart(angle, middle)) < 4)
    const weight = sum(near.map(vote => vote.weight))
    if (weight <= best.weight) continue
    best = { weight, angle: middle + sum(near.map(vote => apart(vote.angle, middle) * vote.weight)) / weight }
  }
  return best.weight ? best.angle : undefined
}

const sum = (numbers: number[]) => numbers.reduce((total, one) => total + one, 0)

/** Turns the whole picture back by this angle, on a white ground. */
export function turnedBack(picture: ImageData, degrees: number): ImageData {
  const { width, height } = picture
  const source = Object.assign(document.createElement('canvas'), { width, height })
  source.getContext('2d', { willReadFrequently: true })!.putImageData(picture, 0, 0)

  const angle = (degrees * Math.PI) / 180
  const [cos, sin] = [Math.abs(Math.cos(angle)), Math.abs(Math.sin(angle))]
  const size = { width: Math.ceil(width * cos + height * sin), height: Math.ceil(width * sin + height * cos) }
  const context = Object.assign(document.createElement('canvas'), size).getContext('2d', {
    willReadFrequently: true,
  })!
  context.fillStyle = '#fff'
  context.fillRect(0, 0, size.width, size.height)
  context.translate(size.width / 2, size.height / 2)
  context.rotate(-angle)
  context.drawImage(source, -width / 2, -height / 2)
  return context.getImageData(0, 0, size.width, size.height)
}
