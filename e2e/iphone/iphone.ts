import { spawn } from 'node:child_process'
import { fileURLToPath } from 'node:url'
import { expect, onTestFinished } from 'vitest'
import { freePort } from '../freePort'

/** An element of the page, as WebDriver names it. */
type Found = Record<string, string>

/** Runs in the page: what the user sees under a text, label or placeholder, and where it lies. */
const FIND = `
  const textOf = ({ childNodes }) =>
    [...childNodes].map((node) => (node instanceof Text ? node.data : '')).join('').trim()
  const found = [...document.querySelectorAll('body *')].find(
    (element) =>
      element.getClientRects().length &&
      [element.placeholder, element.getAttribute('aria-label'), textOf(element)].includes(arguments[0]),
  )
  if (!found) return []
  const { x, y } = found.getBoundingClientRect()
  return [found, x + ' ' + y]`

const WAIT = { timeout: 60_000, interval: 100 }

/** Opens an address on the engine that iPhones have. */
export async function takeIPhone(url: string) {
  const port = await freePort()
  const driver = spawn('xvfb-run', ['-a', process.env.WEBKIT!, `--port=${port}`], {
    detached: true,
    stdio: 'ignore',
  })
  // The browser ends with its driver's group.
  onTestFinished(() => void process.kill(-driver.pid!))

  async function ask(path: string, body?: object) {
    const request = body && { method: 'POST', body: JSON.stringify(body) }
    const reply = await fetch(`http://127.0.0.1:${port}${path}`, request)
    const { value } = (await reply.json()) as { value: unknown }
    if (!reply.ok) throw new Error(JSON.stringify(value))
    return value
  }
  const isReady = () =>
    ask('/status').then(
      () => true,
      () => false,
    )
  await expect.poll(isReady, WAIT).toBe(true)
  const browser = { binary: fileURLToPath(new URL('window.py', import.meta.url)), args: [] }
  const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': browser } }
  const { sessionId } = (await ask('/session', { capabilities })) as { sessionId: string }
  const session = `/session/${sessionId}`
  await ask(`${session}/url`, { url })

  const run = (script: string, ...args: unknown[]) => ask(`${session}/execute/sync`, { script, args })
  const write = (element: Found, text: string) =>
    ask(`${session}/element/${Object.values(element)[0]}/value`, { text })

  /** Waits until it stands still: what has just appeared may be moving. */
  async function find(text: string) {
    let [found, place] = [] as [Found?, string?]
    const isStill = async () => {
      const before = place
      ;[found, place] = (await run(FIND, text)) as [Found?, string?]
      return Boolean(found) && place === before
    }
    await expect.poll(isStill, { ...WAIT, message: text }).toBe(true)
    return found!
  }
  const tap = async (text: string) => run('arguments[0].click()', await find(text))

  return {
    find,
    tap,
    open: (address: string) => run('location.hash = arguments[0]', address),
    /** A swipe back. */
    swipe: () => run('history.back()'),
    type: async (field: string, text: string) => write(await find(field), text),
    /** Types a word for which nothing has been chosen yet. */
    compose: (word: string) => run('webkit.messageHandlers.compose.postMessage(arguments[0])', word),
    /** A finger on what keeps the keyboard open. */
    touch: async (text: string) =>
      run(
        `const [touched] = arguments, { x, y, width, height } = touched.getBoundingClientRect()
         const changedTouches = [{ clientX: x + width / 2, clientY: y + height / 2 }]
         touched.dispatchEvent(Object.assign(new Event('touchend', { cancelable: true }), { changedTouches }))`,
        await find(text),
      ),
    /** Taps what opens the phone's chooser, and chooses a file there. */
    async choose(opener: string, path: string) {
      await tap(opener)
      await write((await run('return document.querySelector("input[type=file]")')) as Found, path)
    },
  }
}
