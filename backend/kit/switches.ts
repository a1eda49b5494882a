import { failed } from './calls'
import { acceptingRepeats } from './repeats'
import { sparse } from './sparse'
import { read, revoke } from './tokens'

/** A simulated failure. It applies to calls below `path`, `times` times. */
export interface Trouble {
  sample: string
  path?: string
  times?: number
}

const troubles = new Map<string, Trouble>()

/** Makes the next calls of a session fail in this way. */
export function setTrouble(session: string, trouble: Trouble) {
  // a token or session can only end once
  const times = /^(expire|end)$/.test(trouble.sample) ? 1 : trouble.times
  if (trouble.sample) troubles.set(session, { ...trouble, times })
  else troubles.delete(session)
}

function troubleOf(session: string | undefined, path: string) {
  const trouble = session && troubles.get(session)
  if (!trouble || !path.startsWith(trouble.path ?? '/')) return undefined
  if (trouble.times && --trouble.times === 0) troubles.delete(session)
  return trouble.sample
}

/** Handles a call, with the delay or failure from its header, its query or the session's setting. */
export async function withTrouble(
  { asked, token, path }: { asked?: string; token: string; path: string },
  answer: () => Promise<Response>,
) {
  const claims = read(token, 'access')
  const [kind, detail = ''] = (asked ?? troubleOf(claims?.session, path) ?? '').split(/=(.*)/s)
  if (kind === 'slow') await new Promise(resolve => setTimeout(resolve, Number(detail)))
  if (kind === 'fail')
    return new Response('<h1>502 Bad Gateway</h1>', { status: 502, headers: { 'content-type': 'text/html' } })
  if (kind === 'refuse') {
    const [code, text] = detail.split(/:(.*)/s)
    return failed(Number(code) || 500, text || '系统繁忙，请稍后再试')
  }
  if (claims && kind === 'expire') revoke(claims.id)
  if (claims && kind === 'end') revoke(claims.session)
  if (kind === 'again') return acceptingRepeats(answer)
  return kind === 'sparse' ? sparse(await answer(), path) : answer()
}
