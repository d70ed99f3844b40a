import type { VerifyRecord } from '@/features/grid-levels/records'
import type { PushedPerson } from '@/features/statistics/records'
import { involvedIn } from '../care/involvement'
import { needHelpPersons } from '../care/records'
import { cases } from '../cases/records'
import { grids, type GridRecord } from '../grids/records'
import { defineRecords, timeText, type World } from '../machinery/world'
import { residents } from '../prefecture/residents'
import { assessment, directorOf } from './assessment'

const DAY = 86_400_000

export interface PushedRecord extends Omit<PushedPerson, 'needHelpStatus' | 'handleStatus'> {
  regionCode: string
  gridId: string
  records: VerifyRecord[]
}

/** Whom last night's analysis found in several cases, one of them of the three watched kinds; most cases first. */
export const pushedPersons = defineRecords('pushed-persons', (world, random): PushedRecord[] => {
  const known = residents(world)
  const byId = new Map(grids(world).map((grid) => [grid.id, grid]))
  const suspects = new Map<string, GridRecord>()
  for (const { caseInfPartyList } of cases(world))
    for (const { certificateCode } of caseInfPartyList) {
      const grid = byId.get(known.get(certificateCode)?.gridId ?? '')
      if (grid) suspects.set(certificateCode, grid)
    }
  return [...suspects]
    .map(([id, { id: gridId, name: gridName, region, regionCode }]) => {
      const { eventReports, disputesInfos, caseInfs } = involvedIn(world, id)
      const { name, mobile } = known.get(id)!
      const [caseInfCount, disputesCount, eventCount] = [caseInfs, disputesInfos, eventReports].map(
        ({ length }) => length,
      ) as [number, number, number]
      const allCount = caseInfCount + disputesCount + eventCount
      return {
        id,
        name,
        mobile,
        allCount,
        caseInfCount,
        disputesCount,
        eventCount,
        region,
        regionCode,
        gridId,
        gridName,
        records: [] as VerifyRecord[],
      }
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
