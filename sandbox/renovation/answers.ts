/*
 * Answers the calls about renovation tasks: publishing, listing, reporting and evaluating them.
 * The tasks are records of their own, while what each receiver did is kept as steps in
 * renovationFlow; the two are joined whenever a task is shown. A task goes to its receivers, they
 * report on their steps, and its publisher evaluates it once. Those evaluations are counted for
 * each grid to tell whether its type may go down.
 */
import { gridReformApi } from '@/features/renovation/api'
import type { RenovationSubTask, RenovationTask, RenovationTaskCount } from '@/features/renovation/records'
import { filesOf } from '../files/store'
import { grids } from '../grids/records'
import { responsible } from '../grids/responsible'
import type { TakenStep } from '../machinery/flow'
import { newest } from '../machinery/newest'
import { paged, play, refuse } from '../machinery/play'
import { timeText, type World } from '../machinery/world'
import { liesIn } from '../prefecture/regions'
import { renovationFlow } from './flow'
import { evaluationNames, renovationTasks, type RenovationRecord } from './records'

/** As many evaluations a watched grid needs before its type may go down. */
const NEEDED = 2

/** All tasks, each with what was done for it. */
function tasks(world: World) {
  // The other functions here read the tasks through this one, so the flow's reminders have run
  // before they see them.
  renovationFlow.reminders(world)
  return renovationTasks(world)
}
/**
 * The evaluation is written straight onto the object found here, so it has to be the stored record
 * and not a copy.
 */
const taskOf = (world: World, id: string) =>
  tasks(world).find((task) => task.id === id) ?? refuse('整治任务不存在')

/**
 * Joins a step with the receiver it went to, matched by user id. Whoever holds a step must
 * therefore be among the receivers of its task.
 */
function subTask({ id, record, to, done }: TakenStep<RenovationRecord>): RenovationSubTask {
  const receiver = record.receivers.find(({ receiveUserId }) => receiveUserId === to.userId)!
  // Marks are kept by step id and are set when the task is evaluated; until then izOnSite is left
  // out altogether.
  const mark = record.marks[id]
  return {
    ...receiver,
    id,
    receiveUserName: to.userName,
    receiveOrgName: to.orgName,
    completeInfo: done?.content ?? '',
    completeTime: done?.move ? done.time : '',
    completeInfoFileList: done?.files ?? [],
    ...(mark && { izOnSite: mark }),
    taskMain: { id: record.id, gridId: record.gridId },
  }
}

/**
 * Takes marks and receivers off, as the client gets them within the single steps.
 */
function seen(world: World, { marks: _, receivers: __, ...task }: RenovationRecord): RenovationTask {
  // The record is looked up again because `task` is by now a copy without its receivers and marks.
  const subList = renovationFlow.stepsOf(world, taskOf(world, task.id)).map(subTask)
  // A step counts as reported once it has a completion time. With one of three done, the text
  // reads 已办理1/3.
  const reported = subList.filter(({ completeTime }) => completeTime).length
  return {
    ...task,
    subList,
    taskStatus: task.evaluate ? 2 : 1,
    evaluateFlag: task.evaluate ? 'YES' : 'NO',
    handleDesc: task.evaluate ? '已评估' : `已办理${reported}/${subList.length}`,
  }
}

/** How often a grid was evaluated since it got its type, and whether that is enough to go down. */
export function countOf(world: World, gridId: string): RenovationTaskCount {
  // A grid whose type never changed has '' here, which sorts before any time, so all its
  // evaluations count.
  const { gridType, lastTurnTime = '' } = grids(world).find(({ id }) => id === gridId) ?? refuse('网格不存在')
  const ct = tasks(world).filter(
    ({ gridId: id, evaluate }) => id === gridId && evaluate && evaluate.createdDate > lastTurnTime,
  ).length
  // A grid of type 1 with one evaluation is short, with two it is not. A type of 0, or none, is
  // never short.
  const isShort = Number(gridType) > 0 && ct < NEEDED
  return {
    ct,
    notice: isShort ? 'YES' : 'NO',
    msg: isShort ? `网格定级后至少完成${NEEDED}次整治评估才能降级，目前已完成${ct}次` : '',
  }
}

const kindsOfFiles = { audioList: 'Audio', imageList: 'Image', videoList: 'Video' } as const

export default play(gridReformApi, {
  addGridRenovateTask(sent, who) {
    const { world, user, org } = who
    // Everything that can be refused here is checked before the task is built, so a refusal leaves
    // no trace of it.
    const grid = grids(world).find(({ id }) => id === sent.gridId) ?? refuse('请选择网格')
    if (
      !responsible(world)
        .get(grid.id)!
        .some(({ targetUserId }) => targetUserId === user.id)
    )
      refuse('只有网格责任人可以发布整治任务')
    // Whoever was ticked and picked gets the task once.
    const receivers = [...new Map(sent.taskSubVOList.map((one) => [one.receiveUserId, one])).values()].map(
      ({ receiveTypeCode, receiveTypeName, receiveOrgId, receiveUserId }) => ({
        receiveTypeCode: String(receiveTypeCode),
        receiveTypeName,
        receiveOrgId,
        receiveUserId,
      }),
    )
    const all = tasks(world)
    // Counted from the tasks there are: after twelve comes renovation-13. Seeded tasks carry the
    // grid's id in theirs, which keeps the two kinds apart.
    const task: RenovationRecord = {
      id: `renovation-${all.length + 1}`,
      title: `${grid.name}重点网格整治`,
      gridId: grid.id,
      gridName: grid.name,
      region: grid.region,
      regionCode: grid.regionCode,
      createdById: user.id,
      createdByName: user.name,
      orgId: org.id,
      createdDate: timeText(world.now()),
      startTime: sent.startTime,
      endTime: sent.endTime,
      address: sent.address,
      jobContent: sent.jobContent,
      filesList: (['audioList', 'imageList', 'videoList'] as const).flatMap((list) =>
        sent[list].map(({ id, name }) => ({
          fileId: id,
          fileType: kindsOfFiles[list],
          name,
          fileName: name,
        })),
      ),
      receivers,
      marks: {},
    }
    // Each receiver gets a step of his own, due when the task ends.
    renovationFlow.start(who, task, {
      to: receivers.map(({ receiveOrgId: orgId, receiveUserId: userId }) => ({ orgId, userId })),
      limitTime: sent.endTime,
    })
    // Put in front, as the records are kept with the newest first.
    all.unshift(task)
    return null
  },
  getGridRenovateTaskList({ gridId, gridName = '', regionCode, userId, taskStatus, ...page }, { world }) {
    // A filter that was not sent lets everything through; an empty grid name is part of every
    // name. Status '1' asks for tasks without an evaluation, any other for those with one.
    const found = tasks(world).filter(
      (task) =>
        (!gridId || task.gridId === gridId) &&
        task.gridName.includes(gridName) &&
        (!regionCode || liesIn(task.regionCode, regionCode)) &&
        (!userId || task.createdById === userId) &&
        (!taskStatus || !task.evaluate === (taskStatus === '1')),
    )
    // Tasks are known by the day on which they begin.
    const listed = newest(found, ({ startTime }) => startTime)
    // Only the tasks of the page asked for are joined with their steps, after the cut.
    const { content, ...rest } = paged(listed, { limit: 100, ...page })
    return { ...rest, content: content.map((task) => seen(world, task)) }
  },
  getGridRenovateTaskDetail: ({ id }, { world }) => seen(world, taskOf(world, id)),
  saveGridTaskEvaluate({ id, evaluationCode, subVOList, suggestContent, suggestGridTypeCode }, who) {
    const { world, user } = who
    const task = taskOf(world, id)
    if (task.createdById !== user.id) refuse('只有发布人可以评估该整治任务')
    if (task.evaluate) refuse('该整治任务已评估')
    // Comes before the marks are written, so an unknown result changes nothing.
    const evaluationCodeDesc = evaluationNames[evaluationCode] ?? refuse('请选择成效评估结果')
    for (const { id: subId, izOnSite } of subVOList) if (izOnSite) task.marks[subId] = izOnSite
    // Its presence alone closes the task: it turns the status to 2 and bars a second evaluation.
    task.evaluate = {
      evaluationCode,
      evaluationCodeDesc,
      suggestContent,
      suggestGridTypeCode,
      createdDate: timeText(world.now()),
    }
    return null
  },

  // The id is that of a step, not of the task.
  getGridSubTaskDetail: ({ id }, { world }) => subTask(renovationFlow.find(world, id)),
  finishSubTask({ id, completeInfo, completeInfoFileIds }, who) {
    // Splitting an empty string gives one empty id, which the filter drops, so a report without
    // files gets an empty list.
    const files = filesOf(who.world, completeInfoFileIds.split(',').filter(Boolean))
    renovationFlow.take(who, id, 'report', { content: completeInfo, files })
    return null
  },

  getGridEvaluateList: ({ id }, { world }) =>
    tasks(world).flatMap(({ gridId, evaluate }) => (gridId === id && evaluate ? [evaluate] : [])),
  getGridTaskCount: ({ id }, { world }) => countOf(world, id),
  getGridTaskEvaluateDetail: ({ id }, { world }) => taskOf(world, id).evaluate ?? null,
})
