/*
 * Invents registered migrants for the grids of a world, together with the reports that police
 * stations got about some of them. The register builder first lets somewhere repeat each grid once
 * per person wanted, then invent turns every entry into a full record, and tellSome picks from the
 * finished list. People and reports come out of one register and are linked by mainId. The dates
 * hang together because they are all counted back or forward from world.now().
 */
import type { Migrant, MigrantLogEntry, MigrantSendLog } from '@/features/migrants/records'
import { reasons } from '@/features/migrants/reasons'
import { organisations, type Organisation } from '../prefecture/organisations'
import { checkDigit } from '@/ui/idCard'
import { colleagues, personName } from '../prefecture/users'
import type { Random } from '../machinery/random'
import { DAY, defineRecords, HOUR, timeText, type World } from '../machinery/world'
import { areas } from './areas'

/**
 * Keeps the first ten characters of the time text, the date without the hour.
 */
export const dayOf = (time: number) => timeText(time).slice(0, 10)

export interface MigrantRecord extends Migrant {
  checks: MigrantLogEntry[]
  changes: MigrantLogEntry[]
}
/** What a police station was told about a migrant. */
interface Report extends Pick<MigrantSendLog, 'id' | 'mainId' | 'sendOrgName' | 'sendUserName' | 'sendDate'> {
  /**
   * The station that was told, found through the grid's region code; sendOrgName is the grid that
   * told it.
   */
  orgId: string
  seen: boolean
}

export const stateNames: Record<number, string> = { 1: '未离格', 2: '已离格' }

function invent(world: World, random: Random, grid: Organisation, number: number): MigrantRecord {
  const { place, code } = random.pick(areas.flatMap(({ counties }) => counties))
  const genderCode = random.int(1, 2)
  // Months 1 to 9 take a fixed leading zero and days start at 10, so both parts have two digits;
  // stopping at day 28 keeps the date valid in February.
  const birthday = `${random.int(1966, 2004)}-0${random.int(1, 9)}-${random.int(10, 28)}`
  // The last digit carries the gender: a draw of 3 gives 7 for gender 1 and 6 for gender 2, odd
  // against even. checkDigit then works out the closing character from these digits, so they must
  // be complete before it is called.
  const digits = `99${code.slice(2)}${birthday.replaceAll('-', '')}${random.int(10, 99)}${random.int(1, 4) * 2 + (genderCode === 1 ? 1 : 0)}`
  // At least 35 days back, which keeps the order of events: a departure lies at most 30 days back,
  // and a report at most 400 hours, under 17 days. Both therefore fall after the arrival.
  const arrived = world.now() - random.int(35, 300) * DAY
  const { value: inFlowReasonCode, text: inFlowReason } = random.pick(reasons.slice(0, 7))
  const izPermit = random.chance(0.6) ? 0 : 1
  // In the first grid somebody is due to leave today.
  const stay = number === 1 ? 0 : random.int(5, 200)
  // Numbers 1 to 4 are the people of the first grid, and they stay in state 1. From number 5 on,
  // about one in five has left, with an outFlowDate in the past.
  const confirmStatus = number > 4 && random.chance(0.2) ? 2 : 1
  const member = random.pick(colleagues(world, grid.id))
  return {
    id: `migrant-${number}`,
    name: personName(random),
    genderCode,
    genderName: genderCode === 1 ? '男' : '女',
    idCard: digits + checkDigit(digits),
    birthday,
    mobile: `15${random.int(100_000_000, 999_999_999)}`,
    birthPlace: place,
    birthPlaceCode: code,
    address: `${grid.region}${random.int(1, 9)}组${random.int(1, 60)}号`,
    inFlowDate: dayOf(arrived),
    gridId: grid.id,
    gridName: grid.name,
    gridRegion: grid.region,
    gridRegionCode: grid.regionCode,
    inFlowReasonCode,
    inFlowReason,
    contactsName: '',
    izPermit,
    certificateType: izPermit === 0 ? 1 : undefined,
    certificateCode: izPermit === 0 ? digits : '',
    certificateExpireDate: izPermit === 0 ? dayOf(world.now() + random.int(30, 300) * DAY) : '',
    fellowTravelers: random.chance(0.3) ? personName(random) : 'null',
    outFlowDate: dayOf(
      confirmStatus === 2 ? world.now() - random.int(1, 30) * DAY : world.now() + stay * DAY,
    ),
    confirmStatus,
    confirmStatusDesc: stateNames[confirmStatus]!,
    sendFlag: 'NO',
    sourceTypeDesc: '网格员排查',
    entryUserId: member.id,
    createdDate: timeText(arrived + random.int(0, 30_000) * 1000),
    checks: [],
    changes: [],
  }
}

/** A grid for each record: four in the first, up to two in the others. */
export const somewhere = (world: World, random: Random) =>
  [...organisations(world).values()]
    .filter(({ properties }) => properties === 5)
    .flatMap((grid, index) => Array.from({ length: index ? random.int(0, 2) : 4 }, () => grid))

/** The station in charge of a grid is its township's. */
export const stationOf = (world: World, regionCode: string) =>
  organisations(world).get(`unit-${regionCode.slice(0, 9)}000-1`)!

/** Some stations were told about somebody without a permit lately. */
const tellSome = (world: World, random: Random, people: MigrantRecord[]): Report[] =>
  people
    .filter(({ izPermit, confirmStatus }, index) => index > 3 && izPermit === 1 && confirmStatus === 1)
    .filter((_, index) => index % 2 === 0)
    .map((migrant, index) => {
      // Changes the record that is also in the people list, so the flag and the report always
      // appear together.
      migrant.sendFlag = 'YES'
      return {
        id: `migrant-report-${index + 1}`,
        mainId: migrant.id,
        orgId: stationOf(world, migrant.gridRegionCode).id,
        sendOrgName: migrant.gridName,
        sendUserName: colleagues(world, migrant.gridId)[0]?.name ?? '',
        sendDate: timeText(world.now() - random.int(1, 400) * HOUR),
        seen: random.chance(0.6),
      }
    })

/** The people and the reports about them begin together: later reports are about whoever came later, too. */
const register = defineRecords('migrants', (world, random) => {
  // The people must be complete first, since tellSome reads their permits and states and sets
  // sendFlag on them. Numbers start at 1, one above the index.
  const people = somewhere(world, random).map((grid, index) => invent(world, random, grid, index + 1))
  return { people, reports: tellSome(world, random, people) }
})
export const migrants = (world: World) => register(world).people
export const reports = (world: World) => register(world).reports
