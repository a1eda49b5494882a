export type TempFiles = ReturnType<typeof createTempFiles>

let lastNumber = 0

/**
 * The files that a hosted page has received, by their temporary paths. The page cannot read addresses of the app, so
 * each file is sent along with the reply, and the messaging script creates an address for it there.
 */
export function createTempFiles(closed: AbortSignal) {
  const files = new Map<string, File>()
  const addresses = new Map<File, string>()
  closed.addEventListener('abort', () => {
    addresses.forEach(address => URL.revokeObjectURL(address))
    addresses.clear()
    files.clear()
  })

  function add(file: File): string {
    // contains the time, so that an old path never means another file after a reload
    const path = `temp-${Date.now()}-${++lastNumber}`
    files.set(path, file)
    return path
  }

  /** An address for the app's own players. */
  function addressOf(path: string): string | undefined {
    const file = files.get(path)
    if (file && !addresses.has(file)) addresses.set(file, URL.createObjectURL(file))
    return file && addresses.get(file)
  }

  /** The files in a result. The result is a path, or an object with paths or lists of paths. */
  function namedIn(result: unknown): Map<string, File> {
    const values = [result, ...(typeof result === 'object' ? Object.values(result ?? {}).flat() : [])]
    return new Map([...files].filter(([path]) => values.includes(path)))
  }

  return { add, get: (path: string) => files.get(path), addressOf, namedIn }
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
