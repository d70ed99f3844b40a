import { fireEvent, screen, within } from '@testing-library/vue'
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { as, openApp, sentTo, startWorld, trouble } from '@test/app'
import { needHelpPersons } from '@sandbox/care/records'
import { disputes } from '@sandbox/disputes/records'
import { addTodo, finishTodo } from '@sandbox/home/todos'
import { userByRole } from '@sandbox/prefecture/users'
import { topPage } from '@/kit/pages'
import { workReportApi } from '../news/api'
import { homeFocusDataApi, homeOverviewApi } from './api'
import { fetchToDoReminder } from './toDoCounters'

const card = async (title: string) =>
  within((await screen.findByRole('heading', { level: 2, name: title })).closest('section')!)

/** Opens the home tab as a user of a role, in another organisation than his own if one is given. */
function openHome(roleId: string, orgId?: string, world = startWorld()) {
  const user = userByRole(world, roleId)
  if (orgId) Object.assign(user, { posts: [{ orgId, roleIds: [roleId] }], current: { orgId, roleId } })
  return openApp('/pages/home/index2', roleId, world)
}

test.each([
  ['zhoujizongzhizhongxin_01', '', '实时数据', '任务发布 汇编文件'],
  [
    'zhoujizongzhizhongxin_05',
    '',
    '实时数据',
    '矛盾纠纷研判分流 案事件研判分流 矛盾纠纷催督办 案事件催督办 汇编文件',
  ],
  [
    'xianshizongzhizhongxin_02',
    '',
    '实时数据',
    '任务发布 矛盾纠纷转办审核 案事件转办审核 矛盾纠纷催督办 案事件催督办 汇编文件',
  ],
  [
    'xianshizongzhizhongxin_04',
    '',
    '重点关注',
    '矛盾纠纷研判分流 案事件研判分流 矛盾纠纷催督办 案事件催督办 汇编文件',
  ],
  [
    'xiangjizongzhizhongxin_05',
    '',
    '重点关注',
    '案事件转办督办 矛盾纠纷转办督办反馈 矛盾纠纷审批 开展群防共治工作 汇编文件',
  ],
  [
    'cun_role8',
    '',
    '重点关注',
    '矛盾纠纷排查化解上报 案事件信息、处置上报 帮扶对象上报 开展群防共治工作 行业场所服务管理 汇编文件',
  ],
  [
    'cun_role3',
    '',
    '重点关注',
    '案事件信息处置上报 帮扶对象上报 群防共治任务管理 矛盾纠纷排查化解上报 汇编文件',
  ],
  ['chengyuandanwei_01', '', '重点关注', '矛盾纠纷排查化解上报 案事件信息处置上报 汇编文件'],
  [
    'chengyuandanwei_01',
    'unit-990821100000-1',
    '重点关注',
    '矛盾纠纷排查化解上报 案事件信息处置上报 帮扶对象上报 行业场所排查评估治理 汇编文件',
  ],
  ['chengyuandanwei_01', 'unit-990800000000-3', '涉烟治理专项', '咨询回复 建议接收 投诉受理 举报受理'],
  ['dckpzx_head', 'unit-990821000000-3', '涉烟治理专项', '咨询回复 建议接收 投诉受理 举报受理 许可申请待办'],
  [
    'dckpzx_head',
    'unit-990800000000-3',
    '涉烟治理专项',
    '咨询回复 建议接收 投诉受理 举报受理 许可申请待办 3天未受理 7天未办结',
  ],
])('%s %s sees "%s" and the functions of the role', async (roleId, orgId, figures, functions) => {
  openHome(roleId, orgId)
  await card(figures)
  const menu = await card('常用功能')
  const titles = () => menu.getAllByRole('button').map((tile) => tile.lastChild!.textContent!.trim())
  await expect.poll(() => titles().join(' ')).toBe(functions)
})

test('a member of the work group in a tobacco unit sees both dashboards and not that of the unit', async () => {
  openHome('pfqj_gzz_zz', 'unit-990821000000-3')
  await card('普法强基专项')
  await card('涉烟治理专项')
  expect(screen.queryByText('重点关注')).toBeNull()
})

test('work that arrives and work that is done change the counts wherever they stand', async () => {
  const { world, user } = openHome('zhoujizongzhizhongxin_03')
  const badge = async (title: string, tile: string) =>
    Number(
      (await card(title)).getByRole('button', { name: new RegExp(`${tile}$`) }).textContent!.match(/\d+/),
    )
  const counts = async () => [
    await badge('待办提醒', '任务接收发布'),
    await badge('常用功能', '矛盾纠纷研判分流'),
  ]
  await expect.poll(async () => (await counts()).every((count) => count > 0)).toBe(true)
  const [all, mine] = (await counts()) as [number, number]

  const receiver = { userId: user.id }
  addTodo(world, { id: 'new', bizCode: 'MDJF_BL', title: '新纠纷', extJson: {}, receiver })
  await fetchToDoReminder()
  expect(await counts()).toEqual([all + 1, mine + 1])
  finishTodo(world, 'new')
  await fetchToDoReminder()
  expect(await counts()).toEqual([all, mine])
})

test('a figure opens its list for this month; a delivered 0 says so; one not read yet is no 0', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-02-15T10:00:00') })
  const world = startWorld()
  trouble(world, homeFocusDataApi.townshipMember, { lost: true })
  openHome('chengyuandanwei_01', '', world)
  await fireEvent.click(await screen.findByText('当月化解'))
  expect(topPage()!.query).toEqual({
    type: 'tjcg',
    pageName: '当月化解',
    firstDay: '2024-02-01 00:00:00',
    lastDay: '2024-02-29 23:59:59',
  })

  const empty = startWorld()
  disputes(empty).length = 0
  as(empty, 'chengyuandanwei_01').open('/pages/home/index2')
  const figure = (await screen.findByText('当月化解')).parentElement!
  await expect.poll(() => figure.textContent).toBe('0起当月化解')
  await fireEvent.click(figure)
  await screen.findByText('暂无数据')
  expect(topPage()!.path).toBe('/pages/home/index2')
})

test('a member unit counts the persons that it answers for, as the list behind the figure shows them', async () => {
  const { world, user } = openHome('chengyuandanwei_03')
  const own = needHelpPersons(world).filter(({ responsiblePeopleList }) =>
    responsiblePeopleList.some(({ targetOrgId }) => targetOrgId === user.current.orgId),
  )
  const figure = (await screen.findByText('帮扶对象')).parentElement!
  await expect.poll(() => figure.textContent).toBe(`${own.length}人帮扶对象`)
})

test.each([
  ['xianshizongzhizhongxin_01', '实时数据', '工作动态', '工作动态'],
  ['pfqj_gzz_zz', '普法强基专项', '工作动态', '普法强基工作开展情况'],
  ['pfqj_gzz_zz', '普法强基专项', '专项工作', '专项文件录入情况'],
])(
  'what %s reads in "%s" of his county is what the page behind it counts',
  async (roleId, title, box, page) => {
    const { user } = openHome(roleId)
    expect(user.current.orgId).toContain('990821')
    const total = (await card(title)).getByText(box).closest('div')!.querySelector('b')!
    await expect.poll(() => Number(total.textContent)).toBeGreaterThan(0)
    await fireEvent.click(total)
    const heading = await screen.findByRole('heading', { level: 2, name: page })
    const shown = () => Number(heading.closest('section')!.textContent.match(/\d+/)?.[0])
    await expect.poll(shown).toBe(Number(total.textContent))
  },
)

test('figures that were asked for before the last show and come after it change nothing', async () => {
  const world = startWorld()
  trouble(world, homeFocusDataApi.village, { delay: 200, data: { disputes_all: 5 } })
  trouble(world, homeFocusDataApi.village, { data: { disputes_all: 7 } })
  openHome('cun_role1', '', world)
  const figure = (await screen.findByText('矛盾纠纷')).parentElement!
  topPage()!.shown = false
  await nextTick()
  topPage()!.shown = true
  await expect.poll(() => figure.textContent).toBe('7起矛盾纠纷')
  await new Promise((resolve) => setTimeout(resolve, 250))
  expect(figure.textContent).toBe('7起矛盾纠纷')
})

test('a figure whose request got lost comes while the user watches, and what was read is not asked for again', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true })
  const world = startWorld()
  for (let times = 0; times < 2; times++) trouble(world, homeFocusDataApi.village, { lost: true })
  openHome('cun_role1', '', world)
  const figure = (await screen.findByText('矛盾纠纷')).parentElement!
  expect(figure.textContent).toBe('–起矛盾纠纷')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(figure.textContent).toMatch(/^\d+起/)
  expect(sentTo(world, homeFocusDataApi.village)).toHaveLength(1)
})

test('live figures that could not be read are asked for at the next show, the others not yet', async () => {
  const world = startWorld()
  const { queryAppOverview } = homeOverviewApi
  trouble(world, queryAppOverview, { lost: true })
  openHome('zhoujizongzhizhongxin_01', '', world)
  await expect.poll(() => sentTo(world, workReportApi.getWorkList)).toHaveLength(2)
  topPage()!.shown = false
  await nextTick()
  topPage()!.shown = true
  await expect.poll(() => sentTo(world, queryAppOverview)).toHaveLength(1)
  expect(sentTo(world, workReportApi.getWorkList)).toHaveLength(2)
})

test('the last live figures are there at once and give way to the fresh ones', async () => {
  const total = async () =>
    (await card('实时数据')).getByText('矛盾纠纷').closest('div')!.querySelector('b')!.textContent
  openHome('zhoujizongzhizhongxin_01')
  await expect.poll(total).toMatch(/\d/)
  const old = await total()

  const world = startWorld()
  disputes(world).length = 7
  trouble(world, homeOverviewApi.queryAppOverview, { delay: 5000 })
  as(world, 'zhoujizongzhizhongxin_01').open('/pages/home/index2')
  await expect.poll(total).toBe(old)
  await expect.poll(total).toBe('7')
})
