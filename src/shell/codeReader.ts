/** Reads QR and bar codes: with the phone's own reader, or where it has none, with one that is fetched then. */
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
  // phones without the maker's services have the name, but nothing behind it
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

let reader: Promise<Reader> | undefined

/** Gets the reader ready; fails when it has to be fetched and cannot be. */
export function loadCodeReader(): Promise<Reader> {
  reader ??= phoneReader().then(found => found ?? fetchedReader())
  reader.catch(() => (reader = undefined))
  return reader
}

/** The code nearest to the picture's middle: labels often carry several. */
export async function readCode(picture: ImageData): Promise<string | undefined> {
  const codes = await (await loadCodeReader())(picture)
  const distance = ({ corners: [a, b] }: Code) =>
    Math.hypot(a.x + b.x - picture.width, a.y + b.y - picture.height)
  return codes.filter(code => code.text).sort((a, b) => distance(a) - distance(b))[0]?.text
}
