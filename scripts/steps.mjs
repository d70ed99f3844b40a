import { execFileSync, spawn } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

process.chdir(fileURLToPath(new URL('..', import.meta.url)))

const bin = (name) => `node_modules/.bin/${name}`

/** What another Node installs lacks parts, and no later one would notice. */
function checkNode() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major > 22 || (major === 22 && minor >= 12) || (major === 20 && minor >= 19)) return
  console.error(`Node.js ${process.versions.node} does not fit: the app takes 20.19, or 22.12 and newer.`)
  process.exit(1)
}

/** Installs the packages when they are missing or the lock file has changed. */
export function install() {
  checkNode()
  const mark = 'node_modules/.installed'
  const wanted = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
  if (existsSync(mark) && readFileSync(mark, 'utf8') === wanted) return
  console.log('Installing packages ...')
  execFileSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], { stdio: 'inherit' })
  writeFileSync(mark, wanted)
}

/** Runs a tool; its output shows only when it fails, unless `loud`. */
function run(title, command, loud = false) {
  const started = Date.now()
  const [name, ...args] = command
  return new Promise((resolve) => {
    const child = spawn(bin(name), args, {
      stdio: loud ? 'inherit' : 'pipe',
      env: { FORCE_COLOR: '1', ...process.env },
    })
    let output = ''
    child.stdout?.on('data', (text) => (output += text))
    child.stderr?.on('data', (text) => (output += text))
    child.on('close', (code) => {
      const time = ((Date.now() - started) / 1000).toFixed(1)
      console.log(`${code ? '✗' : '✓'} ${title} (${time} s)`)
      if (code) console.log(output)
      resolve(code === 0)
    })
  })
}

/** Runs steps side by side and ends the process when one fails. */
export async function all(...steps) {
  const passed = await Promise.all(steps.map((step) => run(...step)))
  if (passed.includes(false)) process.exit(1)
}

/** `isTested` leaves out the settings of a site. */
export async function build(isTested = true) {
  if (isTested) process.env.TESTED = '1'
  await all(['build of the app', ['vite', 'build', '--emptyOutDir', '--logLevel', 'warn']])
  const server = ['--ssr', 'sandbox/main.ts', '--outDir', 'dist/server']
  await all(['build of the server', ['vite', 'build', '--logLevel', 'warn', ...server]])
}
