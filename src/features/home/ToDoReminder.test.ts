import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, openApp, reloadApp, sentTo, signIn, startWorld, trouble } from '@test/app'
import { tap as press, write } from '@test/hands'
import caseFlow from '@sandbox/cases/flow'
import { pushes } from '@sandbox/cases/records'
import { grids } from '@sandbox/grids/records'
import { addTodo, finishTodo } from '@sandbox/home/todos'
import taskFlow from '@sandbox/tasks/flow'
import { renovationFlow } from '@sandbox/renovation/flow'
import { renovationTasks, seededTask } from '@sandbox/renovation/records'
import warningFlow, { warnings } from '@sandbox/warnings/flow'
import { userByAccount, userByRole } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'
import { dialogs } from '@/kit/dialogs'
import { goBack, topPage } from '@/kit/pages'
import { publishTaskApi } from '../tasks/api'
import { uniTodoApi } from './api'
import { countOf, fetchToDoReminder } from './toDoCounters'

const CENTRE = '/pages/home/toDoReminder'
const row = (title: string) => screen.findByRole('button', { name: new RegExp(title) })
const tap = async (text: string) => fireEvent.click(await screen.findByText(text))

test('a published task waits for each receiver, in his list and his counts, until it is finished', async () => {
  const { world } = openApp(CENTRE, 'xiangjizongzhizhongxin_06')
  const [secretary, head] = ['xiangjizongzhizhongxin_01', 'xiangjizongzhizhongxin_02'].map((role) =>
    userByRole(world, role),
  )
  await tap('任务发布')
  await tap('确认发布')
  expect(dialogs.toast).toBe('请填写必填内容')
  await write('请填写交办事项', '检查河道')
  await tap('任务接收')
  await tap('任务发布')
  await write('请填写任务要求', '今天完成')
  // The second round brings one of the first again.
  for (const people of [[secretary], [secretary, head]]) {
    await tap('交办对象')
    await tap('云溪乡综治中心')
    for (const user of people) await tap(user!.account)
    await tap('确定')
  }
  await tap('完成时间')
  await tap('确定')
  await tap('确认发布')
  await tap('确认发布')
  await screen.findByText('任务发布成功')
  const today = new Date().toLocaleDateString('sv')
  expect(sentTo(world, publishTaskApi.addMainTask)).toMatchObject([
    {
      taskUrgentName: '紧急',
      taskEndTime: `${today} 23:59:59`,
      taskSubVOListName: `${secretary!.name},${head!.name}`,
      taskSubVOList: [{ receiveUserId: secretary!.id }, { receiveUserId: head!.id }],
    },
  ])

  for (const user of [secretary!, head!]) {
    signIn(world, user)
    const role = { currentRoleId: user.current.roleId }
    const listed = async () => (await uniTodoApi.handleGetUniTodoList(role)).data
    const counts = async () => {
      await fetchToDoReminder()
      return [countOf('todoListCount'), countOf('sjjbWaitCount')]
    }
    const [item] = await listed()
    expect(item).toMatchObject({ bizCode: 'SHANGJI_JIAOBAN', title: '检查河道' })
    const received = { page: 1, limit: 1, receiveUserId: user.id }
    const { data } = await publishTaskApi.getSubTaskPage(received)
    expect(data.content).toMatchObject([{ id: (item!.extJson as { id: string }).id, taskSubStatus: 0 }])

    const [all, tasks] = (await counts()) as [number, number]
    taskFlow.take({ world, user }, item!.id, 'report')
    expect(await counts()).toEqual([all - 1, tasks - 1])
    expect(await listed()).not.toContainEqual(item)
  }
})

test('whoever was writing a task when the phone closed the app comes back to it', async () => {
  openApp(CENTRE, 'xiangjizongzhizhongxin_06')
  await tap('任务发布')
  await write('请填写交办事项', '检查河道')
  await reloadApp()
  await screen.findByDisplayValue('检查河道')
  await press('记录')
  expect(topPage()!.path).toBe('/grassrootsGovernance/superiorTask/publishList')
})

test('opens what has a page, and is fresh when the user comes back', async () => {
  const world = startWorld()
  const receiver = { userId: userByRole(world, 'wg_02').id }
  const add = (id: string, bizCode: 'ASJ_SP' | 'WG_ZZ', title: string) =>
    addTodo(world, { id, bizCode, title, extJson: { id }, receiver })
  add('1', 'WG_ZZ', '第一网格整治')
  add('2', 'ASJ_SP', '一起审批')
  openApp(`${CENTRE}?pageTitle=任务接收`, 'wg_02', world)
  await fireEvent.click(await row('案 ?一起审批.*\\d{4}-\\d\\d-\\d\\d \\d\\d:\\d\\d'))
  expect(dialogs.toast).toBe('该事项不能在手机上办理')
  expect(screen.queryByRole('tab')).toBeNull()
  await fireEvent.click(await row('第一网格整治'))
  expect(topPage()!.query).toEqual({ id: '1' })

  finishTodo(world, '1')
  add('3', 'WG_ZZ', '第二网格整治')
  add('4', 'WG_ZZ', '第三网格整治')
  goBack()
  await row('第二网格整治')
  const titles = screen.getAllByRole('button').map((button) => button.querySelector('b')?.textContent)
  expect(titles.filter(Boolean).slice(0, 3)).toEqual(['第三网格整治', '第二网格整治', '一起审批'])

  trouble(world, uniTodoApi.handleGetUniTodoList, { lost: true })
  await fireEvent.click(await row('第二网格整治'))
  goBack()
  await expect.poll(() => dialogs.toast).toBe('网络连接失败，请检查网络后重试')
  await row('第二网格整治')
})

const here = (regionCode: string) => regionCode.startsWith('990821100')
const given = (orgId: string, userId: string) => ({ orgId, userId, orgName: '', userName: '' })
/** Gives somebody work by his name. */
const gifts: Record<string, (world: World, orgId: string, userId: string) => unknown> = {
  三类案件风险评估推送(world, orgId, userId) {
    const push = pushes(world).find(({ caseInf }) => here(caseInf.regionCode))!
    const { id: sourceId } = caseFlow.bring(world, push.id, '10011')
    const targetUsers = [given(orgId, userId)]
    const task = { sourceId, note: '', noteFileIdList: [], limitTime: '', targetUsers }
    caseFlow.giveTask({ world, user: userByRole(world, 'xiangjizongzhizhongxin_06') }, '发布任务', task)
  },
  帮扶对象预警(world, orgId, userId) {
    const warning = warnings(world).find(({ needHelpResident }) => here(needHelpResident!.regionCode))!
    const { id: sourceId } = warningFlow.bring(world, warning.id, '10021')
    const targetUsers = [given(orgId, userId)]
    const task = { sourceId, note: '', noteFileIdList: [], limitTime: '', targetUsers }
    warningFlow.giveTask({ world, user: userByRole(world, 'xiangjizongzhizhongxin_03') }, '发布任务', task)
  },
  网格整治(world, orgId, userId) {
    const grid = grids(world).find(({ regionCode }) => here(regionCode))!
    const task = seededTask(world, grid, 99, 0)
    task.receivers = [{ ...task.receivers[0]!, receiveOrgId: orgId, receiveUserId: userId }]
    renovationFlow.start({ world, user: userByRole(world, 'xiangjizongzhizhongxin_06') }, task, {
      to: { orgId, userId },
    })
    renovationTasks(world).unshift(task)
  },
}

test.each(Object.keys(gifts))(
  '%s of another organisation is there, and can be done after a change to it',
  async (kind) => {
    const world = startWorld()
    const user = userByAccount(world, '13800070005')!
    const [, village] = user.posts
    gifts[kind]!(world, village!.orgId, user.id)
    as(world, user).open(CENTRE)
    await press(new RegExp(`交给您在.*的岗位 ?${kind}`))
    const { path } = topPage()!
    await press('切换单位办理')
    await screen.findByRole('button', { name: /^(任务办理|办理任务|提交办理情况)$/ })
    expect(topPage()!.path).toBe(path)
    expect(user.current.orgId).toBe(village!.orgId)
  },
)
