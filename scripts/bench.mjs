import { spawn } from 'node:child_process'
import { chromium } from 'playwright-core'
import { findChromium } from './programs.mjs'
import { messagingGoals } from './messagingBench.mjs'
import { build, install } from './steps.mjs'

/** Measures the built app against its goals; each figure is the middle one of several runs. */

const RUNS = 5
const LIST = '/grassrootsGovernance/gridManagement/grid/index'
const FORM = '/disputesResolvePlatform/spearAdjustableCenter/addPeople/addApplicant'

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

/** When the first page took the place of the splash screen. Whoever waits inside the page slows it down. */
async function firstPage(page) {
  for (;;) {
    await wait(100)
    const [mark] = await page
      .evaluate(() => performance.getEntriesByName('first page').map(({ startTime }) => startTime))
      .catch(() => [])
    if (mark) return mark
  }
}

/** Signs in once, so that a cold start begins with a session as it does every morning. */
async function signedIn(page) {
  await page.goto(`${origin}/sandbox/enter`)
  await firstPage(page)
}

async function firstScreen(page) {
  const network = await page.context().newCDPSession(page)
  await network.send('Network.enable')
  let bytes = 0
  network.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength))
  await signedIn(page)
  return bytes / 1024
}

/** A signal in the villages: 400 kbit/s, and 300 ms until an answer begins. */
const village = { offline: false, latency: 300, downloadThroughput: 50_000, uploadThroughput: 50_000 }

const coldStart = (signal) => async (page) => {
  await signedIn(page)
  const tools = await page.context().newCDPSession(page)
  await tools.send('Network.enable')
  await tools.send('Network.clearBrowserCache')
  await tools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  if (signal) await tools.send('Network.emulateNetworkConditions', signal)
  await page.reload({ waitUntil: 'commit' })
  return firstPage(page)
}

/** A form that nobody has opened on this phone, once it had time to fetch ahead. */
async function firstForm(page) {
  await signedIn(page)
  const pages = (await (await fetch(`${origin}/pages.json`)).json()).pages.length
  const fetched = () =>
    performance.getEntriesByType('resource').filter(({ name }) => /assets/.test(name)).length
  while ((await page.evaluate(fetched)) < pages) await wait(500)
  const tools = await page.context().newCDPSession(page)
  await tools.send('Network.enable')
  await tools.send('Network.emulateNetworkConditions', village)
  return page.evaluate(
    (form) =>
      new Promise((resolve) => {
        const started = performance.now()
        location.hash = form
        const drawn = () =>
          document.querySelector('form') ? resolve(performance.now() - started) : requestAnimationFrame(drawn)
        drawn()
      }),
    FORM,
  )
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

const goals = [
  ['loaded before the first screen', firstScreen, 110, 'KB'],
  ['first page after a cold start, processor slowed 4 times', coldStart(), 350, 'ms'],
  ['the same on a weak signal', coldStart(village), 2700, 'ms'],
  ['a form opened for the first time on a weak signal', firstForm, 200, 'ms'],
  ['a page opened from a list', openPage, 100, 'ms'],
  ['longest frame while a list grows to 1000 rows', longList, 50, 'ms'],
  ...(await messagingGoals()),
]
for (const [title, measure, goal, unit] of goals) {
  const figure = await repeat(measure)
  console.log(`${figure <= goal ? '✓' : '✗'} ${title}: ${figure.toFixed(0)} ${unit} (goal: at most ${goal})`)
}
await browser.close()
process.exit()
