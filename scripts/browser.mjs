// The journeys drive a real browser. Finds one on this machine, or installs Debian's Chromium where that is possible.
import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

// The shell without a window comes first: it does the same work with a fraction of the processor time.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]
const macChrome = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome'

/** Path of the browser: CHROMIUM if set, else the first known one on PATH. */
export function findBrowser() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  const folders = (process.env.PATH ?? '').split(delimiter)
  const found = names.flatMap(name => folders.map(folder => join(folder, name))).find(existsSync)
  return found ?? (existsSync(macChrome) ? macChrome : undefined)
}

function install() {
  const asRoot = process.getuid?.() === 0 ? [] : ['sudo']
  const run = (...args) => {
    const [command, ...rest] = [...asRoot, ...args]
    execFileSync(command, rest, {
      stdio: 'inherit',
      env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' },
    })
  }
  run('apt-get', 'update', '-qq')
  // with a font that has Chinese characters: the journeys look at the screen
  run('apt-get', 'install', '-y', '-qq', 'chromium-headless-shell', 'fonts-noto-cjk')
}

if (process.argv[1] === fileURLToPath(import.meta.url) && !findBrowser()) {
  if (existsSync('/usr/bin/apt-get')) install()
  if (!findBrowser()) {
    console.error('No Chromium found. Install one, or set CHROMIUM to the path of its program.')
    process.exit(1)
  }
}
