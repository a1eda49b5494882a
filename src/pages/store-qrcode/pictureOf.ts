/** The picture in a `data:` address. Undefined for anything else, because the result is saved on the phone. */
export function pictureOf(address?: string | null): Blob | undefined {
  const [, type, base64] = /^data:(image\/(?:png|jpe?g));base64,(.+)$/is.exec(address ?? '') ?? []
  if (!base64) return undefined
  try {
    const bytes = Uint8Array.from(atob(base64.replace(/\s/g, '')), letter => letter.charCodeAt(0))
    return bytes.length ? new Blob([bytes], { type }) : undefined
  } catch {
    return undefined
  }
}
