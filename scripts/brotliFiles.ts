import { existsSync } from 'node:fs'
import { readFile, writeFile } from 'node:fs/promises'
import { extname, join, resolve } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress } from 'node:zlib'
import type { Plugin } from 'vite'

const types: Record<string, string> = {
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.wasm': 'application/wasm',
}

/**
 * Compresses the code at build time, better than a server could for each request. The preview also serves the
 * compressed files.
 */
export const brotliFiles = (): Plugin => ({
  name: 'brotli-files',
  async writeBundle({ dir }, bundle) {
    const files = Object.keys(bundle).filter(name => extname(name) in types)
    const pack = async (file: string) =>
      writeFile(`${file}.br`, await promisify(brotliCompress)(await readFile(file)))
    await Promise.all(files.map(name => pack(join(dir!, name))))
  },
  configurePreviewServer({ config, middlewares }) {
    middlewares.use((request, response, next) => {
      const path = request.url?.match(/^\/assets\/[\w.-]+$/)?.[0]
      const file = path && join(resolve(config.root, config.build.outDir), `${path}.br`)
      if (!file || !request.headers['accept-encoding']?.includes('br') || !existsSync(file)) return next()
      response.writeHead(200, {
        'Content-Type': types[extname(path)],
        'Content-Encoding': 'br',
        Vary: 'Accept-Encoding',
        // the file's name changes with its content, so it can be cached forever
        'Cache-Control': 'max-age=31536000, immutable',
      })
      readFile(file).then(packed => response.end(packed), next)
    })
  },
})
