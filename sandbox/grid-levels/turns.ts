/*
 * Keeps the applications to change a grid's level and takes them through two steps in the
 * township, the centre's analysis and the deputy secretary's approval. `turnFor` makes an
 * application, at the start as well as on request, and `reached` keeps its status fields in line
 * with its step. The grid itself is not changed here but by `retype` in `answers.ts`. Readers go
 * through `gridTurns`, which lets the flow run first.
 */
import type { GridTurnApply, GridTypeData } from '@/features/grid-levels/records'
import { gridTypes } from '@/features/grids/records'
import { grids, type GridRecord } from '../grids/records'
import { responsible } from '../grids/responsible'
import { defineFlow } from '../machinery/flow'
import { DAY, defineRecords, timeText, type World } from '../machinery/world'
import { organisations } from '../prefecture/organisations'
import { users, type User } from '../prefecture/users'

export interface GridTurn extends GridTurnApply {
  bizId: string
  regionCode: string
}

/**
 * Takes the level as number or text; one without an entry in `gridTypes` throws here.
 */
export const typeData = (gridType: string | number): GridTypeData => ({
  gridType: Number(gridType),
  gridTypeDesc: gridTypes[Number(gridType)]!.label,
})

export const turnFor = (
  world: World,
  grid: GridRecord,
  id: string,
  applicant: User,
  after: string | number,
  turnReason: string,
): GridTurn => ({
  id,
  bizId: grid.id,
  regionCode: grid.regionCode,
  grid: { id: grid.id, name: grid.name },
  applyType: 1,
  applyTypeDesc: '调整网格类型',
  applyTime: timeText(world.now()),
  applyUserId: applicant.id,
  applyUserName: applicant.name,
  applyOrgName: organisations(world).get(applicant.current.orgId)!.name,
  beforeData: JSON.stringify(typeData(grid.gridType)),
  afterData: JSON.stringify(typeData(after)),
  turnReason,
  turnReasonFileList: [],
  status: 1,
  statusDesc: '审批中',
  currFlowBizCode: '',
  currFlowBizCodeDesc: '',
})

/** Applications that are under way when the world begins; the first village starts without one. */
const stored = defineRecords('grid-turns', (world, random) =>
  grids(world).flatMap((grid, index) => {
    // The second responsible person is taken for the secretary and becomes the applicant; a grid
    // without one gets no application.
    const [, secretary] = responsible(world).get(grid.id)!
    const isDemo = grid.regionCode === '990821100001'
    const share = grid.regionCode.startsWith('990821100') ? 0.2 : 0.02
    // Grids at 2 are passed over, since the applications made up here ask for 2.
    if (isDemo || !secretary || !random.chance(share) || Number(grid.gridType) === 2) return []
    // A copy of the world whose clock is one to three days behind, so that `turnFor` writes an
    // `applyTime` in the past. Each call of `now` draws anew, so two calls may differ.
    const applied = { ...world, now: () => world.now() - random.int(1, 3) * DAY }
    const applicant = users(world).get(secretary.targetUserId)!
    const reason = '近期矛盾纠纷增多，治安压力较大，申请加强整治。'
    return turnFor(applied, grid, `grid-turn-${index + 1}`, applicant, 2, reason)
  }),
)

/** The way of a change of type; its steps are called by their codes. */
export const gridTurnFlow = defineFlow(stored, {
  name: 'grid-turn',
  first: '20021',
  steps: {
    20021: {
      name: '综治中心主任研判',
      at: 'township',
      roles: ['townCentre'],
      todo: 'WG_DTTZ',
      days: 3,
      moves: { analyse: '20031' },
    },
    20031: {
      name: '政法副书记审批',
      at: 'township',
      roles: ['townDeputy'],
      todo: 'WG_DTTZ',
      days: 3,
      moves: { approve: 'end' },
    },
  },
  words: { analyse: '提请审批', approve: '同意调整' },
  title: ({ grid }) => grid!.name,
  regionCode: ({ regionCode }) => regionCode,
  start: ({ applyTime }) => applyTime,
  reporter: (world, { applyUserId }) => users(world).get(applyUserId)!,
  payload: ({ id, step, record }) => ({ id, withBizId: record.id, bizCode: step }),
  reached(turn, step) {
    // Whoever hands an application on agrees with it, unless he says otherwise.
    if (step !== '20021') turn.decidedData ??= turn.afterData
    // Status 0 lets `gridDynamicApply` accept the next application for this grid, which it refuses
    // while one has status 1.
    if (step === 'end')
      Object.assign(turn, {
        status: 0,
        statusDesc: '已完成调整',
        currFlowBizCode: '',
        currFlowBizCodeDesc: '',
      })
    else Object.assign(turn, { currFlowBizCode: step, currFlowBizCodeDesc: gridTurnFlow.nameOf(step) })
  },
  seed(world, random, bring) {
    for (const turn of stored(world)) {
      const applied = new Date(turn.applyTime).getTime()
      const isAnalysed = random.chance(0.4)
      // An application already analysed reached its second step halfway between applying and now:
      // made two days ago, it has waited there for one day.
      bring(turn, isAnalysed ? '20031' : '20021', isAnalysed ? (applied + world.now()) / 2 : applied)
    }
  },
})

/** All applications, each where its way has brought it. */
export function gridTurns(world: World) {
  // Called for its effect on the applications, so it has to come before they are read.
  gridTurnFlow.reminders(world)
  return stored(world)
}
