/*
 * Uses the search pages as a user would, by typing and tapping in an opened app, and compares what
 * the screen shows with the requests that were sent. The second argument of `openApp` chooses the
 * user, on whom the first tab and the scope depend. Replies are bent with `trouble` or a spy,
 * which must be set before the request goes out. Checks that nothing happened come after a wait,
 * since they would otherwise pass too early.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { afterEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { topPage } from '@/kit/pages'
import { as, openApp, reachBottom, sentTo, trouble } from '@test/app'
import { needHelpPersons } from '@sandbox/care/records'
import { timeText } from '@sandbox/machinery/world'
import { formatMobile } from '@/ui/masking'
import { searchApi } from './api'
import type { SearchHit } from './records'

// Takes back the spies on `searchApi`, the browser and the page, but not fake timers.
afterEach(() => void vi.restoreAllMocks())

/**
 * Replaces the whole text of the field; it doesn't add to it.
 */
const type = (text: string) => fireEvent.update(screen.getByRole('searchbox'), text)
/**
 * Waits in real time, so that a delayed request can start or a late answer arrive.
 */
const idle = () => new Promise((resolve) => setTimeout(resolve, 300))

test('starts with the keyword it is opened with, which may be spoken, and leads from a few hits to all of a kind', async () => {
  const { world } = openApp('/pages/home/search?keyWord=王。')
  await fireEvent.click(await screen.findByText('查看更多联系人'))
  // The spoken full stop is gone from the keyword, as `compact` strips it before the request.
  expect(sentTo(world, searchApi.commonSearch)).toEqual([
    { page: '1', limit: '2', keyWord: '王', regionCode: '990821100000' },
  ])
  // The combined search asks for two hits of a kind, so more than two cards prove that the list of
  // contacts was loaded.
  expect((await screen.findAllByLabelText('拨打电话')).length).toBeGreaterThan(2)
  expect(sentTo(world, searchApi.sysUserSearch)).toMatchObject([{ limit: '30', keyWord: '王' }])
  expect(screen.getByRole('tab', { selected: true }).textContent).toBe('联系人')
  expect(screen.queryByText('查看更多联系人')).toBeNull()

  await reachBottom()
  // One combined search and one for contacts: the bottom loads nothing further, since the contacts
  // fit on one page of 30. The filter ignores requests of other features.
  expect(world.calls.filter(({ name }) => name in searchApi)).toHaveLength(2)
})

test('what is found grows with the way down, and blanks around the word count for nothing', async () => {
  const { world } = openApp('/pages/home/search', 'zhoujizongzhizhongxin_01')
  await screen.findByRole('button', { name: '案事件' })
  await type(' 村 ')
  await idle()
  await fireEvent.click(await screen.findByRole('tab', { name: '案事件' }))
  await expect.poll(() => screen.getAllByText('事件标题')).toHaveLength(20)
  // Both texts compact to the same word, so the list keeps its 20 events. A restart would show up
  // below as another request for page 1.
  await type(' 村')
  await idle()
  await reachBottom()
  await expect.poll(() => screen.getAllByText('事件标题')).toHaveLength(40)
  expect(sentTo(world, searchApi.eventReportSearch)).toMatchObject([
    { page: '1', keyWord: '村' },
    { page: '2', keyWord: '村' },
  ])
})

test('an empty field offers the kinds, and an answer that comes after it was cleared is dropped', async () => {
  const { world } = openApp('/pages/home/search')
  await screen.findByRole('button', { name: '帮扶对象' })
  await idle()
  expect(sentTo(world, searchApi.commonSearch)).toEqual([])

  // The answer takes 200 ms and the field is cleared meanwhile; the 300 ms of `idle` let it arrive
  // while nothing is searched for.
  trouble(world, searchApi.commonSearch, { delay: 200 })
  await type('王')
  await screen.findByText('请稍后...')
  await type('')
  await idle()
  await type('没有这个人')
  // A heading here would come from the late answer for the first keyword.
  expect(screen.queryByRole('heading')).toBeNull()
  await screen.findByText('无搜索数据')
  // One request for each of the two words; an empty keyword makes `load` return before any
  // request.
  expect(sentTo(world, searchApi.commonSearch)).toHaveLength(2)

  await type('')
  expect(screen.queryByText('无搜索数据')).toBeNull()
  await fireEvent.click(screen.getByRole('button', { name: '帮扶对象' }))
  expect(topPage()?.path).toBe('/pages/home/needHelpPerson')
})

// U+202D and U+202C are invisible marks of text direction around the number. They, the blanks and
// the full stop must not reach the backend, or nothing would match.
test.each([
  ['his number as phones copy it', '\u202d138 0003 0002\u202c'],
  ['his name as a voice keyboard ends it', '周强。'],
])('a colleague is found by %s', async (_, text) => {
  openApp('/pages/home/userSearch')
  await screen.findByRole('searchbox')
  await type(text)
  await screen.findAllByText('周强')
})

test('the search key finds the word that it ends, and not the one before', async () => {
  openApp('/pages/home/search?keyWord=王军')
  await screen.findAllByText('王军')
  const field = screen.getByRole('searchbox')
  // Leaves the word unfinished, as an input method does while the user is still composing.
  await fireEvent.compositionStart(field)
  await type('周强')
  // Browsers end an unfinished word as its field is left, within the same key.
  field.addEventListener('blur', () => void fireEvent.compositionEnd(field), { capture: true, once: true })
  // Only a field that has the focus fires `blur` when it is left, so the focus must come before
  // the key.
  field.focus()
  await fireEvent.keyPress(field, { key: 'Enter', charCode: 13, keyCode: 13 })
  await screen.findAllByText('周强')
  expect(screen.queryByText('王军')).toBeNull()
})

test("a grid's user starts with the persons needing help of his grid", async () => {
  const { world, user } = openApp('/pages/home/search?keyWord=1', 'wg_02')
  await screen.findAllByText('人员类别')
  // A single request with the grid's `orgId`: this user begins on the tab of persons needing help,
  // not on the combined one.
  expect(sentTo(world, searchApi.needHelpInfoSearch)).toMatchObject([
    { limit: '20', orgId: user.current.orgId },
  ])
  await fireEvent.click(screen.getByRole('tab', { name: '综合' }))
  await expect
    .poll(() => sentTo(world, searchApi.commonSearch))
    .toMatchObject([{ orgId: user.current.orgId }])
})

test("a grid's user finds a colleague, although nobody needing help has that name", async () => {
  const { world } = openApp('/pages/home/search?keyWord=孙丽', 'wg_02')
  await screen.findByText('孙丽')
  // The search for persons needing help found nobody, so the page went over to the combined tab by
  // itself.
  expect(screen.getByRole('tab', { name: '综合' }).getAttribute('aria-selected')).toBe('true')

  // What he has chosen himself stays.
  await fireEvent.click(screen.getByRole('tab', { name: '帮扶对象' }))
  // The same empty result doesn't move him away this time; a second combined request would betray
  // that it did.
  await screen.findByText('无搜索数据')
  expect(sentTo(world, searchApi.commonSearch)).toHaveLength(1)
})

test("a grid's user who has looked for a colleague begins the next search with his people again", async () => {
  openApp('/pages/home/search?keyWord=孙丽', 'wg_02')
  await screen.findByText('孙丽')
  // Clearing the field ends the earlier search, and with it the move to the combined tab.
  await type('')
  await type('1')
  await screen.findAllByText('人员类别')
  expect(screen.getByRole('tab', { name: '帮扶对象' }).getAttribute('aria-selected')).toBe('true')
})

test('the search names persons needing help in full to whoever answers for them', async () => {
  const { world, user } = openApp('/pages/home/search?keyWord=1', 'wg_02')
  // Picks somebody of the user's own grid for whom he is also named as responsible, since the full
  // name and number depend on that.
  const person = needHelpPersons(world).find(
    ({ reGridId, responsiblePeopleList }) =>
      reGridId === user.current.orgId &&
      responsiblePeopleList.some(({ targetUserId }) => targetUserId === user.id),
  )!
  const { name, mobile } = person
  await screen.findByText(mobile)
  expect(screen.getByText(name)).toBeTruthy()

  // Hundreds who came later don't hide him.
  const createdDate = timeText(world.now())
  // The copies have ids of their own and no number, so a search for the number still matches one
  // person, and `findByText` finds exactly one element.
  const later = Array.from({ length: 300 }, (_, at) => ({
    ...person,
    id: `later-${at}`,
    mobile: '',
    createdDate,
  }))
  needHelpPersons(world).push(...later)
  as(world, 'wg_02').open('/pages/home/needHelpPerson')
  await fireEvent.update(await screen.findByRole('searchbox'), mobile)
  await screen.findByText(mobile)

  // Another user finds the same person by the full number, but reads it masked and doesn't see the
  // name.
  as(world, 'cun_role9').open('/pages/home/needHelpPerson')
  await fireEvent.update(await screen.findByRole('searchbox'), mobile)
  await screen.findByText(formatMobile(mobile))
  expect(screen.queryByText(name)).toBeNull()
})

test('incomplete records are shown for what they are', async () => {
  // Two is also the limit of the combined search, so by default a hit doesn't claim that there are
  // more. All share the id "1", which is allowed because the list's key begins with the kind.
  const hit = (type: SearchHit['type'], data: object, totalElements = 2, module: string | null = null) => ({
    type,
    module,
    totalElements,
    data: { id: '1', ...data },
  })
  // Of the hits with a module, the contact and the event are dropped and the dispute stays.
  vi.spyOn(searchApi, 'commonSearch').mockResolvedValue({
    code: 0,
    desc: '',
    data: [
      hit('user', { name: '别处的人' }, 9, 'mall'),
      hit('user', { name: '', mobile: '', roleOrgDTOList: null }),
      hit('eventReport', { title: '别处的事' }, 9, 'mall'),
      hit('disputes', { registNo: 'JF1', registDate: null, type: null }, 3, 'mall'),
      hit('needHelpResident', { name: '李四', reGridName: '' }),
    ],
  })
  openApp('/pages/home/search?keyWord=x')
  expect(await screen.findByText('未选择')).toBeTruthy()
  expect(screen.getAllByRole('heading').map((title) => title.textContent)).toEqual([
    '联系人',
    '矛盾纠纷',
    '帮扶对象',
  ])
  // Only the disputes have more to show: 3 exceeds the limit of 2, while 2 does not.
  expect(screen.getAllByText(/^查看更多/).map((more) => more.textContent?.trim())).toEqual([
    '查看更多矛盾纠纷',
  ])
  expect(screen.queryByText('所属网格')).toBeNull()
  // The dispute has no date, and its line stays with an empty text.
  expect(screen.getByText('上报日期').nextElementSibling!.textContent).toBe('')

  expect(screen.getByLabelText<HTMLButtonElement>('拨打电话').disabled).toBe(true)
  // A contact without a unit can't be opened: the tap ends in a toast and the page stays.
  await fireEvent.click(screen.getByText('无单位信息'))
  expect(dialogs.toast).toBe('用户机构信息错误')
  expect(topPage()?.path).toBe('/pages/home/search')
})

test('whoever has found a colleague where another app shows the page, and knows no telephone, can copy the number', async () => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Android 12; wv)')
  openApp('/pages/home/search?keyWord=王')
  const [call] = await screen.findAllByLabelText('拨打电话')
  vi.spyOn(document.body, 'append').mockReturnValue()
  // Starts only after the contact was found, because the finders wait in real time. The real
  // timers must be put back here, as `afterEach` doesn't do it.
  vi.useFakeTimers()
  await fireEvent.click(call!)
  await vi.advanceTimersByTimeAsync(3000)
  vi.useRealTimers()
  expect(dialogs.modals).toMatchObject([{ confirm: '复制号码' }])
})

test('an event has its day, and namesakes in one unit their numbers, however backends write them', async () => {
  const { world } = openApp('/pages/home/search?keyWord=x')
  // Written without a zone, the moment is local time, so the expected day holds wherever the test
  // runs. As a string of digits it also checks the conversion in kinds.ts.
  const moment = String(new Date('2026-05-20T10:00:00').getTime())
  const roleOrgDTOList = [{ orgId: '1', orgName: '曼腊村' }]
  // `module` and `totalElements` are missing on purpose: such hits count as the search's own and
  // offer no more.
  const hits = [
    { type: 'eventReport', data: { id: '1', reportTimeLong: moment } },
    { type: 'user', data: { id: '1', name: '岩温', mobile: '13800000001', roleOrgDTOList } },
    { type: 'user', data: { id: '2', name: '岩温', mobile: '13800000002', roleOrgDTOList } },
  ]
  trouble(world, searchApi.commonSearch, { data: hits })
  await screen.findByText('2026-05-20')
  screen.getByText('13800000001 曼腊村')
  screen.getByText('13800000002 曼腊村')
})

test('a search that failed says so and can be tried again', async () => {
  const { world } = openApp('/pages/home/eventReportSearch')
  await screen.findByRole('searchbox')
  // The troubles are used up in turn: the first request is refused, the second gets no reply, and
  // the third succeeds.
  trouble(world, searchApi.eventReportSearch, { refuse: 'IndexNotFound' })
  trouble(world, searchApi.eventReportSearch, { lost: true })
  await type('电杆')
  await screen.findByText('出错了，请重新输入')
  await fireEvent.click(await screen.findByText('重新加载'))
  await screen.findByText('网络连接失败，请检查网络后重试')
  await fireEvent.click(await screen.findByText('重新加载'))
  expect(await screen.findAllByText(/电杆倾斜/)).not.toHaveLength(0)
})

// Each row holds the path, the title, a keyword, the page length, the request, the detail page and
// the names of its parameters.
test.each([
  [
    '/pages/home/userSearch',
    '联系人',
    '1',
    '100',
    searchApi.sysUserSearch,
    '/user/userinfo/searchUserInfoDetail',
    ['userId', 'orgId'],
  ],
  [
    '/pages/home/eventReportSearch',
    '案事件',
    '村',
    '20',
    searchApi.eventReportSearch,
    '/grassrootsGovernance/eventReport/eventhandle/view/view',
    ['id'],
  ],
  [
    '/pages/home/disInfoSearch',
    '矛盾纠纷',
    'JF',
    '20',
    searchApi.disputesInfoSearch,
    '/disputesResolvePlatform/viewDetail/viewDetail',
    ['id'],
  ],
  [
    '/pages/home/needHelpPerson',
    '帮扶对象',
    '1',
    '30',
    searchApi.needHelpInfoSearch,
    '/grassrootsGovernance/wenkong/needHelPersonnel/needHelPersonnelDetail',
    ['personId'],
  ],
] as const)(
  '%s searches its kind in the whole region and opens what it found',
  async (path, title, keyword, limit, operation, detail, query) => {
    const { world } = openApp(path, 'wg_02')
    await screen.findByPlaceholderText(title)
    await type(keyword)
    const found = (await screen.findAllByText(/帮扶.类|网格$/))[0]!
    // The comparison is exact, so an `orgId` would fail it: on these pages even a grid's user
    // searches the whole region.
    expect(sentTo(world, operation)).toEqual([
      { page: '1', limit, keyWord: keyword, regionCode: '990821100001' },
    ])
    await fireEvent.click(found)
    expect(topPage()?.path).toBe(detail)
    expect(Object.keys(topPage()!.query)).toEqual(query)
  },
)

test('"取消" leads back to the home tab', async () => {
  openApp('/pages/home/search?keyWord=王')
  await fireEvent.click(await screen.findByText('取消'))
  expect(topPage()?.path).toBe('/pages/home/index2')
})

test('each tab of the search page begins anew with a tap, and leaves the others alone', async () => {
  openApp('/pages/home/search')
  await fireEvent.click(await screen.findByRole('button', { name: '更多' }))
  const open = async (name: string) => fireEvent.click(await screen.findByRole('tab', { name }))
  const party = () => screen.findByPlaceholderText<HTMLInputElement>('请输入当事人姓名、手机号、身份证号查询')

  await open('案事件查询')
  await fireEvent.update(await party(), '王')
  await open('矛盾纠纷查询')
  // The field for the party reads alike on both tabs, so this other field has to show first that
  // the tab has changed.
  await screen.findByPlaceholderText('请输入纠纷联系人姓名查询')
  expect((await party()).value).toBe('')
  await fireEvent.update(await party(), '李')
  // Tapping the tab that is already open clears it too. No new field announces that, hence the
  // polling.
  await open('矛盾纠纷查询')
  await expect.poll(async () => (await party()).value).toBe('')
  await open('案事件查询')
  await screen.findByPlaceholderText('请输入事件名称、内容等关键字查询')
  expect((await party()).value).toBe('')
})

test('everybody may look for persons needing help, but not for residents', async () => {
  openApp('/grassrootsGovernance/search/index', 'chengyuandanwei_03')
  // Waiting for this tab first gives the absence of the other one a meaning.
  await screen.findByRole('tab', { name: '帮扶对象查询' })
  expect(screen.queryByRole('tab', { name: '网格居民查询' })).toBeNull()
})

test('what is found of a kind begins with the newest', async () => {
  openApp('/pages/home/disInfoSearch')
  await screen.findByRole('searchbox')
  await type('王')
  await screen.findAllByText('上报日期')
  const days = screen.getAllByText(/^\d{4}-\d\d-\d\d$/).map(({ textContent }) => textContent!)
  // With a single day among the hits, any order would pass the next check. Days written as
  // YYYY-MM-DD sort as text in the order of time.
  expect(new Set(days).size).toBeGreaterThan(1)
  expect(days).toEqual([...days].sort().reverse())
})
