import { createServer } from 'vite'
import { bundle } from './bundle.mjs'

const CONVERSATIONS = 1000
const MESSAGES = 10_000

/** The goals of messaging, for phones that hold nothing yet, against a sandbox of their own. */
export async function messagingGoals() {
  const server = await createServer({ logLevel: 'error', server: { port: 0, hmr: false, watch: null } })
  await server.listen()
  server.httpServer.unref()
  const { world } = await server.ssrLoadModule('/sandbox/handler.ts')
  const { fillCrowd } = await server.ssrLoadModule('/sandbox/messaging/crowd.ts')
  const user = fillCrowd(world, CONVERSATIONS, MESSAGES)
  const content = await bundle('e2e/messaging/phone.ts', 'messaging')

  const on = (measure) => async (page) => {
    await page.goto(`${server.resolvedUrls.local[0]}manifest.webmanifest`)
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
    const started = performance.now()
    await messaging.open(longest)
    return performance.now() - started
  })
  return [
    [`${CONVERSATIONS} conversations listed after a first sign-in`, listed, 300, 'ms'],
    [`last page of a conversation of ${MESSAGES} messages opened`, opened, 100, 'ms'],
  ]
}
