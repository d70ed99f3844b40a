import { createRandom, type Random } from './random'

/** What a test asks the sandbox to do with the next call of an operation. */
export interface Trouble {
  /** Milliseconds before the answer. */
  delay?: number
  /** The reply's refusal, shown to the user. */
  refuse?: string
  /** Its code, 1 where nothing else is said. */
  code?: number
  /** An HTTP status in place of the answer; with `unheard`, what a gateway says, or 200 for a reply that breaks off. */
  status?: number
  /** The connection breaks. */
  lost?: true
  /** The request is carried out, but its reply is lost. */
  unheard?: true
  /** Success with this in place of the answer: backends may send null for an empty list, or leave fields out. */
  data?: unknown
}

/** One prefecture with all its records. Every test makes its own. */
export interface World {
  /** The present, in milliseconds. */
  now: () => number
  setClock: (time: Date | string) => void
  records: Map<object, unknown>
  troubles: Map<string, Trouble[]>
  /** Every call that was answered, with what was sent. */
  calls: { key: string; name: string; args: unknown }[]
  /** Replies to what was sent lately, by the key that a second try repeats. */
  sendings: Map<string, { reply: Promise<Response>; time: number }>
}

export function createWorld(): World {
  let shift = 0
  return {
    now: () => Date.now() + shift,
    setClock: (time) => (shift = new Date(time).getTime() - Date.now()),
    records: new Map(),
    troubles: new Map(),
    calls: [],
    sendings: new Map(),
  }
}

/**
 * A domain's own records, made when they are first asked for.
 * Each domain draws from its own seed, so that a new one shifts nobody's data.
 */
export function defineRecords<Records>(name: string, make: (world: World, random: Random) => Records) {
  const key = {}
  return (world: World): Records => {
    if (!world.records.has(key)) world.records.set(key, make(world, createRandom(name)))
    return world.records.get(key) as Records
  }
}

/** In milliseconds. */
export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** "YYYY-MM-DD HH:mm:ss" in local time. */
export function timeText(time: number) {
  const date = new Date(time - new Date(time).getTimezoneOffset() * 60_000)
  return date.toISOString().slice(0, 19).replace('T', ' ')
}
