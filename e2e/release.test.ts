/*
 * Runs real Vite builds in a temporary directory to try out three build plugins. The tests share
 * that directory: the first writes the `index.html` that the last one builds from, and `main.js`
 * and `.env.local` are overwritten as they go, so the order of the tests matters.
 */
import { randomBytes } from 'node:crypto'
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, utimesSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { brotliDecompressSync } from 'node:zlib'
import { afterAll, expect, test, vi } from 'vitest'
import { build, createLogger, resolveConfig } from 'vite'
import { firstScreen } from '../scripts/firstScreen'
import { release } from '../scripts/release'
import { checkSettings } from '../scripts/settings'

const root = mkdtempSync(join(tmpdir(), 'release-'))
afterAll(() => rmSync(root, { recursive: true }))

const served = join(root, 'served')
const read = (name: string) => readFileSync(join(served, name))
const assets = () => readdirSync(join(served, 'assets')).filter((name) => name.endsWith('.js'))

/** Builds a small app that says a word, and answers the name of its script. */
async function publish(word: string) {
  // Repeated 100,000 times, the word makes a script long enough to be caught half-written. The
  // same word gives the same script, and with it the same name.
  writeFileSync(join(root, 'main.js'), `document.title = '${word.repeat(100_000)}'`)
  await build({
    root,
    configFile: false,
    logLevel: 'silent',
    build: { outDir: served },
    plugins: [
      release(),
      {
        name: 'pages',
        generateBundle(_, bundle) {
          const pages = Object.keys(bundle).map((name) => `/${name}`)
          this.emitFile({ type: 'asset', fileName: 'pages.json', source: JSON.stringify({ pages }) })
        },
      },
    ],
  })
  // The name comes without `assets/`, just as `assets()` lists it.
  return /assets\/(.+?\.js)/.exec(String(read('index.html')))![1]!
}

test('a server hands out whole files during a build, and those of a former release for another week', async () => {
  mkdirSync(join(root, 'public'))
  writeFileSync(join(root, 'public/sw.js'), 'river')
  writeFileSync(join(root, 'index.html'), '<script type="module" src="/main.js"></script>')
  const first = await publish('a')

  let isBuilt = false
  // `finally` also runs when the build fails, so the loop below ends and `await building` passes
  // the error on.
  const building = publish('b').finally(() => (isBuilt = true))
  while (!isBuilt) {
    // A truncated Brotli file makes the decompression throw, and a page whose script is not there
    // yet makes the read below throw.
    const page = String(brotliDecompressSync(read('index.html.br')))
    const [, script] = /(assets\/.+?\.js)/.exec(page)!
    expect(String(brotliDecompressSync(read(`${script}.br`)))).toMatch(/a{9}|b{9}/)
    expect(String(read('sw.js'))).toBe('river')
    // Gives the event loop back to the build, which the synchronous reads would otherwise hold up
    // for good.
    await new Promise(setImmediate)
  }
  const second = await building
  expect(assets().sort()).toEqual([first, second].sort())

  // The second one was built long ago, but replaced just now.
  const longAgo = new Date(Date.now() - 8 * 86_400_000)
  // Eight days are more than the week. Both files get the same age, yet only `first` is expected
  // to go, so the age of a file alone must not decide.
  for (const name of [first, second]) utimesSync(join(served, 'assets', name), longAgo, longAgo)
  const third = await publish('c')
  expect(assets().sort()).toEqual([second, third].sort())
  // Two at once don't get into each other's way.
  expect(await Promise.all([publish('c'), publish('c')])).toEqual([third, third])
  expect(assets().sort()).toEqual([second, third].sort())
  expect(readdirSync(served)).toEqual(expect.not.arrayContaining([expect.stringMatching(/^\.next/)]))
})

test('a build tells of misspelt settings, and stops at one with which the app would start nowhere', async () => {
  const customLogger = createLogger()
  const warn = vi.spyOn(customLogger, 'warn').mockReturnValue()
  const envFile = (text: string) => {
    writeFileSync(join(root, '.env.local'), text)
    return resolveConfig({ root, configFile: false, customLogger, plugins: [checkSettings()] }, 'build')
  }
  const servers = '[{"urls": "turn:turn.example.org", "credential": "river#7"}]'
  await envFile(
    `VITE_ICE_SERVERS='${servers}'\nVITE_IM_WS_URL=wss://im.example.org\nVITE_IM_WSURL=wss://im.example.org`,
  )
  expect(warn.mock.calls.map(([text]) => text)).toEqual([
    expect.stringMatching(/^VITE_IM_WSURL is no setting/),
  ])
  // Without quotes, the `#` in `river#7` begins a comment in an env file, so the value breaks off
  // after `river` and is no JSON any more.
  await expect(envFile(`VITE_ICE_SERVERS=${servers}`)).rejects.toThrow('VITE_ICE_SERVERS is not JSON')
})

test('a build stops at more code before the first screen than the limit, and never at what a site sets', async () => {
  // Random digits hardly compress: 6000 hex characters still take about 3000 bytes.
  const key = randomBytes(3000).toString('hex')
  const start = (code: string) => {
    writeFileSync(join(root, 'main.js'), code)
    const [logLevel, outDir] = ['silent', join(root, 'start')] as const
    return build({ root, configFile: false, logLevel, build: { outDir }, plugins: [firstScreen(1)] })
  }
  writeFileSync(join(root, '.env.local'), `VITE_MAP_KEY=${key}`)
  await start('document.title = import.meta.env.VITE_MAP_KEY')
  // Now the same key stands in the code itself and no longer comes from a setting, so it counts.
  writeFileSync(join(root, '.env.local'), '')
  await expect(start(`document.title = '${key}'`)).rejects.toThrow('travel before the first screen')
})
