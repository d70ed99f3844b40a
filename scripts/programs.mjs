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
  if (found || !existsSync('/etc/debian_version') || process.getuid?.() !== 0) return found
  console.log(`Installing ${packages[0]} ...`)
  apt('update')
  apt('install', '-y', ...packages)
  return onPath(names)
}
function need(setting, names, packages) {
  const found = find(setting, names, packages)
  if (found) return found
  console.error(`${packages[0]} is missing: install it, or name its path in the setting ${setting}.`)
  process.exit(1)
}

/** The browser for journeys and figures. The one without a window starts and draws faster. */
export const findChromium = () =>
  need(
    'CHROMIUM',
    [
      ...['chromium-headless-shell', 'chromium', 'chromium-browser'],
      ...['google-chrome', 'google-chrome-stable', 'chrome'],
    ],
    ['chromium-headless-shell', 'fonts-noto-cjk'],
  )

/** The server that `deploy/Caddyfile` is written for. */
export const findCaddy = () => need('CADDY', ['caddy'], ['caddy'])

/** The driver of the engine that iPhones have; only Linux offers it, and without it its journey is left out. */
export function findWebKit() {
  try {
    const found = find(
      'WEBKIT',
      ['WebKitWebDriver'],
      [
        ...['webkit2gtk-driver', 'xvfb', 'xauth', 'python3-gi', 'gir1.2-webkit2-4.1'],
        // Desktop portals and players would come along.
        '--no-install-recommends',
      ],
    )
    if (found) return found
  } catch {
    // The message of apt-get stands above.
  }
  console.log('No WebKitWebDriver here: the journey on an iPhone is left out.')
  return undefined
}
