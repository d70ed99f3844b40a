/*
 * Answers the calls about joint defence tasks, and one lookup of organisations. Publishing a task
 * makes a main record with one part for each person called, and starts each part in the flow. The
 * receiver claims his part and then finishes it, while a manager may stop the whole task and
 * afterwards delete it. Main records and parts are shared objects, so a change made by one call is
 * seen by the next.
 */
import { disputesApi } from '@/features/disputes/api'
import { groupDefenseApi } from '@/features/tasks/api'
import type { GroupDefenseReceiver } from '@/features/tasks/records'
import { inAreaOf } from '../prefecture/area'
import { childrenOf } from '../directory/organisationTree'
import { responsible } from '../grids/responsible'
import { newest } from '../machinery/newest'
import { paged, play, refuse, type Who } from '../machinery/play'
import type { World } from '../machinery/world'
import flow, { holder } from './flow'
import { call, defenceParts, defences, type Part } from './records'

/**
 * Gives the stored record itself, which stopping changes and deleting looks up in the list.
 */
const find = (world: World, id: string) =>
  defences(world).find(({ main }) => main.id === id) ?? refuse('任务不存在或已删除')
const partOf = (world: World, id: string) =>
  defenceParts(world).find((part) => part.id === id) ?? refuse('任务不存在或已删除')
/**
 * Leaves out the receiver. The copy also reads the getter mainTaskStatus once, so it holds the
 * status of this moment.
 */
const shown = ({ receiver: _, ...part }: Part) => part

/** A running part of the caller's own, with the step that he holds. */
function ownStep({ world }: Who, id: string) {
  const part = partOf(world, id)
  // Claiming and finishing both come through here, so neither works once the task has status 2.
  if (part.mainTaskStatus === 2) refuse('任务已结束')
  // The last step is the current one, as claiming a part adds a second step after the first.
  return { part, step: flow.stepsOf(world, part).at(-1)! }
}

/** The deputy secretary and the team of a township look after what its leaders and villages publish. */
function owned({ world, org, user }: Who, id: string) {
  const found = find(world, id)
  // The role must belong to a post at the organisation the user now acts for. Roles ending in _03
  // or _05 pass, one ending in _04 doesn't.
  const mayEnd = user.posts.some(
    ({ orgId, roleIds }) =>
      orgId === org.id && roleIds.some((role) => /^xiangjizongzhizhongxin_0[35]$/.test(role)),
  )
  // The list of one serves as a test: it comes back empty if the task's grid lies outside the
  // organisation's area.
  if (!mayEnd || !inAreaOf(world, org, [found.main], 'gridId').length) refuse('您没有管理该任务的权限')
  return found
}

export default [
  ...play(groupDefenseApi, {
    addMainTask({ receiveTypeList, receiveVOList, ...told }, who) {
      const { world } = who
      // Numbers in the list are places among those responsible for the grid, counted from 1:
      // '1,3,99' calls the first and the third, and 99 adds the persons picked by hand.
      const kinds = receiveTypeList.split(',')
      const persons = (responsible(world).get(told.gridId) ?? []).filter((_, index) =>
        kinds.includes(String(index + 1)),
      )
      const receivers: GroupDefenseReceiver[] = persons.map((person) => ({
        orgId: person.targetOrgId,
        orgName: person.targetOrgName,
        userId: person.targetUserId,
        userName: person.targetUserName,
      }))
      if (kinds.includes('99')) receivers.push(...receiveVOList)
      // Whoever holds two slots, or was picked besides, is called once.
      const once = [...new Map(receivers.map((receiver) => [receiver.userId, receiver])).values()]
      const all = defences(world)
      // An empty title is made up of the names of grid and kind of work.
      const title = told.title || `${told.gridName}${told.jobItemName}`
      const called = call(world, `defence-${world.now()}-${all.length}`, { ...told, title }, once)
      // Each part starts with its own receiver as holder. The task joins the list after that, so a
      // failing start leaves no task behind.
      for (const part of called.parts) flow.start(who, part, holder(part))
      all.push(called)
      return null
    },
    getTaskList({ title, taskStatus, gridId, ...page }, { world, org }) {
      const here = inAreaOf(
        world,
        org,
        defences(world).map(({ main }) => main),
        'gridId',
      )
      const found = here.filter(
        (task) =>
          // Lists head each task with its kind of work.
          [task.title, task.jobItemName, task.gridName].some((text) => text.includes(title)) &&
          (!taskStatus || String(task.taskStatus) === taskStatus) &&
          (!gridId || task.gridId === gridId),
      )
      // Puts the task added last first. Reversing is harmless to the stored list because filter
      // has made a new array.
      return paged(found.reverse(), page)
    },
    viewTask({ id }, { world }) {
      const { main, parts } = find(world, id)
      // Spreading turns the getters handleDesc and signState into plain values for the answer.
      return { ...main, subList: parts.map(shown) }
    },
    stopMainTask({ id }, who) {
      const { main, parts } = owned(who, id)
      // Reaches all parts at once, since their mainTaskStatus reads this field. Closing their
      // steps is separate work for the flow.
      main.taskStatus = 2
      for (const part of parts) flow.close(who, part)
      return null
    },
    deleteMainTask({ id }, who) {
      const found = owned(who, id)
      if (found.main.taskStatus === 1) refuse('任务结束后才能删除')
      const all = defences(who.world)
      // Changes the shared list in place. The parts go with the task, as defenceParts gathers them
      // from this list.
      all.splice(all.indexOf(found), 1)
      return null
    },

    getSubTaskList({ mainTaskStatus, signFlag, handleFlag, ...page }, { world, user }) {
      const found = defenceParts(world).filter(
        (part) =>
          part.receiver.userId === user.id &&
          (!mainTaskStatus || String(part.mainTaskStatus) === mainTaskStatus) &&
          (!signFlag || part.signFlag === signFlag) &&
          (!handleFlag || part.handleFlag === handleFlag),
      )
      // Sorts by the joined text of start date and time, so two tasks of the same day are ordered
      // by the hour.
      return paged(
        newest(found.reverse(), ({ taskMain: { startDate, startTime } }) => startDate + startTime).map(shown),
        page,
      )
    },
    viewSubTask: ({ id }, { world }) => shown(partOf(world, id)),
    receiveSubTask({ id }, who) {
      const { part, step } = ownStep(who, id)
      // Passes the receiver on as holder, so the same person who claims the part gets the work
      // step.
      flow.take(who, step.id, 'claim', holder(part))
      return null
    },
    finishSubTask({ id, completeInfo, completeInfoFileIds }, who) {
      const { part, step } = ownStep(who, id)
      // The step is taken before the report is stored: if the flow refuses, the part stays
      // unchanged.
      flow.take(who, step.id, 'finish', { content: completeInfo })
      Object.assign(part, { completeInfo, completeInfoFileIds })
      return null
    },
  }),

  // The centre of a division and its units.
  ...play(
    { handlejiaoxiebancydwAndzzzx: disputesApi.handlejiaoxiebancydwAndzzzx },
    {
      handlejiaoxiebancydwAndzzzx: ({ name, parentId }, { world }) =>
        childrenOf(world, parentId).filter(
          (org) => [1, 2, 3, 6].includes(org.properties) && org.name.includes(name),
        ),
    },
  ),
]
