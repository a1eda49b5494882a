import { getDocument, GlobalWorkerOptions } from 'pdfjs-dist/legacy/build/pdf.mjs'
import worker from 'pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker&url'
import { fetchOnce } from './loadCode'

/** Draws PDF pages without running their scripts. The library is large: import this file only to draw a PDF. */

GlobalWorkerOptions.workerSrc = worker

const tableFolder = '/node_modules/pdfjs-dist/cmaps'
const tables = import.meta.glob<string>('/node_modules/pdfjs-dist/cmaps/*GB*.bcmap', {
  query: '?url&no-inline',
  import: 'default',
  eager: true,
  exhaustive: true,
})

/**
 * Chinese documents often refer to a font that they do not contain. Their text stays blank without this character
 * table.
 */
async function fetchTable(name: string) {
  const address = tables[`${tableFolder}/${name}.bcmap`]
  const reply = address && (await fetch(address))
  if (!reply || !reply.ok) throw new Error(`No table of characters: ${name}`)
  return { cMapData: new Uint8Array(await reply.arrayBuffer()), isCompressed: true }
}

/** The longer side of a page's picture, in pixels: enough to read small print when enlarged. */
const longSide = 2200

/** Draws one page after the other. */
export async function* drawPages(data: ArrayBuffer): AsyncGenerator<Blob> {
  // the library never asks again for a worker that was lost once
  await fetchOnce(worker)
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
      // the library ignores a table that failed to load, and would draw the page with gaps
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
