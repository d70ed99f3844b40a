/*
 * Plays consultations between askers and lawyers, the service stations and the lawyer's points
 * through the rendered pages. Several accounts act in turn on one world, so what one of them sends
 * shows up, or must no longer show up, for the next. The records of the sandbox are read directly
 * to prove what was stored, while prepared troubles produce refusals, lost connections and answers
 * that never arrive. These must be registered before the tap or the opening that sends the
 * request.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { openPage, openPages, pressBack } from '@/kit/pages'
import { as, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { advices } from '@sandbox/legal-aid/records'
import { userByAccount } from '@sandbox/prefecture/users'
import { lawyerAdviceApi, lawyerPointsApi, publicLegalAdviceApi } from './api'

const PAGES = '/application/legalServices'

test('a question to nobody is taken by a lawyer, goes on and is finished; a refused answer keeps its text', async () => {
  const world = startWorld()
  const asker = userByAccount(world, '13800030006')!
  // Two lawyers are needed, so that what the first one takes can be seen to vanish for the second.
  const [first, second] = ['13800070009', '13800070012'].map((account) => userByAccount(world, account)!)

  as(world, asker).open(`${PAGES}/consultation/consultingNoOrg`)
  await fireEvent.click(await screen.findByPlaceholderText('请选择咨询类别'))
  await tap('劳动争议')
  await write('请填写您需要咨询的法律服务问题详细情况......', '工资拖了半年')
  await tap('立即咨询')
  await screen.findByText('咨询提交成功,请耐心等待！')
  // The newest question stands first in the records. The object is kept, and later steps read
  // their outcome from it.
  const advice = advices(world)[0]!
  expect(advice).toMatchObject({ question: '工资拖了半年', status: 0 })

  as(world, first!).open(`${PAGES}/lawyer/consulList`)
  await fireEvent.click(await screen.findByText('工资拖了半年'))
  await tap('回复')
  await write('请填写回复说明......', '先到劳动监察大队投诉')
  // Nobody has this question yet, so replying also takes it, through workerSelectAndReply and not
  // workerReply. The refusal must be prepared for that operation.
  trouble(world, lawyerAdviceApi.workerSelectAndReply, { refuse: '忙' })
  await tap('确定')
  await screen.findByText('提交出错，请重试')
  // Nothing is typed again: the second tap succeeds only if the refused text is still in the
  // field.
  await tap('确定')
  await screen.findByText('先到劳动监察大队投诉')
  expect(advice).toMatchObject({ status: 1, userId: first!.id })

  as(world, second!).open(`${PAGES}/lawyer/consulList`)
  await screen.findByRole('tab', { name: '公众咨询' })
  // The tab is awaited first, so the absence is checked on the second lawyer's own page: a
  // question that was taken is no longer offered to others.
  expect(screen.queryByText('工资拖了半年')).toBeNull()

  as(world, asker).open(`${PAGES}/consultation/consulDetail?id=${advice.id}`)
  await tap('继续咨询')
  await write('请填写咨询内容......', '要带什么材料？')
  await tap('确定')
  // Two entries, the lawyer's answer and the asker's further question. Waiting for them keeps the
  // finish from overtaking the reply.
  await waitFor(() => expect(advice.replyRecordList).toHaveLength(2))
  await tap('确认办结')
  await tap('确定')
  await waitFor(() => expect(advice.status).toBe(2))
})

test('a lawyer passes a question on to his colleague', async () => {
  const world = startWorld()
  const [first, second] = ['13800070009', '13800070012'].map((account) => userByAccount(world, account)!)
  const advice = advices(world).find(({ userId }) => userId === first!.id)!
  as(world, first!).open(`${PAGES}/lawyer/viewDetail?id=${advice.id}`)
  await tap('转交')
  // Confirming without a colleague has to be turned down with a prompt; the transfer goes out only
  // after one was chosen and a note written.
  await tap('确定')
  await screen.findAllByText('请选择转交人')
  await fireEvent.click(await screen.findByPlaceholderText('请选择法律服务工作者'))
  await tap(second!.name)
  await write('请填写转交说明......', '你更熟悉')
  await tap('确定')
  await waitFor(() => expect(advice.userId).toBe(second!.id))

  as(world, first!).open(`${PAGES}/lawyer/consulList`)
  await fireEvent.click(await screen.findByRole('tab', { name: '待办理' }))
  // The tab loads its list after the tap, so the absence is polled for and not checked once.
  await expect.poll(() => screen.queryByText(advice.question)).toBeNull()
  // Some backends go on naming whoever was asked first.
  trouble(world, lawyerAdviceApi.viewAdviceDetail, { data: { ...advice, userId: first!.id } })
  as(world, second!).open(`${PAGES}/lawyer/viewDetail?id=${advice.id}`)
  // The reply button has to be there for the second lawyer even though the prepared answer still
  // names the first.
  await screen.findByRole('button', { name: '回复' })
})

test('whoever answers second learns that a colleague has taken the question', async () => {
  const world = startWorld()
  const [first, second] = ['13800070009', '13800070012'].map((account) => userByAccount(world, account)!)
  // Picks a question that has no lawyer, as only such a one can be taken by somebody else in
  // between.
  const advice = advices(world).find(({ userId }) => !userId)!
  as(world, second!).open(`${PAGES}/lawyer/viewDetailNoOrg?id=${advice.id}`)
  await tap('回复')
  await write('请填写回复说明......', '可以申请调解')
  // The colleague gets in after the page was read, so the page still offers a reply to a question
  // that is already taken.
  Object.assign(advice, { userId: first!.id, userName: first!.name, orgName: '法律援助中心', status: 1 })
  await tap('确定')
  await screen.findByText('该咨询已由其他律师受理')
  await waitFor(() => expect(screen.queryByRole('button', { name: '回复' })).toBeNull())
  // The late answer must leave no trace in the records, and the page has dropped its reply button
  // by then.
  expect(advice.replyRecordList).toEqual([])
})

test('whoever changes his note after he has passed a question on unheard learns that it is no longer his', async () => {
  const world = startWorld()
  const [first, second] = ['13800070009', '13800070012'].map((account) => userByAccount(world, account)!)
  const advice = advices(world).find(({ userId }) => userId === first!.id)!
  as(world, first!).open(`${PAGES}/lawyer/viewDetail?id=${advice.id}`)
  await tap('转交')
  await fireEvent.click(await screen.findByPlaceholderText('请选择法律服务工作者'))
  await tap(second!.name)
  await write('请填写转交说明......', '你更熟悉')
  // The transfer takes effect but the page never hears of it, so its form stays open and can be
  // sent again.
  trouble(world, lawyerAdviceApi.replyRecordTransfer, { unheard: true })
  await tap('确定')
  await waitFor(() => expect(advice.userId).toBe(second!.id))
  // The note differs from the one sent before, so this is a new transfer and no repetition. By now
  // the question belongs to the second lawyer, and it is refused.
  await write('请填写转交说明......', '你更熟悉，请尽快答复')
  await tap('确定')
  await screen.findByText('您不能转交这一咨询')
  await waitFor(() => expect(screen.queryByRole('button', { name: '回复' })).toBeNull())
})

// Each case names the page and the very operation whose answer becomes null, since the two pages
// read their subject through different ones.
test.each([
  ['a station', `${PAGES}/serviceStation/stationDetail?id=1`, publicLegalAdviceApi.viewLegalOrgDetail],
  ['a lawyer', `${PAGES}/lawyer/information`, lawyerAdviceApi.viewLegalUserDetail],
] as const)('%s that has gone leaves no empty page', async (_, page, operation) => {
  const world = startWorld()
  trouble(world, operation, { data: null })
  as(world, userByAccount(world, '13800070009')!).open(page)
  await screen.findByText('暂无数据')
})

test('a picture that is still on its way opens what it belongs to, once', async () => {
  const world = startWorld()
  as(world, 'cun_role1').open(`${PAGES}/serviceStation/stationList`)
  const [station] = await screen.findAllByRole('article')
  // Clicks the first child, where the picture goes, and not the article, so the click has to find
  // its way to what surrounds it.
  await fireEvent.click(station!.firstElementChild!)
  const lawyer = (await screen.findAllByRole('button', { name: '立即咨询' }))[0]!.previousElementSibling!
  const before = openPages().length
  await fireEvent.click(lawyer.firstElementChild!)
  // Exactly one page may be added: a click handled by the picture's place and by its surroundings
  // would open two.
  await waitFor(() => expect(openPages()).toHaveLength(before + 1))
})

test('what could not be read is not told as none: the page says so and asks again', async () => {
  const world = startWorld()
  // Only the list of linked firms fails; the station itself is read by another operation and
  // remains on the page.
  trouble(world, publicLegalAdviceApi.queryServiceOrgList, { refuse: '系统繁忙' })
  as(world, 'cun_role1').open(`${PAGES}/serviceStation/stationList`)
  const [station] = await screen.findAllByRole('article')
  await fireEvent.click(station!.firstElementChild!)
  await screen.findByText('系统繁忙')
  // What was read stays.
  await screen.findByText(/现场咨询/)
  // "暂未添加律所" would claim that there are no firms, which nobody can know after a refusal.
  expect(screen.queryByText(/暂未添加律所/)).toBeNull()
  await tap('重新加载')
  await screen.findByText(/挂钩律所/)
})

test('points stand below the day that brought them, also when those of today can’t be read', async () => {
  // Starts ten minutes before midnight. The 1,200,000 ms added later are 20 minutes, so 23:50
  // becomes 00:10 of the next day.
  vi.setSystemTime(new Date().setHours(23, 50))
  const world = startWorld()
  as(world, userByAccount(world, '13800070009')!).open(`${PAGES}/lawyer/integral`)
  const title = (await screen.findByRole('heading', { name: /积分明细$/ })).textContent
  vi.setSystemTime(Date.now() + 1_200_000)
  // Prepared before the lawyer comes back, because returning to the page is what makes it read the
  // points again.
  trouble(world, lawyerPointsApi.queryMypointsList, { lost: true })
  openPage(`${PAGES}/lawyer/consulList`)
  await screen.findByRole('tab', { name: '公众咨询' })
  pressBack()
  await screen.findByText('网络连接失败，请检查网络后重试')
  // The points still shown are those of the day before, so the heading has to keep that day until
  // new ones have been read.
  expect(screen.getByRole('heading', { name: /积分明细$/ }).textContent).toBe(title)
})
