import { defineFlow } from '../machinery/flow'
import { users } from '../prefecture/users'
import { subTasks } from './records'

/** Each receiver of a task has a way of his own. */
export default defineFlow(subTasks, {
  name: 'task',
  first: 'report',
  steps: {
    report: {
      name: '任务办理',
      at: 'township',
      todo: 'SHANGJI_JIAOBAN',
      anywhere: true,
      moves: { report: 'end' },
      usual: (_, task) => ({ to: { orgId: task.receiveOrgId, userId: task.receiveUserId } }),
    },
  },
  title: ({ taskMain }) => taskMain.title,
  regionCode: () => '',
  start: ({ taskMain }) => taskMain.taskPublishTime,
  reporter: (world, { receiveUserId }) => users(world).get(receiveUserId)!,
  payload: ({ record: { id, receiveOrgId } }) => ({ id, receiveOrgId }),
  seed(world, _, bring) {
    for (const task of subTasks(world))
      if (!task.taskSubStatus && task.taskMain.taskStatus === 1)
        bring(task, 'report', new Date(task.taskMain.taskPublishTime).getTime())
  },
})
