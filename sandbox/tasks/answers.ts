import { publishTaskApi } from '@/features/tasks/api'
import type { SubTask } from '@/features/tasks/records'
import { paged, play, refuse } from '../machinery/play'
import type { World } from '../machinery/world'
import flow from './flow'
import { givenTasks, newTask, published, report, subTasks, type GivenTask } from './records'

const publishTime = ({ main }: GivenTask) => main.taskPublishTime

/** The newest first, also within a second. */
function found(
  world: World,
  { publishUserId, eventId, title = '' }: { publishUserId?: string; eventId?: string; title?: string },
) {
  return givenTasks(world)
    .filter(
      ({ main, publisherId }) =>
        (!publishUserId || publisherId === publishUserId) &&
        (!eventId || main.eventId === eventId) &&
        main.title.includes(title),
    )
    .reverse()
    .sort((a, b) => publishTime(b).localeCompare(publishTime(a)))
}
const partOf = (world: World, id: string) =>
  subTasks(world).find((part) => part.id === id) ?? refuse('任务不存在')
const taskOf = (world: World, id: string) =>
  givenTasks(world).find(({ main }) => main.id === id) ?? refuse('任务不存在')

export default play(publishTaskApi, {
  addMainTask(task, who) {
    const { world, user } = who
    if (!task.taskSubVOList.length) refuse('请选择任务交办对象')
    const { title, requirement, taskUrgentCode, taskUrgentName, taskEndTime, eventId } = task
    const given = newTask(world, givenTasks(world).length + 1, {
      title,
      requirement,
      taskUrgentCode,
      taskUrgentName,
      taskEndTime,
      eventId,
      by: user,
      time: world.now(),
      receivers: task.taskSubVOList,
      pictures: task.requirementFileList.map(({ fileId }) => fileId),
    })
    for (const part of given.parts)
      flow.start(who, part, { to: { orgId: part.receiveOrgId, userId: part.receiveUserId } })
    givenTasks(world).push(given)
    return null
  },

  getMainTaskPageList: ({ sorts: _, ...query }, { world }) =>
    paged(
      found(world, query).map(({ main }) => main),
      query,
    ),
  getMainTaskList: ({ sorts: _, ...query }, { world }) => paged(found(world, query).map(published), query),
  viewMainTaskDetail({ id }, { world, user }) {
    const task = taskOf(world, id)
    if (task.publisherId !== user.id) refuse('只有发布人可以查看任务反馈')
    return published(task)
  },
  stopMainTask({ id }, who) {
    const { main, parts, publisherId } = taskOf(who.world, id)
    if (publisherId !== who.user.id) refuse('只有发布人可以结束任务')
    main.taskStatus = 2
    for (const part of parts) flow.close(who, part)
    return null
  },

  getAllSubTaskList: ({ mainId }, { world }) => taskOf(world, mainId).parts,
  getSubTaskPage({ title = '', taskStatus, taskSubStatus, ...page }, { world, user }) {
    const received = subTasks(world).filter(
      (part) =>
        part.receiveUserId === user.id &&
        part.taskMain.title.includes(title) &&
        (!taskStatus || String(part.taskMain.taskStatus) === taskStatus) &&
        (!taskSubStatus || String(part.taskSubStatus) === taskSubStatus),
    )
    // What still has to be done comes first.
    const rank = ({ taskMain, taskSubStatus: state }: SubTask) =>
      Number(!state && taskMain.taskStatus === 1) + taskMain.taskPublishTime
    return paged(
      received.reverse().sort((a, b) => rank(b).localeCompare(rank(a))),
      page,
    )
  },
  viewSubTaskDetail({ id }, { world, user }) {
    const part = partOf(world, id)
    return part.receiveUserId === user.id ? part : refuse('该任务未交办给您')
  },
  taskSubHandle({ taskSubId, completeInfo, completeInfoFileIdList }, who) {
    const part = partOf(who.world, taskSubId)
    if (part.taskMain.taskStatus === 2) refuse('主任务已结束，不能再上报')
    const step = flow.stepsOf(who.world, part).at(-1)!
    flow.take(who, step.id, 'report', { content: completeInfo })
    report(
      part,
      completeInfo,
      completeInfoFileIdList.map(({ id }) => id),
    )
    return null
  },
})
