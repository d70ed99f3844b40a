import type { Page } from 'playwright-core'
import { createToken } from '@sandbox/machinery/tokens'
import { bundle } from '../../scripts/bundle.mjs'
import type * as Phone from './phone'

declare const messaging: typeof Phone
let script: Promise<string> | undefined

/** Signs a user in to messaging on a phone whose app belongs to somebody else. */
export async function signIn(phone: Page, userId: string) {
  script ??= bundle('e2e/messaging/phone.ts', 'messaging') as Promise<string>
  // The page itself runs no scripts but the app's.
  const tools = await phone.context().newCDPSession(phone)
  await tools.send('Runtime.evaluate', { expression: await script })
  const token = createToken({ for: 'messaging', userId, end: Date.now() + 3_600_000 })
  await phone.evaluate(([id, token]) => messaging.signIn(id!, token!), [`im-${userId}`, token])
}

export const write = (phone: Page, text: string, to: string) =>
  phone.evaluate(([text, to]) => messaging.write(text!, to!), [text, `im-${to}`])
