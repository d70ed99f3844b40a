import { searchApi } from '@/features/search/api'
import type { FoundDispute, FoundEvent, FoundPerson, FoundUser, SearchHit } from '@/features/search/records'
import { needHelpPersons } from '../care/records'
import { disputes } from '../disputes/records'
import { events } from '../events/records'
import { organisations } from '../organisations'
import { play } from '../play'
import { liesIn } from '../regions'
import { users } from '../users'
import type { World } from '../world'

interface Query {
  keyWord: string
  regionCode: string | undefined
  orgId?: string | undefined
  limit: string
}

/** What the index knows of a record: where it belongs, the texts it is found by, and what is answered. */
interface Entry<Found> {
  regionCode: string
  gridId?: string
  texts: string[]
  found: Found
}

const contacts = (world: World): Entry<FoundUser>[] =>
  [...users(world).values()].map(({ id, name, account, posts, current }) => {
    const orgs = posts.map(({ orgId }) => organisations(world).get(orgId)!)
    return {
      regionCode: organisations(world).get(current.orgId)!.regionCode,
      texts: [name, account],
      found: {
        id,
        name,
        mobile: account,
        roleOrgDTOList: orgs.map((org) => ({ orgId: org.id, orgName: org.name })),
      },
    }
  })

const reportedEvents = (world: World): Entry<FoundEvent>[] =>
  events(world).map(({ regionCode, happenGridId, content, reportTime, ...event }) => ({
    regionCode,
    gridId: happenGridId,
    texts: [event.title, content, event.eventType],
    found: { ...event, reportTimeLong: new Date(reportTime).getTime() },
  }))

const registeredDisputes = (world: World): Entry<FoundDispute>[] =>
  disputes(world).map(({ happenRegionCode, happenGridId, name, type, ...dispute }) => ({
    regionCode: happenRegionCode,
    gridId: happenGridId,
    texts: [name, dispute.registNo, type.text],
    found: { ...dispute, type: type.text },
  }))

const persons = (world: World): Entry<FoundPerson>[] =>
  needHelpPersons(world).map((person) => ({
    regionCode: person.regionCode,
    gridId: person.reGridId,
    texts: [person.name, person.mobile],
    found: person,
  }))

/** A grid's own users find its records only, and contacts of the whole village. */
function search<Found>(
  type: SearchHit['type'],
  entries: Entry<Found>[],
  { keyWord, regionCode, orgId, limit }: Query,
): SearchHit<Found>[] {
  const hits = entries.filter(
    (entry) =>
      (!regionCode || liesIn(entry.regionCode, regionCode)) &&
      (!orgId || entry.gridId === undefined || entry.gridId === orgId) &&
      entry.texts.some((text) => text.includes(keyWord)),
  )
  return hits
    .slice(0, Number(limit))
    .map(({ found }) => ({ type, module: null, totalElements: hits.length, data: found }))
}

export default play(searchApi, {
  commonSearch: (query, { world }) => [
    ...search('user', contacts(world), query),
    ...search('eventReport', reportedEvents(world), query),
    ...search('disputes', registeredDisputes(world), query),
    ...search('needHelpResident', persons(world), query),
  ],
  sysUserSearch: (query, { world }) => search('user', contacts(world), query),
  eventReportSearch: (query, { world }) => search('eventReport', reportedEvents(world), query),
  disputesInfoSearch: (query, { world }) => search('disputes', registeredDisputes(world), query),
  needHelpInfoSearch: (query, { world }) => search('needHelpResident', persons(world), query),
})
