import { storage } from '@/kit/storage'

declare module '@/kit/storage' {
  interface StorageKeys {
    /** What the home tab asked first: the page asks it at the next start before the app has arrived. */
    firstRequest: string
  }
}
declare global {
  /** Set by the built page. */
  var early: { url: string; authorization: string; reply: Promise<Response> } | undefined
}

/** Milliseconds after which an early reply is out of date. */
const FRESH = 15_000

/** The reply to a request that went out before the app was there; the next start asks the same. */
export function earlyReply(url: string, authorization: string | undefined) {
  const { early } = globalThis
  globalThis.early = undefined
  storage.set('firstRequest', url)
  const isWanted = early?.url === url && early.authorization === authorization && performance.now() < FRESH
  return isWanted ? early.reply : undefined
}
