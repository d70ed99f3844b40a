import { execFileSync, spawn } from 'node:child_process'
import { chromium } from 'playwright-core'
import { findChromium } from './programs.mjs'
import { messagingGoals } from './messagingBench.mjs'
import { build, install } from './steps.mjs'

/** Measures the built app against its goals; each figure is the middle one of several runs. */

const RUNS = Number(process.env.RUNS ?? 5)
const LIST = '/grassrootsGovernance/gridManagement/grid/index'
const FORM = '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant'
const ENTRY = '/grassrootsGovernance/worker/focusCase/entry'
/** Behind a tile of the home tab. */
const DESK = '/grassrootsGovernance/eventReport/eventhandle/index'

install()
const executablePath = findChromium()
await build()

const server = spawn(process.execPath, ['dist/server/main.js'], { env: { ...process.env, PORT: '0' } })
process.on('exit', () => server.kill())
const origin = await new Promise((resolve) =>
  server.stdout.on('data', (text) => {
    const found = /http:\/\/localhost:\d+/.exec(String(text))
    if (found) resolve(found[0])
  }),
)
const browser = await chromium.launch({ executablePath })
const view = { viewport: { width: 390, height: 844 }, serviceWorkers: 'block' }
const middle = (figures) => figures.sort((a, b) => a - b)[Math.floor(figures.length / 2)]

async function repeat(measure) {
  const figures = []
  for (let run = 0; run < RUNS; run++) {
    const context = await browser.newContext(view)
    figures.push(await measure(await context.newPage()))
    await context.close()
  }
  return middle(figures)
}

const wait = (time) => new Promise((resolve) => setTimeout(resolve, time))

/** Asks until there is an answer. Whoever waits inside the page slows it down. */
async function answerOf(page, ask) {
  for (let tries = 0; tries < 600; tries++) {
    const answer = await page.evaluate(ask).catch(() => undefined)
    if (answer) return answer
    await wait(50)
  }
  throw new Error(`nothing came on ${page.url()}`)
}

/** When the first page took the place of the splash screen. */
const firstPage = (page) =>
  answerOf(page, () => performance.getEntriesByName('first page').map(({ startTime }) => startTime)[0])
/** When the home tab had its figures. */
const figuresRead = (page) =>
  answerOf(page, () => document.querySelector('[data-ready]') && performance.now())

async function signedIn(page) {
  await page.goto(`${origin}/sandbox/enter`)
  await firstPage(page)
}

/** A signal in the villages: 400 kbit/s, and 300 ms until an answer begins. */
const village = { offline: false, latency: 300, downloadThroughput: 50_000, uploadThroughput: 50_000 }
/** And in a township, with 1600 kbit/s. */
const township = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 200_000 }

/**
 * A start with a session, as every morning, in a browser that has seen nothing of the app: in the one that signed in,
 * fonts and compiled code are warm. `kept`: the phone has the app already.
 */
const start =
  (measure, { signal, slowed = 1, kept = false } = {}) =>
  async () => {
    const before = await browser.newContext(view)
    const first = await before.newPage()
    await signedIn(first)
    await figuresRead(first)
    const storageState = await before.storageState({ indexedDB: true })
    await before.close()

    const context = await browser.newContext({
      ...view,
      storageState,
      serviceWorkers: kept ? 'allow' : 'block',
    })
    if (kept) {
      const earlier = await context.newPage()
      await earlier.goto(origin)
      await answerOf(earlier, async () => {
        const files = await caches.open('files')
        return navigator.serviceWorker.controller && (await files.match('/')) && true
      })
      // What the start needs went past the service worker the first time.
      await earlier.reload()
      await figuresRead(earlier)
      await earlier.close()
    }
    const page = await context.newPage()
    const tools = await context.newCDPSession(page)
    await tools.send('Network.enable')
    await tools.send('Emulation.setCPUThrottlingRate', { rate: slowed })
    if (signal) await tools.send('Network.emulateNetworkConditions', signal)
    await page.goto(origin, { waitUntil: 'commit' })
    const figure = await measure(page)
    await context.close()
    return figure
  }

/** Only what had arrived by then: right after it the app fetches its other pages. */
const firstScreen = start(async (page) => {
  const bytes = await page.evaluate(
    (end) =>
      [...performance.getEntriesByType('navigation'), ...performance.getEntriesByType('resource')]
        .filter(({ responseEnd }) => responseEnd <= end)
        .reduce((sum, { transferSize }) => sum + transferSize, 0),
    await firstPage(page),
  )
  return bytes / 1024
})

/** A tile tapped a second after the first screen. */
async function firstTap(page) {
  await firstPage(page)
  await wait(1000)
  return page.evaluate(openedIn, DESK)
}

/** Each page on a phone that has fetched nothing ahead; answers the slowest. */
async function firstOpenings() {
  const times = []
  for (const path of [LIST, FORM, ENTRY]) {
    const context = await browser.newContext(view)
    // Whoever saves data gets only what he opens.
    await context.addInitScript(() =>
      Object.defineProperty(navigator, 'connection', { value: { saveData: true } }),
    )
    const page = await context.newPage()
    await signedIn(page)
    await figuresRead(page)
    await page.waitForLoadState('networkidle')
    const tools = await context.newCDPSession(page)
    await tools.send('Network.enable')
    await tools.send('Network.emulateNetworkConditions', village)
    times.push(await page.evaluate(openedIn, path))
    await context.close()
  }
  return Math.max(...times)
}

/** Runs in the page: how long it takes until a page is drawn, whatever records it still waits for. */
const openedIn = (path) =>
  new Promise((resolve) => {
    const started = performance.now()
    const before = document.querySelectorAll('.page').length
    dispatchEvent(new PointerEvent('pointerdown'))
    location.hash = path
    const drawn = () => {
      const pages = document.querySelectorAll('.page')
      const isDrawn = pages.length > before && !pages[pages.length - 1].querySelector('.mask.late')
      if (isDrawn) resolve(performance.now() - started)
      else requestAnimationFrame(drawn)
    }
    requestAnimationFrame(drawn)
  })

/** A form that nobody has opened on this phone, once it had time to fetch ahead. */
async function firstForm(page) {
  // Browsers remember 250 files of a page by themselves.
  await page.addInitScript(() => performance.setResourceTimingBufferSize(5000))
  await signedIn(page)
  const pages = (await (await fetch(`${origin}/pages.json`)).json()).pages.length
  const fetched = () =>
    performance.getEntriesByType('resource').filter(({ name }) => /assets/.test(name)).length
  const end = Date.now() + 120_000
  while ((await page.evaluate(fetched)) < pages) {
    if (Date.now() > end) throw new Error('the app does not fetch its pages ahead')
    await wait(500)
  }
  const tools = await page.context().newCDPSession(page)
  await tools.send('Network.enable')
  await tools.send('Network.emulateNetworkConditions', village)
  return page.evaluate(openedIn, FORM)
}

async function openPage(page) {
  await signedIn(page)
  await page.goto(`${origin}/#${LIST}`)
  const figure = page.getByRole('article').first().getByText('帮扶对象')
  await figure.click()
  await page.goBack()
  await figure.waitFor()
  return page.evaluate(
    () =>
      new Promise((resolve) => {
        const started = performance.now()
        const open = () => document.querySelectorAll('.page').length
        const before = open()
        const drawn = () => {
          const last = [...document.querySelectorAll('.page')].at(-1)
          if (open() > before && last.querySelector('.page-body p, .page-body article'))
            requestAnimationFrame(() => resolve(performance.now() - started))
          else requestAnimationFrame(drawn)
        }
        ;[...document.querySelectorAll('article button')]
          .find((button) => button.textContent.includes('帮扶对象'))
          .click()
        drawn()
      }),
  )
}

/** Scrolls down until a thousand rows are there; answers the longest frame. */
async function longList(page) {
  await signedIn(page)
  await page.goto(`${origin}/#${LIST}?code=990800000000`)
  await page.getByRole('article').first().waitFor()
  return page.evaluate(
    () =>
      new Promise((resolve) => {
        const body = [...document.querySelectorAll('.page-body')].at(-1)
        let longest = 0
        let last = performance.now()
        const frame = (now) => {
          longest = Math.max(longest, now - last)
          last = now
          body.scrollTop = body.scrollHeight
          if (body.querySelectorAll('article').length >= 1000) resolve(longest)
          else requestAnimationFrame(frame)
        }
        requestAnimationFrame(frame)
      }),
  )
}

let renamed
/** A build by itself: the servers that run here have changed its surroundings. */
function renamedFiles() {
  const env = { ...process.env, NODE_ENV: '' }
  renamed ??= Number(execFileSync(process.execPath, ['scripts/renamed.mjs'], { env }))
  return renamed
}

const goals = [
  ['loaded before the first screen', firstScreen, 110, 'KB'],
  ['first page, processor slowed 4 times', start(firstPage, { slowed: 4 }), 700, 'ms'],
  ['home page with its figures on a weak signal', start(figuresRead, { signal: village }), 2700, 'ms'],
  [
    'first page of the kept app on a weak signal, processor slowed 4 times',
    start(firstPage, { signal: village, slowed: 4, kept: true }),
    700,
    'ms',
  ],
  ['a tile tapped a second after the start, 400 kbit/s', start(firstTap, { signal: village }), 1500, 'ms'],
  ['a tile tapped a second after the start, 1600 kbit/s', start(firstTap, { signal: township }), 500, 'ms'],
  ['a page opened on a weak signal, nothing fetched ahead', firstOpenings, 1000, 'ms'],
  ['the same once the phone had time to fetch ahead', firstForm, 200, 'ms'],
  ['a page opened from a list', openPage, 100, 'ms'],
  ['longest frame while a list grows to 1000 rows', longList, 50, 'ms'],
  ['renamed by a changed word', async () => renamedFiles(), 5, 'files'],
  ...(await messagingGoals()),
]
/** `npm run bench -- signal` measures only the goals that name it. */
const wanted = process.argv[2] ?? ''
let missed = 0
for (const [title, measure, goal, unit] of goals) {
  if (!title.includes(wanted)) continue
  const figure = await repeat(measure).catch((error) => {
    console.error(error.message)
    return NaN
  })
  const isReached = figure <= goal
  if (!isReached) missed++
  console.log(`${isReached ? '✓' : '✗'} ${title}: ${figure.toFixed(0)} ${unit} (goal: at most ${goal})`)
}
await browser.close()
process.exit(missed ? 1 : 0)
