import type { Change } from '@/kit/messaging/protocol'
import type { InvitationData } from '@/kit/messaging/records'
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
  const change = { event, record } as Change
  for (const person of each(to)) {
    for (const line of person.lines) if (line !== except) line.send({ changes: [change] })
    if (/^onInvit/.test(event)) person.outcomes.push({ change, at: Date.now(), device: except?.device })
  }
}

/** Milliseconds in which a call still waits for its outcome. */
const RECENT = 60_000

/** A phone whose line broke while it rang hears what became of the call. */
export function tellOutcomes(line: Line, person: Person) {
  person.outcomes = person.outcomes.filter(({ at }) => Date.now() - at < RECENT)
  const missed = person.outcomes.filter(({ device }) => device !== line.device)
  if (missed.length) line.send({ changes: missed.map(({ change }) => change) })
}

export function forgetOutcomes(person: Person, roomID: string) {
  person.outcomes = person.outcomes.filter(
    ({ change }) => (change.record as InvitationData).invitation.roomID !== roomID,
  )
}
