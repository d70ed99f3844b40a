import { publishTaskApi } from '@/features/tasks/api'
import type { SubTask } from '@/features/tasks/records'
import { paged, play } from '../play'
import flow from './flow'
import { giveTask, subTasks } from './records'

export default play(publishTaskApi, {
  addMainTask(task, who) {
    const { world, user } = who
    const { title, requirement, taskUrgentCode, taskUrgentName, taskEndTime, eventId } = task
    const given = giveTask(world, subTasks(world), {
      ...{ title, requirement, taskUrgentCode, taskUrgentName, taskEndTime, eventId },
      by: user,
      time: world.now(),
      receivers: task.taskSubVOList,
      pictures: task.requirementFileList.map(({ fileId }) => fileId),
    })
    for (const subTask of given)
      flow.start(who, subTask, { to: { orgId: subTask.receiveOrgId, userId: subTask.receiveUserId } })
    return null
  },

  getSubTaskPage(page, { world, user }) {
    const received = subTasks(world).filter(({ receiveUserId }) => receiveUserId === user.id)
    const timeOf = ({ taskMain }: SubTask) => taskMain.taskPublishTime
    return paged(
      received.reverse().sort((a, b) => timeOf(b).localeCompare(timeOf(a))),
      page,
    )
  },
})
