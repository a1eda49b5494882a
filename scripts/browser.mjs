// Finds the browser for the journeys, or installs Debian's Chromium if possible.
import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

// The headless shell comes first, because it needs much less processor time.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]
const macChrome = '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome'

/** The path of the browser: CHROMIUM if it is set, or else the first known browser in PATH. */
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
  // with a font for Chinese characters, since the journeys check what is on the screen
  run('apt-get', 'install', '-y', '-qq', 'chromium-headless-shell', 'fonts-noto-cjk')
}

if (process.argv[1] === fileURLToPath(import.meta.url) && !findBrowser()) {
  if (existsSync('/usr/bin/apt-get')) install()
  if (!findBrowser()) {
    console.error('No Chromium found. Install one, or set CHROMIUM to the path of its program.')
    process.exit(1)
  }
}
