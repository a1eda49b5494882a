/**
 * The address of a smaller copy of a stored picture. The file storage creates it. `photo`: turns it upright, because a
 * phone only notes in the file how it was held, and the copy has no such note.
 */
export function ossThumbnailUrl(address?: string | null, width = 600, photo = false): string {
  if (!address || /^(data|blob):/.test(address)) return address ?? ''
  const steps = `resize,w_${width}${photo ? '/auto-orient,1' : ''}/quality,q_85/format,webp`
  return `${address}${address.includes('?') ? '&' : '?'}x-oss-process=image/${steps}`
}
