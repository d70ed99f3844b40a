import { inAreaOf } from '../area'
import { cases } from '../cases/records'
import { disputes } from '../disputes/records'
import { events } from '../events/records'
import { organisations } from '../organisations'
import type { World } from '../world'
import { proposedParties } from './parties'
import { needHelpPersons } from './records'

/** What an identity number is involved in: some of what happened where its owner lives. */
export function involvedIn(world: World, idCard: string) {
  const own = ({ idCard: known }: { idCard: string }) => known === idCard
  const person = needHelpPersons(world).find(own) ?? proposedParties(world).find(own)
  const home = person && organisations(world).get(person.reGridId || `org-${person.regionCode}`)
  function some<Row extends { happenGridId?: string }>(rows: Row[]) {
    const near = home ? inAreaOf(world, home, rows, 'happenGridId') : []
    const first = near.length > 10 ? Number(idCard[16]) : 0
    return near.slice(first, first + 2)
  }
  return {
    eventReports: some(events(world)),
    disputesInfos: some(disputes(world)),
    caseInfs: some(cases(world)),
  }
}
