import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { sampleBackend } from './backend/server.ts'
import { areaFiles } from './scripts/areaFiles.ts'
import { bridgeTestPage } from './scripts/bridgeTestPage.ts'
import { brotliFiles } from './scripts/brotliFiles.ts'

/** The splash screen in index.html must not wait for the app's styles, so they come after it. */
const splashFirst: Plugin = {
  name: 'splash-first',
  transformIndexHtml: {
    order: 'post',
    handler(html) {
      const styles = html.match(/ *<link rel="stylesheet".*\n/)?.[0] ?? ''
      return html.replace(styles, '').replace(/(?=\s*<\/body>)/, `\n${styles.trimEnd()}`)
    },
  },
}

/**
 * Loads the English texts together with the first script, instead of when it runs. `detectLocale()` determines the
 * language. `loadCode` then finds them in the browser's cache.
 */
const englishAtOnce: Plugin = {
  name: 'english-at-once',
  transformIndexHtml: {
    order: 'post',
    handler(_, { bundle }) {
      const texts = Object.values(bundle ?? {}).find(({ name }) => name === 'first-texts')
      if (texts?.type !== 'chunk') return
      const files = [texts.fileName, ...texts.imports].map(file => `/${file}`)
      const children = `
      try {
        const chosen = JSON.parse(localStorage.getItem('storage_data'))?.zentrik_language
        if ((chosen || navigator.language).startsWith('en'))
          for (const file of ${JSON.stringify(files)}) fetch(file).catch(() => undefined)
      } catch {}
    `
      return [{ tag: 'script', children, injectTo: 'head' }]
    },
  },
}

/** Lets `import()` run through `loadCode`, in place of Vite's own function. */
const codeLoader: Plugin = {
  name: 'code-loader',
  apply: 'build',
  enforce: 'pre',
  load(id) {
    if (id.includes('vite/preload-helper'))
      return "export { loadCode as __vitePreload } from '/src/shell/loadCode'"
  },
}

/** Replaces Vant's icon font by the few icons that its controls use. */
const ownSigns: Plugin = {
  name: 'own-signs',
  enforce: 'pre',
  load(id) {
    if (/vant\/es\/icon\/index\.css/.test(id))
      return readFileSync(new URL('src/app/signs.css', import.meta.url), 'utf8')
  },
}

/** Finds Vant's controls. For two of them, src/shell/vant/ has a wrapper for screen readers. */
function vantControl(name: string) {
  const control = VantResolver().resolve(name)
  if (!control || !['Button', 'Tabs'].includes(control.name)) return control
  return { ...control, from: `@/shell/vant/${control.name}` }
}

const vantFolder = new URL('node_modules/vant/es/', import.meta.url)
const vantStyles = readdirSync(vantFolder)
  .filter(name => existsSync(new URL(`${name}/style/index.mjs`, vantFolder)))
  .map(name => `vant/es/${name}/style/index`)

const areas = areaFiles()

export default defineConfig({
  plugins: [
    vue(),
    // Imports Vant's controls and their styles automatically. The app's own components are imported by hand.
    components({ dirs: [], dts: false, resolvers: [vantControl] }),
    sampleBackend(),
    splashFirst,
    englishAtOnce,
    codeLoader,
    ownSigns,
    areas.plugin,
    bridgeTestPage(),
    brotliFiles(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  // leaves out a part of Vue that the app does not use
  define: { __VUE_OPTIONS_API__: false },
  // otherwise, the dev server would find these one by one and reload the page each time
  optimizeDeps: { include: ['vant/es', ...vantStyles] },
  build: {
    target: 'es2022',
    modulePreload: {
      polyfill: false,
      // `loadCode` also needs the file itself, which Vite leaves out if it is the only one
      resolveDependencies: (file, others, { hostType }) =>
        hostType === 'js' && !others.length ? [file] : others,
    },
    chunkSizeWarningLimit: 900,
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            { name: 'start', tags: ['$initial'] },
            { name: 'first-texts', test: /\/locale\/en-US\.first\.ts/ },
            // Few files instead of hundreds, because many requests take seconds on a weak connection.
            {
              name: 'signin',
              test: /\/src\/pages\/login\/(user-code|sms-login|forget-password)\.vue|\/@noble\/hashes\//,
            },
            { name: 'messages', test: /\/src\/shell\/MessageHost\.vue/ },
            { name: 'workbench', test: /\/src\/pages\/index\.vue/ },
            ...areas.groups,
          ],
        },
      },
    },
  },
  test: {
    server: { deps: { inline: ['vant'] } },
    testTimeout: 20_000,
    projects: [
      // `vmThreads` isolates the test files as well as processes would, in half the time.
      {
        extends: true,
        test: { name: 'app', include: ['src/**/*.test.ts'], environment: 'happy-dom', pool: 'vmThreads' },
      },
      { extends: true, test: { name: 'node', include: ['{backend,scripts}/**/*.test.ts'] } },
    ],
  },
})
