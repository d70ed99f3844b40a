import { execFileSync } from 'node:child_process'
import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The one without a window starts and draws faster. */
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

function onPath() {
  for (const folder of (process.env.PATH ?? '').split(delimiter)) {
    for (const name of names) {
      try {
        accessSync(join(folder, name), constants.X_OK)
        return join(folder, name)
      } catch {
        // Not here.
      }
    }
  }
}

/** The browser for journeys and figures: `CHROMIUM`, or one on PATH; on Debian as root it is installed. */
export function findChromium() {
  const found = process.env.CHROMIUM || onPath()
  if (found) return found
  if (existsSync('/etc/debian_version') && process.getuid?.() === 0) {
    console.log('Installing chromium ...')
    const apt = (...args) =>
      execFileSync('apt-get', ['-qq', ...args], { stdio: ['ignore', 'ignore', 'inherit'] })
    apt('update')
    apt('install', '-y', 'chromium-headless-shell', 'fonts-noto-cjk')
    return onPath()
  }
  console.error('Chromium is missing: install it, or name its path in the setting CHROMIUM.')
  process.exit(1)
}
