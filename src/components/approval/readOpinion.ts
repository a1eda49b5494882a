/** Opinions are stored escaped, some of them twice. */
export function readOpinion(text?: string | null): string {
  if (!text) return ''
  const once = unescaped(text) ?? unescape(text)
  return unescaped(once) ?? once
}

function unescaped(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return undefined
  }
}
