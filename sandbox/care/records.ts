/*
 * Makes up the persons of the care ledger, the records that the queries, reports and adjustments
 * of this feature share. spread calls person for the grids, and three more are added for the demo
 * grid. Each person takes his identity from the register of residents if his grid still has
 * somebody there, otherwise an invented one, and then gets a class, dates and responsible persons.
 * The entries of those responsible are shared between lists, not made anew.
 */
import { PETITIONER, type NeedHelpResident } from '@/features/care/records'
import { responsibleSlots, type ResponsiblePerson } from '@/features/responsible/records'
import { idCard } from '../grids/people'
import { organisations, type Organisation } from '../prefecture/organisations'
import { residents } from '../prefecture/residents'
import { spread } from '../prefecture/spread'
import { personName } from '../prefecture/users'
import { defineRecords, timeText, type World } from '../machinery/world'
import { responsibleEntry, type Duty } from '../responsible/entry'
import { stabilityDetails, stabilityLevels } from './classification'

const DAY = 86_400_000
/**
 * Named once for two uses: three extra persons are put here, and the seeded adjustments leave this
 * grid out.
 */
export const demoGrid = 'grid-990821100001-1'
const daysAgo = (now: number, days: number) => timeText(now - days * DAY)

const remarks = [
  '独居，子女在外务工，需定期上门探望',
  '外出务工，现住省外，每月电话联系一次',
  '情绪不稳定，按时服药后有好转',
  '家庭困难，已申请低保',
  '近期与邻居有矛盾，需多关注',
]
const sources = ['网格上报', '村社区上报', '成员单位上报', '矛盾纠纷转入']

/** When persons of a kind were born; all others are grown up. */
const births: Record<string, readonly [from: number, until: number]> = {
  孤寡独居老人: [1938, 1960],
  留守儿童: [2012, 2022],
  困境未成年人: [2010, 2021],
}
const birthsOf = (kind: string) => births[kind] ?? ([1955, 2006] as const)
/**
 * Characters 7 to 10 of an identity number are the year of birth. A number beginning 9908211962
 * gives 1962, which lies outside 1938 to 1960 but within the 1955 to 2006 of kinds that are not
 * listed.
 */
function suits(idCard: string, kind: string) {
  const [from, until] = birthsOf(kind)
  const year = Number(idCard.slice(6, 10))
  return year >= from && year <= until
}

/** Who answers for a person. */
const carers = (grid: Organisation, number: number): Duty[] => {
  // For grid region 990821100001 the town is 990821100000. Every third number gets its police unit
  // from 990821000000 instead, the others from the town.
  const town = `${grid.regionCode.slice(0, 9)}000`
  const police = number % 3 ? town : `${town.slice(0, 6)}000000`
  // The order matters: lists are cut from the front, and seeded adjustments take the fifth entry,
  // the grid's own worker, as the applicant.
  return [
    [`org-${town}`, 'xiangjizongzhizhongxin_05', '统筹帮扶工作，协调解决重点困难'],
    [`org-${grid.regionCode}`, 'cun_role1', '每月上门走访不少于一次'],
    [`unit-${police}-1`, 'chengyuandanwei_03', '掌握现实表现，及时化解风险'],
    [`org-${grid.regionCode}`, 'cun_role2', '落实就业和救助政策'],
    [grid.id, 'wg_02', '每周走访，每月评估帮扶成效'],
  ]
}

/** Whoever answers for many persons stands in all their lists as the same entry. */
function responsibleEntries(world: World) {
  const known = new Map<string, ResponsiblePerson>()
  return (grid: Organisation, number: number, slots: number) =>
    carers(grid, number)
      .slice(0, slots)
      .map((duty, index) => {
        // The place in the list belongs to the id because the village organisation stands there
        // twice, with different roles. Without it the second duty would get the first one's entry.
        const id = `responsible-${duty[0]}-${index + 1}`
        const entry = known.get(id) ?? responsibleEntry(world, id, index, duty)
        known.set(id, entry)
        return entry
      })
}

/**
 * Stored once per world as one array, which enterPerson pushes to and an approved removal cuts
 * from.
 */
export const needHelpPersons = defineRecords('need-help-persons', (world, random): NeedHelpResident[] => {
  // The first of them is the first of his grid whom the register of residents knows.
  const registered = new Map([...residents(world).values()].reverse().map((known) => [known.gridId, known]))
  const responsible = responsibleEntries(world)
  const person = (grid: Organisation, number: number): NeedHelpResident => {
    // The registered resident is used up by the first person of his grid; without the delete all
    // persons of that grid would be the same one.
    const known = registered.get(grid.id)
    registered.delete(grid.id)
    const hasGrid = random.chance(0.95)
    // Every twelfth number is a PETITIONER at level index 1, so that detail must belong to this
    // level. For the rest index 2 comes up three times in six, index 1 twice and index 0 once.
    const level = number % 12 ? random.pick([0, 1, 1, 2, 2, 2]) : 1
    const kinds = stabilityDetails.filter(({ levelId }) => levelId === stabilityLevels[level]!.id)
    // A registered resident has his year of birth already, so only kinds that suit it are drawn
    // from. If none does, any kind of the level will do, as a draw needs at least one.
    const fitting = known ? kinds.filter(({ name }) => suits(known.idCard, name)) : kinds
    const { id, name } =
      number % 12 ? random.pick(fitting.length ? fitting : kinds) : kinds.find(({ id }) => id === PETITIONER)!
    // Spreads the entries over 500 days: number 71 entered 497 days ago, number 72 only 4. First
    // help follows three days after entry, so number 72 had it yesterday; every tenth number has
    // had none, nor has anybody who entered within three days.
    const days = (number * 7) % 500
    // One in 97 holds a passport: numbers 5, 102, 199 and so on.
    const isForeigner = number % 97 === 5
    return {
      id: `person-${number}`,
      name: known?.name ?? personName(random),
      idCard: known?.idCard ?? idCard(random, grid.regionCode, birthsOf(name)),
      mobile: known?.mobile ?? `137${String(random.int(0, 99_999_999)).padStart(8, '0')}`,
      certificateType: isForeigner ? '2' : '1',
      certificateTypeDesc: isForeigner ? '护照' : '居民身份证',
      sfPersonTypeDesc: isForeigner ? '非法居留' : '',
      internationalDesc: isForeigner ? '缅甸' : '',
      levelId: stabilityLevels[level]!.id,
      levelName: stabilityLevels[level]!.name,
      detailSet: [{ id, name }],
      region: grid.region,
      regionCode: grid.regionCode,
      reGridId: hasGrid ? grid.id : '',
      reGridName: hasGrid ? grid.name : '',
      remark: random.pick(remarks),
      formSource: random.pick(sources),
      createdDate: daysAgo(world.now(), days),
      orgName: organisations(world).get(`org-${grid.regionCode}`)!.name,
      firstHelpTime: number % 10 && days > 3 ? daysAgo(world.now(), days - 3) : '',
      responsiblePeopleList: responsible(
        grid,
        number,
        random.chance(0.1) ? 0 : random.chance(0.1) ? 3 : responsibleSlots.length,
      ),
    }
  }
  const persons = spread(world, random, 4, person)
  // The demo account of the first grid has several to care for.
  const grid = organisations(world).get(demoGrid)!
  // The numbers go on after the spread ones: with 200 of those, the three extra persons are 201 to
  // 203.
  return [...persons, ...[1, 2, 3].map((more) => person(grid, persons.length + more))]
})

/** How many of a region's persons are on their way somewhere: more where the demo accounts work. */
export const shareOf = (regionCode: string) => (regionCode.startsWith('990821100') ? 0.3 : 0.05)
