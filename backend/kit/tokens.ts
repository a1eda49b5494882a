import { createHmac, randomUUID } from 'node:crypto'

interface Claims {
  id: string
  /** The ids of the person and of the department that they are signed in for. */
  person: string
  department: string
  session: string
  use: 'access' | 'refresh'
  /** The expiry time in milliseconds. */
  until: number
}

const lifetime = { access: 3600_000, refresh: 30 * 24 * 3600_000 }

// The tokens contain the user, and the key never changes, so users stay signed in after a restart. The key protects
// nothing, since the sample users' passwords are public.
const key = 'sample'
const signature = (text: string) => createHmac('sha256', key).update(text).digest('base64url')

const revoked = new Set<string>()

/** Revokes a token by its id, or all tokens of a session. */
export const revoke = (idOrSession: string) => revoked.add(idOrSession)

export function issue(claims: Pick<Claims, 'person' | 'department' | 'session' | 'use'>) {
  const whole: Claims = { ...claims, id: randomUUID(), until: Date.now() + lifetime[claims.use] }
  const text = Buffer.from(JSON.stringify(whole)).toString('base64url')
  return `${text}.${signature(text)}`
}

/** The content of a token, or undefined if it is invalid or expired. */
export function read(token: string, use: Claims['use']): Claims | undefined {
  const [text = '', signed] = token.split('.')
  if (signed !== signature(text)) return undefined
  const claims: Claims = JSON.parse(Buffer.from(text, 'base64url').toString())
  const ended = claims.until <= Date.now() || revoked.has(claims.id) || revoked.has(claims.session)
  return claims.use === use && !ended ? claims : undefined
}
