/*
 * Plays through the complaints, consultations, documents and briefs as their users see them, and
 * compares the screen with the records of the sandbox. Each test starts a world of its own, picks
 * or alters records in it, opens a page as one user and then acts by visible texts. Since the
 * records are live objects, a change made through the page can be read from the same variable
 * afterwards. Prepared troubles stand in for the server's answer and have to be registered before
 * the step that sends the request.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { detailsOf, disputes } from '@sandbox/disputes/records'
import { advice } from '@sandbox/law-outreach/advice'
import { briefs } from '@sandbox/law-outreach/briefs'
import { userByAccount, userByRole } from '@sandbox/prefecture/users'
import { pfqjAdviceApi, pfqjApi } from './api'

test('a complaint becomes a dispute once, with its party and its photo, and can be answered no more', async () => {
  const world = startWorld()
  const centre = userByRole(world, 'xiangjizongzhizhongxin_06')
  // Prefers a complaint whose region code starts with 990821100; if there is none, the first
  // record of the list serves.
  const appeal =
    advice(world).find(({ isAppeal, jcRegionCode }) => isAppeal && jcRegionCode.startsWith('990821100')) ??
    advice(world)[0]!
  const before = disputes(world).length
  as(world, centre).open(`/application/pfqj/zxwtlz/viewDetail?id=${appeal.id}`)
  await tap('转矛盾纠纷')
  await write('请填写未能化解的原因', '双方各执一词')
  // One submission is refused and the next goes through with the reason still in place, so the
  // count below may grow by one, not by two.
  trouble(world, pfqjAdviceApi.workerToMDJF, { refuse: '系统繁忙' })
  await tap('+ 提交')
  await screen.findByText('提交失败：系统繁忙')
  await tap('+ 提交')
  await screen.findByText('转矛盾纠纷成功！')
  expect(disputes(world)).toHaveLength(before + 1)
  const dispute = disputes(world).find(({ linkman }) => linkman === appeal.name)!
  // Arrays have to agree in length here, so exactly one party and one file must have come along
  // from the complaint.
  expect(detailsOf(world, dispute)).toMatchObject({
    sourceTypeDesc: '群众诉求',
    applyContent: appeal.question,
    applicantPartiesList: [{ name: appeal.partiesList![0]!.name }],
    files: [expect.anything()],
  })
  await fireEvent.click(screen.getByRole('button', { name: '确定' }))
  await screen.findByText('已转矛盾纠纷')
  // The button goes only after the page has taken in the new state, hence the wait; once handed
  // over, a complaint can't be answered here.
  await waitFor(() => expect(screen.queryByRole('button', { name: '回复' })).toBeNull())
})

test('a reply that was written and not sent outlasts the end of the consultation', async () => {
  const world = startWorld()
  const question = advice(world).find(({ isAppeal }) => !isAppeal)!
  as(world, userByAccount(world, '13800070013')!).open(`/application/pfqj/flzx/viewDetail?id=${question.id}`)
  await tap(/回复$/)
  // Confirming while the text is empty brings up the demand for a reply, which the switch to 办结
  // has to clear away again.
  await tap('确定')
  await screen.findByText('请填写回复说明')
  await tap('办结')
  // What one text lacks is not told of the other.
  await waitFor(() => expect(screen.queryByText('请填写回复说明')).toBeNull())
  // Both texts are filled in before either is sent: the reply stays a draft while the closing note
  // is confirmed.
  await tap(/回复$/)
  await write('请填写回复说明......', '先到村委会登记')
  await tap('办结')
  await write('请填写办结说明......', '电话已答复')
  await tap('确定')
  // 0 means finished. The draft is looked for only after that, because finishing is what could
  // have wiped it.
  await waitFor(() => expect(question.bjStatus).toBe(0))
  await tap(/回复$/)
  expect(await screen.findByDisplayValue('先到村委会登记')).toBeTruthy()
})

// The same record is read under both addresses. A complaint shows its typeDesc, or 待研判 while it
// has none; a consultation shows its questionTypeText instead.
test.each([
  ['zxwtlz', undefined, '待研判'],
  ['zxwtlz', '矛盾纠纷', '矛盾纠纷'],
  ['flzx', undefined, '法律咨询'],
] as const)('%s of the type %s reads %s, and the last reply stands first', async (pages, typeDesc, shown) => {
  const world = startWorld()
  const reply = { orgName: '司法局', userName: '李明', createdDate: '2026-05-01 09:00:00', filesList: [] }
  // The server's order is oldest first, 先答 and then 后答; the page has to turn it round, which the
  // last expectation checks.
  const replyRecordList = ['先答', '后答'].map((content, index) => ({ ...reply, id: `${index}`, content }))
  const data = { ...advice(world)[0]!, questionTypeText: '法律咨询', typeDesc, replyRecordList }
  trouble(world, pfqjAdviceApi.viewAdviceRecordDetail, { data })
  as(world, userByAccount(world, '13800070013')!).open(`/application/pfqj/${pages}/viewDetail?id=1`)
  await screen.findByText(shown)
  expect(screen.getAllByText(/答$/).map(({ textContent }) => textContent)).toEqual(['后答', '先答'])
})

test('a reply that has arrived unheard is no second one after the end of the consultation', async () => {
  const world = startWorld()
  // An unfinished consultation is needed, as the test finishes it itself between the two attempts
  // to reply.
  const question = advice(world).find(({ isAppeal, bjStatus }) => !isAppeal && bjStatus === 1)!
  const before = question.replyRecordList!.length
  as(world, userByAccount(world, '13800070013')!).open(`/application/pfqj/flzx/viewDetail?id=${question.id}`)
  await tap(/回复$/)
  await write('请填写回复说明......', '先到村委会登记')
  // The reply reaches the records but its answer never reaches the page, so the page can't tell
  // whether it was sent.
  trouble(world, pfqjAdviceApi.workerReply, { unheard: true })
  await tap('确定')
  await screen.findByText(/不会重复提交/)
  await tap('办结')
  await write('请填写办结说明......', '电话已答复')
  await tap('确定')
  await waitFor(() => expect(question.bjStatus).toBe(0))
  await tap(/回复$/)
  await screen.findByDisplayValue('先到村委会登记')
  // The same text goes out a second time and is reported as a success, yet the records hold just
  // one more reply than before.
  await tap('确定')
  await screen.findByText('回复成功')
  expect(question.replyRecordList).toHaveLength(before + 1)
})

test('villages read a document from its publication until it is taken back', async () => {
  const world = startWorld()
  const editor = userByAccount(world, '13800070008')!
  // Puts the account into the publishing role within the organisation of its first post, before
  // any page is opened as this user.
  editor.current = { orgId: editor.posts[0]!.orgId, roleId: 'pfqj_gzz_zy' }
  const brief = briefs(world).find(({ status, categoryCode }) => status === 0 && categoryCode)!
  // The title carries markup on purpose: readers must see the tags as plain characters and not as
  // bold type.
  Object.assign(brief, {
    title: '普法<b>进村</b>',
    categoryCode: 1,
    regionCode: '990821000000',
    reporDate: '2099-01-01',
  })
  // Reader and editor take turns in the same world, so each call opens the page anew and reads
  // what the other has just changed.
  const read = () => as(world, 'cun_role1').open('/application/pfqj/zxwj/zxwjList')
  const manage = () => as(world, editor).open(`/application/pfqj/zxwj/zxwjManageDetail?id=${brief.id}`)

  read()
  await screen.findByRole('tab', { name: '通知文件' })
  expect(screen.queryByText(/普法<b>进村<\/b>/)).toBeNull()
  manage()
  await tap('发布')
  await screen.findByText('请确认是否发布这一专项文件?')
  // The page and its dialog both have a button of this name; the last one belongs to the dialog.
  // The same holds for 撤销 below.
  await fireEvent.click(screen.getAllByRole('button', { name: '发布' }).at(-1)!)
  await waitFor(() => expect(brief.status).toBe(1))
  read()
  await screen.findByText(/普法<b>进村<\/b>/)
  await fireEvent.click(screen.getAllByRole('button', { name: '点赞' })[0]!)
  await screen.findByText('已点赞！！')
  await waitFor(() => expect(screen.getAllByRole('button', { name: '点赞' })[0]!.textContent).toBe('1'))
  manage()
  await tap('撤销')
  await screen.findByText('请确认是否撤销这一专项文件?')
  await fireEvent.click(screen.getAllByRole('button', { name: '撤销' }).at(-1)!)
  await waitFor(() => expect(brief.status).toBe(0))
})

test('a brief is summed up in the words that were typed, or without the markup of an editor', async () => {
  const world = startWorld()
  // The text holds a "<" and a later ">", so blindly cutting everything between them would lose
  // "B类标准的村有三个，得分" and leave "参训率80的有两个".
  const typed = '参训率<B类标准的村有三个，得分>80的有两个'
  const [first, second] = briefs(world).filter(({ status }) => status === 1)
  const brief = { categoryCode: 3, regionCode: '990821000000' }
  Object.assign(first!, { ...brief, content: typed })
  Object.assign(second!, { ...brief, content: '<p>进村入户</p><p>以案说<b>法</b></p>' })
  as(world, userByAccount(world, '13800070013')!).open('/application/pfqj/workBriefList')
  // Paragraphs are parted by a space while the bold character joins its word: 进村入户 and 以案说法.
  await screen.findByText('进村入户 以案说法')
  await fireEvent.click(await screen.findByText(typed))
  // The text is there twice once the detail has opened, in the list that stays beneath and in the
  // detail itself.
  await expect.poll(() => screen.getAllByText(typed)).toHaveLength(2)
})

test('whoever looks after the documents without a signal is told, and goes on from there', async () => {
  const world = startWorld()
  trouble(world, pfqjApi.getCategoryList, { lost: true })
  as(world, userByAccount(world, '13800070013')!).open('/application/pfqj/zxwj/zxwjManageList')
  await tap('重新加载')
  await fireEvent.click(await screen.findByRole('tab', { name: '工作简报' }))
  // The latest request counts, since earlier ones may have gone out for another tab; the category
  // travels as the text "3", not as a number.
  await waitFor(() =>
    expect(sentTo(world, pfqjApi.getManageBriefReportList).at(-1)).toMatchObject({ categoryCodes: '3' }),
  )
})
