import { copyFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { build, type Plugin, type ResolvedConfig } from 'vite'

const folder = 'hybrid/html'

/**
 * Adds the test page of the bridge and the messaging script to the build. The page has its own build: as a second entry
 * of the app, its encryption library would become part of the file that every user loads first.
 */
export function bridgeTestPage(): Plugin {
  let app: ResolvedConfig
  return {
    name: 'bridge-test-page',
    apply: 'build',
    configResolved: config => void (app = config),
    async writeBundle() {
      const { root, mode } = app
      const outDir = resolve(root, app.build.outDir)
      await build({
        configFile: false,
        root,
        mode,
        publicDir: false,
        logLevel: 'warn',
        resolve: { alias: { '@': resolve(root, 'src') } },
        build: {
          outDir,
          emptyOutDir: false,
          assetsDir: folder,
          target: app.build.target,
          rolldownOptions: { input: resolve(root, folder, 'index.html') },
        },
      })
      copyFileSync(resolve(root, folder, 'messaging.js'), resolve(outDir, folder, 'messaging.js'))
    },
  }
}
