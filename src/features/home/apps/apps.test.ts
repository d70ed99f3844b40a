import { fireEvent, screen } from '@testing-library/vue'
import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { openApp, sentTo, signIn, startApp, startWorld, trouble } from '@test/app'
import { userByAccount, userByRole } from '@sandbox/prefecture/users'
import { borderAuthApi, loginApi, tobaccoAuthApi } from '@/features/accounts/api'
import { tabMarks } from '@/kit/badges'
import { topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { uniTodoApi } from '../api'
import './badge'

const APPS = '/pages/governance/index2'

const titlesIn = (section: Element) =>
  [...section.querySelectorAll('button')].map((tile) => tile.lastChild!.textContent!.trim())

/** Section by section what the apps tab offers. */
const offer = () =>
  [...document.querySelectorAll('section.card')].map((section) =>
    [section.querySelector('h2')?.textContent, ...titlesIn(section)].join(' '),
  )

function openAs(roleId: string, orgId: string) {
  const world = startWorld()
  const user = userByRole(world, roleId)
  Object.assign(user, { posts: [{ orgId, roleIds: [roleId] }], current: { orgId, roleId } })
  return openApp(APPS, user, world)
}

test.each([
  [
    'a role without functions of its own',
    'zongzhizhongxin_06',
    'org-990821000000',
    [
      '矛盾纠纷 矛盾纠纷查询',
      '案事件 案事件查询',
      '帮扶管理 帮扶对象查询',
      '网格管理 挂钩重点网格整治服务管理 外来人员 网格出租房服务管理 行业场所服务管理 网格居民查询 网格全貌查询',
      '任务管理 任务清单',
      '平安志愿者 志愿者活动 我的活动',
      '文件资料 汇编文件',
    ],
  ],
  [
    'a unit of a county',
    'chengyuandanwei_01',
    'unit-990821000000-1',
    [
      '矛盾纠纷 矛盾纠纷排查化解上报 矛盾纠纷办理 收到纠纷催督办 矛盾纠纷查询',
      '案事件 案事件信息上报 案事件办理 收到催督办事件 案事件查询',
      '任务管理 任务发布 任务清单',
      '平安志愿者 志愿者活动 我的活动',
      '文件资料 汇编文件',
    ],
  ],
  [
    'the same unit of a township',
    'chengyuandanwei_01',
    'unit-990821100000-1',
    [
      '矛盾纠纷 矛盾纠纷排查化解上报 矛盾纠纷办理 收到纠纷催督办 矛盾纠纷查询',
      '案事件 案事件信息上报 案事件办理 收到催督办事件 案事件查询',
      '帮扶管理 挂钩帮扶对象开展帮扶 挂钩帮扶对象预警 帮扶对象上报 帮扶对象查询',
      '网格管理 网格外来人员信息报备 网格出租房服务管理 发布整治任务 评估整治任务',
      '任务管理 任务发布 任务清单',
      '群防共治 群防共治任务管理 群防共治查询',
      '平安志愿者 志愿者管理 活动管理 活动审批 志愿者活动 我的活动',
      '文件资料 汇编文件',
    ],
  ],
  [
    'the secretary of a county',
    'xianshizongzhizhongxin_01',
    'org-990821000000',
    [
      '矛盾纠纷 事权不在县市矛盾纠纷上报审核 矛盾纠纷催督办 矛盾纠纷查询',
      '案事件 案事件上报审核 案事件催督办 案事件查询',
      '三类案件 三类案件查询',
      '帮扶管理 帮扶对象预警管理',
      '网格管理 网格居民查询 网格全貌查询',
      '任务管理 任务发布 任务清单',
      '平安志愿者 志愿者管理 活动管理 活动审批 志愿者活动 我的活动',
      '数据报表 矛盾纠纷 案事件 帮扶对象 三类案件 网格全貌 网格居民 单位建设',
      '文件资料 汇编文件',
    ],
  ],
  [
    'the prefecture’s first leader',
    'zhoujizongzhizhongxin_01',
    'org-990800000000',
    [
      ' 任务发布 矛盾纠纷查询 案事件查询 帮扶对象查询 三类案件查询 网格居民查询 网格全貌查询',
      '数据报表 矛盾纠纷 案事件 帮扶对象 三类案件 网格全貌 网格居民 单位建设',
      '平安志愿者 志愿者 志愿者活动 我的活动',
      '文件资料 汇编文件',
    ],
  ],
])('%s is offered its functions', async (_, roleId, orgId, sections) => {
  openAs(roleId, orgId)
  await screen.findByText('汇编文件')
  await expect.poll(offer).toEqual(sections)
})

test.each([
  ['xiangjizongzhizhongxin_06', { disWaitCount: 40, specRgCount: 58 }, '98'],
  ['xiangjizongzhizhongxin_06', { disWaitCount: 40, specRgCount: 59 }, '99+'],
  ['xiangjizongzhizhongxin_06', { disWaitCount: 0 }, undefined],
  ['xiangjizongzhizhongxin_06', { disWaitCount: '7', caseNewWaitCount: 5 }, '12'],
  ['xiangjizongzhizhongxin_05', { disWaitCount: 7, caseNewWaitCount: 5, specRgCount: 3 }, '12'],
  ['zhoujizongzhizhongxin_02', { disWaitCount: 7, caseNewWaitCount: 5 }, '5'],
  ['zhoujizongzhizhongxin_01', { disWaitCount: 7, caseNewWaitCount: 5 }, undefined],
])('the tab tells %s with %j: %s', async (roleId, counts, badge) => {
  storage.set('orgJCZL', { id: 'o', name: '', properties: 3, region: '', regionCode: '990821100000' })
  storage.set('JCZLBusinessRoleId', roleId)
  for (const [key, count] of Object.entries(counts)) storage.set(key as 'disWaitCount', count as number)
  await nextTick()
  expect(tabMarks.get(3)).toBe(badge)
})

const domains = () => screen.findAllByRole('tab').then((tabs) => tabs.map((tab) => tab.textContent))
const THREE = ['基层治理', '涉烟治理', '普法强基']
const FOUR = ['基层治理', '涉烟治理', '强边固防', '普法强基']

test('an account of the border defence opens its domain while it lasts', async () => {
  const world = startWorld()
  const user = userByAccount(world, '13800070010')!
  openApp(APPS, user, world)
  await expect.poll(domains).toEqual(FOUR)
  await fireEvent.click(screen.getByRole('tab', { name: '强边固防' }))
  await expect
    .poll(offer)
    .toEqual(['强边固防 损坏上报 工作动态 上报记录 上报统计 查缉点日报 日报统计 查获人员录入 查获人员统计'])
  expect(storage.get('borderRegionTreeList')).toBeDefined()

  user.borderRoles = ['visitor']
  topPage()!.shown = false
  await nextTick()
  topPage()!.shown = true
  await screen.findByText('当前账户暂无功能权限')

  trouble(world, borderAuthApi.borderOtplogin, { refuse: '账号已停用' })
  topPage()!.shown = false
  await nextTick()
  topPage()!.shown = true
  await expect.poll(domains).toEqual(THREE)
  expect(offer()[0]).toMatch(/^矛盾纠纷/)
})

test('whose rights at the border defence got lost on the way tries again', async () => {
  const world = startWorld()
  trouble(world, borderAuthApi.getCurrentUserInfo, { lost: true })
  openApp('/strongBoderProtection/index', userByAccount(world, '13800080001')!, world)
  storage.remove('qbgfRoles')
  await fireEvent.click(await screen.findByText('重新加载'))
  await screen.findByText('查缉点日报')
})

test.each([
  ['13800030006', ['涉烟信息 政策法规 烟草资讯 在线电话12313 我要咨询 我要建议 我要投诉 我要举报']],
  [
    '13800070006',
    [
      '涉烟信息 政策法规 烟草资讯 在线电话12313',
      '涉烟治理 咨询回复 建议接收 投诉受理 举报受理 已处理记录',
      '许可申请 许可申请 许可申请待办 已处理记录',
    ],
  ],
  [
    '13800070007',
    [
      '涉烟信息 政策法规 烟草资讯 在线电话12313',
      '涉烟治理 咨询回复 建议接收 投诉受理 举报受理 已处理记录 填报记录',
    ],
  ],
  [
    '13800060008',
    [
      '涉烟信息 政策法规 烟草资讯 在线电话12313',
      '涉烟治理 咨询回复 建议接收 投诉受理 举报受理 已处理记录',
      '督察考评管理 填报记录 3天未受理 7天未办结 已督导记录',
    ],
  ],
])('%s finds his side of the tobacco business', async (account, sections) => {
  const world = startWorld()
  openApp(APPS, userByAccount(world, account)!, world)
  const isStaff = sections.length > 1
  const tab = await screen.findByRole('tab', { name: '涉烟治理' })
  expect(tab.getAttribute('aria-selected')).toBe(String(isStaff))
  if (!isStaff) await fireEvent.click(tab)
  await expect.poll(offer).toEqual(sections)
})

test('who has no role on the tobacco backend still handles reports', async () => {
  const world = startWorld()
  const user = { currentOrg: { name: '松岭县烟草专卖局', regionCode: '990821000000' }, roleCodeList: null }
  for (let reads = 0; reads < 3; reads++) trouble(world, tobaccoAuthApi.getCurrentUserInfo, { data: user })
  openApp(APPS, userByAccount(world, '13800070006')!, world)
  await expect.poll(() => offer()[2]).toBe('许可申请 许可申请待办 已处理记录')
})

test.each([
  ['13800060004', ['法律服务咨询'], '社区法律服务站 咨询进度'],
  ['13800070009', [], '社区法律服务站 咨询进度 服务管理 积分管理 个人信息'],
])('%s finds the legal services that are his', async (account, advice, services) => {
  const world = startWorld()
  openApp(APPS, userByAccount(world, account)!, world)
  await fireEvent.click(await screen.findByRole('tab', { name: '普法强基' }))
  expect(offer()).toEqual([
    ['专项工作 工作动态 专项文件 任务清单', ...advice].join(' '),
    '数据统计分析 数据统计分析',
    '普法资源库 案例库 法律资源库 简报动态、宣传视频库',
    `法律服务 ${services}`,
  ])
})

test('without an identity the functions of governance wait for another try', async () => {
  const world = startWorld()
  signIn(world, 'cun_role1')
  storage.remove('tokenJCZL', 'JCUserInfo', 'orgJCZL')
  trouble(world, loginApi.getLoginStatus, { lost: true })
  startApp(APPS)
  await fireEvent.click(await screen.findByText('重新加载'))
  await screen.findByText('案事件信息、处置上报')
})

test('a tile opens its page', async () => {
  openApp(APPS)
  await fireEvent.click(await screen.findByText('矛盾纠纷查询'))
  expect(topPage()!.path).toBe('/disputesResolvePlatform/disputesQueryList/disSearch')
})

test('an ended session leads to the sign-in page before anything is asked', async () => {
  const world = startWorld()
  signIn(world, 'wg_01')
  storage.set('tokenexp', Date.now() - 1)
  startApp(APPS)
  await expect.poll(() => topPage()!.path).toBe('/pages/login/index')
  expect(sentTo(world, uniTodoApi.QueryUniTodoIconNumCount)).toEqual([])
})
