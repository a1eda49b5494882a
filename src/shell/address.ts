/** What a page receives: texts, decoded once. */
export type Query = Record<string, string>

/** What a caller may hand over: missing values are left out. */
export type QueryInput = Record<string, string | number | boolean | null | undefined>

/** Puts a page's path and query together. The one place where an address is encoded. */
export function buildAddress(path: string, query: QueryInput = {}): string {
  const pairs = Object.entries(query)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
  if (!pairs.length) return path
  return path + (path.includes('?') ? '&' : '?') + pairs.join('&')
}

export function parseAddress(address: string): { path: string; query: Query } {
  const [path = '', search = ''] = address.split(/\?(.*)/s)
  const query: Query = {}
  for (const pair of search.split('&').filter(Boolean)) {
    const [key = '', value = ''] = pair.split(/=(.*)/s)
    query[decode(key)] = decode(value)
  }
  return { path, query }
}

/** Addresses also come from the backend and from links, where a lone "%" is not an escape. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
