/*
 * Makes up the industry places of the grids with their past evaluations, and answers requests to
 * list, show, change and evaluate them. The handlers push to, splice and assign into what
 * industryPlaces returns, so they count on getting the same array each time. Changes to an
 * existing place go through ownPlace, which checks the user's area first. Evaluations are found by
 * year and quarter, and the functions for them ask for no more than an object with evaluations, so
 * they also work for records other than places.
 */
import { industryPlaceApi } from '@/features/grids/api'
import type { IndustryPlace, PlaceEvaluation } from '@/features/grids/records'
import type { EvaluationYear, Quarter } from '@/ui/evaluations'
import { stabilityDetails } from '../care/classification'
import { pointOf } from '../map/places'
import { inAreaOf } from '../prefecture/area'
import { organisations } from '../prefecture/organisations'
import { paged, play, refuse, type Who } from '../machinery/play'
import type { Random } from '../machinery/random'
import { allRegions, liesIn } from '../prefecture/regions'
import { spread } from '../prefecture/spread'
import { personName } from '../prefecture/users'
import { DAY, defineRecords, timeText, type World } from '../machinery/world'

/**
 * An evaluation with who entered it and when; addEvaluation takes these from the session and the
 * clock.
 */
export interface StoredEvaluation extends PlaceEvaluation {
  entryOrgName: string
  entryUserName: string
  createdDate: string
}
interface Evaluated {
  evaluations: StoredEvaluation[]
}
/**
 * The region code is needed for finding places by region; located sets it anew on each change.
 */
interface PlaceRecord extends IndustryPlace, Evaluated {
  regionCode: string
}

/** What places of a type are called, and the category of those that are key places. */
const kinds = [
  ['宾馆', '悦来宾馆', '宾馆旅店'],
  ['学校', '希望小学', '学校幼儿园'],
  ['集贸市场', '农贸市场', '集贸市场'],
  ['KTV', '欢唱KTV', '娱乐场所'],
  ['网吧', '极速网吧', '娱乐场所'],
  ['餐饮店', '家常菜馆', ''],
  ['餐饮店', '酸汤鱼馆', ''],
  ['医院', '便民诊所', ''],
  ['加油站', '便民加油站', '危爆物品场所'],
  ['其他', '农资经营部', ''],
] as const
/**
 * Level 1 is the best, so a level's text is at index level - 1.
 */
const levels = ['好', '中', '差']

/**
 * Months count from 0: May is 4, and floor(4 / 3) + 1 makes it quarter 2. The time zone is that of
 * the process.
 */
export const quarterOf = (time: number) => {
  const date = new Date(time)
  return { year: date.getFullYear(), quarter: Math.floor(date.getMonth() / 3) + 1 }
}
/**
 * Climbs from the region through its parents and puts each name in front, so the widest region
 * comes first. The climb ends at a parent code that is not on record; an unknown region gives an
 * empty address.
 */
export function addressOf(world: World, regionCode: string) {
  let address = ''
  const regions = allRegions(world)
  for (let region = regions.get(regionCode); region; region = regions.get(region.pid))
    address = region.name + address
  return address
}
const mobile = (random: Random) => `13${random.int(100_000_000, 999_999_999)}`

/** Some places were never evaluated, the others in most quarters since they are on record. */
export function evaluationsSince(time: number, now: number, random: Random, entryOrgName: string) {
  const found: StoredEvaluation[] = []
  if (random.chance(0.2)) return found
  const entryUserName = personName(random)
  // A step of 91 days is about a quarter. A skipped round still takes the step, so gaps appear in
  // the history.
  for (; time < now; time += 91 * DAY) {
    if (random.chance(0.3)) continue
    // Level 1 is in the list three times out of five, so it comes up more often than the others.
    const level = random.pick([1, 1, 1, 2, 3])
    found.push({
      mainId: '',
      ...quarterOf(time),
      evaluationLevel: level,
      evaluationBaseOn: `治安案件${level - 1}起、矛盾纠纷${random.int(0, level)}起、投诉0起`,
      suggestContent: level > 1 ? '完善消防设施，落实夜间值守' : '',
      entryOrgName,
      entryUserName,
      createdDate: timeText(time),
    })
  }
  return found
}

export const industryPlaces = defineRecords('industry-places', (world, random): PlaceRecord[] =>
  spread(world, random, 3, ({ id: gridId, name: gridName, region, regionCode }, number) => {
    const [type, name, category] = random.pick(kinds)
    // A category that matches a known detail makes a key place, marked with 0; without a match the
    // mark is 1 and the two detail fields stay empty.
    const detail = stabilityDetails.find((known) => known.name === category)
    // The evaluations start from this time too, so none is older than the place.
    const created = world.now() - random.int(1, 600) * DAY
    return {
      id: `place-${number}`,
      name: region.replace('村', '') + name,
      legalPersonName: personName(random),
      legalPersonMobile: mobile(random),
      contactName: random.chance(0.9) ? personName(random) : '',
      contactMobile: random.chance(0.9) ? mobile(random) : '',
      type,
      gridId,
      gridName,
      region,
      regionCode,
      address: addressOf(world, regionCode),
      coordinate: pointOf(world, regionCode),
      mapType: 2,
      sort: number,
      izFocusOnIndustryPlace: detail ? 0 : 1,
      focusOnDetaillId: detail?.id ?? '',
      focusOnDetaillName: detail?.name ?? '',
      createdDate: timeText(created),
      evaluations: evaluationsSince(created, world.now(), random, gridName),
    }
  }),
)

const placeOf = (world: World, id: string) =>
  industryPlaces(world).find((place) => place.id === id) ?? refuse('行业场所不存在')
/** Only those who look after its grid change what is known of a place. */
function ownPlace({ world, org }: Who, id: string) {
  // An unknown id is refused before the area is looked at, so the two cases give different
  // messages.
  const place = placeOf(world, id)
  return inAreaOf(world, org, [place], 'gridId').length ? place : refuse('该行业场所不在您的辖区')
}
/**
 * Compares strictly, so year and quarter must be numbers. Gives undefined for a quarter without an
 * evaluation.
 */
export const evaluationIn = ({ evaluations }: Evaluated, { year, quarter }: Quarter) =>
  evaluations.find((known) => known.year === year && known.quarter === quarter)

/** The years since the first evaluation, the newest first; this year has the quarters that have begun. */
export function yearsOf(place: Evaluated, now: Quarter): EvaluationYear[] {
  // Without evaluations this is Infinity, which is why the next line asks for the length first.
  // With 2022 as the first year and 2024 as the current one, there are 2024 - 2022 + 1 = 3 years.
  const first = Math.min(...place.evaluations.map(({ year }) => year))
  const years = place.evaluations.length ? now.year - first + 1 : 0
  return Array.from({ length: years }, (_, back) => now.year - back).map((year) => ({
    year,
    yearEvaluationRecord: Array.from({ length: year === now.year ? now.quarter : 4 }, (_, index) => {
      // A quarter without an evaluation becomes an empty object and is not left out, since the
      // position in the list tells the quarter.
      const found = evaluationIn(place, { year, quarter: index + 1 })
      return found ? { ...found, evaluationLevelDesc: levels[found.evaluationLevel - 1]! } : {}
    }),
  }))
}

/** What the app sees of a place. */
const seen = ({ evaluations: _, ...place }: PlaceRecord): IndustryPlace => place

/** Where a place lies follows from its grid. */
function located({ currentQuarter: _, ...place }: IndustryPlace, { world, org }: Who) {
  // Whatever region was sent is replaced by that of the grid's organisation, or of the user's own
  // when the grid is not found. currentQuarter is dropped because getEnterpriseDetail works it out
  // on each request.
  const { region, regionCode } = organisations(world).get(place.gridId) ?? org
  return { ...place, region, regionCode }
}

export default play(industryPlaceApi, {
  // A gridId takes the place of the region test, so code then has no effect. The evaluations are
  // stripped before paging.
  getEnterpriseList({ code, gridId, filter = '', ...page }, { world, org }) {
    const all = industryPlaces(world)
    // Users of a grid see those of their grid.
    const found = (org.properties === 5 ? inAreaOf(world, org, all, 'gridId') : all).filter(
      (place) =>
        (gridId ? place.gridId === gridId : liesIn(place.regionCode, code || org.regionCode)) &&
        (place.name + place.gridName).includes(filter),
    )
    return paged(found.map(seen), page)
  },
  getEnterpriseDetail({ id }, { world }) {
    const place = placeOf(world, id)
    // null tells the app that this quarter has no evaluation yet.
    return { ...seen(place), currentQuarter: evaluationIn(place, quarterOf(world.now())) ?? null }
  },
  addEnterprise(place, who) {
    const now = who.world.now()
    // Spread last, so the id, the time and the empty history win over anything of that name in the
    // form.
    const added = { id: `place-${now}`, createdDate: timeText(now), evaluations: [] }
    industryPlaces(who.world).push({ ...located(place, who), ...added })
    return null
  },
  editEnterprise(place, who) {
    // The check runs before anything is written. Assigning into the stored object keeps its
    // evaluations, which the form need not carry.
    Object.assign(ownPlace(who, place.id), located(place, who))
    return null
  },
  deleteEnterprise({ id }, who) {
    const all = industryPlaces(who.world)
    // indexOf compares by identity, so ownPlace has to return the stored object itself. For a copy
    // it would give -1, and splice would take off the last place.
    all.splice(all.indexOf(ownPlace(who, id)), 1)
    return null
  },

  getEvaluationJson: ({ id }, { world }) => yearsOf(placeOf(world, id), quarterOf(world.now())),
  addEvaluation(evaluation, who) {
    const { world, org, user } = who
    const place = ownPlace(who, evaluation.mainId)
    // Keeps a quarter from being evaluated twice; the year and quarter are those in the form.
    if (evaluationIn(place, evaluation)) refuse('该季度已完成评估')
    const by = { entryOrgName: org.name, entryUserName: user.name, createdDate: timeText(world.now()) }
    place.evaluations.push({ ...evaluation, ...by })
    return null
  },
})
