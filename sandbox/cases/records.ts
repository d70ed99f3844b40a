/*
 * Draws the cases, police alerts, homicides and pushes of the simulated world. Grids are the
 * source: their counts decide how many cases and alerts there are, and pushes are then drawn from
 * the cases. Cases and alerts share the stories in happenings, and assess builds a push both for
 * the drawn ones and for a case entered later.
 */
import type { CaseInf, CaseParty, CaseWarning, PoliceAlert } from '@/features/cases/records'
import { villagers } from '../disputes/records'
import { dictionaries } from '../directory/dictionaries'
import { somePictures } from '../files/store'
import { grids, type GridRecord } from '../grids/records'
import { organisations } from '../prefecture/organisations'
import type { Random } from '../machinery/random'
import { villageName } from '../prefecture/regions'
import type { Resident } from '../prefecture/residents'
import { colleagues } from '../prefecture/users'
import { defineRecords, timeText, type World } from '../machinery/world'

const DAY = 86_400_000

/** A case with its place and with whoever entered it. */
export interface CaseRecord extends CaseInf {
  /**
   * Twelve digits, of which the first nine stand for the township and the first six for the
   * county.
   */
  regionCode: string
  /** Empty where the case belongs to no grid. */
  happenGridId: string
  /**
   * The organisation that entered the case: a police unit for drawn cases, the caller's own for
   * added ones.
   */
  orgId: string
}

/**
 * The order counts: the statistics take the three kinds by position, and tell favours the first
 * two. Each innerId also needs its entry in happenings, or drawing a case of that kind fails.
 */
export const caseTypes = dictionaries.case_type!

/** What happened, by the kind's code. */
const happenings: Record<string, [place: string, told: string][]> = {
  '01': [
    ['村口小卖部', '酒后在小卖部滋事，推倒货架并辱骂店主，经民警到场后停止。'],
    ['集市入口', '多次拦住过往摊贩强行索要烟酒，摊贩不堪其扰报警。'],
    ['烧烤摊', '因等餐时间长打砸桌椅，造成周边群众围观。'],
  ],
  '02': [
    ['村委会广场', '因停车位争执互相推搡，继而持木棍打斗，双方均有擦伤。'],
    ['河边茶室', '打牌时因输赢发生口角并互殴，茶室桌椅受损。'],
    ['工地宿舍', '因工钱分配不均动手打架，工友报警后被劝开。'],
  ],
  '03': [
    ['自家院坝', '因宅基地边界积怨，用锄头将对方手臂打伤，伤者已送医。'],
    ['村内道路', '因感情纠纷持刀致人轻伤，嫌疑人已被传唤。'],
  ],
}

/**
 * The identity number is stored as certificateCode, which is where the search for parties looks.
 */
const partyOf = ({ name, mobile, idCard }: Resident, address: string): CaseParty => ({
  name,
  mobile,
  address,
  certificateCode: idCard,
})

/**
 * Builds one case for a grid, taking village, parties and police from the grid's region.
 */
function tell(world: World, random: Random, grid: GridRecord, id: string): CaseRecord {
  // The first two kinds are listed twice: of five entries, two each are theirs and one is the
  // third kind's.
  const { innerId: caseTypeValue, text: caseTypeText } = random.pick([...caseTypes.slice(0, 2), ...caseTypes])
  const [place, caseInfo] = random.pick(happenings[caseTypeValue]!)
  const { regionCode } = grid
  const region = villageName(world, regionCode)
  // The village must have at least one resident, since the parties are picked from this list by
  // index.
  const neighbours = villagers(world).get(regionCode)!
  const first = random.int(0, neighbours.length - 1)
  // Takes one to three residents in a row and wraps at the end: with five neighbours and first at
  // 4, three people are numbers 4, 0 and 1.
  const people = Array.from(
    { length: random.int(1, 3) },
    (_, index) => neighbours[(first + index) % neighbours.length]!,
  )
  // The township's police enter most cases, the county's the others.
  const police = `unit-${regionCode.slice(0, random.chance(0.8) ? 9 : 6).padEnd(12, '0')}-1`
  // Between one minute and 365 days ago, drawn in seconds and turned into milliseconds.
  const created = world.now() - random.int(60, 365 * 24 * 3600) * 1000
  // Here caseType loses its leading zero, so '01' becomes '1', while caseTypeValue keeps the code
  // by which cases are filtered and counted.
  return {
    id,
    caseTypeValue,
    caseTypeText,
    caseType: String(Number(caseTypeValue)),
    caseInfo,
    happenTime: `${timeText(created - random.int(0, 2) * DAY).slice(0, 10)} 23:59:59`,
    happenRegion: region,
    regionCode,
    happenGridId: grid.id,
    happenGridName: grid.name,
    happenAddress: `${region}${place}`,
    orgId: police,
    orgName: organisations(world).get(police)!.name,
    userName: colleagues(world, police)[1]!.name,
    createdDate: timeText(created),
    caseInfPartyList: people.map((person) => partyOf(person, region)),
    caseInfFileList: somePictures(random, 0, 2).map((fileId) => ({ fileId, fileName: '案件附件.png' })),
  }
}

/** Cases of the three watched kinds: as many in each grid as the grid counts, and a few that belong to none. */
export const cases = defineRecords('cases', (world, random) =>
  grids(world).flatMap((grid, place) => [
    ...Array.from({ length: grid.caseNo ?? 0 }, (_, index) =>
      tell(world, random, grid, `case-${grid.id}-${index + 1}`),
    ),
    ...(place % 24 ? [] : [outside(tell(world, random, grid, `case-${grid.regionCode}`))]),
  ]),
)
/**
 * Returns a copy without a grid; regionCode stays, so the case still belongs to its village. Grids
 * 0, 24, 48 and so on each give one such case. The drawing above may name this constant before it
 * is set because it runs later.
 */
const outside = (record: CaseRecord): CaseRecord => ({ ...record, happenGridId: '', happenGridName: '' })

/**
 * The added fields serve the query: region and grid for its conditions, createdDate for its order.
 */
interface AlertRecord extends PoliceAlert {
  regionCode: string
  happenGridId: string
  createdDate: string
}

/** Police alerts of the same kinds, as many in each grid as the grid counts. */
export const alerts = defineRecords('police-alerts', (world, random) =>
  grids(world).flatMap(({ id, name, region, regionCode, caseInfNo = 0 }) =>
    Array.from({ length: caseInfNo }, (_, index): AlertRecord => {
      // The kind only chooses the story and isn't kept on the alert.
      const [place, reason] = random.pick(happenings[random.pick(caseTypes).innerId]!)
      // One time serves as both the moment of the event and that of the record.
      const time = timeText(world.now() - random.int(60, 365 * 24 * 3600) * 1000)
      return {
        id: `alert-${id}-${index + 1}`,
        policeSituationTime: time,
        createdDate: time,
        informantMobile: `139${random.int(10_000_000, 99_999_999)}`,
        policeSituationAddress: `${region}${place}`,
        policeSituationReason: reason,
        region,
        regionCode,
        happenGridId: id,
        happenGridName: name,
        handleInfo: random.pick(['民警到场后双方接受现场调解。', '已受案调查，当事人被传唤到派出所。', '']),
      }
    }),
  ),
)

/**
 * Each grid has at most one, with a chance of 8 in 1000, and its date is the grid's own
 * createdDate. The type becomes a number because killings counts by the numbers 0, 1 and 2.
 */
export const homicides = defineRecords('homicides', (world, random) =>
  grids(world)
    .filter(() => random.chance(0.008))
    .map(({ id, gridType, createdDate }) => ({ happenGridId: id, gridType: Number(gridType), createdDate })),
)

/** A risk found in a case, on its way through those who must act. */
export interface Push extends CaseWarning {
  /**
   * The record itself, not a copy, so a change to the case shows in its push.
   */
  caseInf: CaseRecord
}
/**
 * Chosen by the push's number modulo three: push-3 gets the first text, push-4 the second.
 */
const risks = [
  '当事人多次与邻里发生冲突，存在矛盾激化风险，请及时上门走访稳控。',
  '涉案人员有前科劣迹且情绪不稳定，存在再次滋事风险，请研判处置。',
  '双方尚未和解，存在报复伤害风险，请组织调解并落实稳控责任人。',
]

/** What the assessment says of a case. */
export const assess = (caseInf: CaseRecord, number: number, time: number): Push => ({
  id: `push-${number}`,
  bizId: caseInf.id,
  caseInf,
  warnTime: timeText(time),
  orgName: caseInf.orgName,
  userName: caseInf.userName,
  currFlowBizCodeDesc: '',
  warnContent: `${caseInf.caseInfPartyList.map(({ name }) => name).join('、')}：${risks[number % risks.length]}`,
})

/** Some cases were pushed lately, others soon after they had been entered. */
export const pushes = defineRecords('case-pushes', (world, random) =>
  cases(world)
    .filter(() => random.chance(0.3))
    .map((caseInf, index) => {
      const created = new Date(caseInf.createdDate).getTime()
      // Either branch keeps the push between the case's entry and now. For a case entered two
      // hours ago, a lately drawn push of three hours ago moves up to the entry; a later push that
      // would pass now is set to now.
      const time = random.chance(0.4)
        ? Math.max(created, world.now() - random.int(3600, 6 * 24 * 3600) * 1000)
        : Math.min(created + random.int(60, 2 * 24 * 3600) * 1000, world.now())
      // The index counts the cases left by the filter, so the ids run without gaps and raise can
      // continue from the list's length.
      return assess(caseInf, index + 1, time)
    }),
)
