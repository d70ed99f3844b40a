/*
 * Measures how messaging copes with a very full account. One server in this process answers
 * backend calls from a sandbox and everything else from `dist/app`, so the app has to be built
 * beforehand. Two measures call a bundled client script directly, without the app's pages; the
 * other three drive the app itself and begin with openChat. Each takes a browser page and resolves
 * to milliseconds, and the caller gets them in rows with a label and a goal.
 */
import { readFile } from 'node:fs/promises'
import { createServer as createHttpServer } from 'node:http'
import { createServer } from 'vite'
import { bundle } from './bundle.mjs'

const CONVERSATIONS = 1000
const MESSAGES = 10_000
/** So far a user scrolls back. */
const READ = 2000

const types = {
  js: 'text/javascript',
  css: 'text/css',
  svg: 'image/svg+xml',
  html: 'text/html',
  webmanifest: 'text/plain',
}

/** Serves the built app over a sandbox of its own, in which one user has a great many messages. */
async function serveCrowd() {
  // Vite opens no port here: it only loads the sandbox's TypeScript modules, and they share one
  // world, which fillCrowd fills before the server listens.
  const vite = await createServer({ logLevel: 'error', server: { middlewareMode: true, watch: null } })
  const { handle, isBackend, listener, upgrade, world } = await vite.ssrLoadModule(
    '/sandbox/machinery/handler.ts',
  )
  const { fillCrowd } = await vite.ssrLoadModule('/sandbox/messaging/crowd.ts')
  const user = fillCrowd(world, CONVERSATIONS, MESSAGES)
  async function appFile(path) {
    const body = await readFile(`dist/app${path}`).catch(() => undefined)
    const headers = { 'Content-Type': types[path.split('.').at(-1)] ?? 'application/octet-stream' }
    return body ? new Response(body, { headers }) : new Response(null, { status: 404 })
  }
  const server = createHttpServer(
    listener((request) => {
      const { pathname } = new URL(request.url)
      return isBackend(pathname) ? handle(request) : appFile(pathname === '/' ? '/index.html' : pathname)
    }),
  ).on('upgrade', upgrade)
  // Port 0 lets the system pick a free one, so the address can be read only after listening has
  // begun.
  await new Promise((resolve) => server.listen(0, resolve))
  // Nothing closes this server; unref keeps it from holding the process open at the end.
  server.unref()
  return { origin: `http://localhost:${server.address().port}`, user }
}

/** The goals of messaging, for phones that hold nothing yet. */
export async function messagingGoals() {
  const { origin, user } = await serveCrowd()
  const content = await bundle('e2e/messaging/phone.ts', 'messaging')

  // The manifest comes as plain text: a page of the right origin that runs none of the app's code,
  // where the added script provides `messaging`.
  const on = (measure) => async (page) => {
    await page.goto(`${origin}/manifest.webmanifest`)
    await page.addScriptTag({ content })
    return page.evaluate(measure, user)
  }
  const listed = on(async ({ userID, token }) => {
    const started = performance.now()
    await messaging.signIn(userID, token)
    await messaging.conversations()
    return performance.now() - started
  })
  const opened = on(async ({ userID, token, longest }) => {
    await messaging.signIn(userID, token)
    // Unlike in the measure above, signing in happens before the clock starts.
    const started = performance.now()
    await messaging.open(longest)
    return performance.now() - started
  })

  /** Opens the longest chat in the app; answers how long the user waits for its last page. */
  async function openChat(page) {
    await page.goto(
      `${origin}/sandbox/enter?account=${user.account}#/pages/conversation/conversationList/index`,
    )
    // His unit may stand beside his name.
    const chat = page.locator('.van-swipe-cell', { hasText: user.partner }).first()
    // A second opening: what a page is made of comes over the network only once.
    await chat.click()
    await page.locator('article.message').last().waitFor()
    await page.getByLabel('返回').filter({ visible: true }).click()
    await chat.waitFor()
    // Both click and clock run inside the page, so the driver's round trips don't count.
    return page.evaluate(
      (partner) =>
        new Promise((resolve) => {
          const row = [...document.querySelectorAll('.van-swipe-cell')].find((cell) =>
            cell.textContent.includes(partner),
          )
          const started = performance.now()
          row.querySelector('button').click()
          // Looks once per frame; when a message is there, one frame more is counted.
          const drawn = () =>
            document.querySelector('article.message')
              ? requestAnimationFrame(() => resolve(performance.now() - started))
              : requestAnimationFrame(drawn)
          drawn()
        }),
      user.partner,
    )
  }

  /** The longest frame while something goes on in the open chat. */
  async function longestFrame(page, act) {
    await openChat(page)
    await page.waitForTimeout(500)
    await page.evaluate(() => {
      window.longest = 0
      let last = performance.now()
      // Notes the longest gap between two frames and keeps running while act works.
      requestAnimationFrame(function frame(now) {
        window.longest = Math.max(window.longest, now - last)
        last = now
        requestAnimationFrame(frame)
      })
    })
    await act()
    return page.evaluate(() => window.longest)
  }
  const typing = (page) =>
    longestFrame(page, async () => {
      await page.getByRole('textbox', { name: '消息' }).click()
      await page.keyboard.type('今天的走访已经完成，一共十二户，没有发现新的情况。'.repeat(3), { delay: 20 })
    })
  const scrolling = (page) =>
    longestFrame(page, () =>
      page.evaluate(
        (read) =>
          new Promise((resolve) => {
            const area = document.querySelector('#scroll_view')
            const started = area.scrollHeight
            // Takes the chat to start with 20 messages: at a height of 1600 each has 80 pixels, so
            // 2000 messages are 160,000 pixels, or 1334 steps of 120.
            const perMessage = started / 20
            requestAnimationFrame(function frame() {
              area.scrollTop -= 120
              // scrollTop is 0 at the newest message and falls below zero on the way back, hence
              // the minus.
              if (-area.scrollTop > read * perMessage) resolve()
              else requestAnimationFrame(frame)
            })
          }),
        READ,
      ),
    )

  return [
    [`${CONVERSATIONS} conversations listed after a first sign-in`, listed, 300, 'ms'],
    [`last page of a conversation of ${MESSAGES} messages loaded`, opened, 100, 'ms'],
    [`chat of ${MESSAGES} messages opened from the list`, openChat, 100, 'ms'],
    ['longest frame while a message is typed', typing, 50, 'ms'],
    [`longest frame while the user scrolls back through ${READ} messages`, scrolling, 50, 'ms'],
  ]
}
