export type TempFiles = ReturnType<typeof createTempFiles>

let lastNumber = 0

/**
 * The files that one bridge page has given out, by their temporary paths. A hosted page cannot read an address of the
 * app, so each file travels beside the reply that names it, and the messaging script makes an address for it there.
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
    // with the time, so that a path which the platform kept over a reload never means another file
    const path = `temp-${Date.now()}-${++lastNumber}`
    files.set(path, file)
    return path
  }

  /** Where the app's own players find the file. */
  function addressOf(path: string): string | undefined {
    const file = files.get(path)
    if (file && !addresses.has(file)) addresses.set(file, URL.createObjectURL(file))
    return file && addresses.get(file)
  }

  /** A result is a path itself, or has paths and lists of them as its members. */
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
