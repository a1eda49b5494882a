/**
 * The files that hosted pages have received, by their temporary paths. A path also holds for the pages that such a page
 * opens. The pages cannot read addresses of the app, so each file is sent along with the reply, and the messaging script
 * creates an address for it there.
 */
const files = new Map<string, File>()
const addresses = new Map<File, string>()
let lastNumber = 0
let open = 0

export const tempFiles = {
  /** Keeps the files until all pages that have called this are closed. */
  keep(closed: AbortSignal) {
    open++
    closed.addEventListener('abort', () => {
      if (--open) return
      addresses.forEach(address => URL.revokeObjectURL(address))
      addresses.clear()
      files.clear()
    })
  },

  add(file: File): string {
    // contains the time, so that an old path never means another file after a reload
    const path = `temp-${Date.now()}-${++lastNumber}`
    files.set(path, file)
    return path
  },

  get: (path: string) => files.get(path),

  /** An address for the app's own players. */
  addressOf(path: string): string | undefined {
    const file = files.get(path)
    if (file && !addresses.has(file)) addresses.set(file, URL.createObjectURL(file))
    return file && addresses.get(file)
  },

  /** The files in a result. The result is a path, or an object with paths or lists of paths. */
  namedIn(result: unknown): Map<string, File> {
    const values = [result, ...(typeof result === 'object' ? Object.values(result ?? {}).flat() : [])]
    return new Map([...files].filter(([path]) => values.includes(path)))
  },
}

export const fileToBase64 = (file: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader()
    reader.onload = () => {
      const address = reader.result as string
      resolve(address.slice(address.lastIndexOf(',') + 1))
    }
    reader.onerror = () => reject(reader.error)
    reader.readAsDataURL(file)
  })
