/*
 * Opens statistics pages under the roles of a prefecture, a county, a township and a grid, taps
 * through them and checks what they show. `openApp` gives the world behind a page, `trouble` makes
 * one backend operation in it refuse, fail, lag or answer with given data, and `sentTo` tells
 * which requests went out. `card` finds a part of the page by its heading. Several tests read a
 * number off the page and compare it with the list or groups behind it, so they hold no fixed
 * totals. The tests share the tree of regions once it has been read, which is why the first must
 * stay first.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { openApp, sentTo, startWorld, trouble } from '@test/app'
import { dictApi } from '@/backend/dictApi'
import { focusCase } from '@/features/cases/api'
import { levelApi } from '@/features/care/api'
import { dataQueryApi as markApi } from '@/features/grid-levels/api'
import { goBack } from '@/kit/pages'
import { tap } from '@test/hands'
import { commandCentreApi, dataQueryApi, homeLiveDataApi, secretaryDataApi, usageApi } from './api'

const CENTRE = '/grassrootsGovernance/dataCenter/index'
const card = async (title: string | RegExp) => {
  const heading = await screen.findByRole('heading', { name: title })
  // Further queries are bound to the section around the heading, so equal labels in other cards do
  // not interfere. `findByRole` rejects when several headings match, so a title has to fit exactly
  // one card.
  return within(heading.closest('section')!)
}

// It comes first: a tree that has been read is kept.
test.each([
  ['a county needs none', 'xianshizongzhizhongxin_01', /云溪乡 ?\d+件$/],
  ['the prefecture offers another try', 'zhoujizongzhizhongxin_01', '重新加载'],
])('rankings without the tree of regions: %s', async (_, role, shown) => {
  const { world } = openApp('/grassrootsGovernance/statistical/index', role)
  // In `rankTownships` a county is asked for directly, while the prefecture must first find its
  // counties in the tree. Hence one role still gets its ranking and the other a button to load
  // again.
  trouble(world, dictApi.getDictRegionTree, { status: 500 })
  await (await card('矛盾纠纷乡镇报送')).findByRole('button', { name: shown })
})

/** Each tab with the cards whose first number leads to a list, and what that list says of its length. */
const counted = {
  矛盾纠纷: {
    cards: ['矛盾纠纷', '类型分布', '乡镇报送情况', '行业部门报送情况'],
    // This becomes a regular expression below. The label stands right before the count and the
    // unit right after it, so a count of 5 is not satisfied by a list of 15 or of 50.
    list: (count: string) => `矛盾纠纷${count}条。$`,
  },
  案事件: {
    cards: ['案事件', '案事件录入数量环比', '(乡镇|村.社区.)报送情况', '案事件类型'],
    list: (count: string) => `案事件${count}条。$`,
  },
  三类案件: {
    cards: ['三类案件', '发案绝对值', '派出所案件录入情况'],
    list: (count: string) => `^三类案件：${count}起`,
  },
  帮扶对象: {
    cards: ['推送人员分析研判', '帮扶对象人数绝对值'],
    // Both cards go through this one pattern, which takes either wording: for 12 persons
    // `帮扶对象:12人` as well as `共 12 人`.
    list: (count: string) => `^(帮扶对象:|共 )${count} ?人`,
  },
}
/** Who sees them, and which cards are not for him. */
test.each([
  ['zhoujizongzhizhongxin_01', /^$/],
  ['xianshizongzhizhongxin_01', /^$/],
  ['xiangjizongzhizhongxin_01', /^乡镇/],
  ['wg_02', /^\(?乡镇|绝对值$|^案事件类型$/],
])('every figure that %s taps is as long as its list', async (role, missing) => {
  openApp(CENTRE, role)
  for (const [tab, { cards, list }] of Object.entries(counted)) {
    await fireEvent.click(await screen.findByRole('tab', { name: tab }))
    for (const title of cards) {
      // The pattern is tested against the title as written above, which is itself the source of an
      // expression. So `^乡镇` skips `乡镇报送情况` for a township but keeps `(乡镇|村.社区.)报送情况`, which
      // begins with a bracket; the grid's pattern allows for that bracket and skips both. `^$`
      // skips nothing.
      if (missing.test(title)) continue
      // What counts more than the user's own grid begins with the name of its region.
      const figure = (await (await card(new RegExp(`${title}$`))).findAllByRole('button', { name: /\d/ }))[0]!
      // The count stays text, since it only goes into the pattern for the list.
      const count = figure.querySelector('b')!.textContent!.match(/\d+/)![0]
      await fireEvent.click(figure)
      await screen.findByText(new RegExp(list(count)))
      // The next card is on the centre again, so the list has to be left before the loop goes on.
      await goBack()
    }
  }
})

test.each([
  ['三类案件', '三类案件', /\d+人 ?涉案总人数$/, '性别比例'],
  ['三类案件', '三类案件', /^涉案\d+人$/, '年龄段'],
  ['帮扶对象', '帮扶对象', /\d+人 ?帮扶对象$/, '年龄段'],
  ['网格全貌', '网格概况', /\d+人 ?网格员$/, '网格员性别比例'],
  ['网格全貌', '网格概况', /\d+人 ?网格居民$/, '网格居民年龄段'],
])(
  'in the tab %s the people of a figure fall into groups that add up to it',
  async (tab, title, figure, grouping) => {
    openApp(CENTRE, 'xiangjizongzhizhongxin_01')
    await fireEvent.click(await screen.findByRole('tab', { name: tab }))
    const [shown] = await (await card(title)).findAllByRole('button', { name: figure })
    const count = Number(shown!.textContent!.match(/\d+/)![0])
    await fireEvent.click(shown!)
    const groups = (await (await card(grouping)).findByRole('img')).getAttribute('aria-label')!
    // The chart is an image whose label names the groups, parted by full-width commas and each
    // ending in its number. A label like `男3，女2` gives 3 and 2, which must add up to the 5 that
    // was tapped.
    const parts = groups.split('，').map((group) => Number(group.match(/\d+$/)![0]))
    expect(parts.reduce((sum, part) => sum + part, 0)).toBe(count)
  },
)

test.each([
  ['xianshizongzhizhongxin_01', '乡镇', '帮扶对象'],
  ['xiangjizongzhizhongxin_01', '村(社区)', '矛盾纠纷'],
  ['wg_02', '', '帮扶对象'],
])('%s sees a whole region at once, and who or what is behind it', async (role, ranked, title) => {
  openApp('/grassrootsGovernance/statistical/index', role)
  const total = await (await card(title)).findByRole('button', { name: /帮扶对象$|录入$/ })
  // `parseInt` stops at the first character that is no digit, so the unit and the label behind the
  // number do no harm.
  const count = parseInt(total.textContent!)
  await fireEvent.click(total)
  // One pattern serves both kinds of total. The bar splits it as a whole, so `^` belongs to the
  // first wording alone and `$` to the second.
  await screen.findByText(new RegExp(`^帮扶对象:${count}人|矛盾纠纷${count}条。$`))
  await goBack()
  const ranking = `矛盾纠纷${ranked}报送`
  // An empty `ranked` marks the grid, which must show no ranking of disputes under any name.
  // `queryByRole` gives null for what is absent, where `getByRole` would throw.
  if (!ranked) return expect(screen.queryByRole('heading', { name: /^矛盾纠纷.*报送$/ })).toBeNull()
  const [first] = await (await card(ranking)).findAllByRole('button', { name: /\d+件$/ })
  await fireEvent.click(first!)
  // Here the bold text includes its unit: `12件` without its last character is the 12 that the list
  // has to name.
  await screen.findByText(new RegExp(`矛盾纠纷${first!.querySelector('b')!.textContent!.slice(0, -1)}条。$`))
})

test('cards that could not be read try again together, without the others', async () => {
  const { world } = openApp(CENTRE, 'xianshizongzhizhongxin_01', undefined)
  trouble(world, dataQueryApi.getMemberUnitsDisputes, { refuse: '统计服务繁忙' })
  trouble(world, dataQueryApi.getDisputesAreaRank, { lost: true })
  const units = await card('行业部门报送情况')
  await units.findByText('统计服务繁忙')
  const towns = await card('乡镇报送情况')
  await towns.findByRole('button', { name: '重新加载' })
  // One tap in one card has to bring back both. No trouble is lifted before it, so the test relies
  // on each of the two having ended with the first request.
  await fireEvent.click(units.getByRole('button', { name: '重新加载' }))
  await units.findByRole('button', { name: /公安$/ })
  await towns.findByRole('button', { name: /云溪乡/ })
  // The total had been read without trouble, so trying again must not ask for it a second time.
  expect(sentTo(world, secretaryDataApi.secretaryDisputesAll)).toHaveLength(1)
})

test('figures that were left open overnight are read again in the morning, and only then', async () => {
  const now = new Date().setHours(23, 50)
  // Only `Date` is faked. Timers keep running, as the waiting and polling below depend on them.
  vi.useFakeTimers({ toFake: ['Date'], now })
  const { world } = openApp(CENTRE, 'xianshizongzhizhongxin_01')
  const open = async () => (await (await card('矛盾纠纷')).findAllByRole('button', { name: /\d/ }))[0]!
  const read = () => sentTo(world, secretaryDataApi.secretaryDisputesAll).length
  await open()
  // Minutes after 23:50, and the reads expected by then: at 23:55 it is still the same day and the
  // first read is enough, at 00:05 a new day has begun and a second one is due.
  for (const [minutes, times] of [
    [5, 1],
    [15, 2],
  ] as const) {
    await fireEvent.click(await open())
    await screen.findByText(/矛盾纠纷\d+条。$/)
    // The clock moves while the list is open, so that coming back is what meets the new time.
    vi.setSystemTime(now + minutes * 60_000)
    goBack()
    await expect.poll(read).toBe(times)
  }
})

test('a figure beside others that could not be read is no 0', async () => {
  const { world } = openApp(
    '/grassrootsGovernance/statistical/thirdCaseStatistic',
    'xianshizongzhizhongxin_01',
  )
  trouble(world, focusCase.queryCaseList, { status: 500 })
  const cases = await card('三类案件')
  // A dash stands for the figure that could not be read, while the total beside it must start with
  // a digit from 1 to 9, so a 0 put in its place would not pass.
  await cases.findByRole('button', { name: /^–件 ?今日新增$/ })
  await cases.findByRole('button', { name: /^[1-9]\d*件 ?案发总数$/ })
})

// Numbers may come as text, as null or not at all. 5 reported with `'2'` closed and null filed
// leave 3 in progress; `'4'` and 1 make 5 and not 41; a station without any count shows 0.
test.each([
  [
    'eventStatistic',
    homeLiveDataApi.queryEventInputCountByCode,
    [{ regionCode: '990821000000', baosong: 5, banjie: '2', guidang: null }],
    /^3 ?办理中$/,
  ],
  ['needHelpPersonStatistic', levelApi.queryNeedHelpResidentType, { one: '4', two: 1 }, /^5人 ?帮扶对象$/],
  ['thirdCasePCSStatistic', focusCase.queryPoliceByXz, [{ orgId: '1', orgName: '甲所' }], /甲所 ?0件$/],
] as const)(
  'the page %s adds up what a backend tells, without a 0 too',
  async (page, operation, data, sum) => {
    const { world } = openApp(`/grassrootsGovernance/statistical/${page}`, 'xianshizongzhizhongxin_01')
    trouble(world, operation, { data })
    await screen.findByRole('button', { name: sum })
  },
)

test('a region without figures says so', async () => {
  const { world } = openApp('/grassrootsGovernance/statistical/gridStatistic', 'xianshizongzhizhongxin_01')
  // The reply succeeds but carries null, so the card has to speak of missing data and not of a
  // failure.
  trouble(world, homeLiveDataApi.queryGridCountByCode, { data: null })
  await (await card('网格概况')).findByText('暂无数据')
})

test('a kind of cases without a name hides no others', async () => {
  const { world } = openApp(
    '/grassrootsGovernance/statistical/thirdCaseStatistic',
    'xianshizongzhizhongxin_01',
  )
  // The nameless entry comes first on purpose: whatever breaks on it would also lose the named one
  // behind it.
  const data = [{ ct: 7 }, { _text_: '打架斗殴', ct: '2' }]
  trouble(world, commandCentreApi.queryCaseInfMonthTrendChart, {
    data: { caseInfMonthTrendChart: [{ month: '2026-07', data }] },
  })
  const chart = await (await card('近一年三类案件情况')).findByRole('img')
  expect(chart.getAttribute('aria-label')).toMatch(/打架斗殴.*2/)
})

test('a count of pushed persons that is refused hides no others', async () => {
  const { world } = openApp('/grassrootsGovernance/statistical/needHelpPersonStatistic')
  trouble(world, markApi.getPersonMoreCaseList, { refuse: '服务维护中' })
  const pushed = await card('推送人员分析研判')
  // The nearest button or paragraph around a label holds its figure too, whether or not it can be
  // tapped.
  const shown = async (label: string) => (await pushed.findByText(label)).closest('button, p')!.textContent
  expect(await shown('当日新增')).toMatch(/^–人/)
  expect(await shown('重点人员')).toMatch(/^\d+人/)
})

test('no period brings more people than there are users', async () => {
  openApp('/grassrootsGovernance/dataCenter/userLogin/index', 'xiangjizongzhizhongxin_01')
  const shown = (await card('登录情况')).getByText('系统用户数').closest('section')!.textContent!
  // The first two figures stand before their labels, that of last month behind its own. A label
  // that is missing makes `exec` give null, and the test fails there.
  const [users, month, before] = [/(\d+)\s*系统用户数/, /(\d+)\s*本月/, /上月\s*(\d+)/].map((figure) =>
    Number(figure.exec(shown)![1]),
  )
  // Nobody may have signed in yet on the first of a month.
  const most = Math.max(month!, before!)
  // Without this a page full of zeros would pass the comparison that follows.
  expect(most).toBeGreaterThan(0)
  expect(most).toBeLessThanOrEqual(users!)
})

test('a backend that counts no usage leaves the sign-ins alone', async () => {
  const world = startWorld()
  // The trouble is set in a world made beforehand and handed to `openApp`, so it is there before
  // the page can ask for anything.
  trouble(world, usageApi.queryUsage, { status: 404 })
  openApp('/grassrootsGovernance/dataCenter/userLogin/index', 'xiangjizongzhizhongxin_01', world)
  await card('近期系统用户登录情况')
  // That no button to load again is there means something only after the page has come to rest.
  await waitFor(() => expect(screen.getByRole('status').textContent).toBe(''))
  expect(screen.queryByText('重新加载')).toBeNull()
})

test('a county that answers late does not stand under the name of the next', async () => {
  const { world } = openApp(
    '/grassrootsGovernance/statistical/disSortStatistic?showType=mdjfReport',
    'zhoujizongzhizhongxin_01',
  )
  await screen.findByText('云溪乡')
  trouble(world, dataQueryApi.getDisputesAreaRank, { delay: 200 })
  await fireEvent.click(screen.getByRole('radio', { name: '松岭县' }))
  await fireEvent.click(screen.getByRole('radio', { name: '青禾县' }))
  await expect.poll(() => screen.queryByText('双河镇')).toBeNull()
  // 300 ms outlast the delay of 200 ms, so the late answer for the county tapped first has arrived
  // by the second check.
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(screen.queryByText('双河镇')).toBeNull()
  screen.getByText('禾丰镇')
})

/** Each table with its first and its last line. */
test.each([
  ['orgIndex', '州综治中心', '网格'],
  ['gridStaticIndex', '网格总数', '重点网格'],
  ['gridUserIndex', '网格居民数', '60岁以上'],
  ['disIndex', '排查登记', '平均用时'],
  ['evenetReportIndex', '上报', '平均用时'],
  ['specialIndex', '总数', '帮扶比率'],
  ['thirdCaseIndex', '案发总数', '涉案人数'],
] as const)('the table %s goes down, up again, and to a village by name', async (name, first, last) => {
  openApp(`/OnlyView/${name}`, 'xianshizongzhizhongxin_01')
  await screen.findAllByRole('rowheader', { name: first })
  expect(screen.getAllByRole('rowheader').at(-1)!.textContent!.trim()).toBe(last)
  // The table starts at the user's own region, from where there is no way up.
  expect(screen.queryByRole('button', { name: /返回\s*上级/ })).toBeNull()
  await tap('云溪乡')
  // Another township has a village of this name.
  await tap('王家湾村')
  await expect.poll(() => screen.queryByRole('columnheader', { name: '云溪乡' })).toBeNull()
  await tap(/返回\s*上级/)
  await screen.findByRole('columnheader', { name: '云溪乡' })
  await tap(/返回\s*上级/)
  await screen.findByRole('columnheader', { name: '白杨镇' })
  await fireEvent.update(screen.getByPlaceholderText('请输入辖区名称'), '王家湾')
  // Found by name, the village carries its township in the heading, as its own name is not unique.
  await screen.findByRole('columnheader', { name: '云溪乡王家湾村' })
  expect(screen.queryByRole('columnheader', { name: '白杨镇' })).toBeNull()
})
