/*
 * Answers requests about the levels of grids. An application to change a level passes through
 * `gridTurnFlow`, a level proposed by the centre through `gradingFlow`, and both end in `retype`,
 * which writes the decided level and the responsible persons where the rest of the program reads
 * them. Beside these, it lists the persons whom the analysis pushed and takes a verdict on them,
 * entering the accepted ones among the helped. Refusals end a handler on the spot, so they stand
 * before the first change to a record.
 */
import dayjs from 'dayjs'
import { levelOf, playsRole } from '@/backend/me'
import { PETITIONER, helpLevels } from '@/features/care/records'
import { dataQueryApi, gridGradingApi } from '@/features/grid-levels/api'
import type { GridTurnDecision, VerifyRecord } from '@/features/grid-levels/records'
import { gridApi } from '@/features/grids/api'
import type { GridRelatedInfo } from '@/features/grids/records'
import type { ResponsiblePerson } from '@/features/responsible/records'
import { enterPerson, refuseHelped, townOf } from '../care/persons'
import { needHelpPersons } from '../care/records'
import { alerts, cases, homicides } from '../cases/records'
import { disputes } from '../disputes/records'
import { events } from '../events/records'
import { grids, type GridRecord } from '../grids/records'
import { responsible } from '../grids/responsible'
import type { TakenStep } from '../machinery/flow'
import { newest } from '../machinery/newest'
import { paged, play, refuse, type Who } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import { inAreaOf } from '../prefecture/area'
import { liesIn } from '../prefecture/regions'
import { countOf } from '../renovation/answers'
import { storedResponsible } from '../responsible/stored'
import { assessment } from './assessment'
import { gradingFlow, gradings, gradingsOf, isMarked, markOf, type Grading } from './gradings'
import { isHelped, pushedPersons, type PushedRecord } from './pushed'
import { gridTurnFlow, gridTurns, turnFor, typeData, type GridTurn } from './turns'

/**
 * `refuse` does not return, so callers get a grid and need no check of their own.
 */
const gridOf = (world: World, id: string) =>
  grids(world).find((grid) => grid.id === id) ?? refuse('网格信息错误！')
const turnOf = (world: World, id: string) =>
  gridTurns(world).find((turn) => turn.id === id) ?? refuse('申请记录不存在')

/** A decided level shows wherever the grid does. */
function retype(world: World, grid: GridRecord, gridType: string | number, persons: ResponsiblePerson[]) {
  // Changes the grid's record in place, so that whoever reads it finds the new level.
  // `lastTurnTime` starts the half-year that `refuseEarly` counts for villages.
  Object.assign(grid, { ...typeData(gridType), lastTurnTime: timeText(world.now()) })
  responsible(world).set(grid.id, storedResponsible(world, grid.id, persons))
}

/**
 * Counts different `targetUserSort` values among persons with a user, not rows: sorts 1, 2, 2, 3
 * make a set of three and are refused. `Number` lets '2' and 2 count as the same sort, and a row
 * without `targetUserId` counts for nothing.
 */
const fourPersons = (persons: ResponsiblePerson[]) =>
  new Set(persons.filter(({ targetUserId }) => targetUserId).map((one) => Number(one.targetUserSort)))
    .size === 4 || refuse('请完善责任人信息')

/** Going down needs work on the grid that was rated, or nobody could agree; villages wait for half a year besides. */
function refuseEarly(world: World, grid: GridRecord, isVillage: boolean) {
  // After a change on 10 January a village may apply again from 10 July. A grid without
  // `lastTurnTime` has nothing to wait for.
  if (isVillage && grid.lastTurnTime && dayjs(grid.lastTurnTime).add(6, 'month').valueOf() > world.now())
    refuse('距离上次调整未满6个月')
  // `notice` is 'YES' while the rated work falls short, so here a 'YES' refuses.
  if (countOf(world, grid.id).notice === 'YES') refuse('整治评估次数未达标')
}
/** The same holds where a township decides the level by itself. */
function refuseUnrated(world: World, grid: GridRecord, gridType: number) {
  // Only a smaller number is a step down: from 2 to 1 is checked, from 1 to 1 or from 0 to 2
  // passes. With `false` for the village, the half-year does not apply.
  if (Number(gridType) < Number(grid.gridType)) refuseEarly(world, grid, false)
}

/**
 * Serves both steps of an application. The level and the persons chosen at the step are written
 * over those from before, so the deputy secretary may decide otherwise than the centre proposed.
 */
function decide(
  who: Who,
  move: 'analyse' | 'approve',
  { sourceId, note, gridType, responsiblePersonVOS }: GridTurnDecision,
) {
  const { world } = who
  fourPersons(responsiblePersonVOS)
  // `sourceId` names a step of the flow, not the application; the application is the step's
  // `record`, and its `bizId` leads to the grid.
  const { record } = gridTurnFlow.find(world, sourceId)
  const grid = gridOf(world, record.bizId)
  // Looks at the chosen level alone, unlike `refuseUnrated`: 0 or 1 needs enough rated work even
  // if the grid has that level already, while 2 passes without.
  if (Number(gridType) < 2 && countOf(world, grid.id).notice === 'YES') refuse('网格整治任务不达标')
  // Stands after the refusals, so that a refused decision does not move the application. When a
  // step is reached, the flow fills an empty `decidedData` with the level applied for; the
  // assignment below then puts the chosen level in its place.
  gridTurnFlow.take(who, sourceId, move, { content: note })
  // What the centre proposes is where the deputy secretary begins.
  record.decidedData = JSON.stringify(typeData(gridType))
  record.responsiblePersonObjJson = JSON.stringify({ responsiblePersonVOS })
  // Analysing leaves the grid as it is; its level changes only with the approval.
  if (move === 'approve') retype(world, grid, gridType, responsiblePersonVOS)
  return null
}

/**
 * Filters by the grid's name before paging, so that a page is filled with matches only. An empty
 * filter is contained in every name and keeps all steps.
 */
const nodes = (
  steps: TakenStep<GridTurn>[],
  { filter = '', page, limit }: Record<string, string | undefined>,
) =>
  paged(steps.filter(({ record }) => record.grid!.name.includes(filter)).map(gridTurnFlow.node), {
    page,
    limit,
  })

/**
 * Both lists go by the time of the application, not by the time at which a step was reached.
 */
const appliedAt = ({ record }: TakenStep<GridTurn>) => record.applyTime

const turnAnswers = play(gridApi, {
  gridDynamicApply({ bizId, gridType, turnReason }, who) {
    const { world, user, org } = who
    const grid = gridOf(world, bizId)
    const level = levelOf(org)
    // `inAreaOf` gets a list of one grid, so an empty result means that the grid lies outside the
    // organisation's area.
    if (!['township', 'village'].includes(level) || !inAreaOf(world, org, [grid], 'id').length)
      refuse('您没有申请调整该网格的权限')
    // The role matters only in a village; a township's user is not held back here.
    if (level === 'village' && !['cun_role1', 'cun_role9'].includes(user.current.roleId))
      refuse('调整由村支书发起')
    // A grid has one open application at a time. Status 1 means under way, and the flow sets it to
    // 0 at the end, which makes room for the next.
    const open = gridTurns(world).find((turn) => turn.bizId === bizId && turn.status === 1)
    if (open) refuse(`该网格已有调整申请，正在${open.currFlowBizCodeDesc}`)
    // Asking for 2 needs neither waiting nor rated work. For any other level both a township and a
    // village need the work, and the village the half-year besides.
    if (Number(gridType) !== 2) refuseEarly(world, grid, level === 'village')
    // This has to be the stored list itself, since `push` below is what keeps the application. Its
    // length goes into the id to tell apart applications made in the same millisecond.
    const all = gridTurns(world)
    const turn = turnFor(world, grid, `grid-turn-${world.now()}-${all.length}`, user, gridType, turnReason)
    gridTurnFlow.start(who, turn)
    all.push(turn)
    return null
  },
  adjustApplyList({ applyUserId, regionCode, name = '', ...page }, { world }) {
    // A condition that was not sent lets every application pass, and an empty `name` is contained
    // in every grid's name.
    const found = gridTurns(world).filter(
      (turn) =>
        (!applyUserId || turn.applyUserId === applyUserId) &&
        (!regionCode || liesIn(turn.regionCode, regionCode)) &&
        turn.grid!.name.includes(name),
    )
    return paged(found, { ...page, sorts: '-applyTime' })
  },
  viewApplyDetail: ({ id }, { world }) => turnOf(world, id),
  adjustDaiBanList: (asked, who) => nodes(newest(gridTurnFlow.waiting(who), appliedAt), asked),
  /** Whoever has applied finds his applications beside those that he has decided. */
  adjustYiBanList(asked, who) {
    const own = gridTurns(who.world).filter(({ applyUserId }) => applyUserId === who.user.id)
    // The first step stands for an application of his own. The `!` relies on every application
    // having been started or seeded in the flow.
    const applied = own.map((turn) => gridTurnFlow.stepsOf(who.world, turn)[0]!)
    // Keyed by application, and later entries replace earlier ones: if he applied for a change and
    // also decided on it, the list shows it once, with the step that he handled.
    const byTurn = new Map([...applied, ...gridTurnFlow.handled(who)].map((step) => [step.record.id, step]))
    return nodes(newest([...byTurn.values()], appliedAt), asked)
  },
  queryDynamicTurn: ({ id }, { world }) => gridTurnFlow.timeline(world, turnOf(world, id)),
  queryNodeList: ({ id }, { world }) => gridTurnFlow.stepsOf(world, turnOf(world, id)).map(gridTurnFlow.node),
  queryNodeOneDetail: ({ id }, { world }) => gridTurnFlow.nodeOf(world, id),
  dynamicTurnZZZX: (decision, who) => decide(who, 'analyse', decision),
  gridDynamicShenPizffsj: (decision, who) => decide(who, 'approve', decision),

  queryGridRelatedInfo({ id }, { world }): GridRelatedInfo {
    // Cases, alerts, disputes, events and homicides count for the grid in which they happened,
    // helped and pushed persons for the grid noted on their own record.
    const happened = ({ happenGridId }: { happenGridId: string }) => happenGridId === id
    const quarrels = disputes(world).filter(happened)
    const reports = events(world).filter(happened)
    const helped = needHelpPersons(world).filter(({ reGridId }) => reGridId === id)
    return {
      caseInf: cases(world).filter(happened).length,
      caseInfWarn: alerts(world).filter(happened).length,
      eventAll: reports.length,
      disputesAll: quarrels.length,
      disputesFail: quarrels.filter(({ flowStatus }) => flowStatus === 3).length,
      needHelpResident: helped.length,
      needHelpResidentType2: helped.filter(({ detailSet }) => detailSet.some(({ id }) => id === PETITIONER))
        .length,
      moreCaseCount: pushedPersons(world).filter(({ gridId }) => gridId === id).length,
      eventType12: reports.filter(({ eventType }) => eventType.includes('上访')).length,
      homicide: homicides(world).filter(happened).length,
    }
  },
})

/** A level that somebody proposes waits for the township's deputy secretary. */
function propose(who: Who, gridId: string, given: Pick<Grading, 'verifyGridType' | 'persons'>) {
  const { world, user, org } = who
  const grid = gridOf(world, gridId)
  // The role must belong to a post in the very organisation for which he is acting; the same role
  // held elsewhere does not count. Role ids ending in `_03` and `_06` both pass.
  const isDirector = user.posts.some(
    ({ orgId, roleIds }) =>
      orgId === org.id && roleIds.some((role) => /^xiangjizongzhizhongxin_0[36]$/.test(role)),
  )
  if (!isDirector || !inAreaOf(world, org, [grid], 'id').length) refuse('您没有研判该网格的权限')
  // Must run before older proposals are closed below, or a refused proposal would still have ended
  // the one before it.
  refuseUnrated(world, grid, given.verifyGridType)
  // A new opinion takes the place of one that nobody has confirmed yet.
  for (const before of gradingsOf(world, gridId)) gradingFlow.close(who, before)
  const all = gradings(world)
  // `persons` stands after `...given`, so that the stored form replaces the list as it was sent.
  const grading: Grading = {
    ...assessment(world, user, `grading-${world.now()}-${all.length}`),
    grid,
    ...given,
    persons: storedResponsible(world, gridId, given.persons),
  }
  gradingFlow.start(who, grading)
  // New proposals go to the front: `markOf` and the handlers take the first entry of `gradingsOf`
  // as the latest, and `push` would leave them with an old one.
  all.unshift(grading)
  return null
}

/** Marked grids, or all of them, those with most cases first. */
export function marksFound(asked: Record<string, string | undefined>, who: Who) {
  const { code, gridType, handleStatus, allNormal, filter = '', confirmOrgId, flowStatus, ...page } = asked
  const { world, org } = who
  // Without a `code` the search covers the region of the user's own organisation.
  const region = code || org.regionCode
  // Grids whose proposal waits for this user, needed for `confirmOrgId` below.
  const waits = new Set(gradingFlow.waiting(who).map(({ record }) => record.grid.id))
  // The plain conditions come first because `markOf` searches the gradings anew for each grid.
  // After it, a grid stays if it is marked or was assessed within half a year; `allNormal` 'YES'
  // lifts that condition. `confirmOrgId` has an effect only together with `flowStatus` '1' and
  // then keeps the grids that wait for this user. A grid without `caseNo` sorts as 0.
  const found = grids(world)
    .filter((grid) => liesIn(grid.regionCode, region) && grid.name.includes(filter))
    .filter((grid) => !gridType || String(grid.gridType) === gridType)
    .map((grid) => ({ grid, mark: markOf(world, grid) }))
    .filter(
      ({ grid, mark }) =>
        (allNormal === 'YES' || isMarked(grid) || mark.handleStatus === 'YES') &&
        (!handleStatus || mark.handleStatus === handleStatus) &&
        (!flowStatus || String(mark.flowStatus) === flowStatus) &&
        (!confirmOrgId || flowStatus !== '1' || waits.has(grid.id)),
    )
    .sort((a, b) => (b.grid.caseNo ?? 0) - (a.grid.caseNo ?? 0))
  return paged(
    found.map(({ mark }) => mark),
    { page: page.page, limit: page.limit },
  )
}

const gradingAnswers = [
  ...play(dataQueryApi, {
    getKeyGridList: marksFound,
    getGridMoreCaseList: marksFound,
    // Takes off the grid and the persons; the remaining fields, `verifyUserId` and
    // `verifyGridType` among them, go out as they are.
    getGridVerifyRecord: ({ id }, { world }) =>
      gradingsOf(world, id).map(({ grid: _, persons: __, ...record }): VerifyRecord => record),
    verifyGridZZZXZR({ id, verifyGridType, turnHelpVO }, who) {
      fourPersons(turnHelpVO.responsiblePersonVOS)
      // A proposal made here takes the grid in at 1 or 2, sent as a number or as text; 0 is
      // refused.
      if (![1, 2].includes(Number(verifyGridType))) refuse('请选择纳入等级')
      return propose(who, id, { verifyGridType, persons: turnHelpVO.responsiblePersonVOS })
    },
    verifyGridView({ id }, { world }) {
      // The list has the newest first, so this is the latest proposal, or undefined for a grid
      // that has none.
      const [last] = gradingsOf(world, id)
      if (!last) refuse('该网格尚未研判')
      return {
        bigDataKeyGridMark: markOf(world, last.grid),
        BigDataKeyGridMarkRec: { verifyGridType: last.verifyGridType },
        turnHelpVO: { responsiblePersonVOS: last.persons },
      }
    },
    verifyGridZFFSJ({ id, verifyGridType, turnHelpVO }, who) {
      const { world } = who
      const persons = turnHelpVO.responsiblePersonVOS
      fourPersons(persons)
      const [last] = gradingsOf(world, id)
      if (!last) refuse('该网格尚未研判')
      // Compares with the level that the grid has now, not with the proposed one: confirming 1 for
      // a grid at 2 needs rated work, whatever the centre proposed.
      refuseUnrated(world, last.grid, verifyGridType)
      const step = gradingFlow.stepsOf(world, last).at(-1)!
      // Goes before the assignments, so that a refusal by the flow leaves the grading and the grid
      // as they were.
      gradingFlow.take(who, step.id, 'approve', { content: '同意' })
      // The confirmed level and persons replace the proposed ones, so that the grading says the
      // same as the grid after `retype`.
      last.verifyGridType = verifyGridType
      last.persons = persons
      retype(world, last.grid, verifyGridType, persons)
      return null
    },

    getPersonMoreCaseList(asked, who) {
      const { id, regionCode, allCount, handleStatus, needHelpStatus, name = '', ...page } = asked
      const { world, org } = who
      // The order matters: `seen` drops `regionCode`, so the region is tested before it, and it
      // works out the two statuses, so they are tested after it.
      const found = pushedPersons(world)
        .filter((person) => liesIn(person.regionCode, regionCode || org.regionCode))
        .map((person) => seen(world, person))
        .filter(
          (person) =>
            (!id || person.id === id) &&
            (!allCount || String(person.allCount) === allCount) &&
            (!handleStatus || person.handleStatus === handleStatus) &&
            (!needHelpStatus || person.needHelpStatus === needHelpStatus) &&
            person.name.includes(name),
        )
      return paged(found, { page: page.page, limit: page.limit })
    },
    getPersonVerifyRecord: ({ id }, { world }) => pushedOf(world, id).records,
    verifyPerson(sent, who) {
      const { world, user, org } = who
      const { id, verifyStatus, verifyContent, gridId, gridName, region, regionCode } = sent
      const person = pushedOf(world, id)
      // A `properties` of 3 still passes, but the prefecture's secretary is kept out whatever his
      // organisation.
      const isCentre = org.properties <= 3 && !playsRole(user.current.roleId, 'prefectureSecretary')
      if (!isCentre || !liesIn(person.regionCode, org.regionCode)) refuse('您没有研判该人员的权限')
      if (!verifyContent || !['YES', 'NO'].includes(verifyStatus)) refuse('请填写必填内容')
      // Stands outside the branch below, so it holds for a 'NO' as well as for a 'YES'.
      refuseHelped(world, townOf(person.regionCode), id)
      // Only a 'YES' enters him among the helped. His name, number and mobile come from the pushed
      // record, while region and grid are taken from what was sent.
      if (verifyStatus === 'YES') {
        const level = helpLevels[2]
        enterPerson(
          who,
          {
            name: person.name,
            idCard: id,
            mobile: person.mobile,
            certificateType: '1',
            remark: verifyContent,
            region,
            regionCode,
            reGridId: gridId,
            reGridName: gridName,
            levelId: level.id,
            levelName: level.name,
            detailId: '',
            detailName: '',
            detailList: [],
          },
          {
            formSource: '大数据推送',
            responsiblePeopleList: storedResponsible(world, id, sent.responsiblePersonVOS),
          },
        )
      }
      const made = assessment(world, user, `person-verify-${world.now()}`)
      // The sent verdict has to follow the spread: `assessment` brings 'YES' and an empty text,
      // which would otherwise turn a 'NO' into a 'YES'. The newest record goes to the front.
      person.records.unshift({ ...made, verifyStatus, verifyContent })
      return null
    },
  }),
  ...play(gridGradingApi, {
    // The same proposal by another request; `Number` is needed because a `Grading` keeps its level
    // as a number.
    addGridGradingConfirmed({ gridId, gridType, responsiblePersonObjVO }, who) {
      return propose(who, gridId, {
        verifyGridType: Number(gridType),
        persons: responsiblePersonObjVO.responsiblePersonVOS,
      })
    },
  }),
]
/**
 * This and `seen` are declared after the handlers that use them, which works as long as no handler
 * runs while the module loads.
 */
const pushedOf = (world: World, id: string) =>
  pushedPersons(world).find((person) => person.id === id) ?? refuse('人员信息错误')
/**
 * Works out both statuses at each call, so they cannot fall behind the records. Any verdict makes
 * `handleStatus` 'YES', even one that said 'NO'; `needHelpStatus` asks the ledger instead.
 */
const seen = (world: World, pushed: PushedRecord) => {
  const { records, regionCode: _, gridId: __, pushedDate: ___, ...person } = pushed
  return {
    ...person,
    handleStatus: records.length ? ('YES' as const) : ('NO' as const),
    needHelpStatus: isHelped(world, pushed) ? ('YES' as const) : ('NO' as const),
  }
}

export default [...turnAnswers, ...gradingAnswers]
