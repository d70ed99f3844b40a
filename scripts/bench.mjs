import { spawn } from 'node:child_process'
import { chromium } from 'playwright-core'
import { findChromium } from './chromium.mjs'
import { messagingGoals } from './messagingBench.mjs'
import { build, install } from './steps.mjs'

/** Measures the built app against its goals; each figure is the middle one of several runs. */

const RUNS = 5
const LIST = '/grassrootsGovernance/gridManagement/grid/index'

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

/** The home tab is usable when the splash screen is gone and the tab has drawn something. */
const homeReady = (page) =>
  page.waitForFunction(
    () =>
      !document.querySelector('.splash') && document.querySelector('.page-body [data-ready], .page-body p'),
  )

/** Signs in once, so that a cold start begins with a session as it does every morning. */
async function signedIn(page) {
  await page.goto(`${origin}/sandbox/enter`)
  await homeReady(page)
}

async function firstScreen(page) {
  const network = await page.context().newCDPSession(page)
  await network.send('Network.enable')
  let bytes = 0
  network.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength))
  await signedIn(page)
  return bytes / 1024
}

async function coldStart(page) {
  await signedIn(page)
  const tools = await page.context().newCDPSession(page)
  await tools.send('Network.clearBrowserCache')
  await tools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.reload({ waitUntil: 'commit' })
  await homeReady(page)
  return page.evaluate(() => performance.now())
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
  ['loaded before the first screen', firstScreen, 150, 'KB'],
  ['home tab usable after a cold start, processor slowed 4 times', coldStart, 800, 'ms'],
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
