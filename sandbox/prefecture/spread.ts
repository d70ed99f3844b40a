import type { Random } from '../machinery/random'
import type { World } from '../machinery/world'
import { organisations, type Organisation } from './organisations'

/** Records of all grids, none to `most` in each. */
export const spread = <Item>(
  world: World,
  random: Random,
  most: number,
  make: (grid: Organisation, number: number) => Item,
) =>
  [...organisations(world).values()]
    .filter(({ properties }) => properties === 5)
    .flatMap((grid) => Array.from({ length: random.int(0, most) }, () => grid))
    .map((grid, index) => make(grid, index + 1))
