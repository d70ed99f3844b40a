/*
 * Answers grid queries for the grid pages, the secretary's statistics and the home screen. Nearly
 * every answer narrows the grids to a region first, through gridsIn alone or with the further
 * filters of gridsFound, and then counts, pages or dresses what is left. Staff and residents are
 * not part of a grid record, so they are worked out from the narrowed grids by membersOf and
 * findResidents. The industry answers join the same exported list.
 */
import { gridApi, type GridQuery } from '@/features/grids/api'
import type { Grid } from '@/features/grids/records'
import { homeLiveDataApi, secretaryDataApi } from '@/features/statistics/api'
import { needHelpPersons } from '../care/records'
import { paged, play, refuse } from '../machinery/play'
import { allRegions, liesIn } from '../prefecture/regions'
import type { World } from '../machinery/world'
import { renovatedGrids } from '../renovation/records'
import industryAnswers from './industry'
import { conditionOf, findResidents, membersOf } from './people'
import { grids, type GridRecord } from './records'
import { responsible } from './responsible'

type Texts<Query> = { [Field in keyof Query]: string | undefined }

const gridsIn = (world: World, region: string) =>
  grids(world).filter(({ regionCode }) => liesIn(regionCode, region))

/**
 * A filter that is missing or empty lets all grids pass. The manager's name comes last because it
 * needs the staff of the grids that passed the rest.
 */
function gridsFound(world: World, region: string, query: Partial<Texts<GridQuery>>) {
  const { gridId, gridType, gridTypeList, gridCode, gridManagerName, izGridReformRecord } = query
  // A missing name becomes '', which is part of any name; when both are given, a grid has to match
  // both.
  const names = [query.filter ?? '', query.gridName ?? '']
  // '1,2' becomes ['1', '2'] and is compared with the grid's type as text. The text '0' is truthy,
  // so type 0 can be asked for too.
  const types = (gridType || gridTypeList || '').split(',').filter(Boolean)
  const renovated = izGridReformRecord ? renovatedGrids(world) : new Set()
  // 'YES' wants grids in the renovated set, any other non-empty value those outside it. Times are
  // compared as text, so the query must use the layout of createdDate.
  const found = gridsIn(world, region).filter(
    (grid) =>
      (!gridId || grid.id === gridId) &&
      (!gridCode || grid.code.includes(gridCode)) &&
      (!types.length || types.includes(String(grid.gridType))) &&
      (!izGridReformRecord || renovated.has(grid.id) === (izGridReformRecord === 'YES')) &&
      (!query.startTime || grid.createdDate >= query.startTime) &&
      (!query.endTime || grid.createdDate <= query.endTime) &&
      names.every((name) => grid.name.includes(name)),
  )
  if (!gridManagerName) return found
  // One matching member is enough for a grid. Filtering by the ids keeps the order of the grids
  // and lists none twice.
  const looked = membersOf(world, found).filter((member) => member.name.includes(gridManagerName))
  const ids = new Set(looked.map((member) => member.gridId))
  return found.filter(({ id }) => ids.has(id))
}

/** A grid as the app sees it, with what the police were called to, and the persons needing help that belong to it now. */
const seen = (world: World, { drawn: _, ...grid }: GridRecord): Grid => ({
  ...grid,
  caseNo: grid.caseInfNo ?? 0,
  needHelpPersonNo: needHelpPersons(world).filter(({ reGridId }) => reGridId === grid.id).length,
})
const gridOf = (world: World, id: string) =>
  grids(world).find((grid) => grid.id === id) ?? refuse('网格不存在')

/** A region and what lies directly below it. */
function withChildren(world: World, code: string) {
  // The region itself must stay first: secretaryGridResidentAll splits it from the rest by
  // position.
  const region = allRegions(world).get(code) ?? refuse('区划不存在')
  return [region, ...region.children]
}

/**
 * Types count from 0 but the reported fields from 01, so type 1 goes out as grid_type_02 or
 * gridType02.
 */
const ofType = (found: GridRecord[], type: number) => found.filter(({ gridType }) => gridType === type).length

export default [
  ...industryAnswers,
  ...play(gridApi, {
    // Pages are cut before seen runs, so the search through the persons needing help is made just
    // for the grids shown.
    queryGridList({ code, page, limit, sorts, ...query }, { world, org }) {
      const found = paged(gridsFound(world, code || org.regionCode, query), { page, limit, sorts })
      return { ...found, content: found.content.map((grid) => seen(world, grid)) }
    },
    viewGridDetailNew: ({ id }, { world }) => seen(world, gridOf(world, id)),
    queryGridResponsible({ page, limit, sorts, ...query }, { world, user }) {
      const all = responsible(world)
      // The region is fixed here; being named among a grid's responsible persons is what narrows
      // the list to the user. That filter also guarantees the entry which the next step reads with
      // `!`.
      const linked = gridsFound(world, '990800000000', query)
        .filter(({ id }) => all.get(id)?.some(({ targetUserId }) => targetUserId === user.id))
        .map((grid) => ({ ...seen(world, grid), responsiblePeopleList: all.get(grid.id)! }))
      return paged(linked, { page, limit, sorts })
    },

    queryGridManagerList({ code, gridId, filter, page, limit }, { world, org }) {
      const found = gridId ? [gridOf(world, gridId)] : gridsIn(world, code || org.regionCode)
      // Without a filter there is no condition, and everybody passes. The test is written for
      // residents but fits staff, who have the same name, idcard and mobile fields.
      const condition = conditionOf({ filter }, world) ?? (() => true)
      return paged(membersOf(world, found).filter(condition), { page, limit })
    },
    queryGridResidentList({ code, gridId, page = '1', limit = '10', ...query }, { world, org }) {
      const found = gridId ? [gridOf(world, gridId)] : gridsIn(world, code || org.regionCode)
      // Page 3 with a limit of 10 gives to = 30 and from = 20. The stretch goes to findResidents,
      // so the residents never have to exist as one list.
      const to = Number(page) * Number(limit)
      const { content, total } = findResidents(found, conditionOf(query, world), to - Number(limit), to)
      return { content, totalElements: total, totalPages: Math.ceil(total / Number(limit)) }
    },
  }),

  ...play(secretaryDataApi, {
    // Taking gridType out of the query keeps allCount and the counts by type whole; it narrows
    // gridCount alone. Staff and residents are counted over the whole region, whatever the other
    // filters say.
    secretaryGridAll({ regionCode, gridType, region: _, code: __, ...query }, { world, org }) {
      return withChildren(world, regionCode || org.regionCode).map(({ id, name }) => {
        const found = gridsFound(world, id, query)
        const people = gridsIn(world, id)
        return {
          region: id,
          regionName: name,
          gridCount: String(gridType ? ofType(found, Number(gridType)) : found.length),
          allCount: found.length,
          grid_type_01: ofType(found, 0),
          grid_type_02: ofType(found, 1),
          grid_type_03: ofType(found, 2),
          manager_count: membersOf(world, people).length,
          resident_count: findResidents(people).total,
        }
      })
    },
    secretaryGridResidentAll({ regionCode, ...query }, { world, org }) {
      const condition = conditionOf(query, world)
      // A region with others below it gets a row for each of them, one without gets a row for each
      // of its grids.
      const [region, ...below] = withChildren(world, regionCode || org.regionCode)
      const rows = (
        below.length
          ? below.map(({ id, name }) => ({ region: id, name, grids: gridsIn(world, id) }))
          : gridsIn(world, region!.id).map((grid) => ({ region: grid.id, name: grid.name, grids: [grid] }))
      ).map(({ region, name, grids }) => ({ region, name, total: findResidents(grids, condition).total }))
      // Summing the rows avoids making all the residents a second time when there is a condition.
      const total = rows.reduce((sum, row) => sum + row.total, 0)
      return [...rows, { region: region!.id, name: region!.name, total }]
    },
  }),

  ...play(homeLiveDataApi, {
    queryGridCountByCode({ regionCode }, { world }) {
      return withChildren(world, regionCode).map(({ id, name }) => {
        const found = gridsIn(world, id)
        return {
          regionCode: id,
          region: name,
          gridCount: found.length,
          gmCount: membersOf(world, found).length,
          grCount: findResidents(found).total,
          gridType01: ofType(found, 0),
          gridType02: ofType(found, 1),
          gridType03: ofType(found, 2),
          gridGeoCount: found.filter(({ drawn }) => drawn).length,
        }
      })
    },
  }),
]
