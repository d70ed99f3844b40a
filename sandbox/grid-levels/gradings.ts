/*
 * Keeps the levels that centres propose for grids and takes each through a single confirming step.
 * `stored` makes up the first proposals for marked grids, and the flow's `seed` brings them to
 * that step. Readers go through `gradings`, which lets the flow run before it hands out the list,
 * and `markOf` sums up a grid's newest proposal as its status.
 */
import dayjs from 'dayjs'
import type { KeyGridMark } from '@/features/grid-levels/records'
import type { ResponsiblePerson } from '@/features/responsible/records'
import { grids, type GridRecord } from '../grids/records'
import { responsible } from '../grids/responsible'
import { defineFlow } from '../machinery/flow'
import { DAY, defineRecords, timeText, type World } from '../machinery/world'
import { users } from '../prefecture/users'
import { assessment, directorOf, type Assessment } from './assessment'

/** A level that a township's centre proposes for a grid. */
export interface Grading extends Assessment {
  grid: GridRecord
  verifyGridType: number
  persons: ResponsiblePerson[]
  /**
   * Set when the flow ends; until then `markOf` gives `flowStatus` 1, afterwards 2.
   */
  confirmed?: true
}

/** The analysis marks normal grids with many cases. */
export const isMarked = ({ gridType, caseNo = 0 }: GridRecord) => Number(gridType) === 0 && caseNo > 2

const stored = defineRecords('gradings', (world, random) =>
  grids(world).flatMap((grid, index): Grading[] => {
    const persons = responsible(world).get(grid.id)!
    const share = grid.regionCode.startsWith('990821100') ? 0.6 : 0.2
    // The draw comes last, so that a grid ruled out before it uses no random number. With fewer
    // than three persons there would be no full set to add the fourth to.
    if (!isMarked(grid) || persons.length < 3 || !random.chance(share)) return []
    return [
      {
        ...assessment(world, directorOf(world, grid.regionCode), `grading-${index + 1}`),
        verifyDate: timeText(world.now() - random.int(1, 4) * DAY),
        grid,
        verifyGridType: random.int(1, 2),
        // The village's secretary rates the work besides.
        persons: [...persons, { ...persons[1]!, targetUserSort: 4, targetUserSortDesc: '网格整治评估员' }],
      },
    ]
  }),
)

/** The deputy secretary confirms what the centre proposes. */
export const gradingFlow = defineFlow(stored, {
  name: 'grading',
  first: 'confirm',
  steps: {
    confirm: {
      name: '政法副书记审核',
      at: 'township',
      roles: ['townDeputy'],
      todo: 'WG_FJGLSH',
      days: 3,
      moves: { approve: 'end' },
    },
  },
  words: { approve: '同意' },
  title: ({ grid }) => grid.name,
  regionCode: ({ grid }) => grid.regionCode,
  start: ({ verifyDate }) => verifyDate,
  reporter: (world, { verifyUserId }) => users(world).get(verifyUserId)!,
  // The grid's id goes along so that `flow.ts` can list the task under it.
  payload: ({ record }) => ({ id: record.grid.id }),
  reached(grading, step) {
    if (step === 'end') grading.confirmed = true
  },
  seed(world, _, bring) {
    for (const grading of stored(world)) bring(grading, 'confirm', new Date(grading.verifyDate).getTime())
  },
})

/** All assessments of grids, the newest first. */
export function gradings(world: World) {
  gradingFlow.reminders(world)
  return stored(world)
}
export const gradingsOf = (world: World, gridId: string) =>
  gradings(world).filter(({ grid }) => grid.id === gridId)

export function markOf(world: World, grid: GridRecord): KeyGridMark {
  const [last] = gradingsOf(world, grid.id)
  // Like a type, an assessment holds for half a year.
  const since = dayjs(world.now()).subtract(6, 'month').valueOf()
  // After half a year `handleStatus` falls back to 'NO' while `flowStatus` stays: for an
  // assessment of 1 March, `since` is 2 March on 2 September. Without any assessment `last` is
  // undefined, and so is `flowStatus`.
  const isAssessed = last && new Date(last.verifyDate).getTime() > since
  return {
    id: grid.id,
    name: grid.name,
    code: grid.code,
    gridType: Number(grid.gridType),
    gridTypeDesc: grid.gridTypeDesc!,
    region: grid.region,
    createdDate: grid.createdDate,
    flowStatus: last && (last.confirmed ? 2 : 1),
    handleStatus: isAssessed ? 'YES' : 'NO',
  }
}
