import type { RegionCount } from '@/features/statistics/records'
import type { Counter } from './counter'
import type { Who } from './play'

/** What a figure is asked for: the conditions of its list, some under other names. */
interface Asked {
  regionCode?: string | undefined
  startTime?: string
  endTime?: string
  /** "YES" counts only what belongs to no region or grid below. */
  currentLevel?: string
}

/** A place as lists ask for it: figures by type name a grid in place of a region. */
export const placeOf = <Grid extends string>(code: string | undefined, gridField: Grid) =>
  (code && code.length !== 12 ? { regionCode: '', [gridField]: code } : {}) as { [Field in Grid]?: string }

/** The same conditions as the list sends them. */
export const asListed = <Query extends Asked>({ startTime, endTime, currentLevel, ...query }: Query) => ({
  ...query,
  ...placeOf(query.regionCode, 'happenGridId'),
  reportTimeS: startTime,
  reportTimeE: endTime,
  izOwnLevel: currentLevel === 'YES' ? '0' : '1',
})

/**
 * Figures of a region as a whole, of its own level, and of each region or grid directly below it, from what a query
 * has found; users of a grid see only theirs.
 */
export function regionFigures<Row extends object, Counts extends object>(
  regionCode: string | undefined,
  { org }: Who,
  found: Counter<Row>,
  count: (found: Counter<Row>) => Counts,
): (RegionCount & Counts)[] {
  if (org.properties === 5)
    return [{ region: org.id, regionName: org.name, levelType: 'lowLevel', ...count(found) }]
  return found
    .places(regionCode || org.regionCode)
    .map(({ found, ...place }) => ({ ...place, ...count(found) }))
}

/** Figures by type, in the order of their dictionary. */
export const typeFigures = <Row extends object>(
  types: { innerId: string; text: string }[],
  found: Counter<Row>,
) => types.map(({ innerId, text: name }) => ({ innerId, name, ct: found.ofType(innerId).total }))
