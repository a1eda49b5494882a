import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist/legacy/build/pdf.mjs'
import worker from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker&url'

/** Draws a PDF without running anything that is in it. Heavy: import it only when there is one to draw. */

GlobalWorkerOptions.workerSrc = worker

const tableFolder = '/node_modules/pdfjs-dist/cmaps'
const tables = import.meta.glob<string>('/node_modules/pdfjs-dist/cmaps/*GB*.bcmap', {
  query: '?url&no-inline',
  import: 'default',
  eager: true,
  exhaustive: true,
})

/** Chinese documents often name a font without holding it. Their text stays blank without its table of characters. */
async function fetchTable(name: string) {
  const address = tables[`${tableFolder}/${name}.bcmap`]
  const reply = address && (await fetch(address))
  if (!reply || !reply.ok) throw new Error(`No table of characters: ${name}`)
  return { cMapData: new Uint8Array(await reply.arrayBuffer()), isCompressed: true }
}

/** In pixels: small print can still be read when it is enlarged. */
const longSide = 2200

/** A picture of each page, one after the other. */
export async function* drawPages(data: ArrayBuffer): AsyncGenerator<Blob> {
  const fetched: Promise<unknown>[] = []
  class CMapReaderFactory {
    fetch({ name }: { name: string }) {
      fetched.push(fetchTable(name))
      return fetched.at(-1)
    }
  }
  const task = getDocument({ data, CMapReaderFactory, isEvalSupported: false })
  try {
    const pdf = await task.promise
    const canvas = document.createElement('canvas')
    for (let number = 1; number <= pdf.numPages; number++) {
      const page = await pdf.getPage(number)
      const { width, height } = page.getViewport({ scale: 1 })
      const viewport = page.getViewport({ scale: longSide / Math.max(width, height) })
      Object.assign(canvas, { width: viewport.width, height: viewport.height })
      await page.render({ canvas, viewport }).promise
      // the library passes over a table that did not come, and would leave a page with gaps
      await Promise.all(fetched)
      page.cleanup()
      yield await new Promise<Blob>((resolve, reject) =>
        canvas.toBlob(picture => (picture ? resolve(picture) : reject(new Error('No picture')))),
      )
    }
  } finally {
    await task.destroy()
  }
}
