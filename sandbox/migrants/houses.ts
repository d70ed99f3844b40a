/*
 * Invents the rental houses of a world and the reports about them to police stations. Houses come
 * first; then some are picked, marked and given a report, so both lists speak of the same objects.
 * Other code reads and extends the two lists through the functions at the end.
 */
import type { RentalHouse } from '@/features/migrants/records'
import { addressOf, evaluationsSince, type StoredEvaluation } from '../grids/industry'
import { checkDigit } from '@/ui/idCard'
import { colleagues, personName } from '../prefecture/users'
import type { Random } from '../machinery/random'
import { DAY, defineRecords, HOUR, timeText, type World } from '../machinery/world'
import { dayOf, somewhere, stationOf } from './migrants'

export interface HouseRecord extends RentalHouse {
  /**
   * Required here, so that handlers can add a tenant without first making the list.
   */
  houseRecordList: NonNullable<RentalHouse['houseRecordList']>
  evaluations: StoredEvaluation[]
}
/** A police station is told that a house is let. */
interface HouseReport {
  id: string
  mainId: string
  orgId: string
  sendUserName: string
  createdDate: string
  seen: boolean
}

export const categories: Record<number, string> = { 1: '出租房', 2: '网约房' }
/**
 * Nought means yes here. A 1 goes with the houses that a station is told about as not reported.
 */
export const yesNo: Record<number, string> = { 0: '是', 1: '否' }

function person(random: Random) {
  // Seventeen digits, to which the check digit is added as the eighteenth. Months run from 01 to
  // 09 and days from 10 to 19, so the birthday always exists.
  const digits = `9908${random.int(10, 29)}19${random.int(60, 99)}0${random.int(1, 9)}1${random.int(0, 9)}${random.int(100, 999)}`
  return {
    name: personName(random),
    mobile: `13${random.int(100_000_000, 999_999_999)}`,
    idCard: digits + checkDigit(digits),
  }
}

/**
 * Makes one house for each grid that somewhere() yields, numbered from 1. Evaluations end 92 days
 * ago, the length of the longest quarter, which leaves the current one open.
 */
const invent = (world: World, random: Random): HouseRecord[] =>
  somewhere(world, random).map(({ id: gridId, name: gridName, region, regionCode }, index) => {
    const number = index + 1
    const categoryCode = random.chance(0.8) ? 1 : 2
    const owner = person(random)
    // Between 10 and 500 days ago; tenancies and evaluations are counted from this moment.
    const created = world.now() - random.int(10, 500) * DAY
    const member = random.pick(colleagues(world, gridId))
    return {
      id: `house-${number}`,
      categoryCode,
      categoryName: categories[categoryCode]!,
      name: categoryCode === 1 ? `${owner.name[0]}家院${random.int(1, 9)}号` : `${region}云上民宿`,
      houseOwnerName: owner.name,
      houseOwnerMobile: owner.mobile,
      houseOwnerIdCard: owner.idCard,
      houseOwner: {
        houseOwnerMobile: owner.mobile,
        houseOwnerIdCard: owner.idCard,
        houseOwnerIdCardImageId: random.chance(0.5) ? `portrait-${number}` : '',
      },
      address: `${addressOf(world, regionCode)}${random.int(1, 9)}组${random.int(1, 60)}号`,
      addressPlus: '',
      roomCount: random.int(1, 12),
      izReport: 0,
      izReportDesc: yesNo[0]!,
      files: random.chance(0.4) ? [{ id: `picture-${number}`, name: '报备材料.jpg' }] : [],
      regionCode,
      regionName: region,
      gridId,
      gridName,
      registrationMethodDesc: '网格员登记',
      createdById: member.id,
      createdDate: timeText(created),
      houseRecordList: Array.from({ length: random.int(0, 2) }, (_, index) => ({
        id: `rental-${number}-${index + 1}`,
        tenant: person(random),
        rentalDateStart: dayOf(created + index * 5 * DAY),
        rentalDateEnd: dayOf(world.now() + random.int(20, 300) * DAY),
      })),
      // Nobody has evaluated the first houses in this quarter yet.
      evaluations: evaluationsSince(created, world.now() - 92 * DAY, random, gridName),
    }
  })

/**
 * Takes the houses at index 1, 10, 19 and so on, which are house-2, house-11 and house-20. The
 * index in map() counts the chosen ones anew, so the reports are numbered 1, 2, 3.
 */
const tellSome = (world: World, random: Random, all: HouseRecord[]): HouseReport[] =>
  all
    .filter((_, index) => index % 9 === 1)
    .map((house, index) => {
      // Changes the house itself and not a copy, so that its own page agrees with the report.
      Object.assign(house, { izReport: 1, izReportDesc: yesNo[1] })
      return {
        id: `house-report-${index + 1}`,
        mainId: house.id,
        orgId: stationOf(world, house.regionCode).id,
        sendUserName: colleagues(world, house.gridId)[0]?.name ?? '',
        createdDate: timeText(world.now() - random.int(1, 300) * HOUR),
        seen: random.chance(0.5),
      }
    })

const register = defineRecords('rental-houses', (world, random) => {
  const all = invent(world, random)
  return { all, reports: tellSome(world, random, all) }
})
/**
 * Handlers push into the array they get here, so handing out a copy would lose what they add.
 */
export const houses = (world: World) => register(world).all
export const houseReports = (world: World) => register(world).reports
