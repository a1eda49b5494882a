import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

/**
 * Builds the app with its gallery into a temporary folder, which is deleted at the end of the process. So several runs
 * of journeys or of the benchmark can share a machine. DIST is the path of an existing build to use instead.
 */
export function testBuild() {
  if (process.env.DIST) return process.env.DIST
  const folder = mkdtempSync(join(tmpdir(), 'zentrik-'))
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }))
  const build = 'node_modules/vite/bin/vite.js build --mode test --logLevel error --bypass-lock'
  execFileSync(process.execPath, [...build.split(' '), '--outDir', folder], {
    stdio: 'inherit',
    // the test runner's NODE_ENV would select Vue's development build
    env: { ...process.env, NODE_ENV: 'production' },
  })
  return folder
}
