/*
 * Drives the tobacco report pages against a sandbox backend, from a villager's report through the
 * bureau's steps to the answer, its rating and the supervision centre's reminders. Each test
 * starts its own world, files or picks a report in it, and acts as one user after another. The
 * helpers report and handle do the routine taps; the assertions read what was requested through
 * sentTo and what was stored through tobaccoReports. Failures are arranged with trouble before the
 * request that is to meet them: refuse answers with an error, while unheard lets the request take
 * effect and loses its reply.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { dialogs } from '@/kit/dialogs'
import { pressBack, topPage, type PagePath } from '@/kit/pages'
import type { World } from '@sandbox/machinery/world'
import { userByAccount } from '@sandbox/prefecture/users'
import { tobaccoReports } from '@sandbox/tobacco/records'
import { tobaccoCaseApi, tobaccoHandleApi, tobaccoOrgApi, tobaccoReportApi, tobaccoSuperviseApi } from './api'
import type { CaseStepBody } from './records'

const TOBACCO = '/application/tobacco'
/**
 * A function and not a constant, because the user is looked up in the world of the running test.
 * The account is the same as COUNTY.
 */
const clerk = (world: World) => userByAccount(world, '13800070006')!
const REPORTER = 'wg_02'

/** Somebody reports from his village; answers the new report. */
async function report(world: World, categoryCode: string, answers: () => unknown = () => undefined) {
  // The category in the address decides the kind of report, so the form needs no tap for it. What
  // else a kind asks, such as whom a complaint is about, is left to answers, which runs before the
  // form is sent.
  as(world, REPORTER).open(`${TOBACCO}/reportComponents/reportModel?categoryCode=${categoryCode}`)
  await write('请填写......', '门口的店卖假烟')
  await answers()
  await tap('提交')
  await tap('知道了')
  // Relies on the list having its newest report first; the tests then follow this report by its
  // id.
  return tobaccoReports(world)[0]!
}

/** The bureau does the step that is due, on the page that the report's own page leads to. */
async function handle(
  world: World,
  id: string,
  account: string,
  button: string,
  { pick, texts = ['已办'] }: { pick?: string; texts?: string[] } = {},
) {
  // Starts from the report's own page and not from the form, so a step can be done only if that
  // page offers its button. The steps must therefore be called in the order of the flow.
  as(world, userByAccount(world, account)!).open(`${TOBACCO}/handleComponents/dealModel?id=${id}`)
  await tap(button)
  // The department has to be there before the form is sent. Sent earlier, the request could carry
  // an empty handleOrgId, which the backend refuses.
  if (button === '分流') await screen.findByText('松岭县烟草专卖局专卖科')
  // A part of the text is enough, but it must fit one element: "不通过" does, whereas "通过" would also
  // match "不通过" and make the search fail.
  if (pick) await fireEvent.click(await screen.findByText(pick, { exact: false }))
  const fields = await screen.findAllByPlaceholderText('请填写......')
  // Counts from the end, so that texts fill the last fields. With one text, index 0 - 1 gives
  // at(-1): a review form with an answer above its opinion keeps the answer and gets a new
  // opinion. Two texts would go to at(-2) and at(-1).
  for (const [index, text] of texts.entries()) await fireEvent.update(fields.at(index - texts.length)!, text)
  await tap('提交')
  await tap('知道了')
}

/**
 * The button to tap, the operation it must call, and what the request holds besides reportId and
 * the usual content.
 */
type Steps = [button: string, name: string, body: Partial<CaseStepBody>][]
const PREFECTURE = '13800070007'
const COUNTY = '13800070006'
/**
 * Both prefixes take the same four steps and differ in the operations called, as bureau and
 * violation do in caseSteps. Option 0 is the yes that the forms send when nothing is picked.
 */
const investigation = (prefix: 'XSJ' | 'WFWG'): Steps => [
  ['初核', `handle${prefix}ChuHe`, { option: 0, chuheFileList: [] }],
  ['填写调查结果', `handle${prefix}DiaoCha`, { diaochaFileList: [] }],
  ['审批', `handle${prefix}ShenPi`, { option: 0, shenPiFileList: [] }],
  ['回复', `handle${prefix}HuiFu`, { huiFuFileList: [] }],
]
/**
 * Three steps suffice, since the review sends the answer too: its huifuContent is the "已办" that
 * was written at 甄别, not typed again.
 */
const questions: Steps = [
  [
    '分流',
    'handleFenLiu',
    {
      handleOrgId: 'unit-990821000000-3-2',
      handleOrgName: '松岭县烟草专卖局专卖科',
      fenLiuCLZTFileList: [],
    },
  ],
  ['甄别', 'handleZhenBie', { option: 0, zhenBieFileList: [] }],
  ['审核', 'handleShenHe', { option: 0, huifuContent: '已办', shenHeFileList: [] }],
]

// The last entry of a row gives the extra taps in the report form. They decide the route: a
// complaint left as it is goes the WFWG way at the county, while "是" turns it into one about the
// county's bureau, which the prefecture handles the XSJ way.
test.each<[string, string, string, Steps, (() => unknown)?]>([
  ['a consultation', '01', COUNTY, questions],
  ['a suggestion', '04', COUNTY, questions],
  ['a complaint', '02', COUNTY, investigation('WFWG')],
  [
    'a complaint about a county’s bureau',
    '02',
    PREFECTURE,
    investigation('XSJ'),
    async () => fireEvent.click(await screen.findByText('是')),
  ],
  [
    'an offence of a county’s bureau',
    '03',
    PREFECTURE,
    investigation('XSJ'),
    async () => {
      await fireEvent.click(screen.getByText('举报类型'))
      await tap('针对县(市)局的举报')
    },
  ],
])('%s is answered step by step', async (_, category, account, steps, answers) => {
  const world = startWorld()
  const { id } = await report(world, category, answers)
  for (const [button, name, body] of steps) {
    await handle(world, id, account, button)
    // The cast is for the type checker alone; the operation is looked up by the real name in the
    // row.
    const operation = tobaccoHandleApi[name as 'handleFenLiu']
    // toEqual also fails on an extra field with a value, so each row has to list all that its step
    // sends. at(-1) takes the latest request.
    expect(sentTo(world, operation).at(-1)).toEqual({ reportId: id, content: '已办', ...body })
  }
  expect(tobaccoReports(world).find((one) => one.id === id)).toMatchObject({
    delStatus: 3,
    replyContent: '已办',
  })
})

test('who complained reads the answer and rates it; a question is not rated', async () => {
  const world = startWorld()
  const { id } = await report(world, '02')
  for (const [button] of investigation('WFWG')) await handle(world, id, COUNTY, button)
  as(world, REPORTER).open(`${TOBACCO}/reportComponents/viewModel?id=${id}`)
  await screen.findByText('已答复')
  await tap('评价')
  await fireEvent.click(await screen.findByText('基本满意'))
  await tap('提交')
  // A result without words is not enough; the form stays open and can be completed.
  expect(dialogs.toast).toBe('请填写必填内容')
  await write('请填写......', '还可以')
  // One trouble meets one request: the first tap is refused, and the same form goes through at the
  // second.
  trouble(world, tobaccoReportApi.tobaccoReportPJ, { refuse: '服务维护中' })
  await tap('提交')
  await screen.findByText('提交失败:服务维护中')
  await tap('提交')
  await tap('知道了')
  expect(sentTo(world, tobaccoReportApi.tobaccoReportPJ).at(-1)).toEqual({
    id,
    result: '基本满意',
    content: '还可以',
  })

  // Taken from the sandbox's own records, since going through a whole question would add nothing
  // here. It has to be answered but not rated (3, not 9), or a missing rating button would prove
  // little.
  const question = tobaccoReports(world).find(
    ({ bizCategoryCode, delStatus, reporterId, id }) =>
      bizCategoryCode === '01' && delStatus === 3 && reporterId && id,
  )!
  const asker = [...(await import('@sandbox/prefecture/users')).users(world).values()].find(
    (user) => user.id === question.reporterId,
  )!
  as(world, asker).open(`${TOBACCO}/reportComponents/viewModel?id=${question.id}`)
  await screen.findByText('已回复')
  // queryByRole gives null where getByRole would throw. The wait for "已回复" comes first, as the
  // button would also be missing on a page that is still loading.
  expect(screen.queryByRole('button', { name: '评价' })).toBeNull()
})

test('a report whose reply got lost is found among the user’s own', async () => {
  const world = startWorld()
  as(world, REPORTER).open(`${TOBACCO}/reportComponents/reportModel?categoryCode=02`)
  await write('请填写......', '门口的店卖假烟')
  // The report is stored although the user sees no reply, which is why it can turn up in the list
  // of his own below.
  trouble(world, tobaccoReportApi.addTobaccoReport, { unheard: true })
  await tap('提交')
  await screen.findByText(/不会重复提交/)
  await fireEvent.click(screen.getByRole('tab', { name: '投诉记录' }))
  await screen.findByText('门口的店卖假烟')
})

test('where the departments can’t be read, the bureau’s backend decides who gets a question', async () => {
  const world = startWorld()
  const { id } = await report(world, '01')
  as(world, clerk(world)).open(`${TOBACCO}/dealComponents/fenLiu?id=${id}`)
  await screen.findByText('松岭县烟草专卖局专卖科')
  await write('请填写......', '请尽快答复')
  // The one that stood there is not seen any more.
  trouble(world, tobaccoOrgApi.querySystemOrgList, { refuse: '无权限' })
  // The department list was read before the trouble was arranged, so the form must be loaded anew
  // to meet the refusal.
  await reloadApp()
  await screen.findByText('无权限')
  await tap('提交')
  await screen.findByText('提交失败:请选择流转部门')
  // The request did go out, with empty strings for the department. The form does not hold it back;
  // the backend's words are what the user reads.
  expect(sentTo(world, tobaccoHandleApi.handleFenLiu)).toMatchObject([{ handleOrgId: '', handleOrgName: '' }])
})

test('a refused review goes back to screening, and whoever comes late is told so', async () => {
  const world = startWorld()
  const { id } = await report(world, '01')
  await handle(world, id, COUNTY, '分流')
  await handle(world, id, COUNTY, '甄别')
  // After this refusal 甄别 is due again, for which caseSteps has -3 besides 31.
  await handle(world, id, COUNTY, '审核', { pick: '不通过' })
  as(world, clerk(world)).open(`${TOBACCO}/handleComponents/handleList?categoryCode=01`)
  await fireEvent.click(await screen.findByRole('tab', { name: '退回' }))
  await screen.findByText('门口的店卖假烟')
  await handle(world, id, COUNTY, '甄别', { texts: ['新的答复'] })

  // Whoever still has the old answer before him reviews the new one.
  as(world, clerk(world)).open(`${TOBACCO}/dealComponents/shenHe?id=${id}&replyContent=已办`)
  // The address still says "已办", so this value can only come from the report as it is now.
  await screen.findByDisplayValue('新的答复')

  // Called directly, as the page offers no screening any more: the second one has moved the report
  // on to its review.
  const { code, desc } = await tobaccoHandleApi.handleZhenBie({ reportId: id, content: '再次', option: 0 })
  expect([code, desc]).toEqual([1, '该信息已由他人办理，现为待审核'])
})

test('an answer that was withdrawn while somebody reviewed it does not go out', async () => {
  const world = startWorld()
  const { id } = await report(world, '01')
  await handle(world, id, COUNTY, '分流')
  await handle(world, id, COUNTY, '甄别', { texts: ['旧的答复'] })
  as(world, clerk(world)).open(`${TOBACCO}/handleComponents/dealModel?id=${id}`)
  await tap('审核')
  await screen.findByDisplayValue('旧的答复')
  // The last field is the reviewer's opinion; the answer under review stands in a field before it.
  await fireEvent.update(screen.getAllByPlaceholderText('请填写......').at(-1)!, '同意')

  // A colleague acts while the form stays open. The refusal must come first, because screening is
  // due only at 31 or -3. Afterwards the report waits for review again, at 32 as before, so its
  // state alone wouldn't show that the answer has changed.
  await tobaccoHandleApi.handleShenHe({ reportId: id, content: '有误', option: 1, huifuContent: '旧的答复' })
  await tobaccoHandleApi.handleZhenBie({ reportId: id, content: '新的答复', option: 0 })
  // This tap must not let the old answer out. The form takes in the new one and keeps the opinion
  // "同意", so that a second tap can send both.
  await tap('提交')
  await screen.findByText(/已被其他人更新/)
  await screen.findByDisplayValue('新的答复')
  await screen.findByDisplayValue('同意')
  await tap('提交')
  await tap('知道了')
  expect(tobaccoReports(world).find((one) => one.id === id)).toMatchObject({
    delStatus: 3,
    replyContent: '新的答复',
  })
})

// The last number is the state after the step. Screening leads from 31 to 32 and is sent once. An
// investigation leads from 22 to 23; once its approval is refused it is due again, at -2 (-20 /
// 10), and the second one leads to 23 anew, which makes two requests.
test.each([
  ['has arrived is not told as news', '01', '分流', 'zhenBie', 'handleZhenBie', 32],
  ['was refused meanwhile is taken anew', '02', '初核', 'wfwgDiaoCha', 'handleWFWGDiaoCha', 23],
] as const)('a step whose reply got lost and that %s', async (_, category, before, form, name, next) => {
  const world = startWorld()
  const { id } = await report(world, category)
  await handle(world, id, COUNTY, before)
  as(world, clerk(world)).open(`${TOBACCO}/dealComponents/${form}?id=${id}`)
  await write('请填写......', '属实')
  trouble(world, tobaccoHandleApi[name], { unheard: true })
  await tap('提交')
  await screen.findByText(/不会重复提交/)
  const isRefused = category === '02'
  if (isRefused) await tobaccoHandleApi.handleWFWGShenPi({ reportId: id, content: '有误', option: 1 })
  await reloadApp()
  // The reopened form offers a different button in each case: "补充" where the step has to be done
  // again, "继续" where it has merely lost its reply.
  await tap(isRefused ? '补充' : '继续')
  await tap('提交')
  await screen.findByText('处理成功')
  expect(sentTo(world, tobaccoHandleApi[name])).toHaveLength(isRefused ? 2 : 1)
  expect(tobaccoReports(world).find((one) => one.id === id)).toMatchObject({ flowStatus: next })
})

test('the supervision centre urges a late report, which its bureau then reads', async () => {
  const world = startWorld()
  as(world, 'dckpzx_user').open(`${TOBACCO}/supervisoryReview/threeIndex`)
  // Runs twice and has to reach the same report both times, so it takes the first untouched one in
  // the list.
  async function openForm() {
    const [untouched] = await screen.findAllByText('待初核')
    await fireEvent.click(untouched!.closest('article')!.querySelector('button')!)
    await tap('督导')
  }
  await openForm()
  await write('请填写......', '请今天办理')
  trouble(world, tobaccoSuperviseApi.handleDuDao, { unheard: true })
  await tap('提交')
  await screen.findByText(/不会重复提交/)
  // Whoever comes back to it from the list reminds nobody twice.
  for (const path of ['dealModel', 'threeIndex']) {
    // Going back takes a moment, so each page is awaited before the next press: first the report,
    // then the list.
    pressBack()
    await expect.poll(() => topPage()!.path).toContain(path)
  }
  await openForm()
  await tap('继续')
  await tap('提交')
  await tap('知道了')
  expect(topPage()?.path).toBe<PagePath>(`${TOBACCO}/supervisoryReview/threeIndex`)
  const sent = sentTo(world, tobaccoSuperviseApi.handleDuDao)
  // An array must match in length too, so this also proves that the second round sent nothing new.
  expect(sent).toMatchObject([{ content: '请今天办理', type: '1', duDaoFileList: [] }])

  as(world, 'dckpzx_head').open(`${TOBACCO}/supervisoryReview/historyIndex`)
  await tap(/请今天办理/)
  await screen.findByText('督导信息接收人')
  await fireEvent.click(screen.getByText('办理进度'))
  await screen.findByText('督导', { selector: 'b' })
})

test('a poor answer is objected to, also when the progress can’t be read', async () => {
  const world = startWorld()
  const answered = tobaccoReports(world).find(({ delStatus }) => delStatus === 9)!
  // Two turns, one for each letter, because one trouble is used up by one request.
  for (const _ of 'ab') trouble(world, tobaccoHandleApi.getHandleTimelines, { refuse: '系统维护' })
  as(world, 'dckpzx_user').open(`${TOBACCO}/handleComponents/viewDealModel?id=${answered.id}`)
  await tap('督导')
  await write('请填写......', '答复过于简单')
  await tap('提交')
  await tap('知道了')
  // An answered report is objected to with type "2"; the unanswered one above was urged with type
  // "1".
  expect(sentTo(world, tobaccoSuperviseApi.handleDuDao)).toMatchObject([{ type: '2' }])

  // What the centre has said can be read though the report can't.
  trouble(world, tobaccoCaseApi.viewTobaccoReportDetail, { refuse: '系统维护' })
  as(world, 'dckpzx_user').open(`${TOBACCO}/supervisoryReview/historyIndex`)
  await tap(/答复过于简单/)
  await screen.findByText('督导信息接收人')
  await screen.findByText('系统维护')
})

test('a step is taken also while the progress can’t be read', async () => {
  const world = startWorld()
  const { id } = await report(world, '02')
  trouble(world, tobaccoHandleApi.getHandleTimelines, { refuse: '系统维护' })
  as(world, clerk(world)).open(`${TOBACCO}/dealComponents/wfwgChuHe?id=${id}`)
  await write('请填写......', '已办')
  await tap('提交')
  await screen.findByText('处理成功')
})

test('only the supervision centre urges, and a county’s bureau reads nothing about itself', async () => {
  const world = startWorld()
  openApp(`${TOBACCO}/handleComponents/reportList`, clerk(world), world)
  await screen.findAllByRole('article')
  // An open report in the clerk's own county that isn't about the bureau itself, so that the
  // refusal below is due to his role and not to the report.
  const open = tobaccoReports(world).find(
    ({ regionCode, delStatus, isXsJbts }) =>
      regionCode.startsWith('990821') && delStatus < 3 && isXsJbts === 1,
  )!
  const body = { reportId: open.id, content: '快办', type: '1', duDaoFileList: [] }
  expect((await tobaccoSuperviseApi.handleDuDao(body)).desc).toBe('您没有督导的权限')
  // The large limit is meant to get the reports in one page, as the filter sees no other.
  const { data } = await tobaccoHandleApi.queryAllList({ page: 1, limit: 500 })
  expect(data.content.filter(({ isXsJbts }) => isXsJbts === 0)).toEqual([])
})
