/*
 * Defines the course of a renovation task: each receiver has one step, which his report ends. The
 * seed plays past reports through the same flow, so prepared tasks have steps like those published
 * later.
 */
import { defineFlow } from '../machinery/flow'
import { timeText } from '../machinery/world'
import { users } from '../prefecture/users'
import { evaluationNames, renovationTasks, type RenovationRecord } from './records'

const DAY = 86_400_000

const holdersOf = ({ receivers, endTime }: RenovationRecord) => ({
  to: receivers.map(({ receiveOrgId: orgId, receiveUserId: userId }) => ({ orgId, userId })),
  limitTime: endTime,
})

/** Each receiver reports on his share of a task; whoever published it rates them all. */
export const renovationFlow = defineFlow(renovationTasks, {
  name: 'renovation',
  first: 'report',
  steps: {
    report: {
      name: '网格整治任务办理',
      at: 'township',
      todo: 'WG_ZZ',
      anywhere: true,
      moves: { report: 'done' },
      usual: (_, task) => holdersOf(task),
    },
  },
  words: { report: '办理任务' },
  title: ({ gridName }) => gridName,
  regionCode: ({ regionCode }) => regionCode,
  start: ({ createdDate }) => createdDate,
  reporter: (world, { createdById }) => users(world).get(createdById)!,
  payload: ({ id, to }) => ({ id, receiveOrgId: to.orgId }),
  seed(world, random, bring) {
    for (const task of renovationTasks(world)) {
      const published = new Date(task.createdDate).getTime()
      // Tasks older than 30 days are fully reported and evaluated. In a younger one only the last
      // receiver has reported: of three steps, the third.
      const isOld = published < world.now() - 30 * DAY
      bring(task, 'report', published)
      const steps = renovationFlow.stepsOf(world, task)
      steps.forEach((step, index) => {
        if (!isOld && index < steps.length - 1) return
        // At most ten days after publishing, and not later than now.
        const time = published + random.next() * Math.min(10 * DAY, world.now() - published)
        const content = '已按要求走访排查，发现的问题已登记并整改。'
        const user = users(world).get(step.to.userId)!
        // The world is handed over with its clock set to that time, which dates the report in the
        // past.
        renovationFlow.take({ world: { ...world, now: () => time }, user }, step.id, 'report', { content })
        task.marks[step.id] = 'YES'
      })
      // Marks belong to an evaluation, which this task does not have yet.
      if (!isOld) task.marks = {}
      else {
        const evaluationCode = random.pick(['GOOD', 'GOOD', 'MEDIUM'] as const)
        const createdDate = timeText(Math.min(published + 15 * DAY, world.now()))
        task.evaluate = { evaluationCode, evaluationCodeDesc: evaluationNames[evaluationCode], createdDate }
      }
    }
  },
})
export default renovationFlow
