import type { MainTask, PublishedTask, SubTask, TaskContent, TaskReceiver } from '@/features/tasks/records'
import { somePictures } from '../files/store'
import { organisations } from '../prefecture/organisations'
import { users, type User } from '../prefecture/users'
import { DAY, defineRecords, timeText, type World } from '../machinery/world'

/** A task with the parts that its receivers have. */
export interface GivenTask {
  main: MainTask
  publisherId: string
  parts: SubTask[]
}

interface NewTask extends TaskContent {
  by: User
  time: number
  receivers: TaskReceiver[]
  /** Ids of files. */
  pictures?: string[]
}

/** A task for its receivers, each of whom gets a part of his own. */
export function newTask(
  world: World,
  number: number,
  { by, time, receivers, pictures = [], ...content }: NewTask,
): GivenTask {
  const main: MainTask = {
    ...content,
    id: `task-${number}`,
    taskPublishTime: timeText(time),
    requirementFileIds: pictures.join(','),
    taskStatus: 1,
    createdByName: by.name,
    createdByOrgName: organisations(world).get(by.current.orgId)!.name,
  }
  const parts = receivers.map((receiver, index): SubTask => ({
    ...receiver,
    id: `${main.id}-${index + 1}`,
    taskSubStatus: 0,
    taskSubStatusDesc: '未完成',
    completeInfo: '',
    completeInfoFileIds: '',
    taskMain: main,
  }))
  return { main, publisherId: by.id, parts }
}

export const report = (part: SubTask, completeInfo: string, pictures: string[]) =>
  Object.assign(part, {
    completeInfo,
    taskSubStatus: 1,
    taskSubStatusDesc: '已完成',
    completeInfoFileIds: pictures.join(','),
  })

const matters = [
  {
    title: '开展岁末年初矛盾纠纷大排查',
    requirement: '逐户走访，发现的矛盾纠纷当天录入系统。',
    told: '已走访86户，发现邻里纠纷2起，均已录入系统并现场调解。',
  },
  {
    title: '报送平安建设月度小结',
    requirement: '写明本月主要工作、存在问题和下月打算。',
    told: '本月开展夜间巡逻12次、普法宣传3场，小结已附图上报。',
  },
  {
    title: '核实重点场所消防安全',
    requirement: '逐家查看消防通道和灭火器材，拍照留存。',
    told: '检查场所9家，1家灭火器过期，已责令当日更换。',
  },
  {
    title: '做好寒潮期间困难群众走访',
    requirement: '独居老人和行动不便的群众逐一上门，缺衣少被的当天解决。',
    told: '走访独居老人14人，为3户送去棉被和取暖设备。',
  },
  {
    title: '清理公路沿线堆放的杂物',
    requirement: '进村路段两侧全部清理干净，前后各拍一张照片。',
    told: '组织群众清理进村公路2公里，清运杂物4车。',
  },
]

/**
 * What users were given to do. Every demo account has published a task that still runs and one that has ended, to
 * people of his own organisation or of one below it.
 */
export const givenTasks = defineRecords('tasks', (world, random) => {
  const all: GivenTask[] = []
  const orgs = organisations(world)
  const demos = [...users(world).values()].filter(({ demo }) => demo)
  const others = (by: User, orgId: string) =>
    demos.filter((user) => user !== by && user.posts.some((post) => post.orgId === orgId))

  /** `reported` is the share of receivers who have reported already. */
  function give(by: User, orgId: string, time: number, reported: number) {
    const { told, ...matter } = matters[all.length % matters.length]!
    const [isUrgent, half] = [random.chance(0.3), random.int(0, 1)]
    const task = newTask(world, all.length + 1, {
      ...matter,
      taskUrgentCode: isUrgent ? '001' : '002',
      taskUrgentName: isUrgent ? '紧急' : '一般',
      eventId: '',
      by,
      time,
      pictures: somePictures(random, 0, 2),
      taskEndTime: `${timeText(time + 7 * DAY).slice(0, 10)} 23:59:59`,
      // Large organisations share the work.
      receivers: others(by, orgId)
        .filter((_, index, { length }) => length < 5 || index % 2 === half)
        .map(({ id, name }) => ({
          receiveUserId: id,
          receiveUserName: name,
          receiveOrgId: orgId,
          receiveOrgName: orgs.get(orgId)!.name,
        })),
    })
    for (const part of task.parts) if (random.chance(reported)) report(part, told, somePictures(random))
    all.push(task)
    return task
  }

  const places = [...new Set(demos.map(({ current }) => current.orgId))]
  demos.forEach((by, index) => {
    const { orgId } = by.current
    const near = places.filter(
      (id) => (id === orgId || orgs.get(id)!.parentId === orgId) && others(by, id).length,
    )
    if (!near.length) return
    give(by, near[index % near.length]!, world.now() - random.int(600, 300_000) * 1000, index % 2 ? 0.5 : 0)
    const before = world.now() - random.int(10, 60) * DAY
    give(by, near[(index + 1) % near.length]!, before, 0.9).main.taskStatus = 2
  })
  return all
})

/** The parts of all tasks. */
export const subTasks = (world: World) => givenTasks(world).flatMap(({ parts }) => parts)

/** A task as its publisher reads it. */
export const published = ({ main, parts }: GivenTask): PublishedTask => ({
  ...main,
  taskSubDTOList: parts.map(({ taskMain: _, ...part }) => part),
})

/** Whether a task was published for an event, and so marks it. */
export const hasTask = (world: World, eventId: string) =>
  givenTasks(world).some(({ main }) => main.eventId === eventId)
