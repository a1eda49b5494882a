/** Reads QR and bar codes: with the phone's own reader, or where it has none, with one that is fetched then. */
import { slantOf, turnedBack } from './uprightBarcode'

interface Code {
  text: string
  /** Opposite corners, in pixels of the picture. */
  corners: [Point, Point]
}
interface Point {
  x: number
  y: number
}
type Reader = (picture: ImageData) => Promise<Code[]>

/** Not every browser has it, and TypeScript does not know it yet. */
declare class BarcodeDetector {
  static getSupportedFormats(): Promise<string[]>
  detect(picture: ImageData): Promise<{ rawValue: string; cornerPoints: Point[] }[]>
}

async function phoneReader(): Promise<Reader | undefined> {
  if (!('BarcodeDetector' in window)) return
  // phones without their vendor's services have `BarcodeDetector`, but it supports no formats
  const formats = await BarcodeDetector.getSupportedFormats().catch((): string[] => [])
  if (!formats.includes('qr_code') || !formats.includes('code_128')) return
  const detector = new BarcodeDetector()
  return async picture =>
    (await detector.detect(picture)).map(({ rawValue, cornerPoints }) => ({
      text: rawValue,
      corners: [cornerPoints[0]!, cornerPoints[2]!],
    }))
}

async function fetchedReader(): Promise<Reader> {
  const [{ prepareZXingModule, readBarcodes }, { default: wasm }] = await Promise.all([
    import('zxing-wasm/reader'),
    import('zxing-wasm/reader/zxing_reader.wasm?url'),
  ])
  await prepareZXingModule({ overrides: { locateFile: () => wasm }, fireImmediately: true })
  return async picture => {
    const codes = await readBarcodes(picture, {
      formats: ['QRCode', 'DataMatrix', 'AllLinear'],
      textMode: 'Plain',
    })
    return codes.map(({ text, position }) => ({ text, corners: [position.topLeft, position.bottomRight] }))
  }
}

/** The readers take bars for dark on light, but a code that is etched into a black part is light on dark. */
function negativeOf({ data, width, height }: ImageData) {
  const negative = data.slice()
  // all but the opacity of each pixel
  const pixels = new Uint32Array(negative.buffer)
  for (let i = 0; i < pixels.length; i++) pixels[i]! ^= 0x00ffffff
  return new ImageData(negative, width, height)
}

let ownReader: Promise<Reader | undefined> | undefined
let otherReader: Promise<Reader> | undefined
/** Frames since the last find, and pictures since the last find of the phone's own reader. */
let misses = 0
let ownMisses = 0

const phone = () => (ownReader ??= phoneReader())

function fetched(): Promise<Reader> {
  otherReader ??= fetchedReader()
  otherReader.catch(() => (otherReader = undefined))
  return otherReader
}

/** Gets a reader ready; fails when it has to be fetched and cannot be. */
export async function loadCodeReader() {
  if (!(await phone())) await fetched()
}

/**
 * The code nearest to the picture's middle: labels often carry several. On some phones the built-in reader silently
 * finds nothing, so the fetched reader is tried too: after a while, or at once for a single picture.
 */
export async function readCode(picture: ImageData, { alone = false } = {}): Promise<string | undefined> {
  const own = await phone()
  const helps = !own || alone || ownMisses >= 25
  async function read(picture: ImageData) {
    let codes = own ? await own(picture).catch(() => []) : []
    ownMisses = codes.length ? 0 : ownMisses + 1
    if (!codes.length && helps) codes = await (await fetched())(picture)
    const distance = ({ corners: [a, b] }: Code) =>
      Math.hypot(a.x + b.x - picture.width, a.y + b.y - picture.height)
    return codes.filter(code => code.text).sort((a, b) => distance(a) - distance(b))[0]?.text
  }

  let text = await read(picture)
  // only every third frame, so that a label that is brought in straight is read as soon as ever
  const slant = !text && (alone || misses % 3 === 2) ? slantOf(picture) : undefined
  if (slant !== undefined) {
    const upright = Math.abs(slant) > 2 ? turnedBack(picture, slant) : picture
    if (upright !== picture) text = await read(upright)
    text ??= await read(negativeOf(upright))
  }
  misses = text ? 0 : misses + 1
  return text
}
