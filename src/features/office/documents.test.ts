/*
 * Plays the whole life of an official document against a simulated backend: sending, the leader's
 * decision, receipt by the units, handling, reading and archiving. The world is the state that all
 * users of a test share, so what one of them does decides what the next one finds, and the steps
 * within a test depend on their order. A document usually enters through the registry, after which
 * a page is opened as some user and worked by its visible labels. Acting on the registry or on the
 * document itself while a page is open stands for a second person or another phone. Results are
 * read from the screen, from the registry or from the requests that sentTo gives back.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { write } from '@test/hands'
import { registry } from '@sandbox/office/registry'
import { colleagues, userByAccount } from '@sandbox/prefecture/users'
import type { Trouble, World } from '@sandbox/machinery/world'
import { dialogs } from '@/kit/dialogs'
import { officialDocApi } from './api'
import { steps, type OpenStatus } from './records'
import { countWaiting } from './waiting'

// Nothing can be drawn here: a tap signs.
vi.mock('@/ui/SignatureField.vue', async () => {
  // vi.mock is moved above the imports of the file, so the factory fetches h itself and does not
  // lean on an import at the top.
  const { h } = await import('vue')
  // A click emits a fixed id as the model value, which is how the forms come to hold a signature.
  const SignatureField = (_: object, { emit }: { emit: (name: string, id: string) => void }) =>
    h('button', { type: 'button', onClick: () => emit('update:modelValue', 'signature-1') }, '签名')
  // With the event declared, Vue treats its listener as the component's own and does not pass it
  // down to the button as a native one.
  return { default: Object.assign(SignatureField, { emits: ['update:modelValue'] }) }
})

const FLOW = '/office/documentFlow'
const COUNTY = 'org-990821000000'
/**
 * The order counts: draft pairs these ids with names by index, and the tests let the first town
 * act while the second often stays idle.
 */
const TOWNS = ['org-990821100000', 'org-990821101000']
/**
 * Also the search key: openDocument builds a pattern from it and recordOf sends it as the keyword,
 * so it has to stay free of characters that are special in a regular expression.
 */
const title = '关于开展冬季安全大排查的通知'

/**
 * Waits until exactly one button fits and fails on several, so a name that occurs twice has to be
 * looked up within its dialog or region.
 */
const button = (name: string | RegExp) => screen.findByRole('button', { name })
const tap = async (name: string | RegExp) => fireEvent.click(await button(name))
/** The newest document of that title in the list. */
const openDocument = async () =>
  fireEvent.click((await screen.findAllByRole('button', { name: new RegExp(title) }))[0]!)

/** A document that waits for the county's first leader. */
function draft(world: World) {
  // The first colleague signs and the second sends; the tests rely on these two roles.
  const [leader, clerk] = colleagues(world, COUNTY)
  const targetOrgs = TOWNS.map((id, index) => ({ id, name: ['云溪乡综治中心', '白杨镇综治中心'][index]! }))
  const doc = registry(world).send(
    { world, user: clerk! },
    {
      id: '',
      title,
      docNoPrefix: '松综治发',
      typeCode: '05',
      typeName: '通知',
      briefContent: '本周完成。',
      signUserId: leader!.id,
      signUserName: leader!.name,
      targetOrgs,
      targetOrgsName: '云溪乡综治中心,白杨镇综治中心',
      zwFile: [{ fileId: 'document-notice', fileName: '通知.pdf' }],
      fjFile: [],
    },
  )
  return { doc, leader: leader!, clerk: clerk! }
}
/**
 * Asks through the API, and so as the user who was signed in last: a page must be opened with as()
 * before. The result is undefined when nothing of that title waits in the step.
 */
const recordOf = async (recordStatus: number) => {
  const { data } = await officialDocApi.getDaibanList({ page: 1, limit: 50, recordStatus, keyWord: title })
  return data.content[0]
}

test('a refused document comes back with its reason, is changed and goes to the leader again', async () => {
  const world = startWorld()
  const { doc, leader, clerk } = draft(world)
  as(world, leader).open(`${FLOW}/examine/index`)
  await openDocument()
  await fireEvent.click(await screen.findByRole('radio', { name: '不通过' }))
  // A refusal needs no signature, so the field for it goes away with the choice.
  expect(screen.queryByText('审批签字')).toBeNull()
  await tap('发文签批')
  await screen.findByText('请填写必填内容')
  // The empty opinion is stopped in the form, before any request goes out.
  expect(sentTo(world, officialDocApi.handleFWSign)).toEqual([])
  await write('请填写......', '请写明完成时限。')
  await tap('发文签批')
  await tap('知道了')
  // A refused document reaches none of the units it was addressed to.
  expect(registry(world).receivers({ world, user: clerk }, doc.id)).toEqual([])

  // He had filed it away without waiting for his leader.
  doc.docStatus = '4'
  // Older documents have several texts.
  doc.zwFile.push({ fileId: 'document-plan', fileName: '方案.docx' })
  as(world, clerk).open(`${FLOW}/send/index`)
  await openDocument()
  await screen.findByText('请写明完成时限。')
  await tap('修改后重新送签')
  // Taking a file out and restoring it must leave both in the request below.
  await tap('删除方案.docx')
  await tap('恢复')
  await write('请填写公文简述', '本周五前完成。')
  await tap('更新')
  await tap('确定')
  await screen.findByRole('heading', { name: '发文管理' })
  // Objects may carry more fields than are named here, but arrays must have the same length: this
  // also proves that one request went out, with two towns and two files.
  expect(sentTo(world, officialDocApi.handleEditFW)).toMatchObject([
    {
      id: doc.id,
      title,
      briefContent: '本周五前完成。',
      signUserId: leader.id,
      targetOrgs: TOWNS.map((id) => ({ id })),
      targetOrgsName: '云溪乡综治中心,白杨镇综治中心',
      zwFile: [
        { fileId: 'document-notice', id: 'document-notice', fileName: '通知.pdf', fileType: 'pdf' },
        { fileId: 'document-plan', fileName: '方案.docx' },
      ],
    },
  ])
  as(world, leader).open(`${FLOW}/examine/index`)
  await openDocument()
  await screen.findByText('本周五前完成。')
})

test('whoever changes a refused document second is led back, and keeps his text', async () => {
  const world = startWorld()
  const { doc, clerk } = draft(world)
  // Set by hand, 2 is the state that a refusal leaves; the leader's own steps are not needed here.
  doc.signStatus = 2
  as(world, clerk).open(`${FLOW}/send/index`)
  await openDocument()
  await tap('修改后重新送签')
  await write('请填写公文简述', '请各乡镇于本周五前完成冬季安全大排查，并报送结果。')
  // While the form is open the document goes back to undecided, as if someone else had already
  // sent the changed one. The update then no longer fits, and the text is handed back in the
  // dialog.
  doc.signStatus = null
  await tap('更新')
  // The search stays within the dialog because the page beneath may have a button 返回 of its own.
  const lost = within(await screen.findByRole('alertdialog'))
  lost.getByText(/请各乡镇于本周五前完成冬季安全大排查，并报送结果。/)
  await fireEvent.click(lost.getByRole('button', { name: '返回' }))
  await screen.findByRole('heading', { name: '发文管理' })
})

// Unlike in the test before, the document was undecided from the start and the form is opened by
// its address. The failure therefore says nothing about a second writer, and the form must stay
// with its text.
test('a refusal takes nothing away from a form whose document tells no decision', async () => {
  const world = startWorld()
  const { doc, clerk } = draft(world)
  as(world, clerk).open(`${FLOW}/send/editModel?docId=${doc.id}`)
  await write('请填写公文简述', '本周五前完成。')
  trouble(world, officialDocApi.handleEditFW, { refuse: '系统繁忙' })
  await tap('更新')
  await screen.findByText('发文失败：系统繁忙')
  screen.getByDisplayValue('本周五前完成。')
})

test('whoever signs a document second sees what was said first, in place of the form', async () => {
  const world = startWorld()
  const { doc, leader } = draft(world)
  as(world, leader).open(`${FLOW}/examine/index`)
  await openDocument()
  await fireEvent.click(await screen.findByRole('radio', { name: '不通过' }))
  await write('请填写......', '请再核对。')
  const who = { world, user: leader }
  // The record and the document are looked up separately; taking the first record relies on the
  // newest one standing first.
  const recordId = registry(world).recordsOf(who, steps.signOut)[0]!.id
  const first = { docId: doc.id, recordId, signStatus: 2, signImage: '', handleContent: '请写明完成时限。' }
  // This decision bypasses the open page, which still shows its form and learns of the other
  // opinion only when it submits.
  registry(world).signOut(who, first)
  await tap('发文签批')
  await screen.findByText('请写明完成时限。')
  expect(screen.queryByRole('button', { name: '发文签批' })).toBeNull()
})

test('whoever handles a document second finds it in the history', async () => {
  // Works on a record that the world already holds, so no document is drafted and the title comes
  // from the record itself.
  const { world, user } = openApp(`${FLOW}/transact/index`)
  const who = { world, user }
  const { id: recordId, officialDoc } = registry(world).recordsOf(who, steps.handle)[0]!
  await fireEvent.click(await button(new RegExp(officialDoc.title)))
  await write('请填写......', '已转办。')
  // The first handling is confirmed behind the page with other words; the history must then show
  // 已巡查。 and not the text typed into the form.
  registry(world).confirm(who, steps.handle, { docId: officialDoc.id, recordId, handleContent: '已巡查。' })
  await tap('公文办理')
  within(await screen.findByRole('region', { name: '收文流转' })).getByText(/牵头落实/)
  await screen.findByText('已巡查。')
})

// A lost request never took effect, so the form is there again after the restart and one dialog
// asks about it. An unheard one did take effect and only its answer went missing, so the decision
// is shown and nothing is asked.
test.each<[string, Trouble, number]>([
  ['on its way, is asked about it', { lost: true }, 1],
  ['on its way back, finds what he said', { unheard: true }, 0],
])('whoever signs a document, and loses the signal %s', async (_, how, questions) => {
  const world = startWorld()
  as(world, draft(world).leader).open(`${FLOW}/examine/index`)
  await openDocument()
  await fireEvent.click(await screen.findByRole('radio', { name: '不通过' }))
  await write('请填写......', '请写明完成时限。')
  trouble(world, officialDocApi.handleFWSign, how)
  await tap('发文签批')
  await screen.findByText(/不会重复提交/)
  await reloadApp()
  // The number of questions also picks the text to wait for: 1 means the form, 0 the opinion that
  // was already recorded.
  await screen.findByText(questions ? '签批意见' : '请写明完成时限。')
  // A dialog may follow the text by one update; without this pause a count of 0 could pass too
  // early.
  await nextTick()
  expect(dialogs.modals).toHaveLength(questions)
})

test('two units work on one document at the same time, and its sender sees how far each is', async () => {
  const world = startWorld()
  const { doc, leader, clerk } = draft(world)
  // Opening any page signs the leader in, which the API calls below need.
  as(world, leader).open(`${FLOW}/index`)
  const own = { docId: doc.id, handleContent: '同意' }
  const signature = { signImage: 'signature-朱秀英' }
  await officialDocApi.handleFWSign({
    ...own,
    ...signature,
    signStatus: 1,
    recordId: (await recordOf(steps.signOut))!.id,
  })

  // Three people of the first town: its head signs the document in, the second gets it to handle,
  // the third to read.
  const [head, handler, reader] = colleagues(world, TOWNS[0]!)
  const named = ({ id, name }: { id: string; name: string }) => ({ id, name })
  as(world, head!).open(`${FLOW}/index`)
  const received = { ...own, ...signature, recordId: (await recordOf(steps.signIn))!.id }
  await officialDocApi.handleSWSign({
    ...received,
    transferUsers: [named(handler!)],
    transferUsersName: handler!.name,
    copyUsers: [named(reader!)],
    copyUsersName: reader!.name,
  })

  as(world, reader!).open(`${FLOW}/transact/index`)
  // A copy gives the reader a record in the reading step alone, so nothing waits for him to be
  // handled.
  expect(await recordOf(steps.handle)).toBeUndefined()
  expect(await recordOf(steps.read)).toBeDefined()

  as(world, handler!).open(`${FLOW}/transact/index`)
  await openDocument()
  const history = await screen.findByRole('region', { name: '收文流转' })
  within(history).getByText(head!.name)
  within(history).getByRole('button', { name: '签名' })
  await write('请填写......', '已完成自查。')
  await tap('公文办理')
  await tap('知道了')

  as(world, colleagues(world, TOWNS[1]!)[0]!).open(`${FLOW}/index`)
  // The handling in the first town has not touched the second, where the document still waits to
  // be signed in.
  expect((await recordOf(steps.signIn))!.officialDoc.id).toBe(doc.id)

  as(world, clerk).open(`${FLOW}/send/viewDetail?docId=${doc.id}`)
  // One of the two towns has signed it in: the first through its head, while the second has done
  // nothing yet.
  await screen.findByText('已签批 1/2')
  await tap(/^白杨镇综治中心/)
  await screen.findByText('白杨镇综治中心暂未签批公文，无签批情况')
  await tap(/^云溪乡综治中心/)
  await screen.findByText('已完成自查。')

  as(world, clerk).open(`${FLOW}/send/index`)
  await openDocument()
  await tap('发文归档')
  await tap('确定')
  await tap('知道了')
  // The list is polled because its first card changes only once it has loaded again.
  await expect.poll(() => screen.getAllByRole('article')[0]!.textContent).toContain('已归档')
  as(world, clerk).open(`${FLOW}/onFile/index`)
  await openDocument()
  const archived = await screen.findByRole('region', { name: '归档信息' })
  within(archived).getByText(clerk.name)
})

test('whoever signs off an incoming document that nobody gets is asked first', async () => {
  const world = startWorld()
  const { doc, leader } = draft(world)
  const from = { world, user: leader }
  const recordId = registry(world).recordsOf(from, steps.signOut)[0]!.id
  const signed = { handleContent: '同意', signImage: 'signature-朱秀英', signStatus: 1 }
  // The leader has to sign first; before that the town has no document to receive.
  registry(world).signOut(from, { ...signed, docId: doc.id, recordId })
  as(world, colleagues(world, TOWNS[0]!)[0]!).open(`${FLOW}/receive/index`)
  await openDocument()
  await write('请填写......', '请高强同志办理。')
  await tap('签名')
  // Nobody was chosen to handle or read it, and that is what brings up the question.
  await tap('收文签批')
  await screen.findByText(/不会有人收到这份公文/)
  await tap('取消')
  // Cancelling sends nothing and keeps the form filled, so the next tap asks again without new
  // input.
  expect(sentTo(world, officialDocApi.handleSWSign)).toEqual([])
  await tap('收文签批')
  await tap('仍要签批')
  await screen.findByText('签批成功')
})

test('two villages of one name stay told apart in the document that goes to both', async () => {
  const world = startWorld()
  const { doc, leader, clerk } = draft(world)
  doc.signStatus = 2
  as(world, clerk).open(`${FLOW}/send/editModel?docId=${doc.id}`)
  // Both towns are removed first, so that only the two villages remain as receivers.
  for (const name of ['云溪乡综治中心', '白杨镇综治中心']) await tap(`移除${name}`)
  await fireEvent.click(await screen.findByText('请选择收文单位'))
  await write('请输入单位名称进行查询', '王家湾村')
  // A synthetic event derives neither field from the other, so both are given for whichever one
  // the search field reads.
  await fireEvent.keyPress(screen.getByPlaceholderText('请输入单位名称进行查询'), {
    key: 'Enter',
    keyCode: 13,
  })
  // The villages differ only by their town; the pattern accepts the two names with or without a
  // space between them.
  for (const town of ['云溪乡', '白杨镇'])
    await fireEvent.click(await screen.findByRole('checkbox', { name: new RegExp(`^王家湾村 ?${town}$`) }))
  await tap('确定')
  await tap('更新')
  await tap('确定')

  const from = { world, user: leader }
  const recordId = registry(world).recordsOf(from, steps.signOut)[0]!.id
  const signed = { handleContent: '同意', signImage: `signature-${leader.name}`, signStatus: 1 }
  registry(world).signOut(from, { ...signed, docId: doc.id, recordId })
  as(world, clerk).open(`${FLOW}/send/viewDetail?docId=${doc.id}`)
  await screen.findByText('云溪乡王家湾村、白杨镇王家湾村')
  await tap(/^白杨镇王家湾村/)
  await screen.findByText('白杨镇王家湾村暂未签批公文，无签批情况')
})

test('who has two posts hears of a document in the other unit, and handles it there', async () => {
  const world = startWorld()
  const user = userByAccount(world, '13800070005')!
  // The second post, which is not the one he is working in when the page opens.
  const { orgId } = user.posts[1]!
  const [head] = colleagues(world, orgId)
  const { doc, leader } = draft(world)
  // The draft goes to the two towns, so it is readdressed here, before the leader signs and the
  // units receive it.
  doc.targetOrgs = [{ id: orgId, name: '' }]
  as(world, user).open(`${FLOW}/transact/index`)
  // The world may already hold work for him, so the count is compared with this one and not with a
  // fixed number.
  const before = (await countWaiting(steps.handle))!

  const signed = { docId: doc.id, handleContent: '同意', signImage: 'signature-朱秀英' }
  // Hides the outer recordOf within this test: it asks the registry as any given user, without
  // signing him in, and returns only the id.
  const recordOf = (who: Parameters<ReturnType<typeof registry>['recordsOf']>[0], step: OpenStatus) =>
    registry(world).recordsOf(who, step)[0]!.id
  const from = { world, user: leader }
  registry(world).signOut(from, { ...signed, signStatus: 1, recordId: recordOf(from, steps.signOut) })
  // A copy of the head with his current post set to this unit; the spread leaves the user in the
  // world as he was.
  const at = { world, user: { ...head!, current: { ...head!.current, orgId } } }
  registry(world).signIn(at, {
    ...signed,
    recordId: recordOf(at, steps.signIn),
    transferUsers: [{ id: user.id, name: user.name }],
    transferUsersName: user.name,
    copyUsers: [],
    copyUsersName: '',
  })
  expect(await countWaiting(steps.handle)).toBe(before + 1)

  as(world, user).open(`${FLOW}/transact/index`)
  await openDocument()
  // While he works in the wrong unit the form is held back, and a button to change over stands in
  // its place.
  expect(screen.queryByRole('button', { name: '公文办理' })).toBeNull()
  await tap('切换单位办理')
  await write('请填写......', '已完成自查。')
  await tap('公文办理')
  await screen.findByText('办理成功')
  // Changing over lasts: afterwards the user himself stands in the other unit.
  expect(user.current.orgId).toBe(orgId)
})

test('back drops a document only when its writer says so', async () => {
  const summary = '本周五前完成。'
  openApp(`${FLOW}/send/sendModel`)
  await write('请填写公文简述', summary)
  // The first attempt is called off and must leave the text alone; only the second one, confirmed
  // in the dialog, drops it.
  await tap('返回')
  await tap('继续填写')
  await screen.findByDisplayValue(summary)
  await tap('返回')
  const question = within(await screen.findByRole('alertdialog'))
  await fireEvent.click(question.getByRole('button', { name: '返回' }))
  await expect.poll(() => screen.queryByDisplayValue(summary)).toBeNull()
})

// The last column is what must appear: on Android the message about the limit, on the iPhone the
// name of the film, which means that it was accepted in spite of its size.
test.each([
  ['Android', '文件', '每个附件不能超过30M'],
  ['iPhone', '文件', '会议录像.mkv'],
  ['iPhone', '视频(60秒内)', '会议录像.mkv'],
])('on %s, a large film chosen by %s gets "%s"', async (phone, button, told) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(phone)
  openApp(`${FLOW}/send/sendModel`)
  const name = phone === 'Android' ? '会议录像.mp4' : '会议录像.mkv'
  // The size is overridden so that no large file has to be built: 31 × 1,048,576 = 32,505,856
  // bytes, one megabyte above 30M.
  const film = Object.defineProperty(new File(['film'], name), 'size', { value: 31 * 2 ** 20 })
  // No file chooser opens in a test, so the next click on an input delivers the film at once
  // through its onchange handler. The function form is needed for `this` to be that input.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementationOnce(function (this: HTMLInputElement) {
    Object.defineProperty(this, 'files', { value: [film] })
    this.onchange!(new Event('change'))
  })
  await tap(button)
  await screen.findByText(told)
})

test.each([
  ['发文签批', steps.signOut],
  ['收文签批', steps.signIn],
  ['公文办理', steps.handle],
  ['公文收阅', steps.read],
] satisfies [string, OpenStatus][])('the tile %s counts what its list shows', async (name, step) => {
  const world = startWorld()
  // openApp also accepts users that are not objects, hence the check. A count of 0 is falsy, so
  // find passes over colleagues for whom nothing waits.
  const waits = (user: Parameters<typeof openApp>[1]) =>
    typeof user === 'object' && registry(world).recordsOf({ world, user }, step).length
  const user = colleagues(world, COUNTY).find(waits)!
  as(world, user).open(`${FLOW}/index`)
  // The pattern is anchored at both ends: with 3 waiting it accepts "3发文签批" but not "13发文签批".
  await tap(new RegExp(`^${waits(user)} ?${name}$`))
  expect((await screen.findAllByRole('article')).length).toBe(waits(user))
})

test('the first leader of the prefecture has no incoming documents of his own', async () => {
  openApp(`${FLOW}/index`, 'zhoujizongzhizhongxin_01')
  // Waits for a tile that he does have; before the tiles are drawn, the absence of another would
  // prove nothing.
  await screen.findByText('公文收阅')
  expect(screen.queryByText('收文签批')).toBeNull()
})

// Both pages get the same row with 退回待签. The reading list ignores that text and shows the title of
// its tab, while the receiving list shows it.
test.each([
  ['refer', '待收阅'],
  ['receive', '退回待签'],
])('the state of what waits in %s is %s', async (page, state) => {
  const world = startWorld()
  const { doc, leader } = draft(world)
  const row = { id: '1', officialDoc: doc, recordStatusDesc: '退回待签' }
  trouble(world, officialDocApi.getDaibanList, { data: { content: [row], totalElements: 1, totalPages: 1 } })
  as(world, leader).open(`${FLOW}/${page as 'refer'}/index`)
  const card = (await button(new RegExp(title))).closest('article')!
  within(card).getByText(state)
})
