import { storage } from './storage'

declare module './storage' {
  interface StorageKeys {
    /** Milliseconds that the backends' clocks are ahead of the phone's. */
    clockAhead: number
  }
}

/** Milliseconds. Nearer to the backends' than this, a phone's clock knows the time better than a slow reply tells it. */
const NEAR = 60_000
const ahead = () => storage.get('clockAhead') ?? 0

/**
 * Hears from a reply what time it was on the server as it was `answered`, unless it has waited for a phone that slept
 * since it was `asked`.
 */
export function setClock({ headers }: Response, asked: number, answered = Date.now()) {
  if (answered - asked > NEAR) return
  const found = Date.parse(headers.get('Date') ?? '') - answered
  if (Math.abs(found - ahead()) > NEAR) storage.set('clockAhead', Math.abs(found) > NEAR ? found : 0)
}

/** The present moment where it is evidence, whatever the phone's clock says. */
export const now = () => Date.now() + ahead()
