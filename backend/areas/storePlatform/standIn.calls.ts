/**
 * A stand-in for the store-operations platform. It is a separate system, which knows neither the app's users nor its
 * reply format.
 */
import { createDecipheriv } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { get, openTo, post, type Call } from '../../kit/calls'
import { draw } from '../../kit/pictures'
import { bridgeAesKey } from '../../kit/settings'
import { entryPage, entryPath, lessonPage, trainingPage } from './pages'

const uploadPath = '/api/file/video'
const token = 'sample-token'

/** Parses a JSON text. Returns an empty record if it is invalid. */
function recordIn<Fields>(text: () => string): Partial<Fields> {
  // The text comes from a function, so that an error thrown while producing it, such as a failed
  // deciphering, is caught here as well.
  try {
    // `null` is valid JSON, but reading a field from it would throw, so it also becomes an empty
    // record.
    return JSON.parse(text()) ?? {}
  } catch {
    return {}
  }
}

/**
 * Expects Base64 text enciphered with AES-128 in ECB mode, which takes no initialisation vector.
 * `final` throws on a wrong length or padding, so both callers wrap this in `recordIn`.
 */
function decipher(text: string): string {
  const cipher = createDecipheriv('aes-128-ecb', bridgeAesKey, null)
  return cipher.update(text, 'base64', 'utf8') + cipher.final('utf8')
}

/**
 * Both query values may be missing or malformed. An unreadable `code` leads to the refusal page,
 * and an unreadable `routeState` only leaves the project blank.
 */
function signOn({ routeState = '', code = '' }: Record<string, string>) {
  // the code is not escaped in the link, so its "+" has become a blank
  const phone = recordIn<{ code: string }>(() => decipher(code.replaceAll(' ', '+'))).code
  const project = recordIn<{ StateParams: { id: string } }>(() => routeState).StateParams?.id
  return trainingPage(String(project ?? ''), phone == null ? undefined : String(phone))
}

/** Headers that let the app on the same port read the reply. */
function forApp({ headers, origin }: Call<unknown>): Record<string, string> {
  const { protocol, port } = new URL(origin)
  const app = ['localhost', '127.0.0.1']
    .map(name => new URL(`${protocol}//${name}:${port}`).origin)
    .find(one => one === headers.origin)
  // The header names the one matching origin. Any other caller gets no such headers, and its
  // browser then withholds the reply from the script.
  return app
    ? { 'access-control-allow-origin': app, 'access-control-allow-headers': 'token, content-type' }
    : {}
}

/**
 * Returns a function, so the file is read on each request and not while the module loads.
 */
const stored = (name: string) => () => readFileSync(join(import.meta.dirname, 'samples', name))
const samples = new Map([
  ['picture.svg', { type: 'image/svg+xml', read: () => Buffer.from(draw('vehicle', 'training')) }],
  ['sound.wav', { type: 'audio/wav', read: stored('sound.wav') }],
  ['video.webm', { type: 'video/webm', read: stored('video.webm') }],
  [
    'slides.pptx',
    {
      type: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
      read: stored('slides.pptx'),
    },
  ],
])

/**
 * The mere presence of `code` in the query selects the sign-on, even if its value is empty. A
 * lesson number that is not numeric, or is 0, becomes 1.
 */
export default openTo('browser', [
  get<Response>(entryPath)(({ query, origin }) => ('code' in query ? signOn(query) : entryPage(origin))),
  get<Response>('/api/lesson/:number')(({ params }) => lessonPage(Number(params.number) || 1)),
  post<Response, { record: string }>('/api/user')(({ body }) => {
    // If the record cannot be deciphered, `user_name` is undefined and the JSON has no `name`,
    // which the entry page shows as not signed in.
    const user = recordIn<{ user_name: string }>(() => decipher(body.record))
    return Response.json({ name: user.user_name })
  }),

  {
    method: 'OPTIONS',
    path: uploadPath,
    access: 'browser',
    // The upload carries a `token` header, so a browser on another origin sends this preflight
    // first and uploads only if the headers permit it.
    handler: call => new Response(null, { status: 204, headers: forApp(call) }),
  },
  post<Response, { 0?: unknown }>(uploadPath)(call => {
    // Failures are reported by `code` in the body, with HTTP status 200. They carry the headers
    // from `forApp` too, since the app could not read the message otherwise. The token is checked
    // before the file.
    const answer = (body: object) => Response.json(body, { headers: forApp(call) })
    const file = call.body[0]
    if (call.headers.token !== token) return answer({ code: 401, message: '令牌无效' })
    if (!(file instanceof File)) return answer({ code: 400, message: '没有收到文件' })
    return answer({ code: 200, data: { name: file.name, size: file.size } })
  }),

  get<Response>('/api/sample/:name')(call => {
    // The name is only looked up in the map and never becomes part of a file path, so unlisted
    // names end in the 404 reply.
    const sample = samples.get(call.params.name!)
    return sample
      ? new Response(sample.read(), { headers: { ...forApp(call), 'content-type': sample.type } })
      : new Response('Not found', { status: 404, headers: forApp(call) })
  }),
])
