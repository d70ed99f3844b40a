/*
 * Provides the people of the grids: staff come from the posts of the users, residents are
 * generated on demand. The random source is seeded with the grid's id, so each pass gives the same
 * residents and lists, counts and census agree without storing anybody. conditionOf turns a query
 * into a test, and findResidents applies it while it counts and cuts out a page.
 */
import type { AgeBand, GridMember, GridResident } from '@/features/grids/records'
import { createRandom, type Random } from '../machinery/random'
import { checkDigit } from '@/ui/idCard'
import { personName, roles, users } from '../prefecture/users'
import { defineRecords, type World } from '../machinery/world'
import type { GridRecord } from './records'

/** The staff of the grids' own organisations. */
export function membersOf(world: World, grids: GridRecord[]): (GridMember & { gridId: string })[] {
  const byId = new Map(grids.map((grid) => [grid.id, grid]))
  // A post belongs to a grid when its orgId is the grid's id. Someone with posts in two of the
  // grids appears twice, and the first role of each post gives the description.
  return [...users(world).values()].flatMap(({ id, name, idCard, account, posts }) =>
    posts.flatMap(({ orgId, roleIds }) => {
      const grid = byId.get(orgId)
      if (!grid) return []
      const { name: gridName, region } = grid
      const typeDesc = roles.get(roleIds[0]!)!
      return [{ id, name, idcard: idCard, mobile: account, typeDesc, gridId: orgId, gridName, region }]
    }),
  )
}

export function idCard(
  random: Random,
  regionCode: string,
  [from, until]: readonly [number, number] = [1938, 2023],
) {
  const two = (from: number, to: number) => String(random.int(from, to)).padStart(2, '0')
  // Six digits of region, eight of birth date and three of serial make 17, and the check digit is
  // the 18th. Days stop at 28 so that each month has them.
  const digits = `${regionCode.slice(0, 6)}${random.int(from, until)}${two(1, 12)}${two(1, 28)}${random.int(100, 999)}`
  return digits + checkDigit(digits)
}

/** Who lives in a grid. There are half a million residents, so they are made afresh for each question. */
function* residentsOf({ id, gridResidentCount, name: gridName, region, regionCode }: GridRecord) {
  // The order of the draws below is part of the data: one more draw would change all residents
  // after it.
  const random = createRandom(`residents-${id}`)
  for (let number = 1; number <= gridResidentCount; number++) {
    const resident: GridResident = {
      id: `${id}-resident-${number}`,
      name: personName(random),
      idcard: idCard(random, regionCode),
      mobile: `15${random.int(100_000_000, 999_999_999)}`,
      gridName,
      region,
    }
    yield resident
  }
}

/**
 * The bands cover each age exactly once, which census relies on: 35 falls in between3560, not in
 * between2035.
 */
const bands: Record<AgeBand, (age: number) => boolean> = {
  below20: (age) => age < 20,
  between2035: (age) => age >= 20 && age < 35,
  between3560: (age) => age >= 35 && age < 60,
  surpass60: (age) => age >= 60,
}

type Condition = (person: GridResident) => boolean

/** What a query asks of a person; `undefined` when it takes everybody. */
export function conditionOf(
  query: Partial<Record<'sex' | 'age' | 'name' | 'idCard' | 'mobile' | 'filter', string>>,
  world: World,
): Condition | undefined {
  const { sex, age, idCard, mobile } = query
  // Age is the difference of the years, whether or not the birthday has passed.
  const year = new Date(world.now()).getFullYear()
  const asked: (Condition | '' | undefined)[] = [
    sex && (({ idcard }) => (Number(idcard![16]) % 2 ? 'man' : 'woman') === sex),
    age && (({ idcard }) => bands[age as AgeBand](year - Number(idcard!.slice(6, 10)))),
    idCard && ((person) => person.idcard!.includes(idCard)),
    mobile && ((person) => person.mobile!.includes(mobile)),
    ...[query.filter, query.name].map(
      (text): Condition | '' | undefined =>
        text && (({ name, idcard, mobile }) => [name, idcard, mobile].some((shown) => shown!.includes(text))),
    ),
  ]
  const conditions = asked.filter((condition) => typeof condition === 'function')
  // Returning undefined and not a test that is always true lets findResidents skip whole grids.
  return conditions.length ? (person) => conditions.every((holds) => holds(person)) : undefined
}

/** Counts the residents of some grids and collects a stretch of them. Grids that need no look are not made. */
export function findResidents(grids: GridRecord[], condition?: Condition, from = 0, to = 0) {
  const content: GridResident[] = []
  let total = 0
  for (const grid of grids) {
    // For the stretch 20 to 30 and grids of 15, 200 and 300 residents, only the second is made:
    // the first ends before 20, the third starts at 215. With the default stretch of 0 to 0 none
    // is made and the sizes are just added.
    if (!condition && (total >= to || total + grid.gridResidentCount <= from)) {
      total += grid.gridResidentCount
      continue
    }
    for (const resident of residentsOf(grid)) {
      if (condition && !condition(resident)) continue
      if (total >= from && total < to) content.push(resident)
      // The loop goes on past the stretch, because the total must cover all matches.
      total++
    }
  }
  return { content, total }
}

type Census = Record<'total' | 'man' | 'woman' | AgeBand, number>
const counted = defineRecords('census', () => new Map<string, Census>())

/** The residents of some grids by sex and age. Each grid is counted once. */
export function census(world: World, grids: GridRecord[]): Census {
  const year = new Date(world.now()).getFullYear()
  const none = { total: 0, man: 0, woman: 0, below20: 0, between2035: 0, between3560: 0, surpass60: 0 }
  const sum: Census = { ...none }
  for (const grid of grids) {
    let here = counted(world).get(grid.id)
    if (!here) {
      // A fresh copy for each grid, since it is counted up and then kept.
      here = { ...none }
      for (const { idcard } of residentsOf(grid)) {
        const age = year - Number(idcard!.slice(6, 10))
        here.total++
        here[Number(idcard![16]) % 2 ? 'man' : 'woman']++
        here[(Object.keys(bands) as AgeBand[]).find((band) => bands[band](age))!]++
      }
      counted(world).set(grid.id, here)
    }
    for (const field of Object.keys(sum) as (keyof Census)[]) sum[field] += here[field]
  }
  return sum
}
