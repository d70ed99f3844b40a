import type { VerifyRecord } from '@/features/grid-levels/records'
import type { PushedPerson } from '@/features/statistics/records'
import { needHelpPersons } from '../care/records'
import { cases } from '../cases/records'
import { detailsOf, disputes } from '../disputes/records'
import { events } from '../events/records'
import { grids } from '../grids/records'
import { defineRecords, timeText, type World } from '../machinery/world'
import { residents } from '../prefecture/residents'
import { assessment, directorOf } from './assessment'

const DAY = 86_400_000

export interface PushedRecord extends Omit<PushedPerson, 'needHelpStatus' | 'handleStatus'> {
  regionCode: string
  gridId: string
  records: VerifyRecord[]
}

/** In how much everybody is involved, by identity number; the same that `involvedIn` tells of one of them. */
function involvements(world: World) {
  const all = new Map<string, { caseInfCount: number; disputesCount: number; eventCount: number }>()
  function count(id: string, kind: 'caseInfCount' | 'disputesCount' | 'eventCount') {
    const known = all.get(id) ?? { caseInfCount: 0, disputesCount: 0, eventCount: 0 }
    known[kind]++
    all.set(id, known)
  }
  const codesOf = (parties: { certificateCode: string }[]) =>
    new Set(parties.map(({ certificateCode }) => certificateCode))
  for (const { caseInfPartyList } of cases(world))
    for (const id of codesOf(caseInfPartyList)) count(id, 'caseInfCount')
  for (const { partiesList } of events(world)) for (const id of codesOf(partiesList)) count(id, 'eventCount')
  for (const dispute of disputes(world))
    for (const id of codesOf(detailsOf(world, dispute).applicantPartiesList)) {
      const { name } = residents(world).get(id) ?? {}
      if (name && dispute.name.includes(name)) count(id, 'disputesCount')
    }
  return all
}

/** Whom last night's analysis found in several cases, one of them of the three watched kinds; most cases first. */
export const pushedPersons = defineRecords('pushed-persons', (world, random): PushedRecord[] => {
  const known = residents(world)
  const byId = new Map(grids(world).map((grid) => [grid.id, grid]))
  return [...involvements(world)]
    .flatMap(([id, counts]) => {
      const { name = '', mobile = '', gridId = '' } = known.get(id) ?? {}
      const grid = byId.get(gridId)
      if (!grid || !counts.caseInfCount) return []
      const { name: gridName, region, regionCode } = grid
      const allCount = counts.caseInfCount + counts.disputesCount + counts.eventCount
      return { id, name, mobile, allCount, ...counts, region, regionCode, gridId, gridName, records: [] }
    })
    .filter(({ allCount }) => allCount > 1)
    .sort((a, b) => b.allCount - a.allCount)
    .map((person, index) => {
      if (index % 5) return person
      const helped = isHelped(world, person.id)
      const record = {
        ...assessment(world, directorOf(world, person.regionCode), `person-verify-${index}`),
        verifyDate: timeText(world.now() - random.int(5, 90) * DAY),
        verifyStatus: helped ? ('YES' as const) : ('NO' as const),
        verifyContent: helped ? '多次涉案，纳入帮扶。' : '均为邻里小纠纷，已化解，暂不纳入。',
      }
      return { ...person, records: [record] }
    })
})

export const isHelped = (world: World, idCard: string) =>
  needHelpPersons(world).some((person) => person.idCard === idCard)
