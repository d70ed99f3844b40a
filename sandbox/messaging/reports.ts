import type { Change } from '@/kit/messaging/protocol'
import type { Invitation, InvitationData } from '@/kit/messaging/records'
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

/** Milliseconds in which a line may have been silent before it ended. */
const SILENT = 60_000
/** Milliseconds after which a call is no news any more. */
const NEWS = 24 * 3_600_000

/** A phone that was without a signal, or locked, hears what became of the calls that it has missed. */
export function tellOutcomes(line: Line, person: Person) {
  const since = (person.leftAt.get(line.device) ?? Date.now()) - SILENT
  person.outcomes = person.outcomes.filter(({ at }) => Date.now() - at < NEWS)
  const missed = person.outcomes.filter(({ at, device }) => at > since && device !== line.device)
  const changes = missed.map(({ change: { event, record }, at }) => ({
    event,
    record: { ...(record as InvitationData), endedAt: at },
  }))
  if (missed.length) line.send({ changes: changes as Change[] })
}

export function forgetOutcomes(person: Person, { roomID, callID }: Invitation) {
  person.outcomes = person.outcomes.filter(({ change }) => {
    const { invitation } = change.record as InvitationData
    return invitation.roomID !== roomID || invitation.callID !== callID
  })
}
