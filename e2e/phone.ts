import { randomUUID } from 'node:crypto'
import { chromium, type Browser, type BrowserContextOptions, type Locator, type Page } from 'playwright-core'
import { afterAll, beforeEach, inject } from 'vitest'

let browser: Browser | undefined
afterAll(() => browser?.close())

/** Journeys share a server, and each has a world of its own, also when it is tried again. */
let world = ''
beforeEach(() => {
  world = randomUUID()
})

/**
 * Opens the app on a phone of its own, signed in as a demo account, by default a township's director;
 * with `null` nobody has signed in on it yet.
 */
export async function takePhone(
  address = '',
  account: string | null = '',
  more: BrowserContextOptions = {},
): Promise<Page> {
  browser ??= await chromium.launch({
    executablePath: process.env.CHROMIUM || '/usr/bin/chromium',
    args: ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'],
  })
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    ...more,
  })
  await context.addCookies([{ name: 'world', value: world, url: inject('origin') }])
  const phone = await context.newPage()
  phone.setDefaultTimeout(45_000)
  const start = account === null ? '/' : `/sandbox/enter?account=${account}`
  await phone.goto(`${inject('origin')}${start}#${address}`)
  return phone
}

/** Opens the app on a computer, whose mouse is no finger. */
export const sitDown = (address: string, account?: string) =>
  takePhone(address, account, { viewport: { width: 1280, height: 800 }, hasTouch: false, isMobile: false })

/** A text that the user sees; the pages below the open one keep theirs. */
export const seen = (phone: Page, text: string) => phone.getByText(text).filter({ visible: true })

/** What a row of a list is called. Until it is painted, which may be later than it is there, it has no inner text. */
export const titleOf = async (row: Locator) => (await row.locator('b').textContent())!

/** Searches a list by a part of its hint. What is found takes the place of the rows: who taps one before that misses it. */
export async function search(phone: Page, hint: string, word: string) {
  await phone.getByPlaceholder(hint).filter({ visible: true }).fill(word)
  const others = phone.getByRole('article').filter({ visible: true, hasNotText: word })
  await others.first().waitFor({ state: 'hidden' })
}
