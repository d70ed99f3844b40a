import type { RegionCount } from '@/features/statistics/records'
import { organisations } from '../prefecture/organisations'
import { refuse, type Who } from './play'
import { allRegions } from '../prefecture/regions'

/** What a figure is asked for: the conditions of its list, some under other names. */
interface Asked {
  regionCode?: string | undefined
  happenGridId?: string | undefined
  startTime?: string
  endTime?: string
  /** "YES" counts only what the region's own level has reported. */
  currentLevel?: string
}

const listQuery = <Query extends Asked>({ startTime, endTime, currentLevel, ...query }: Query) => ({
  ...query,
  reportTimeS: startTime,
  reportTimeE: endTime,
  izOwnLevel: currentLevel === 'YES' ? '0' : '1',
})

/**
 * Counts the records of a region, of its own level, and of each region or grid directly below it; users of a grid see
 * only theirs. `find` answers the lists too, so that each count is as long as its list.
 */
export function regionFigures<Row, Counts extends object>(
  query: Asked,
  { world, org }: Who,
  find: (query: ReturnType<typeof listQuery<Asked>>) => Row[],
  count: (rows: Row[]) => Counts,
) {
  const code = query.regionCode || org.regionCode
  const { name, children } = allRegions(world).get(code) ?? refuse('区划不存在')
  const row = (region: string, regionName: string, place: Asked, levelType = ''): RegionCount & Counts => ({
    region,
    regionName,
    levelType,
    ...count(find(listQuery({ ...query, regionCode: code, ...place }))),
  })
  if (org.properties === 5) return [row(org.id, org.name, {}, 'lowLevel')]
  const grids = [...organisations(world).values()].filter(
    ({ id, parentId, properties }) =>
      properties === 5 && parentId === `org-${code}` && (!query.happenGridId || id === query.happenGridId),
  )
  return [
    row(code, name, {}, 'lowLevel'),
    row(code, name, { currentLevel: 'YES' }, 'currentLevel'),
    ...children.map(({ id, name }) => row(id, name, { regionCode: id })),
    ...grids.map(({ id, name }) => row(id, name, { happenGridId: id })),
  ]
}

/** The same by type, in the order of their dictionary. */
export function typeFigures<Row>(
  query: Asked,
  types: { innerId: string; text: string }[],
  find: (query: ReturnType<typeof listQuery<Asked>>) => Row[],
  typeOf: (row: Row) => string,
) {
  const rows = find(listQuery(query))
  return types.map(({ innerId, text: name }) => ({
    innerId,
    name,
    ct: rows.filter((row) => typeOf(row) === innerId).length,
  }))
}
