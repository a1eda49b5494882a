/** The files that are there or on their way, by their addresses. Those of index.html have started the app. */
const files = new Map<string, Promise<HTMLStyleElement | undefined>>(
  Array.from(document.querySelectorAll('script[src], link[rel=stylesheet]'), element => [
    element.getAttribute('src') ?? element.getAttribute('href')!,
    Promise.resolve(undefined),
  ]),
)

/**
 * Runs every `import()` of the built app, once all its files are there. On a weak connection, files get lost. Until the
 * end of 2026, Chrome never asked again for a module that it had once failed to import, so a page or even every message
 * was missing until the app was started anew. What a plain request has failed to get can be asked for again.
 */
export async function loadCode<Module>(run: () => Promise<Module>, names: string[] = []) {
  try {
    const loaded = await Promise.all(names.map(name => fetchOnce(import.meta.env.BASE_URL + name)))
    // each style sheet once, because its place decides which rules win
    for (const styles of loaded) if (styles && !styles.isConnected) document.head.append(styles)
    return await run()
  } catch (error) {
    dispatchEvent(new Event('code-lost'))
    throw error
  }
}

export function fetchOnce(address: string) {
  const file = files.get(address) ?? fetchFile(address)
  files.set(address, file)
  file.catch(() => files.delete(address))
  return file
}

async function fetchFile(address: string) {
  const request = new XMLHttpRequest()
  request.open('GET', address)
  // a slow phone needs three times as long to read a text
  request.responseType = 'blob'
  // a connection that hangs must not keep the file from being asked for again, but a slow one may take its time
  let silence: ReturnType<typeof setTimeout>
  request.onprogress = request.onloadstart = () => {
    clearTimeout(silence)
    silence = setTimeout(() => request.abort(), 60_000)
  }
  await new Promise(resolve => {
    request.onloadend = resolve
    request.send()
  })
  clearTimeout(silence!)
  if (request.status !== 200) throw new Error(`${address}: ${request.status}`)
  if (!address.endsWith('.css')) return undefined
  return Object.assign(document.createElement('style'), { textContent: await request.response.text() })
}
