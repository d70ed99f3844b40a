import { execFileSync } from 'node:child_process'
import { accessSync, constants, existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'

function onPath(names) {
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

const apt = (...args) => execFileSync('apt-get', ['-qq', ...args], { stdio: ['ignore', 'ignore', 'inherit'] })

/** A program: the one that its setting names, or one on PATH; on Debian as root it is installed. */
function find(setting, names, packages) {
  const found = process.env[setting] || onPath(names)
  if (found) return found
  const [title] = packages
  if (existsSync('/etc/debian_version') && process.getuid?.() === 0) {
    console.log(`Installing ${title} ...`)
    apt('update')
    apt('install', '-y', ...packages)
    return onPath(names)
  }
  console.error(`${title} is missing: install it, or name its path in the setting ${setting}.`)
  process.exit(1)
}

/** The browser for journeys and figures. The one without a window starts and draws faster. */
export const findChromium = () =>
  find(
    'CHROMIUM',
    [
      ...['chromium-headless-shell', 'chromium', 'chromium-browser'],
      ...['google-chrome', 'google-chrome-stable', 'chrome'],
    ],
    ['chromium-headless-shell', 'fonts-noto-cjk'],
  )

/** The server that `deploy/Caddyfile` is written for. */
export const findCaddy = () => find('CADDY', ['caddy'], ['caddy'])
