/** Reads QR codes and barcodes, with the phone's own reader or else with a library that is loaded on demand. */
import { fetchOnce } from './loadCode'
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

/** Not in every browser, and not yet in TypeScript's types. */
declare class BarcodeDetector {
  static getSupportedFormats(): Promise<string[]>
  detect(picture: ImageData): Promise<{ rawValue: string; cornerPoints: Point[] }[]>
}

async function phoneReader(): Promise<Reader | undefined> {
  if (!('BarcodeDetector' in window)) return
  // phones without their vendor's services have a `BarcodeDetector` that supports no formats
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
  // the library would wait for ever for a file that never comes
  await fetchOnce(wasm)
  await prepareZXingModule({ overrides: { locateFile: () => wasm }, fireImmediately: true })
  return async picture => {
    const codes = await readBarcodes(picture, {
      formats: ['QRCode', 'DataMatrix', 'AllLinear'],
      textMode: 'Plain',
    })
    return codes.map(({ text, position }) => ({ text, corners: [position.topLeft, position.bottomRight] }))
  }
}

/** The readers expect dark bars on a light ground. A code etched into a black part is the other way round. */
function negativeOf({ data, width, height }: ImageData) {
  const negative = data.slice()
  // inverts the colours but not the opacity
  const pixels = new Uint32Array(negative.buffer)
  for (let i = 0; i < pixels.length; i++) pixels[i]! ^= 0x00ffffff
  return new ImageData(negative, width, height)
}

let ownReader: Promise<Reader | undefined> | undefined
let otherReader: Promise<Reader> | undefined
/** Frames since any code was found, and pictures since the phone's own reader found one. */
let misses = 0
let ownMisses = 0

const phone = () => (ownReader ??= phoneReader())

function fetched(): Promise<Reader> {
  otherReader ??= fetchedReader()
  otherReader.catch(() => (otherReader = undefined))
  return otherReader
}

/** Prepares a reader. Fails if the library is needed but cannot be loaded. */
export async function loadCodeReader() {
  if (!(await phone())) await fetched()
}

/**
 * Reads the code nearest to the picture's middle, since a label often has several. On some phones the built-in reader
 * never finds anything, so the library is also tried: after a while, or at once for a single picture.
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
  // only in every third frame, so that labels that are held straight are still read quickly
  const slant = !text && (alone || misses % 3 === 2) ? slantOf(picture) : undefined
  if (slant !== undefined) {
    const upright = Math.abs(slant) > 2 ? turnedBack(picture, slant) : picture
    if (upright !== picture) text = await read(upright)
    text ??= await read(negativeOf(upright))
  }
  misses = text ? 0 : misses + 1
  return text
}
