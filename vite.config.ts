import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { VantResolver } from '@vant/auto-import-resolver'
import components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { sampleBackend } from './backend/server.ts'

export default defineConfig({
  plugins: [
    vue(),
    // Vant's controls are found by their tag, each with its own styles; our own components are imported by name.
    components({ dirs: [], dts: false, resolvers: [VantResolver()] }),
    sampleBackend(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  build: { target: 'es2022', chunkSizeWarningLimit: 900 },
  test: {
    environment: 'happy-dom',
    include: ['{src,backend,scripts}/**/*.test.ts'],
    server: { deps: { inline: ['vant'] } },
  },
})
