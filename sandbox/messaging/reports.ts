import type { Change } from '@/kit/messaging/protocol'
import type { Line, Person } from './state'

type Report = <Name extends Change['event']>(
  to: Person | Iterable<Person>,
  event: Name,
  record: Extract<Change, { event: Name }>['record'],
  except?: Line,
) => void

const each = (to: Person | Iterable<Person>) => (Symbol.iterator in to ? to : [to])

/** Sends a phone what it hasn't heard yet. */
export function catchUp(line: Line, { changes }: Person) {
  if (line.position === changes.length) return
  const missed = changes.slice(line.position)
  line.position = changes.length
  line.send({ changes: missed, position: line.position })
}

/** Tells people of a lasting change; phones that are away hear of it when they come back. */
export const report: Report = (to, event, record) => {
  for (const person of each(to)) {
    person.changes.push({ event, record } as Change)
    // What one request changes goes out together, and before its answer.
    for (const line of person.lines) queueMicrotask(() => catchUp(line, person))
  }
}

/** Tells the phones that are connected now of something that is over in a moment. */
export const signal: Report = (to, event, record, except) => {
  for (const { lines } of each(to))
    for (const line of lines) if (line !== except) line.send({ changes: [{ event, record } as Change] })
}
