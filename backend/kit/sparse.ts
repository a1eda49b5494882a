/** Whether the field identifies a record. Such fields are needed to get from a list to the details. */
const isId = (field: string) =>
  /^(id|code|applyCode|bizKey|orderCode|richOrderCode|outInBoundCode|paymentCode)$|(Id|No|(?<!phone)Number)$/.test(
    field,
  )

/** The paging fields, which are kept. */
const paging = ['total', 'current', 'size', 'page']

function thinned(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(thinned)
  if (typeof value !== 'object' || !value) return null
  const isPage = 'records' in value
  return Object.fromEntries(
    Object.entries(value).map(([field, own]) => {
      if (field === 'records') return [field, thinned(own)]
      return [field, isId(field) || (isPage && paging.includes(field)) ? own : null]
    }),
  )
}

/** Tokens and menus are not changed, because the app needs them to open any page. */
const needed = /^\/(vexor-auth|vexor-system\/menu)\//

/** Removes everything except ids from a reply. */
export async function sparse(reply: Response, path: string) {
  if (needed.test(path) || !reply.headers.get('content-type')?.includes('json')) return reply
  const envelope = await reply.json()
  // the workflow service has lists in `rows`
  for (const field of ['data', 'rows']) if (field in envelope) envelope[field] = thinned(envelope[field])
  return Response.json(envelope)
}
