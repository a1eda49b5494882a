import { createHmac, randomUUID } from 'node:crypto'

interface Claims {
  id: string
  /** The person's id, and that of the department they act for. */
  person: string
  department: string
  session: string
  use: 'access' | 'refresh'
  /** When it expires, in milliseconds. */
  until: number
}

const lifetime = { access: 3600_000, refresh: 30 * 24 * 3600_000 }

// The tokens carry who is signed in, and the key stays the same, so that a sign-in outlives a restart.
// It keeps nothing secret: everybody knows the sample users' passwords.
const key = 'sample'
const signature = (text: string) => createHmac('sha256', key).update(text).digest('base64url')

const revoked = new Set<string>()

/** Ends one token or, given a session, all of its tokens. */
export const revoke = (idOrSession: string) => revoked.add(idOrSession)

export function issue(claims: Pick<Claims, 'person' | 'department' | 'session' | 'use'>) {
  const whole: Claims = { ...claims, id: randomUUID(), until: Date.now() + lifetime[claims.use] }
  const text = Buffer.from(JSON.stringify(whole)).toString('base64url')
  return `${text}.${signature(text)}`
}

/** What a token says, or undefined when it does not count (any more). */
export function read(token: string, use: Claims['use']): Claims | undefined {
  const [text = '', signed] = token.split('.')
  if (signed !== signature(text)) return undefined
  const claims: Claims = JSON.parse(Buffer.from(text, 'base64url').toString())
  const ended = claims.until <= Date.now() || revoked.has(claims.id) || revoked.has(claims.session)
  return claims.use === use && !ended ? claims : undefined
}
