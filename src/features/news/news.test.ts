/*
 * Plays through the news pages with taps and typed text, against a sandbox world whose data the
 * tests set beforehand and look at afterwards. A user is signed in at an address with `as` or
 * `openApp`; what reached the backend is counted with `sentTo`. `trouble` spoils one coming
 * request to an endpoint, so it has to stand before the tap that it is meant for, and the same tap
 * done again gets through. Many steps wait for a text on the screen, because replies come
 * asynchronously.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { goBack, openPage, pressBack } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { as, openApp, reachBottom, sentTo, startWorld, trouble } from '@test/app'
import { chooseFirst, tap, write } from '@test/hands'
import { workReports } from '@sandbox/news/reports'
import { userByRole } from '@sandbox/prefecture/users'
import { newsApi, workReportApi } from './api'

const FEED = '/pages/workInformation/infoList'

test('what is refused to a reader stays as it was; what he says can be answered and taken back', async () => {
  const world = startWorld()
  const reader = userByRole(world, 'wg_02')
  const report = workReports(world)[0]!
  // The counts begin as null, yet the buttons must read 1 after the first like and 0 before the
  // first comment.
  Object.assign(report, { zans: [], zansNum: null, comments: [], commentsNum: null })
  as(world, reader).open(`/pages/workInformation/viewDetail?reportId=${report.id}`)

  trouble(world, workReportApi.likeNice, { refuse: '操作太频繁' })
  await tap('赞')
  await screen.findByText('操作太频繁')
  // The refusal must leave the button unpressed; otherwise the second tap would count as taking
  // the like back.
  expect(screen.getByRole('button', { name: '赞' }).getAttribute('aria-pressed')).toBe('false')
  await tap('赞')
  await waitFor(() => expect(screen.getByRole('button', { name: '赞' }).textContent).toBe('1'))
  expect(report.zans.map(({ fromUid }) => fromUid)).toEqual([reader.id])

  await tap('评论')
  // Nothing is written yet, so this tap brings only the request to fill something in.
  await tap('确定')
  await screen.findByText('请填写内容哦！')
  // The tags are there to be shown as plain text: the comment must appear with them, not in bold.
  await write('想说点什么呢....', '<b>辛苦</b>')
  trouble(world, workReportApi.addComment, { refuse: '内容违规' })
  await tap('确定')
  await screen.findByText('内容违规')
  expect(screen.getByRole('button', { name: '评论' }).textContent).toBe('0')
  // Nothing is written again before this tap, so the refused text must still stand in the field.
  await tap('确定')
  await screen.findByText(/<b>辛苦<\/b>/)

  const other = userByRole(world, 'cun_role1')
  as(world, other).open(`/pages/workInformation/viewDetail?reportId=${report.id}`)
  await tap('回复')
  await write('回复内容.....', '谢谢')
  await tap('确定')
  await screen.findByText(/：谢谢/)
  // The answer names the one who is answered, and it is the second entry, after the reader's own
  // comment.
  expect(report.comments.at(-1)).toMatchObject({ toUname: reader.name, fromUid: other.id })

  await tap('删除')
  await tap('确定')
  // Of the two comments one is left, in the sandbox's data and not just on the screen.
  await waitFor(() => expect(report.comments).toHaveLength(1))
})

test('a comment that arrives late takes nothing from the answer that its writer has gone on to', async () => {
  const world = startWorld()
  const [reader, other] = [userByRole(world, 'wg_02'), userByRole(world, 'cun_role1')]
  const report = workReports(world)[0]!
  const given = { id: 'comment-1', fromUid: other.id, fromUname: other.name, content: '辛苦' }
  Object.assign(report, { comments: [given], commentsNum: 1 })
  as(world, reader).open(`/pages/workInformation/viewDetail?reportId=${report.id}`)
  await tap('评论')
  await write('想说点什么呢....', '路灯坏了。')
  // The delay leaves a second in which the writer can leave the first form and begin an answer
  // while his comment is still on its way.
  trouble(world, workReportApi.addComment, { delay: 1000 })
  await tap('确定')
  pressBack()
  // Going back with a comment under way asks first whether to leave.
  await tap('离开')
  await tap('回复')
  await write('回复内容.....', '谢谢')
  // The answer's form must not look as if it were being sent just because the earlier comment
  // still is.
  expect(screen.queryByText('提交中')).toBeNull()
  // Now the late comment has come. The form of the answer must have outlived it, text included, or
  // the next tap would find nothing to send.
  await screen.findByText(/：路灯坏了/)
  await tap('确定')
  await screen.findByText(/：谢谢/)
})

test('what somebody writes from the news tab stands there when he comes back', async () => {
  const world = startWorld()
  as(world, 'wg_02').open('/pages/newsCenter/index')
  await tapTab('工作动态')
  // Waits for the list before going on, so that the new report has to get into a column that was
  // already loaded.
  await screen.findByText(workReports(world)[0]!.jcOrgName!)
  await tap('新增')
  await write('请填写工作动态标题', '雨后巡查')
  await write('请填写工作内容', '沿河走了一遍。')
  await tap('提交')
  await screen.findByText('雨后巡查')
})

test("a report that is written before a slow sign-in has told its author's unit waits for it", async () => {
  const { world } = openApp(FEED, 'wg_02')
  const org = storage.get('orgJCZL')!
  // Takes the unit away from a user who is signed in, which leaves the state of a sign-in that has
  // not got that far.
  storage.remove('orgJCZL')
  openPage('/pages/workInformation/addReport')
  await write('请填写工作动态标题', '雨后巡查')
  await write('请填写工作内容', '沿河走了一遍。')
  await tap('提交')
  await screen.findByText('提交中...')
  // The form is held at its sending message until this value appears; it then goes on by itself,
  // without another tap, and sends the unit's id.
  storage.set('orgJCZL', org)
  await screen.findByText(/^工作上报填报成功/)
  expect(sentTo(world, workReportApi.addWorkReport)).toMatchObject([{ jcOrgId: org.id }])
})

test('a report of law-popularisation work tells whom it has reached', async () => {
  const world = startWorld()
  as(world, 'cun_role1').open('/pages/workInformation/addReport')
  await write('请填写工作动态标题', '普法进村')
  await write('请填写工作内容', '讲了婚姻家庭和土地承包。')
  await tap('提交')
  await waitFor(() => expect(sentTo(world, workReportApi.addWorkReport)).toHaveLength(1))
  // The plain form sends category 0, the first of `reportCategories`, and no audience, so the
  // count stays null.
  expect(workReports(world)[0]).toMatchObject({ title: '普法进村', categoryCode: 0, audienceCount: null })

  as(world, 'cun_role1').open('/pages/workInformation/addPfcjReport')
  await write('请填写信息上报标题', '赶集日普法')
  await write('请填写工作内容', '现场解答二十余人次。')
  await tap('上报')
  await screen.findByText('请填写普法强基工作受众人数')
  await screen.findByText('请选择普法强基工作形式')
  // Still the one request of the plain form: the missing audience and form of work have stopped
  // this one before it was sent.
  expect(sentTo(world, workReportApi.addWorkReport)).toHaveLength(1)

  // Nobody came, and the kind of person that was counted is put right.
  await write('请填写普法强基受众人数', '0')
  const open = () => fireEvent.click(screen.getAllByRole('button', { name: '点击添加' })[0]!)
  await open()
  // The field is found by its placeholder, an attribute that remains when a kind is chosen, so
  // this works for the correction too.
  const choose = async (kind: string) => {
    await fireEvent.click(await screen.findByPlaceholderText('请选择'))
    await tap(kind)
  }
  await choose('信访人员')
  await write('请填写', '5')
  await tap('添加')
  // Tapping the entry that was added opens it again; what is chosen next replaces its kind and
  // leaves its number at 5.
  await tap(/^信访人员 ?5人/)
  await choose('社区矫正对象')
  // A tap beside the popup puts the keyboard away.
  await fireEvent.click(document.querySelector('.van-overlay')!)
  await chooseFirst('请选择普法强基工作形式')
  // A kind without a number is not sent, nor passed over.
  await open()
  // A kind alone, without a number, makes an unfinished entry, which has to hold up the whole
  // report.
  await choose('信访人员')
  await fireEvent.click(document.querySelector('.van-overlay')!)
  await tap('上报')
  await screen.findByText('有一类人员还没添加，请填完或取消')
  await open()
  // Cancelling drops only the unfinished entry; the one added before must still be sent.
  await tap('取消')
  await tap('上报')
  await waitFor(() => expect(sentTo(world, workReportApi.addWorkReport)).toHaveLength(2))
  // A zero counts as filled in and goes out as the text '0'. The list holds one entry, since the
  // correction changed the first kind and did not add a second.
  expect(sentTo(world, workReportApi.addWorkReport)[1]).toMatchObject({
    audienceCount: '0',
    keyPersonList: [{ categoryName: '社区矫正对象', personCount: '5' }],
  })
})

test('an author deletes his report where he wrote it; a refusal leaves it', async () => {
  const world = startWorld()
  const user = userByRole(world, 'cun_role1')
  const mine = workReports(world)[4]!
  // Both the writer and the unit must match the user, because `isMineHere` offers deletion only
  // then.
  Object.assign(mine, { reporterId: user.id, jcOrgId: user.current.orgId, title: '我的巡查' })
  as(world, user).open(FEED)
  const card = (await screen.findByText('我的巡查')).closest('article')!
  const remove = async () => {
    await fireEvent.click(within(card).getByRole('button', { name: '删除' }))
    // The dialog has a button of the same name as the card. Once there is more than one, the last
    // in the document is taken for the dialog's.
    await waitFor(() => expect(screen.getAllByRole('button', { name: '删除' }).length).toBeGreaterThan(1))
    await fireEvent.click(screen.getAllByRole('button', { name: '删除' }).at(-1)!)
  }
  trouble(world, workReportApi.deleteWorkReport, { refuse: '不行' })
  await remove()
  // The user reads the page's own words and not the backend's '不行', because `remove` hands `done`
  // a refusal text of its own.
  await screen.findByText('删除失败')
  await remove()
  await waitFor(() => expect(screen.queryByText('我的巡查')).toBeNull())
})

test('whoever comes back to the feed sees what he says to a report that others have read meanwhile', async () => {
  const world = startWorld()
  const report = workReports(world)[0]!
  Object.assign(report, { title: '夜间巡逻', zans: [], zansNum: 0 })
  as(world, 'wg_02').open(FEED)
  await fireEvent.click(await screen.findByText('夜间巡逻'))
  await screen.findByRole('heading', { name: '夜间巡逻' })
  // Counted while the report is open, so that only a request made after the return can raise the
  // number.
  const read = sentTo(world, workReportApi.getWorkList).length
  await goBack()
  await waitFor(() => expect(sentTo(world, workReportApi.getWorkList).length).toBeGreaterThan(read))
  const card = within((await screen.findByText('夜间巡逻')).closest('article')!)
  // A request that was sent has not yet been answered. Waiting for the present view count puts the
  // like after the new rows, which is where it has to show.
  await card.findByText(String(report.viewNum))
  await fireEvent.click(card.getByRole('button', { name: '赞' }))
  await waitFor(() => expect(card.getByRole('button', { name: '赞' }).textContent).toBe('1'))
})

test('a like whose reply got lost is neither taken back by the next tap, nor left where its giver takes it back', async () => {
  const world = startWorld()
  const [first, second] = workReports(world)
  Object.assign(first!, { title: '夜间巡逻', zans: [], zansNum: 0 })
  Object.assign(second!, { title: '早间巡逻', zans: [], zansNum: 0 })
  as(world, 'wg_02').open(FEED)
  // Looks the button up anew at each call, as the feed may have drawn its cards again in between.
  const button = async (title: string) =>
    within((await screen.findByText(title)).closest('article')!).getByRole('button', { name: '赞' })
  async function like(title: string, shown: string) {
    await fireEvent.click(await button(title))
    // The button is disabled while the like is under way. Reading the number earlier could find
    // the old one and pass for the wrong reason.
    await waitFor(async () => expect((await button(title)).hasAttribute('disabled')).toBe(false))
    expect((await button(title)).textContent).toBe(shown)
  }
  // The backend carries the request out, but its reply does not arrive, so the phone and the
  // sandbox disagree about the like.
  const loseReply = () => trouble(world, workReportApi.likeNice, { unheard: true })

  loseReply()
  // The sandbox now has the like while the card still shows 0.
  await like('夜间巡逻', '0')
  // A like for another report in between must neither be disturbed by the open question nor settle
  // it.
  await like('早间巡逻', '1')
  // A backend in trouble tells nothing of the first try.
  trouble(world, workReportApi.likeNice, { refuse: '服务器繁忙', code: 500 })
  // The refusal changes nothing on the card, and the first try must remain in doubt after it.
  await like('夜间巡逻', '0')
  // The endpoint toggles, so a plain repeat would take the like away. The card has to end at 1
  // with a single like stored.
  await like('夜间巡逻', '1')
  expect(first!.zans).toHaveLength(1)

  // He reads in the report that it is taken back, and gives it again.
  loseReply()
  // This tap takes the like back in the sandbox, but without a reply the card goes on showing 1.
  await like('夜间巡逻', '1')
  await fireEvent.click(screen.getByText('夜间巡逻'))
  await screen.findByRole('heading', { name: '夜间巡逻' })
  await goBack()
  // After the report was read, the feed must show 0 as well. The next tap is then a fresh like and
  // no repeat of the lost one.
  await waitFor(async () => expect((await button('夜间巡逻')).textContent).toBe('0'))
  await like('夜间巡逻', '1')
  expect(first!.zans).toHaveLength(1)
})

test('a column shows at once what was there, brings the new, and grows without doubles', async () => {
  const world = startWorld()
  storage.set('zfdt', [{ id: 'news-old', title: '昨天的新闻', publishTime: '2026-01-01 08:00:00' }])
  // Without the delay the new rows could replace the kept one before it is seen.
  trouble(world, newsApi.getListNoContent, { delay: 300 })
  openApp('/pages/newsCenter/index', 'wg_02', world)
  await screen.findByText('昨天的新闻')
  await waitFor(() => expect(screen.queryByText('昨天的新闻')).toBeNull())
  const rows = () => [...document.querySelectorAll('article')].length
  // Six is the `limit` of a column's page; the end of the list brings the second six.
  expect(rows()).toBe(6)
  reachBottom()
  await waitFor(() => expect(rows()).toBe(12))

  const asked = () => sentTo(world, newsApi.getListNoContent).length
  await tapTab('政策公告')
  await waitFor(() => expect(rows()).toBe(6))
  // Taken after the other column has loaded, so that its request is not counted against the
  // return.
  const before = asked()
  await tapTab('政法动态')
  await waitFor(() => expect(rows()).toBe(12))
  // Changing columns alone does not make a column old in `useColumn`, so the twelve rows come back
  // without a request.
  expect(asked()).toBe(before)
})

test('news that nobody has dated stand among the others, now and at the next start', async () => {
  const world = startWorld()
  // Neither this kept row nor the first of the new ones has a `publishTime`, so both ways into the
  // column are tried without a date.
  storage.set('zfdt', [{ id: 'news-old', title: '昨天的新闻' }])
  const content = [
    { id: 'news-a', title: '没有日期的新闻' },
    { id: 'news-b', title: '今天的新闻', publishTime: '2026-01-02 08:00:00' },
  ]
  const data = { content, totalElements: 2, totalPages: 1 }
  trouble(world, newsApi.getListNoContent, { delay: 300, data })
  openApp('/pages/newsCenter/index', 'wg_02', world)
  await screen.findByText('昨天的新闻')
  await screen.findByText('今天的新闻')
  // Needs no waiting, since it comes in the same reply as the dated one.
  screen.getByText('没有日期的新闻')
})

test('what was there the last time offers another try when the new does not come', async () => {
  const world = startWorld()
  storage.set('zfdt', [{ id: 'news-old', title: '昨天的新闻', publishTime: '2026-01-01 08:00:00' }])
  trouble(world, newsApi.getListNoContent, { lost: true })
  openApp('/pages/newsCenter/index', 'wg_02', world)
  // The kept row must not hide that loading failed: the button for another try stands with it.
  await tap('重新加载')
  await waitFor(() => expect(screen.queryByText('昨天的新闻')).toBeNull())
  expect(document.querySelectorAll('article')).toHaveLength(6)
})
/**
 * Defined below the tests that use it, which works because they run only after the whole module
 * has been evaluated.
 */
const tapTab = async (name: string) => (await screen.findByRole('tab', { name })).click()

test('a compiled document that was opened once opens again without a signal', async () => {
  const { world } = openApp('/application/assemblyFile/index', 'wg_02')
  const row = await screen.findByText('平安建设文件汇编')
  await fireEvent.click(row)
  await screen.findByText('平安建设文件汇编.pdf')
  await goBack()
  // The first page has to be gone, or the last search would find its text and prove nothing.
  await waitFor(() => expect(screen.queryByText('平安建设文件汇编.pdf')).toBeNull())
  // The request for the details fails this time, so the file's name can only come from what the
  // first opening left behind.
  trouble(world, newsApi.viewAssemblyFileDetail, { lost: true })
  await fireEvent.click(row)
  await screen.findByText('平安建设文件汇编.pdf')
})
