/*
 * Builds 21 days of border reports for each check point: one work report and one check point
 * report for a day that was reported, and by chance damages and seized persons. A single loop over
 * stations and days makes the common fields once through reportedBy, and each record of that day
 * spreads them, so they agree on person, organisation and time. The helpers inside border draw
 * from one shared generator, so the order of their calls decides what a day contains. They also
 * read the lengths of the shared lists to number new records.
 */
import type {
  CheckPointReport,
  DailyWorkCounts,
  DailyWorkReport,
  DamageReport,
  NewSeizedPerson,
  Reported,
} from '@/features/border/records'
import { checkDigit } from '@/ui/idCard'
import { allRegions } from '../prefecture/regions'
import { organisations, type Organisation } from '../prefecture/organisations'
import { colleagues, personName, type User } from '../prefecture/users'
import { pointOf } from '../map/places'
import { createRandom, type Random } from '../machinery/random'
import { defineRecords, HOUR, MINUTE, timeText, type World } from '../machinery/world'
import { borderDictionaries, householdRegions, type BorderDictionary } from './dictionaries'

/** Whose report it is, and which region it counts for. */
interface Owned extends Reported {
  userId: string
  orgId: string
  regionCode: string
}
type Damage = Owned & DamageReport
export type DailyWork = Owned & DailyWorkReport
type CheckPoint = Owned & CheckPointReport
export type Seized = Owned & NewSeizedPerson & { reporterDate: string }

/** The police stations of the townships are the check points, and have to report every day. */
export const checkPoints = (world: World) =>
  [...organisations(world).values()].filter(({ name }) => name.endsWith('派出所'))

/**
 * Both dates start as the same text. A check point report later replaces reporterDate with the day
 * alone, while createdDate keeps the time.
 */
export const reportedBy = ({ id: userId, name }: User, org: Organisation, time: number) => ({
  userId,
  orgId: org.id,
  regionCode: org.regionCode,
  reporter: name,
  reporterOrg: org.name,
  createdDate: timeText(time),
  reporterDate: timeText(time),
})

/**
 * Day 0 is today, so this covers today and the 20 days before it.
 */
const DAYS = 21

/**
 * Label and value come from one draw, so the code and the name in a record belong together.
 */
const entryOf = (random: Random, dictionary: BorderDictionary) => random.pick(borderDictionaries[dictionary])

const problems = [
  '巡逻道路塌方，车辆无法通过',
  '两处铁丝网破损，需要更换',
  '夜间监控画面模糊',
  '对讲机信号不好',
]
const scopes = ['约20米', '一处，约2平方米', '连续三根立柱', '整段，约150米']

/** Some weeks of the border defence: what was damaged, what was done each day, who was caught. */
export const border = defineRecords('border', (world) => {
  /** Each day of a check point has a chance of its own, so that the time of day changes nothing but today. */
  let random = createRandom('')
  // These lists also serve as counters: an id is the current length plus one, so a record has to
  // be pushed before the next of its kind is made.
  const damages: Damage[] = []
  const works: DailyWork[] = []
  const points: CheckPoint[] = []
  const seized: Seized[] = []
  // The first entry is the home prefecture. Without it, whoever is caught is registered in another
  // province, and each of those has cities to pick from.
  const households = householdRegions(world).slice(1)
  const degree = () => {
    const { dictLabel: problemDegreeName, dictValue: problemDegreeCode } = entryOf(
      random,
      'f65937e9-80bd-41bf-8f1d-5dd274842381',
    )
    return { problemDegreeName, problemDegreeCode }
  }
  // Gives a list of one problem or an empty list, never more. Text and degree are drawn only when
  // the chance succeeds.
  const some = (chance: number) =>
    random.chance(chance) ? [{ problemInfo: random.pick(problems), ...degree() }] : []

  // Moving, adding or removing a draw here changes the rest of this person and whatever is drawn
  // later that day, since the generator runs on.
  function seizedBy(report: ReturnType<typeof reportedBy>): Seized {
    const province = random.pick(households)
    const city = random.pick(province.children!)
    const year = random.int(1966, 2006)
    // Days stop at 28 so that the date exists in every month, February included. The padding keeps
    // the identity number at a fixed length.
    const [month, day] = [random.int(1, 12), random.int(1, 28)].map((part) => String(part).padStart(2, '0'))
    const isMan = random.chance(0.8)
    const [kind, way] = [entryOf(random, 'cjry_xz'), entryOf(random, 'cjry_ysfs')]
    const name = personName(random)
    const hjRegion = province.shortName + city.shortName
    // A number tells its city, and the code of no county there.
    const digits = `${city.id.slice(0, 4)}99${year}${month}${day}${random.int(10, 99)}${isMan ? 1 : 2}`
    // For city 330100000000, a man born on 1980-05-07 and the drawn number 42, digits is
    // 33019919800507421. That makes 17 characters, and checkDigit supplies the last one.
    return {
      ...report,
      id: `seized-${seized.length + 1}`,
      title: `${report.reporterOrg}查获${name}`,
      name,
      ryIdCard: digits + checkDigit(digits),
      ryMobile: `151${random.int(10_000_000, 99_999_999)}`,
      gender: isMan ? 1 : 2,
      birthday: `${year}-${month}-${day}`,
      age: new Date(world.now()).getFullYear() - year,
      nation: '汉族',
      nationCode: '01',
      hj: hjRegion,
      hjRegion,
      hjRegionCode: city.id,
      ryxz: kind.dictValue,
      ryxzName: kind.dictLabel,
      ysfs: way.dictValue,
      ysfsName: way.dictLabel,
      fangXiang: random.int(1, 2),
      mapType: 2,
      coordinate: pointOf(world, report.regionCode),
      address: `${organisations(world).get(report.orgId)!.region}查缉点`,
      cjryFileIds: random.chance(0.5) ? [`picture-${random.int(1, 60)}`] : [],
    }
  }

  // The category and the degree keep code and name, while the cause is stored only as its label,
  // in content.
  function damageOf(report: ReturnType<typeof reportedBy>): Damage {
    const category = entryOf(random, 'd9419310-6844-4c01-8f7f-6dfac024d25d')
    const { problemDegreeCode, problemDegreeName } = degree()
    const { region } = organisations(world).get(report.orgId)!
    // The first six digits name the county: 123456789000 leads to 123456000000. That code must be
    // in allRegions, because its name is read below without a check.
    const county = allRegions(world).get(`${report.regionCode.slice(0, 6)}000000`)!
    return {
      ...report,
      id: `damage-${damages.length + 1}`,
      title: `${report.reporter}报送损坏上报`,
      categoryCode: category.dictValue,
      categoryName: category.dictLabel,
      damageDegreeCode: problemDegreeCode,
      damageDegreeName: problemDegreeName,
      content: entryOf(random, '96d94600-8298-4644-b30f-e18a6a182155').dictLabel,
      scope: random.pick(scopes),
      fromRegion: `岚江自治州${county.name}${region}`,
      fromRegionCode: report.regionCode,
      address: `${region}${random.int(1, 90)}号界桩附近`,
      imageFilesList: Array.from({ length: random.int(0, 2) }, () => ({
        fileId: `picture-${random.int(1, 60)}`,
        name: '',
      })),
      videoFilesList: [],
    }
  }

  for (const org of checkPoints(world)) {
    const staff = colleagues(world, org.id)
    const reporters = staff.filter(({ borderRoles }) => borderRoles?.includes('staff_01'))
    // Where nobody has the reporting role, anybody of the station may stand in, so its history is
    // not empty.
    const person = () => random.pick(reporters.length ? reporters : staff)
    for (let day = 0; day < DAYS; day++) {
      // The helpers read this variable at each call, so assigning it here switches all of them to
      // the new day at once.
      random = createRandom(`${org.id} ${day}`)
      // A minute between 16:00 and 16:59 of that day, in milliseconds. Only today's can still lie
      // ahead: then a station with reporters is skipped, and another one with a chance of 60
      // percent. Past evenings are skipped with 15 percent.
      const evening = new Date(world.now() - day * 24 * HOUR).setHours(16, random.int(0, 59), 0)
      // What is to come today has not been reported yet; where somebody can report, he does it himself.
      if (evening > world.now() ? reporters.length || random.chance(0.6) : random.chance(0.15)) continue
      // No report may lie in the future. At 10:00 an evening of 16:30 is pulled back to some
      // minutes before 10:00, while yesterday's evening stays as it is.
      const time = Math.min(evening, world.now() - random.int(1, 20) * MINUTE)
      const report = reportedBy(person(), org, time)
      const counts: DailyWorkCounts = {
        patrolCount: random.int(1, 6),
        screeningCount: random.int(0, 9),
        visitsCount: random.int(0, 8),
        disputesFoundCount: random.int(0, 2),
        disputesResolvedCount: 0,
      }
      // This is drawn after the literal because its upper limit is the number found: with one
      // dispute found, none or one is resolved.
      counts.disputesResolvedCount = random.int(0, counts.disputesFoundCount)
      works.push({
        ...report,
        ...counts,
        id: `work-${works.length + 1}`,
        title: `${report.reporter}工作日报`,
        foundProblemList: some(0.2),
        needHelpProblemList: some(0.1),
      })
      // Drawn once and used twice, for the number of seized records and for the count in the check
      // point report, so that the two agree.
      const caught = random.chance(0.12) ? random.int(1, 3) : 0
      for (let count = 0; count < caught; count++) seized.push(seizedBy(report))
      if (random.chance(reporters.length ? 0.4 : 0.1)) damages.push(damageOf(report))
      // These are drawn before the record because chuQinCount is their sum: 2, 3, 1 and 0 give 6.
      const [minJingCount, minBingCount, zhengFuJggbCount, otherCount] = [
        random.int(1, 4),
        random.int(0, 6),
        random.int(0, 2),
        random.int(0, 1),
      ]
      // Keeps the first ten characters, the date. In the record below it must stand after the
      // spread, or the full time would win.
      const reporterDate = report.createdDate.slice(0, 10)
      points.push({
        ...report,
        id: `point-${points.length + 1}`,
        title: `${org.name}${reporterDate}查缉点日报`,
        reporterDate,
        minJingCount,
        minBingCount,
        zhengFuJggbCount,
        otherCount,
        chuQinCount: minJingCount + minBingCount + zhengFuJggbCount + otherCount,
        heChaGWRYCount: random.int(20, 100),
        heChaGWCLCount: random.int(5, 60),
        quanFanRYCount: random.int(0, 3),
        zhuaHuoYTDRYCount: caught,
        fromRegion: org.region,
        address: `${org.region}查缉点`,
        files: random.chance(0.3) ? [{ id: `picture-${random.int(1, 60)}` }] : [],
      })
    }
  }
  return { damages, works, points, seized }
})
