import type { ResponsiblePerson } from '@/features/responsible/records'
import { defineRecords } from '../machinery/world'
import { responsibleEntry, type Duty } from '../responsible/entry'
import { grids, type GridRecord } from './records'

/** Who answers for a grid. The township's secretary takes the key grids. */
const guardians = ({ id, regionCode, gridType }: GridRecord): Duty[] => [
  [
    `org-${regionCode.slice(0, 9)}000`,
    `xiangjizongzhizhongxin_0${gridType === 2 ? 1 : 5}`,
    '统筹网格治理，协调解决重点问题',
  ],
  [`org-${regionCode}`, 'cun_role1', '每月入户走访不少于两次，及时掌握网格动态'],
  [id, 'wg_02', '每周巡查网格，发现问题及时上报'],
]

/** Responsible persons by the id of the grid or person that they answer for. */
export const responsible = defineRecords(
  'responsible',
  (world, random) =>
    new Map(
      grids(world).map((grid): [string, ResponsiblePerson[]] => {
        // Whoever is tried first finds his work there.
        const isDemo = grid.regionCode === '990821100001'
        const slots = isDemo ? 3 : random.chance(0.1) ? 0 : random.int(2, 3)
        const persons = guardians(grid)
          .slice(0, slots)
          .map((duty, index) => responsibleEntry(world, `${grid.id}-responsible-${index + 1}`, index, duty))
        return [grid.id, persons]
      }),
    ),
)
