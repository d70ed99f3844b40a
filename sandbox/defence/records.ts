/*
 * Builds joint defence tasks and draws nine of them for one township. The function call makes a
 * main record and its parts together, both for these and for tasks published later. The two refer
 * to each other: a part reads its status from the main record, which derives its progress from the
 * flags of the parts. No totals are stored, so none need updating.
 */
import type {
  GroupDefenseReceiver,
  GroupDefenseSubTask,
  GroupDefenseTask,
  GroupDefenseToPublish,
} from '@/features/tasks/records'
import { somePictures } from '../files/store'
import { grids } from '../grids/records'
import { organisations } from '../prefecture/organisations'
import { users } from '../prefecture/users'
import { defineRecords, timeText, type World } from '../machinery/world'

const DAY = 86_400_000

/** One person's part, with who he is. */
export type Part = GroupDefenseSubTask & { receiver: GroupDefenseReceiver }
interface Defence {
  main: GroupDefenseTask
  parts: Part[]
}

/**
 * Receivers are left out because call takes them as a finished list of persons.
 */
type Published = Omit<GroupDefenseToPublish, 'receiveTypeList' | 'receiveVOList'>

/** Calls people to a task. What its main record tells of them follows from their parts. */
export function call(
  world: World,
  id: string,
  told: Published,
  receivers: GroupDefenseReceiver[],
  time = world.now(),
): Defence {
  // The full start value is dropped, and the full end value goes to each part as taskEndDate.
  const { startDateValue: _, endDateValue, ...content } = told
  const parts: Part[] = []
  const main: GroupDefenseTask = {
    ...content,
    id,
    taskStatus: 1,
    createdDate: timeText(time),
    // An ended task stays ended whatever its parts say. The length is tested because every is true
    // for an empty list, which would show a task without parts as done.
    get handleDesc() {
      if (main.taskStatus === 2) return '已结束'
      return parts.length && parts.every(({ handleFlag }) => handleFlag === 'YES') ? '已办理' : '办理中'
    },
    // Signed parts over all parts: two of five give 2/5.
    get signState() {
      return `${parts.filter(({ signFlag }) => signFlag === 'YES').length}/${parts.length}`
    },
  }
  // Fills the array that the getters above already hold, so it mustn't be replaced by a new one.
  // Part ids count from 1: defence-4-1, defence-4-2.
  receivers.forEach((receiver, index) =>
    parts.push({
      id: `${main.id}-${index + 1}`,
      receiver,
      taskMain: main,
      taskEndDate: endDateValue,
      receiveUserName: receiver.userName,
      receiveOrgId: receiver.orgId,
      peopleNumber: receiver.peopleNumber ?? 0,
      signFlag: 'NO',
      handleFlag: 'NO',
      receiveUserMobile: users(world).get(receiver.userId)?.account ?? '',
      // Read from the main record each time, so ending the task ends all its parts.
      get mainTaskStatus() {
        return main.taskStatus
      },
      completeInfo: '',
      completeInfoFileIds: '',
    }),
  )
  return { main, parts }
}

/**
 * Each entry holds code, name, what is asked and what is reported when done, in the order in which
 * the drawing unpacks them.
 */
const jobs = [
  [
    '2',
    '巡逻',
    '节日期间夜间巡逻，重点查看集市、学校和公路沿线。',
    '巡逻3小时，劝离夜间聚集人员2批，未发现异常。',
  ],
  [
    '1',
    '宣传',
    '入户发放反诈宣传单，帮老人安装反诈程序。',
    '走访42户，发放宣传单60份，帮12位老人安装反诈程序。',
  ],
  ['4', '排查', '排查出租房和外来人员，核对登记信息。', '排查出租房8间，补登外来人员5人。'],
  ['3', '走访', '走访独居老人和留守儿童家庭，记录困难和诉求。', '走访16户，收集诉求3条，已转村委会办理。'],
  ['5', '村寨治理', '清理房前屋后杂物，疏通村内排水沟。', '清运杂物3车，疏通水沟400米。'],
] as const

/** The joint defence of the township in which the demo accounts work. */
export const defences = defineRecords('defences', (world, random) => {
  const all: Defence[] = []
  const town = '990821100'
  const orgs = organisations(world)
  // Each task calls every third of these people, shifted by its number: task 0 takes indexes 0, 3,
  // 6, task 1 takes 2, 5, 8.
  const people = [...users(world).values()].filter(
    ({ demo, current }) => demo && orgs.get(current.orgId)!.regionCode.startsWith(town),
  )
  // Needs at least one grid in the township, since each task reads the id and name of its grid.
  const places = grids(world).filter(({ regionCode }) => regionCode.startsWith(town))
  for (let number = 0; number < 9; number++) {
    // After the five kinds of work the list starts again, so task 5 is a patrol like task 0.
    const [jobItemCode, jobItemName, jobContent, told] = jobs[number % jobs.length]!
    // Goes on three grids with each task and wraps at the end: with ten grids, task 4 takes index
    // 2.
    const grid = places[(number * 3) % places.length]!
    const ended = number % 3 === 0
    // Tasks 0, 3 and 6 began 20, 23 and 26 days ago, the others half their number of days ago. As
    // each lasts five days, the first group is long past, while task 8, begun four days ago, still
    // has one to go.
    const start = world.now() - (ended ? 20 + number : number / 2) * DAY
    const [from, to] = [start, start + 5 * DAY].map((time) => timeText(time).slice(0, 10)) as [string, string]
    const { main, parts } = call(
      world,
      `defence-${number + 1}`,
      {
        title: `${grid.region}发布的群防共治的任务`,
        jobItemCode,
        jobItemName,
        jobContent,
        startDateValue: `${from} 08:00:00`,
        startDate: from,
        startTime: '08:00:00',
        endDateValue: `${to} 18:00:00`,
        endDate: to,
        endTime: '18:00:00',
        gridId: grid.id,
        gridName: grid.name,
        address: grid.name,
        jobItemOther: '',
        placeCode: '',
        userName: '',
        taskSubId: '',
      },
      people
        .filter((_, index) => (index + number) % 3 === 0)
        .map(({ id, name, current: { orgId } }) => ({
          orgId,
          orgName: orgs.get(orgId)!.name,
          userId: id,
          userName: name,
          peopleNumber: 2,
        })),
      start,
    )
    for (const part of parts) {
      if (random.chance(ended ? 0.9 : 0.4)) part.signFlag = 'YES'
      // An unsigned part can't be handled. In a running task 0.4 of the parts are signed and 0.4
      // of those handled, about 16 in 100.
      if (part.signFlag === 'NO' || !random.chance(ended ? 0.9 : 0.4)) continue
      Object.assign(part, {
        handleFlag: 'YES',
        completeInfo: told,
        completeInfoFileIds: somePictures(random).join(),
      })
    }
    // The task was made with status 1; the parts follow through their getter.
    if (ended) main.taskStatus = 2
    all.push({ main, parts })
  }
  return all
})

/**
 * The array is new on each call but holds the stored parts: changing a part lasts, adding to the
 * array doesn't.
 */
export const defenceParts = (world: World) => defences(world).flatMap(({ parts }) => parts)
