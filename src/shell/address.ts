/** The parameters of a page, decoded. */
export type Query = Record<string, string>

/** The parameters that a caller may pass. Missing values are left out. */
export type QueryInput = Record<string, string | number | boolean | null | undefined>

/** Builds an address from a path and a query. All encoding happens here. */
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

/** Addresses from the backend or from links may contain a "%" that is not an escape. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
