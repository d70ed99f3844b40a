/*
 * Plays three joint defence scenarios through the rendered pages: publishing a task, carrying one
 * part from claim to deletion, and finishing work that moved on elsewhere in the meantime. Each
 * test starts a world of its own, signs users in with `as`, and then checks the screen, the
 * requests that `sentTo` returns, or the world's records. Direct calls to `flow` stand for steps
 * taken on another phone, so their place between two taps is part of the scenario.
 */
import { fireEvent, screen } from '@testing-library/vue'
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { as, sentTo, startWorld } from '@test/app'
import { tap } from '@test/hands'
import flow from '@sandbox/defence/flow'
import { defenceParts, defences } from '@sandbox/defence/records'
import { userByAccount, userByRole, users } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'
import { dialogs } from '@/kit/dialogs'
import { openPage, packed, relaunch, topPage } from '@/kit/pages'
import { layAside } from '@/ui/drafts'
import { groupDefenseApi } from '../api'
import type { GroupDefenseSubTask, GroupDefenseToPublish } from '../records'

const PAGES = '/grassrootsGovernance/qfgzManage'

const DEPUTY = 'xiangjizongzhizhongxin_03'
const OFFICER = '13800070010'

/** Pickers hold hundreds of numbers, among which a search for buttons takes seconds. */
const choose = async (text: string) => fireEvent.click((await screen.findAllByText(text)).at(-1)!)

test('a deputy secretary calls a unit to a joint defence', async () => {
  const world = startWorld()
  const officer = userByAccount(world, OFFICER)!

  as(world, userByRole(world, DEPUTY)).open(`${PAGES}/publishTak/addModel`)
  // The end is tapped while no start is chosen, so a toast must come instead of a picker.
  await tap(/工作结束时间/)
  expect(dialogs.toast).toBe('请先选择开始日期时间')
  await tap('任务发布')
  await screen.findByText('请选择工作开展地点')
  // The start has to come first, since the end is refused without it. Both pickers are confirmed
  // as they open, so the two hours checked at the end of this test come from the proposed values.
  for (const row of ['工作开展时间', '工作结束时间']) {
    await choose(row)
    await choose('下一步')
    await choose('确定')
  }
  await choose('工作开展地点')
  await fireEvent.click((await screen.findAllByRole('button', { name: /^选择.+网格$/ }))[0]!)
  await choose('巡逻')
  await screen.findByText('没有添加人员，发布后不会有人收到任务')
  // Whoever is called twice stands twice.
  for (let round = 0; round < 2; round++) {
    await choose('+ 添加')
    await tap(/云溪乡派出所/)
    await choose(officer.account)
    await choose('选择')
    // Waits for one entry after the first round and two after the second, so that the next round
    // does not begin before the picker has handed its choice back.
    await expect.poll(() => screen.queryAllByLabelText(`移除${officer.name}`).length).toBe(round + 1)
  }
  await choose('任务发布')
  await screen.findByText(/、.+发布的群防共治的任务发布成功$/)
  const receiver = { userId: officer.id, orgName: '云溪乡派出所', peopleNumber: 0 }
  // `toMatchObject` also compares the length of arrays: a second request fails here, and so does a
  // receiver list cut down to one entry.
  expect(sentTo(world, groupDefenseApi.addMainTask)).toMatchObject([
    { jobItemCode: '2', jobItemName: '巡逻', receiveTypeList: '99', receiveVOList: [receiver, receiver] },
  ])

  const [main] = sentTo(world, groupDefenseApi.addMainTask) as GroupDefenseToPublish[]
  expect(dayjs(main!.endDateValue).diff(main!.startDateValue, 'hour')).toBe(2)
})

/** Somebody who has not claimed his part of a running task yet. */
function unclaimed(world: World) {
  flow.reminders(world)
  // The world must hold a running part that nobody has claimed; without one the next line throws.
  const part = defenceParts(world).find((one) => one.mainTaskStatus === 1 && one.signFlag === 'NO')!
  return { part, user: users(world).get(part.receiver.userId)! }
}

test('a joint defence is claimed, reported, ended and deleted', async () => {
  const world = startWorld()
  const { part, user } = unclaimed(world)
  const { taskMain: main } = part

  as(world, user).open(`${PAGES}/receiveTask/index`)
  openPage(`${PAGES}/receiveTask/viewModel`, { item: packed({ id: part.id } as GroupDefenseSubTask) })
  await screen.findByText('2名')
  await tap('确认认领')
  await tap('确定')
  await tap('办理')
  await screen.findByText('请输入群防共治完成情况')
  await fireEvent.update(await screen.findByPlaceholderText('请填写任务开展情况'), '巡逻两小时')
  // The app was closed; the list hands out by now that he has claimed it.
  await nextTick()
  // The typed text has not been sent yet. Laying the page aside keeps it as a draft, which the
  // form opened after the relaunch must show again.
  layAside(topPage()!)
  relaunch(`${PAGES}/receiveTask/index`)
  openPage(`${PAGES}/receiveTask/viewModel`, {
    item: packed({ id: part.id, signFlag: 'YES' } as GroupDefenseSubTask),
  })
  await screen.findByDisplayValue('巡逻两小时')
  await tap('办理')
  await screen.findByText('任务安排办理成功')

  as(world, userByRole(world, DEPUTY)).open(`${PAGES}/publishTak/viewModel?taskId=${main.id}`)
  await screen.findByText('巡逻两小时')
  await tap('结束')
  await tap('确定')
  await screen.findByRole('button', { name: '删除' })
  const waiting = flow.waiting({ world, user })
  // Compared by identity: `main` is the very object that the world holds, not a copy from a reply.
  expect(waiting.filter(({ record }) => record.taskMain === main)).toEqual([])
  await tap('删除')
  await tap('确定')
  await screen.findByText('本次群防共治任务删除成功')
  expect(defences(world).some((one) => one.main === main)).toBe(false)
})

test('work that was claimed on another phone goes on with its report, and ends when that came from there too', async () => {
  const world = startWorld()
  const { part, user } = unclaimed(world)
  const item = packed({ id: part.id } as GroupDefenseSubTask)
  as(world, user).open(`${PAGES}/receiveTask/index`)
  openPage(`${PAGES}/receiveTask/viewModel`, { item })
  await tap('确认认领')
  // Claims the part behind the open confirmation, so the tap that follows comes second and must
  // fail, yet still lead on to the report form.
  flow.take({ world, user }, flow.stepsOf(world, part)[0]!.id, 'claim', { to: { ...part.receiver } })
  await tap('确定')
  await screen.findByText('任务签收失败！')
  await fireEvent.update(await screen.findByPlaceholderText('请填写任务开展情况'), '巡逻两小时')
  // After the claim the last step is the report. Finishing it here makes the page's own report the
  // late one, which must name who handled it and return to the list.
  flow.take({ world, user }, flow.stepsOf(world, part).at(-1)!.id, 'finish')
  await tap('办理')
  await screen.findByText(`该事项已由${user.name}办理`)
  expect(topPage()!.path).toBe(`${PAGES}/receiveTask/index`)
})
