import { beforeEach, expect, it, vi } from 'vitest'

const { readBarcodes } = vi.hoisted(() => ({ readBarcodes: vi.fn() }))
vi.mock('zxing-wasm/reader', () => ({ readBarcodes, prepareZXingModule: vi.fn() }))
vi.mock('./loadCode', () => ({ fetchOnce: vi.fn() }))

const picture = { width: 400, height: 300, data: new Uint8ClampedArray(400 * 300 * 4) } as ImageData
const square = (x: number, y: number) => [
  { x: x - 10, y: y - 10 },
  { x: x + 10, y: y - 10 },
  { x: x + 10, y: y + 10 },
  { x: x - 10, y: y + 10 },
]

async function onPhoneThatFinds(formats: string[], codes: { rawValue: string; cornerPoints: object[] }[]) {
  vi.stubGlobal(
    'BarcodeDetector',
    class {
      static getSupportedFormats = async () => formats
      detect = async () => codes
    },
  )
  vi.resetModules()
  return import('./codeReader')
}

beforeEach(() => {
  const [topLeft, , bottomRight] = square(200, 150)
  readBarcodes.mockReset().mockResolvedValue([{ text: 'fetched', position: { topLeft, bottomRight } }])
})

it('takes the code in the middle of a label with several', async () => {
  const { readCode } = await onPhoneThatFinds(
    ['qr_code', 'code_128'],
    [
      { rawValue: 'motor', cornerPoints: square(50, 40) },
      { rawValue: 'frame', cornerPoints: square(210, 160) },
      { rawValue: 'box', cornerPoints: square(350, 280) },
    ],
  )
  expect(await readCode(picture)).toBe('frame')
  expect(readBarcodes).not.toHaveBeenCalled()
})

it('helps a phone whose own reader never finds anything', async () => {
  const { readCode } = await onPhoneThatFinds(['qr_code', 'code_128'], [])
  expect(await readCode(picture)).toBeUndefined()
  expect(await readCode(picture, { alone: true })).toBe('fetched')
  let found
  for (let frame = 0; frame < 30 && !found; frame++) found = await readCode(picture)
  expect(found).toBe('fetched')
})

it('does without a reader that knows no formats', async () => {
  const { readCode } = await onPhoneThatFinds([], [])
  expect(await readCode(picture)).toBe('fetched')
})

it('reads light bars on a dark part, by the third frame', async () => {
  vi.stubGlobal(
    'ImageData',
    class {
      constructor(data: unknown, width: number, height: number) {
        Object.assign(this, { data, width, height })
      }
    },
  )
  const data = picture.data.map((_, i) => (i % 4 === 3 || (i >> 2) % 8 > 4 ? 255 : 0))
  const found = await readBarcodes()
  readBarcodes.mockImplementation(async ({ data }: ImageData) => (data[0] && data[3] ? found : []))
  const { readCode } = await onPhoneThatFinds([], [])
  const frame = () => readCode({ ...picture, data })
  expect([await frame(), await frame(), await frame()]).toEqual([undefined, undefined, 'fetched'])
})
