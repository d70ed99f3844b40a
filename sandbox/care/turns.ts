/*
 * Keeps the adjustments by which a person on the ledger changes class or leaves it, and defines
 * their way through two steps in the township. Some are seeded from needHelpPersons; new ones are
 * made with applicationFor, started in turnFlow and added to the same list. As the flow moves,
 * reached writes the status onto the application, but the ledger itself is changed elsewhere,
 * after approval. Other code reads the list through applications, not through stored.
 */
import {
  removal,
  type DynamicTurnApply,
  type NeedHelpResident,
  type TurnClass,
} from '@/features/care/records'
import { defineFlow } from '../machinery/flow'
import { DAY, defineRecords, timeText, type World } from '../machinery/world'
import { stabilityDetails, stabilityLevels } from './classification'
import { demoGrid, needHelpPersons, shareOf } from './records'

export type Application = DynamicTurnApply & { afterDataVO: TurnClass }

/**
 * Copies the class as it is now, so beforeDataVO still tells the old one after the ledger's person
 * has changed.
 */
const classOf = ({ levelId, levelName, detailSet }: NeedHelpResident): TurnClass => ({
  levelId,
  levelName,
  details: detailSet.map(({ id: detailId, name: detailName }) => ({ detailId, detailName })),
})
export const removed: TurnClass = { levelId: removal.id, levelName: removal.name, details: [] }

type Given = Pick<
  Application,
  'applyType' | 'afterDataVO' | 'turnReason' | 'applyUserId' | 'applyUserName' | 'applyOrgName'
>
/**
 * A new application is under way, with status 1, and has no lastTurnTime until it is approved. The
 * person is held by reference, so later corrections of him show here too.
 */
export const applicationFor = (
  world: World,
  person: NeedHelpResident,
  id: string,
  given: Given,
): Application => ({
  id,
  bizId: person.id,
  needHelpResident: person,
  beforeDataVO: classOf(person),
  applyTypeDesc: given.applyType === 1 ? '调整级别' : '移除帮扶',
  turnReasonFileList: [],
  applyTime: timeText(world.now()),
  status: 1,
  statusDesc: '',
  currFlowBizCodeDesc: '',
  lastTurnTime: '',
  ...given,
})

const stored = defineRecords('adjustments', (world, random) =>
  needHelpPersons(world)
    .filter(
      // The demo accounts of the first grid begin with nobody under way.
      ({ regionCode, reGridId, responsiblePeopleList }) =>
        responsiblePeopleList.length === 5 && reGridId !== demoGrid && random.chance(shareOf(regionCode)),
    )
    .map((person, index): Application => {
      // The filter lets only lists of five through, so the fifth entry is there; it is the grid's
      // worker, who applies.
      const { targetUserId, targetUserName, targetOrgName } = person.responsiblePeopleList[4]!
      const level = random.pick(stabilityLevels.filter(({ id }) => id !== person.levelId))
      const detail = random.pick(stabilityDetails.filter(({ levelId }) => levelId === level.id))
      const other = {
        levelId: level.id,
        levelName: level.name,
        details: [{ detailId: detail.id, detailName: detail.name }],
      }
      // Of each three the first is open, and of each nine the first is a removal: indexes 0, 3 and
      // 6 are open, 0 and 9 are removals. The seed below counts by the same threes, so both must
      // change together.
      const isOpen = index % 3 === 0
      const isRemoval = isOpen && index % 9 === 0
      // A finished adjustment has already reached the ledger, so the person's present class is its
      // result and the other one the start. An open one still leads away from the present class.
      const [before, after] = isOpen
        ? [classOf(person), isRemoval ? removed : other]
        : [other, classOf(person)]
      const application = applicationFor(world, person, `adjustment-${index + 1}`, {
        applyType: isRemoval ? 2 : 1,
        afterDataVO: after,
        applyUserId: targetUserId,
        applyUserName: targetUserName,
        applyOrgName: targetOrgName,
        turnReason: `依据《岚江州帮扶人员分级分类管理办法》，${person.name}已经由挂钩网格员${targetUserName}提请了调整申请，由${before.levelName}调整为${after.levelName}。妥否，请审核。`,
      })
      // Finished ones are at least 20 days old, which leaves room for the three days that the seed
      // gives them to reach the end.
      const days = isOpen ? random.int(1, 5) : random.int(20, 200)
      // applicationFor writes the present class and the present time, which fit a new application
      // only; both are replaced here.
      return { ...application, beforeDataVO: before, applyTime: timeText(world.now() - days * DAY) }
    }),
)

/** The way of an adjustment; its steps are called by their codes. */
export const turnFlow = defineFlow(stored, {
  name: 'adjustment',
  first: '20021',
  steps: {
    20021: {
      name: '综治中心主任研判',
      at: 'township',
      roles: ['townCentre'],
      todo: 'BFDX_DTTZ',
      days: 3,
      moves: { analyse: '20031' },
    },
    20031: {
      name: '政法副书记审批',
      at: 'township',
      roles: ['townDeputy'],
      todo: 'BFDX_DTTZ',
      days: 3,
      moves: { approve: 'end', refuse: 'end' },
      usual: () => ({ content: '经研判，情况属实，同意提请调整。' }),
    },
  },
  words: { analyse: '提请审批', approve: '同意调整', refuse: '不同意调整' },
  title: ({ needHelpResident }) => needHelpResident?.name ?? '',
  regionCode: ({ needHelpResident }) => needHelpResident!.regionCode,
  start: ({ applyTime }) => applyTime,
  reached(application, step, by) {
    // Both moves of the last step lead to the same end, so the move made tells them apart. Refused
    // gives -1 and leaves lastTurnTime empty; anything else gives 0 and the time of approval, from
    // which the ratings that count are reckoned.
    if (step !== 'end') {
      application.currFlowBizCodeDesc = turnFlow.nameOf(step)
      application.statusDesc = '审批中'
    } else if (by?.done?.move === 'refuse')
      Object.assign(application, { status: -1, statusDesc: '审批未通过' })
    else Object.assign(application, { status: 0, statusDesc: '已完成调整', lastTurnTime: by!.done!.time })
  },
  seed(world, random, bring) {
    stored(world).forEach((application, index) => {
      // The remainders 1 and 2 are finished three days after applying. Of the open ones about half
      // stay at the first step from the day of applying, and the rest reach the second at some
      // moment between then and now.
      const applied = new Date(application.applyTime).getTime()
      if (index % 3) bring(application, 'end', applied + 3 * DAY)
      else if (random.chance(0.5)) bring(application, '20021', applied)
      else bring(application, '20031', applied + random.next() * (world.now() - applied))
    })
  },
})

/** All applications, each where its way has brought it. */
export function applications(world: World) {
  // Called for its effect, as its result is dropped; it must come before the list is read.
  turnFlow.reminders(world)
  return stored(world)
}
