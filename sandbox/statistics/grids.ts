/*
 * Answers figures on grids, their members and residents, and on how many grids are marked. The
 * four rankings go through `ranked`, which measures each region with a function it is given; its
 * callers then rename `count` to the field expected. Counters are opened with `count(world)`,
 * which takes no caller, so it is mostly the region asked for that bounds a figure.
 */
import { dataQueryApi } from '@/features/grid-levels/api'
import { gridApi } from '@/features/grids/api'
import { homeLiveDataApi } from '@/features/statistics/api'
import { watched } from '../cases/rows'
import { marksFound } from '../grid-levels/answers'
import { isMarked } from '../grid-levels/gradings'
import { census, membersOf } from '../grids/people'
import type { GridRecord } from '../grids/records'
import rows from '../grids/rows'
import type { Counter } from '../machinery/counter'
import { paged, play, type Who } from '../machinery/play'
import renovation from '../renovation/rows'
import { allRegions, liesIn } from '../prefecture/regions'
import { byAge, bySex } from './groups'

type Found = Counter<GridRecord>
/**
 * Type codes start at 0 but the fields at 1, so `ofType(0)` fills `type1`.
 */
const types = (found: Found) => ({
  type1: found.ofType(0).total,
  type2: found.ofType(1).total,
  type3: found.ofType(2).total,
})

/** Townships (3) or villages (4) of a region, those with most of something first. */
function ranked(
  level: 3 | 4,
  { code, limit }: { code: string; limit: number },
  { world }: Who,
  count: (found: Found) => number,
) {
  // Starts from the regions and counts grids for each, so a region without grids still takes part
  // with 0. The limit must come after sorting, or it would cut by the order of `allRegions` and
  // could lose the leaders.
  return [...allRegions(world).values()]
    .filter((region) => region.level === level && liesIn(region.id, code))
    .map(({ id: regionCode, name, pid }) => ({
      // Villages have namesakes.
      region: level === 4 ? allRegions(world).get(pid)!.name + name : name,
      regionCode,
      count: count(rows.count(world).in(regionCode)),
    }))
    .sort((a, b) => b.count - a.count)
    .slice(0, limit)
}
/**
 * Counts the grids themselves: the total of the counter is the measure.
 */
const byGrids = (level: 3 | 4) => (asked: { code: string; limit: number }, who: Who) =>
  ranked(level, asked, who, ({ total }) => total).map(({ count: gridCount, ...place }) => ({
    ...place,
    gridCount,
  }))
/**
 * Adds up the resident counts kept on the grids: two grids with 120 and 80 residents give their
 * village 200.
 */
const byResidents = (level: 3 | 4) => (asked: { code: string; limit: number }, who: Who) =>
  ranked(level, asked, who, (found) =>
    found.rows.reduce((sum, { gridResidentCount }) => sum + gridResidentCount, 0),
  ).map(({ count: grCount, ...place }) => ({ ...place, grCount }))

/**
 * Members are found through the grids of the region. Each needs an identity number, because
 * `bySex` and `byAge` read sex and birth year out of it.
 */
const members = ({ regionCode }: { regionCode: string }, { world }: Who) =>
  membersOf(world, rows.count(world).in(regionCode).rows).map(({ idcard }) => idcard!)
/**
 * Residents aren't listed one by one: the census already holds totals by sex and age, and the
 * calls below only pick from them.
 */
const residents = ({ regionCode }: { regionCode: string }, { world }: Who) =>
  census(world, rows.count(world).in(regionCode).rows)

export default [
  ...play(gridApi, {
    queryGridRankxz: byGrids(3),
    queryGridRankcun: byGrids(4),
    queryGRRankxz: byResidents(3),
    queryGRRankcun: byResidents(4),
    queryGMGenderGroup: (asked, who) => bySex(members(asked, who)),
    queryGMAgeGroup: (asked, who) => byAge(who.world, members(asked, who)),
    queryGRgendergroup(asked, who) {
      const { woman, man } = residents(asked, who)
      return [
        { name: '女', ct: woman },
        { name: '男', ct: man },
      ]
    },
    queryGRAgeGroup(asked, who) {
      const { below20, between2035, between3560, surpass60 } = residents(asked, who)
      return [
        { name: '20岁以下', ct: below20 },
        { name: '20-35岁', ct: between2035 },
        { name: '35-60岁', ct: between3560 },
        { name: '60岁以上', ct: surpass60 },
      ]
    },
  }),
  ...play(homeLiveDataApi, {
    queryGridNumber: ({ regionCode }, { world }) => types(rows.count(world).in(regionCode)),
    // Entries with a `levelType` are left out, as in the industry place figures.
    queryChildGridNumber: ({ regionCode }, { world }) =>
      rows
        .count(world)
        .places(regionCode)
        .filter(({ levelType }) => !levelType)
        .map(({ regionName, found }) => ({ regionName, ...types(found) })),
    /** Nobody names a region: it is the caller's. */
    queryGridTownRank: (_, { world, org }) =>
      rows
        .count(world)
        .where(({ gridType }) => Number(gridType) > 0)
        .townships(org.regionCode)
        .map(({ name, found }) => ({ regionName: name, type23: found.total })),
    queryRenovateOneYearTrend: ({ regionCode }, { world }) =>
      renovation
        .count(world)
        .in(regionCode)
        .months(12)
        .map(({ name, found }) => ({ month: name, data: found.total })),
  }),
  ...play(dataQueryApi, {
    /** How many there were by the end of yesterday: those that today's cases have marked are new. */
    queryKeyGridMarkStatDay({ regionCode, statDateS }, who) {
      // Not narrowed to the region here; the grids below are, and they select their cases by id.
      const today = watched.count(who.world).current('day')
      // Finds the grids that are marked now but wouldn't be without today's cases.
      const added = rows
        .count(who.world)
        .in(regionCode)
        .where((grid) => {
          // A grid with `caseNo` 3 and two cases today is tested again with 1. If 3 marks it and 1
          // doesn't, it was added today; if both do, it was marked before. The copy leaves the
          // stored grid unchanged.
          const { total } = today.where(({ happenGridId }) => happenGridId === grid.id)
          return isMarked(grid) && !isMarked({ ...grid, caseNo: (grid.caseNo ?? 0) - total })
        })
      // Both counts must cover the same region. With 12 marked now and 2 of them added today, the
      // answer is 10; `statDateS` is handed back and takes no part in the count.
      const { totalElements } = marksFound({ code: regionCode }, who)
      return paged([{ statDate: statDateS, allCount: totalElements - added.total }], {})
    },
  }),
]
