/** The address of a smaller copy of a stored picture. The file storage creates it. */
export function ossThumbnailUrl(address?: string | null, width = 600): string {
  if (!address || address.startsWith('data:')) return address ?? ''
  return `${address}${address.includes('?') ? '&' : '?'}x-oss-process=image/resize,w_${width}/quality,q_85/format,webp`
}
