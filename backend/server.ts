import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import { runnerImport, type Connect, type Plugin } from 'vite'

interface Backend {
  fetch(request: Request): Response | Promise<Response>
}

/** The backend's paths. All other addresses belong to the app. */
const served = /^\/(vexor-|zentrik-|toc-order|system\/|oss\/)/

/** The stand-in for the store-operations platform has its own host names, which browsers resolve to this machine. */
const isStandIn = ({ headers, url }: IncomingMessage) =>
  /^(stores|other)\.localhost(:|$)/.test(headers.host ?? '') && !!url?.startsWith('/api/')

function handler(load: () => Promise<Backend>): Connect.NextHandleFunction {
  return async (req, res, next) => {
    if (!served.test(req.url ?? '') && !isStandIn(req)) return next()
    try {
      const backend = await load()
      await send(await backend.fetch(toRequest(req)), res)
    } catch (error) {
      next(error)
    }
  }
}

function toRequest(req: IncomingMessage): Request {
  const headers = new Headers()
  for (const [name, value] of Object.entries(req.headers)) {
    if (value !== undefined) headers.set(name, Array.isArray(value) ? value.join(', ') : value)
  }
  const hasBody = req.method !== 'GET' && req.method !== 'HEAD'
  const init = {
    method: req.method,
    headers,
    ...(hasBody && { body: Readable.toWeb(req), duplex: 'half' }),
  } as RequestInit
  return new Request(`http://${req.headers.host}${req.url}`, init)
}

async function send(reply: Response, res: ServerResponse) {
  res.writeHead(reply.status, Object.fromEntries(reply.headers))
  res.end(Buffer.from(await reply.arrayBuffer()))
}

/** Serves the sample backend on the app's own origin, in development and in the preview of the build. */
export function sampleBackend(): Plugin {
  return {
    name: 'sample-backend',
    configureServer(server) {
      // loaded through the dev server, so that changes take effect at the next request
      const load = () => server.ssrLoadModule('/backend/app.ts') as Promise<{ default: Backend }>
      server.middlewares.use(handler(async () => (await load()).default))
    },
    configurePreviewServer(server) {
      // not imported normally, because Vite's configuration would then depend on every file of the backend
      const backend = runnerImport<{ default: Backend }>(`${server.config.root}/backend/app.ts`)
      server.middlewares.use(handler(async () => (await backend).module.default))
    },
  }
}
