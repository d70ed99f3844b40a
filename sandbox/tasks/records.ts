import type { SubTask, TaskContent, TaskReceiver } from '@/features/tasks/records'
import { organisations } from '../organisations'
import { users, type User } from '../users'
import { defineRecords, timeText, type World } from '../world'

interface NewTask extends TaskContent {
  by: User
  time: number
  receivers: TaskReceiver[]
  /** Ids of files. */
  pictures?: string[]
}

/** Gives a task to its receivers: each gets a sub-task of his own, which joins the others. */
export function giveTask(
  world: World,
  others: SubTask[],
  { by, time, receivers, pictures = [], ...content }: NewTask,
) {
  const taskMain = {
    ...content,
    id: `task-${others.length + 1}`,
    taskPublishTime: timeText(time),
    requirementFileIds: pictures.join(','),
    taskStatus: 1 as const,
    createdByName: by.name,
    createdByOrgName: organisations(world).get(by.current.orgId)!.name,
  }
  const given = receivers.map((receiver, index) => ({
    ...receiver,
    id: `${taskMain.id}-${index + 1}`,
    taskSubStatus: 0 as const,
    taskSubStatusDesc: '未完成',
    completeInfo: '',
    completeInfoFileIds: '',
    taskMain,
  }))
  others.push(...given)
  return given
}

const matters = [
  ['开展岁末年初矛盾纠纷大排查', '逐户走访，发现的矛盾纠纷当天录入系统。'],
  ['报送平安建设月度小结', '写明本月主要工作、存在问题和下月打算。'],
  ['核实重点场所消防安全', '逐家查看消防通道和灭火器材，拍照留存。'],
] as const

/** What users were given to do. Every demo account has something from the organisation above his own. */
export const subTasks = defineRecords('tasks', (world, random) => {
  const all: SubTask[] = []
  const everybody = [...users(world).values()]
  const demos = everybody.filter(({ demo }) => demo)
  for (const orgId of new Set(demos.map(({ current }) => current.orgId))) {
    const org = organisations(world).get(orgId)!
    const superior = everybody.find(({ current }) => current.orgId === (org.parentId || orgId))!
    const receivers = demos
      .filter(({ current }) => current.orgId === orgId)
      .map(({ id, name }) => ({
        ...{ receiveUserId: id, receiveUserName: name },
        ...{ receiveOrgId: orgId, receiveOrgName: org.name },
      }))
    for (const [title, requirement] of matters.slice(random.int(0, 2))) {
      const time = world.now() - random.int(600, 400_000) * 1000
      giveTask(world, all, {
        ...{ title, requirement, eventId: '', taskUrgentCode: '002', taskUrgentName: '一般' },
        taskEndTime: `${timeText(time + 7 * 86_400_000).slice(0, 10)} 23:59:59`,
        by: superior,
        time,
        receivers,
      })
    }
  }
  return all
})
