/*
 * Finds the persons who are involved in several cases, disputes or events and lists them, those
 * with most first. `involvements` gathers by identity number what somebody took part in,
 * `pushedSince` derives the night from which he counts, and `pushedPersons` joins this with his
 * grid and makes up a few verdicts. Later verdicts are added to `records` in place by
 * `answers.ts`.
 */
import dayjs from 'dayjs'
import type { PushedPerson, VerifyRecord } from '@/features/grid-levels/records'
import { helpedIn, townOf } from '../care/persons'
import { cases } from '../cases/records'
import { detailsOf, disputes } from '../disputes/records'
import { events } from '../events/records'
import { grids } from '../grids/records'
import { defineRecords, timeText, type World } from '../machinery/world'
import { residents } from '../prefecture/residents'
import { assessment, directorOf } from './assessment'

export interface PushedRecord extends Omit<PushedPerson, 'needHelpStatus' | 'handleStatus'> {
  regionCode: string
  gridId: string
  /** The night in which the analysis pointed him out. */
  pushedDate: string
  /**
   * The newest first; empty as long as nobody has judged him.
   */
  records: VerifyRecord[]
}

type Kind = 'caseInfCount' | 'disputesCount' | 'eventCount'

/** What everybody is involved in since when, by identity number; the same that `involvedIn` tells of one of them. */
function involvements(world: World) {
  const all = new Map<string, { kind: Kind; since: string }[]>()
  function count(id: string, kind: Kind, since: string) {
    const known = all.get(id)
    if (known) known.push({ kind, since })
    else all.set(id, [{ kind, since }])
  }
  // A set, so that somebody named twice in one case counts once for it.
  const codesOf = (parties: { certificateCode: string }[]) =>
    new Set(parties.map(({ certificateCode }) => certificateCode))
  for (const { caseInfPartyList, createdDate } of cases(world))
    for (const id of codesOf(caseInfPartyList)) count(id, 'caseInfCount', createdDate)
  for (const { partiesList, reportTime } of events(world))
    for (const id of codesOf(partiesList)) count(id, 'eventCount', reportTime)
  for (const dispute of disputes(world))
    for (const id of codesOf(detailsOf(world, dispute).applicantPartiesList)) {
      const { name } = residents(world).get(id) ?? {}
      // An applicant counts only if the dispute's name contains his own. `name` is tested first
      // because an empty one is contained in every text.
      if (name && dispute.name.includes(name)) count(id, 'disputesCount', dispute.registDate)
    }
  return all
}

/** The night after somebody's second case, with one of the three watched kinds among them. */
function pushedSince(involved: { kind: Kind; since: string }[]) {
  // Sorting as text gives the order of time as long as all dates are written in the same form, the
  // year first.
  const times = involved.map(({ since }) => since).sort()
  const watched = involved.flatMap(({ kind, since }) => (kind === 'caseInfCount' ? [since] : [])).sort()
  if (!times[1] || !watched[0]) return
  // Both conditions must hold, so the later date decides. With events on 1 and 5 March and a case
  // on 9 March, the second involvement is of 5 March and the first case of 9 March: he is pushed
  // on 10 March at 02:00.
  const last = times[1] > watched[0] ? times[1] : watched[0]
  return dayjs(last).add(1, 'day').format('YYYY-MM-DD 02:00:00')
}

/** Whom the nightly analysis found in several cases, one of them of the three watched kinds; most cases first. */
export const pushedPersons = defineRecords('pushed-persons', (world, random): PushedRecord[] => {
  const known = residents(world)
  const byId = new Map(grids(world).map((grid) => [grid.id, grid]))
  return [...involvements(world)]
    .flatMap(([id, involved]) => {
      const { name = '', mobile = '', gridId = '' } = known.get(id) ?? {}
      const grid = byId.get(gridId)
      const pushedDate = pushedSince(involved)
      // Leaves out whoever has no known grid, too few involvements, or a night that is still to
      // come.
      if (!grid || !pushedDate || pushedDate > timeText(world.now())) return []
      const { name: gridName, region, regionCode } = grid
      const of = (wanted: Kind) => involved.filter(({ kind }) => kind === wanted).length
      return {
        id,
        name,
        mobile,
        region,
        regionCode,
        gridId,
        gridName,
        pushedDate,
        records: [],
        allCount: involved.length,
        caseInfCount: of('caseInfCount'),
        disputesCount: of('disputesCount'),
        eventCount: of('eventCount'),
      }
    })
    .sort((a, b) => b.allCount - a.allCount)
    .map((person, index) => {
      // Counted after sorting: the persons at 0, 5, 10 and so on get a verdict, the others start
      // without one.
      if (index % 5) return person
      // The verdict follows the ledger, so that it agrees with the `needHelpStatus` shown beside
      // it.
      const helped = isHelped(world, person)
      const since = new Date(person.pushedDate).getTime()
      const record = {
        ...assessment(world, directorOf(world, person.regionCode), `person-verify-${index}`),
        verifyDate: timeText(since + random.next() * (world.now() - since)),
        verifyStatus: helped ? ('YES' as const) : ('NO' as const),
        verifyContent: helped ? '多次涉案，纳入帮扶。' : '均为邻里小纠纷，已化解，暂不纳入。',
      }
      return { ...person, records: [record] }
    })
})

/** Whether he is in the ledger of where he lives. */
export const isHelped = (world: World, { id, regionCode }: Pick<PushedRecord, 'id' | 'regionCode'>) =>
  Boolean(helpedIn(world, townOf(regionCode), id))
