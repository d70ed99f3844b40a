import type { World } from '../machinery/world'
import { organisations, type Organisation } from './organisations'

/** Of twenty records of a grid these come from units and centres above it. */
const others: Record<number, (town: string, county: string) => string> = {
  3: (town) => `unit-${town}-1`,
  7: (town) => `unit-${town}-2`,
  11: (town) => `org-${town}`,
  14: (_, county) => `unit-${county}-4`,
  18: (_, county) => `org-${county}`,
}

/** Who reports what happens in a grid: at times somebody above it, otherwise whom the caller names. */
export function reporterOf(world: World, { regionCode }: Organisation, number: number, usual: Organisation) {
  const above = others[number % 20]?.(`${regionCode.slice(0, 9)}000`, `${regionCode.slice(0, 6)}000000`)
  return above ? organisations(world).get(above)! : usual
}
