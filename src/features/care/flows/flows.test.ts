/*
 * Drives the whole app through its pages against a sandbox world, from the report of a person over
 * the decisions on it to visits, ratings and changes of class. A test usually takes a fitting
 * record from the world, opens a page as some user, acts by visible texts, and checks what is
 * shown, what was sent or how the record has changed. One world is handed from user to user within
 * a test, so each step builds on those before it. With trouble a test spoils a reply of the
 * backend, and several tests count on a later try being answered normally.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { addPicture, startUpload } from '@test/pictures'
import { entryFlow, reports } from '@sandbox/care/entries'
import { evaluationsOf } from '@sandbox/care/evaluations'
import { needHelpPersons } from '@sandbox/care/records'
import { membersOf } from '@sandbox/grids/people'
import { grids } from '@sandbox/grids/records'
import { applications, turnFlow } from '@sandbox/care/turns'
import { residents } from '@sandbox/prefecture/residents'
import { userByRole, users } from '@sandbox/prefecture/users'
import { timeText, type World } from '@sandbox/machinery/world'
import { systemUserApi } from '@/backend/userApi'
import { responsibleApi } from '@/features/responsible/api'
import { dialogs } from '@/kit/dialogs'
import { openPage, packed, pressBack, topPage, type PageAddress } from '@/kit/pages'
import {
  confirmedResidentApi,
  dynamicTurnApi,
  effectEvaluateApi,
  levelApi,
  needHelpConfirmedApi,
} from '../api'
import type { TurnAnalysis } from '../records'
import { monthsOf } from './visits/evaluation'

const PAGES = '/grassrootsGovernance/needHelpPersonnel'
const CENTRE = 'xiangjizongzhizhongxin_06'
const DEPUTY = 'xiangjizongzhizhongxin_03'
/**
 * Residents of the village are found by this number inside their gridId. Its first nine digits,
 * 990821100, are the prefix by which other tests choose reports and applications of the township.
 */
const VILLAGE = '990821100001'

/** What the user sees on the page on top. */
const shown = () => {
  // Pages that are covered stay in the document with display none, and a search of the whole
  // screen would find their texts too. Before a page exists, the body is searched.
  const pages = [...document.querySelectorAll<HTMLElement>('.page')]
  return within(pages.find(({ style }) => style.display !== 'none') ?? document.body)
}
/** Buttons by their names, on all pages; much faster than by role. */
async function tap(name: string | RegExp) {
  // The last match wins, so a button of a dialog that stands later in the document comes before
  // one of the same name on the page. A string has to equal the whole name, while a pattern may
  // match part of it.
  const find = () =>
    [...document.querySelectorAll('button')].findLast((button) => {
      const text = (button.getAttribute('aria-label') ?? button.textContent).trim()
      return typeof name === 'string' ? text === name : name.test(text)
    })
  await expect.poll(find).toBeTruthy()
  // The button is looked up again, since the page may have been drawn anew after the poll.
  await fireEvent.click(find()!)
}
/**
 * A text may stand on the page several times; the first one is tapped.
 */
const tapText = async (text: string | RegExp) => fireEvent.click((await shown().findAllByText(text))[0]!)
const fill = async (hint: string, text: string) =>
  fireEvent.update(await shown().findByPlaceholderText(hint), text)
/**
 * The option is tapped through tap, which searches the whole document and so doesn't depend on
 * where the list of options is drawn.
 */
const choose = async (hint: string, option: string) => {
  await fireEvent.click(await shown().findByPlaceholderText(hint))
  await tap(option)
}
/**
 * URLSearchParams encodes the values, which matters for Chinese titles and packed records.
 */
const open = (path: string, query: Record<string, string>) =>
  `${path}?${new URLSearchParams(query)}` as PageAddress

/**
 * Fills one slot as a user would. Each entry of organisation is one tap further down, so a name
 * that occurs on two levels is given twice, and an empty list means that the person can be tapped
 * at once. The button of a person may hold more than his name, hence the pattern that fixes only
 * its beginning.
 */
async function answersFor(slot: string, organisation: string[], name: string) {
  await tap(`添加${slot}`)
  await tapText('请选择责任人')
  for (const step of organisation) await tapText(step)
  await tap(new RegExp(`^${name}`))
  await fill('请填写责任人包保要求......', '每月上门一次')
  await tap('确定')
}

// It comes first: classes that have been read are kept.
test('an application is analysed also while the list of classes can not be read', async () => {
  const world = startWorld()
  const application = applications(world).find(
    ({ status, applyType, needHelpResident }) =>
      status === 1 && applyType === 1 && needHelpResident!.regionCode.startsWith('990821100'),
  )!
  // The flow is moved on to the step of the centre, whose id the page needs in its address.
  const nodeId = turnFlow.bring(world, application.id, '20021').id
  trouble(world, levelApi.getStabilityTypeList, { status: 500 })
  as(world, CENTRE).open(open(`${PAGES}/dynamicTurn/handle`, { nodeId, withBizId: application.id }))
  const { levelName, details } = application.afterDataVO!
  // Its detail stays when the class that is chosen already is tapped.
  await fireEvent.click(await screen.findByRole('radio', { name: levelName }))
  await addPicture()
  await tap('提交政法副书记审核')
  await screen.findByText('乡镇综治中心研判成功')
  // Class and details have to arrive just as the application named them, although the page had no
  // list to look them up in.
  expect(sentTo(world, dynamicTurnApi.handleDynamTurnApply)).toMatchObject([
    { afterData: { levelName, details } },
  ])
})

test('a grid member who got no reply can report somebody else first', async () => {
  const form = `${PAGES}/firstEnter/add?grid=true` as const
  const { world } = openApp(form, 'wg_02')
  // Whoever is in care or reported already is left out, so that the form meets a person who is new
  // to it.
  const known = new Set([...needHelpPersons(world), ...reports(world)].map(({ idCard }) => idCard))
  const person = [...residents(world).values()].find(({ idCard }) => !known.has(idCard))!
  await fill('请填写帮扶对象身份证号', person.idCard)
  await expect.poll(() => shown().queryByDisplayValue(person.name)).toBeTruthy()
  await fill('请填写拟纳入帮扶原因......', '独居')
  await choose('请选择帮扶对象类别', '帮扶三类')
  await choose('请选择帮扶对象细类', '孤寡独居老人')
  // The reply gets lost, so the app can't tell whether the report has arrived, and says that
  // sending again won't store it twice.
  trouble(world, confirmedResidentApi.addHelpResident, { lost: true })
  await tap('提交综治中心')
  await screen.findByText(/不会重复提交/)
  // Leaving and opening the form again has to offer a fresh report, or the unanswered one would
  // block every other person.
  pressBack()
  openPage(form)
  await screen.findByRole('button', { name: '另写一份' })
})

test('a village reports somebody; once centre and deputy agree, whoever is named answers for him', async () => {
  const world = startWorld()
  const known = new Set([...needHelpPersons(world), ...reports(world)].map(({ idCard }) => idCard))
  const person = [...residents(world).values()].find(
    ({ gridId, idCard }) => gridId?.includes(VILLAGE) && !known.has(idCard),
  )!
  const [head, second] = ['cun_role1', 'cun_role2'].map((role) => userByRole(world, role))
  const leader = userByRole(world, 'xiangjizongzhizhongxin_05')
  // The police station has no role to look up, so its user is found by the organisation he works
  // in.
  const station = [...users(world).values()].find(({ current }) => current.orgId === 'unit-990821100000-1')!

  as(world, head!).open(`${PAGES}/firstEnter/add`)
  await fill('请填写帮扶对象身份证号', person.idCard)
  await expect.poll(() => shown().queryByDisplayValue(person.name)).toBeTruthy()
  await tapText('请选择帮扶对象所属网格')
  await tap('选择王家湾村第一网格')
  await fill('请填写拟纳入帮扶原因......', '独居，需要有人定期上门')
  await choose('请选择帮扶对象类别', '帮扶三类')
  await choose('请选择帮扶对象细类', '孤寡独居老人')
  // The first sending ends without a clear answer. The same button is tapped again, and only then
  // does the app return to the list.
  trouble(world, confirmedResidentApi.addHelpResident, { unheard: true })
  await tap('提交综治中心')
  await screen.findByText(/不会重复提交/)
  await tap('提交综治中心')
  await expect.poll(() => topPage()!.path, { timeout: 5000 }).toBe(`${PAGES}/firstEnter/list`)
  await shown().findByText(person.name)

  // The centre reaches the report through its reminders, not by an address, so this also covers
  // the way from there to the form.
  as(world, CENTRE).open('/pages/home/toDoReminder')
  await tap(new RegExp(`${person.name}.*帮扶对象入格`))
  await fill('请填写帮扶帮扶依据', '情况属实')
  await answersFor('第一责任人', [], leader.name)
  await answersFor('第二责任人', ['王家湾村', '王家湾村'], head!.name)
  // Only two of the four slots are filled by now. The app has to stop this by itself, which the
  // empty list of sent requests proves.
  await tap('提交政法副书记审批')
  expect(dialogs.toast).toBe('请完善责任人信息')
  expect(sentTo(world, needHelpConfirmedApi.handleHelpResidentNeedTodo)).toEqual([])
  await answersFor('第三责任人', ['成员单位', '云溪乡派出所'], station.name)
  await answersFor('第四责任人', ['王家湾村', '王家湾村'], second!.name)
  await tap('提交政法副书记审批')
  await screen.findByText('提交成功')

  // Who has reported him doesn't take the centre's word for the last one.
  const { id: recordId } = reports(world).find(({ idCard }) => idCard === person.idCard)!
  as(world, head!).open(`${PAGES}/firstEnter/detail?recordId=${recordId}`)
  await shown().findByText('待政法副书记审批')

  as(world, DEPUTY).open(`${PAGES}/firstEnter/todoList`)
  await tap(new RegExp(`^${person.name}`))
  await tap('同意纳入帮扶')
  await screen.findByText('审批成功')

  const entered = needHelpPersons(world).find(({ idCard }) => idCard === person.idCard)!
  expect(entered).toMatchObject({ levelName: '帮扶三类', detailSet: [{ name: '孤寡独居老人' }] })
  // Reduced to pairs of slot and user, so that the comparison below covers the order as well.
  const named = entered.responsiblePeopleList.map(({ targetUserSort, targetUserId }) => [
    targetUserSort,
    targetUserId,
  ])
  const assessor = userByRole(world, 'wg_02')
  // Users and slots are paired by position: the leader stands in 1, the fifth user in 31. Nobody
  // picked that fifth one, the assessor; the app has to take him from the chosen grid.
  expect(named).toEqual(
    [leader, head!, station, second!, assessor].map(({ id }, at) => [[1, 2, 3, 4, 31][at], id]),
  )
  // Being named has an effect: the officer of the station now finds the person in his own list.
  as(world, station).open(`${PAGES}/hookUp/index`)
  await shown().findByText(person.name)
})

/**
 * Stage 0 waits for the centre and stage 1 for the deputy secretary. Reports with source 1 are
 * left out because their form asks neither reason nor class.
 */
const reportAt = (world: World, stage: number) =>
  reports(world).find(
    ({ flowStatus, formSourceCode, regionCode }) =>
      flowStatus === stage && formSourceCode !== 1 && regionCode.startsWith('990821100'),
  )!

test('another class changes the opinion of the app, and nothing of what was written beside it', async () => {
  const world = startWorld()
  const { member, person } = gridMember(world)
  // The class is set by hand because the expected opinion below names it as the one he comes from.
  person.levelName = '帮扶二类'
  as(world, member).open(open(`${PAGES}/hookUp/detail`, { id: person.id, pageTitle: '挂钩帮扶对象动态调整' }))
  const turnTo = async (name: string) => fireEvent.click(await shown().findByRole('radio', { name }))
  const note = await shown().findByPlaceholderText<HTMLTextAreaElement>('请输入')
  await turnTo('帮扶一类')
  await expect.poll(() => note.value).toMatch(/调整为帮扶一类/)
  // Whoever goes back has written nothing yet.
  expect(topPage()!.leaving!()).toBe(false)
  // The closing words of the app give way to a sentence of the user that names the same class as
  // the app's own sentence.
  await fireEvent.update(note, note.value.replace('妥否，请审核。', '去年曾调整为帮扶一类。'))
  await turnTo('移除帮扶')
  // Only the app's sentence follows the new class; the one added by hand still says 帮扶一类.
  expect(note.value).toMatch(/^依据.*由帮扶二类调整为移除帮扶。去年曾调整为帮扶一类。$/)
  // Now nothing of the app's sentence is left. The note resembles it, but a change of class may no
  // longer touch it.
  await fireEvent.update(note, '去年曾调整为帮扶三类')
  await turnTo('帮扶一类')
  expect(note.value).toBe('去年曾调整为帮扶三类')
})

test('the opinion on an application that names no class takes the chosen one', async () => {
  const world = startWorld()
  const application = applications(world).find(
    ({ status, applyType, needHelpResident }) =>
      status === 1 && applyType === 1 && needHelpResident!.regionCode.startsWith('990821100'),
  )!
  // Without data on the class applied for, the opinion has nothing to name until one is chosen on
  // the page.
  Object.assign(application, { afterDataVO: null })
  const nodeId = turnFlow.bring(world, application.id, '20021').id
  as(world, CENTRE).open(open(`${PAGES}/dynamicTurn/handle`, { nodeId, withBizId: application.id }))
  await fireEvent.click(await shown().findByRole('radio', { name: '帮扶一类' }))
  await shown().findByDisplayValue(/调整为帮扶一类。妥否，请审核。$/)
})

test('a visit is written down also while the person himself can not be read', async () => {
  const world = startWorld()
  const { member, person } = gridMember(world)
  // Only the person's own record is refused. The page has to show that message and still keep the
  // form for the visit usable.
  trouble(world, levelApi.viewNeedHelpResident, { refuse: '服务维护中' })
  as(world, member).open(open(`${PAGES}/hookUp/detail`, { id: person.id, pageTitle: '挂钩帮扶对象开展帮扶' }))
  await shown().findByText('服务维护中')
  await fill('请填写帮扶内容......', '送药上门')
  await fireEvent.click(shown().getByRole('radio', { name: '趋于平稳' }))
  await addPicture()
  await tap('保存本次帮扶工作记录')
  await screen.findByText('帮扶记录添加成功')
})

test('a refusal that was not accepted never stands as the reason of an approval', async () => {
  const world = startWorld()
  const report = reportAt(world, 1)
  as(world, DEPUTY).open(open(`${PAGES}/firstEnter/approval`, { personInfo: packed(report) }))
  await fireEvent.click(await shown().findByRole('radio', { name: '否' }))
  await fill('请填写拒绝纳入帮扶原因', '不符合条件')
  // The refused sending leaves the user on the form with his reason for the refusal still in it,
  // which is the state this test needs.
  trouble(world, needHelpConfirmedApi.approvalHelpResidentNeedTodo, { refuse: '请稍后再试' })
  await tap('不同意纳入帮扶')
  await screen.findByText('提交失败：请稍后再试')
  await fireEvent.click(shown().getByRole('radio', { name: '是' }))
  await tap('同意纳入帮扶')
  await screen.findByText('审批成功')
  // Taken from the last sending: the reason has to be that of the report, not 不符合条件, which was
  // typed before the answer changed.
  expect(sentTo(world, needHelpConfirmedApi.approvalHelpResidentNeedTodo).at(-1)).toMatchObject({
    izHelp: 0,
    helpReason: report.helpReason,
  })
})

// Each row gives the role, the stage at which its reports wait, the page of its form and the
// button that sends a refusal.
test.each([
  [CENTRE, 0, 'handle', '提交政法副书记审批'],
  [DEPUTY, 1, 'approval', '不同意纳入帮扶'],
])(
  'who decides on a report too late as %s is back at his list, and the report tells what was decided',
  async (role, stage, page, button) => {
    const world = startWorld()
    const report = reportAt(world, stage)
    const user = userByRole(world, role)
    const late = as(world, user)
    late.open(`${PAGES}/firstEnter/todoList`)
    await tap(new RegExp(`^${report.name}`))
    await fireEvent.click(await shown().findByRole('radio', { name: '否' }))
    await fill('请填写拒绝纳入帮扶原因', '不符合条件')
    // The step is taken directly in the world while the form is open, so the page doesn't know of
    // it when the button is tapped.
    const step = entryFlow.stepsOf(world, report).at(-1)!
    entryFlow.take({ world, user }, step.id, 'decide')
    await tap(button)
    await screen.findByText(`提交失败：该事项已由${user.name}办理`)
    expect(topPage()!.path).toBe(`${PAGES}/firstEnter/todoList`)

    // Opened once more, the page has to show the decision in place of the form; that no radio is
    // left proves the latter.
    late.open(open(`${PAGES}/firstEnter/${page}`, { personInfo: packed(report) }))
    await shown().findByText('综治中心处理信息')
    expect(shown().queryByRole('radio')).toBeNull()
  },
)

test('the centre decides on a report also where nothing more of it can be read', async () => {
  const world = startWorld()
  // Without this reply the form has only the report packed into the address to begin with, and
  // that has to be enough for a refusal.
  trouble(world, needHelpConfirmedApi.getHelpResidentNeedTodoDetail, { lost: true })
  as(world, CENTRE).open(open(`${PAGES}/firstEnter/handle`, { personInfo: packed(reportAt(world, 0)) }))
  await fireEvent.click(await shown().findByRole('radio', { name: '否' }))
  await fill('请填写拒绝纳入帮扶原因', '不符合条件')
  await tap('提交政法副书记审批')
  await screen.findByText('提交成功')
})

test('everybody stands in his own slot, also where one before him is empty', async () => {
  const world = startWorld()
  const report = reportAt(world, 1)
  // Slot 3 is emptied. If people were placed by their position in the list, the fourth would move
  // up into it.
  report.responsible = report.responsible.filter(({ targetUserSort }) => targetUserSort !== 3)
  as(world, DEPUTY).open(open(`${PAGES}/firstEnter/approval`, { personInfo: packed(report) }))
  await shown().findByRole('button', { name: '添加第三责任人' })
  for (const slot of ['第四责任人', '帮扶成效评估员']) shown().getByRole('button', { name: `移除${slot}` })
})

test('the grid member proposed as assessor gives way to whoever was picked meanwhile', async () => {
  const world = startWorld()
  const second = userByRole(world, 'cun_role2')
  // The request for the grid's member is held back so that the user can choose somebody before the
  // proposal arrives.
  trouble(world, systemUserApi.getCurrentUserListByOrgId, { delay: 3000 })
  const personInfo = packed(reportAt(world, 0))
  as(world, CENTRE).open(open(`${PAGES}/firstEnter/handle`, { personInfo }))
  const slot = '帮扶成效评估员'
  await answersFor(slot, ['王家湾村', '王家湾村'], second.name)
  // The wait starts after the request did and lasts as long as its delay, so the late reply has
  // come in before the check.
  await new Promise((resolve) => setTimeout(resolve, 3000))
  expect(shown().getByRole('button', { name: `移除${slot}` }).parentElement!.textContent).toContain(
    second.name,
  )
})

// A row without a hint leaves the reply as it is, and the new member is expected. The other two
// spoil it, by an empty list or a lost reply, and there the former assessor stays and a hint tells
// why.
test.each([
  ['follows', {}, undefined],
  ['is not there', { data: [] }, '当前网格无网格员，请自行选择帮扶成效评估员'],
  ['is not found', { lost: true as const }, '未能查到当前网格的网格员，请核对帮扶成效评估员'],
])('a tap on the grid leads to another one, whose member %s', async (_, next, hint) => {
  const world = startWorld()
  const report = reportAt(world, 1)
  const former = report.responsible.find(({ targetUserSort }) => targetUserSort === 31)!
  as(world, DEPUTY).open(open(`${PAGES}/firstEnter/approval`, { personInfo: packed(report) }))
  const assessor = async () =>
    (await shown().findByRole('button', { name: '移除帮扶成效评估员' })).parentElement!.textContent
  expect(await assessor()).toContain(former.targetUserName)
  trouble(world, systemUserApi.getCurrentUserListByOrgId, next)
  // The name of the grid can stand on the page more than once; the last one is the field of the
  // form.
  await fireEvent.click((await shown().findAllByText(report.reGridName)).at(-1)!)
  await tap('选择王家湾村第三网格')
  await shown().findByText('王家湾村第三网格')
  if (hint) await expect.poll(() => dialogs.toast).toBe(hint)
  const [member] = membersOf(world, [grids(world).find(({ name }) => name === '王家湾村第三网格')!])
  // With a hint the former assessor must still be there, otherwise the member of the third grid
  // takes his place.
  await expect.poll(assessor).toContain(hint ? former.targetUserName : member!.name)
  await tap('同意纳入帮扶')
  await screen.findByText('审批成功')
  expect(sentTo(world, needHelpConfirmedApi.approvalHelpResidentNeedTodo).at(-1)).toMatchObject({
    needHelpResidentVO: { reGridName: '王家湾村第三网格' },
  })
})

/** The member of the first grid, with the person he answers for. */
function gridMember(world: World) {
  // Both are the world's own objects. Tests change the person in place and later look for this
  // same object among those in care, so a copy would break them.
  const member = userByRole(world, 'wg_02')
  const person = needHelpPersons(world).find(({ responsiblePeopleList }) =>
    responsiblePeopleList.some(
      ({ targetUserId, targetUserSort }) => targetUserId === member.id && targetUserSort === 31,
    ),
  )!
  return { member, person }
}

// The two ways differ in their end: a new class with its detail is stored, while a removal takes
// the person out of care. A removal has no detail to choose.
test.each([
  { target: '帮扶一类', detail: '家庭暴力高风险人员', isThere: true },
  { target: '移除帮扶', detail: '', isThere: false },
])('a grid member applies for $target; the centre proposes it and the deputy approves', async (way) => {
  const { target, detail, isThere } = way
  const world = startWorld()
  const { member, person } = gridMember(world)
  const service = open(`${PAGES}/hookUp/detail`, { id: person.id, pageTitle: '挂钩帮扶对象动态调整' })

  as(world, member).open(service)
  await fireEvent.click(await shown().findByRole('radio', { name: target }))
  if (detail) await choose('请选择帮扶细类', detail)
  // The opinion that the app writes is checked with the centre too, which has to receive the same
  // words.
  const words = new RegExp(`${person.name}已经由挂钩网格员${member.name}.*调整为${target}。妥否，请审核。`)
  await shown().findByDisplayValue(words)
  await tap('提交乡镇综治中心审核')
  await screen.findByText('帮扶调整申请成功')
  as(world, member).open(service)
  await shown().findByText(/并提交了乡镇综治中心研判/)

  // The step is noted before the page opens, because it is finished further down without the page.
  const step = turnFlow.waiting({ world, user: userByRole(world, CENTRE) })[0]!
  as(world, CENTRE).open('/pages/home/toDoReminder')
  await tap(new RegExp(`${person.name}.*帮扶对象动态调整`))
  await shown().findByDisplayValue(words)
  // The attachment is asked for before the text. Once an upload has been started, the next try
  // gets as far as the emptied opinion and stops there.
  await tap('提交政法副书记审核')
  expect(dialogs.toast).toBe('上传会议纪要等附件材料')
  await startUpload()
  await fill('请填写动态调整研判拟办意见', '')
  await tap('提交政法副书记审核')
  expect(dialogs.toast).toBe('请填写必填内容')
  // The analysis is entered in the world itself, with words that the deputy has to find on his
  // page.
  turnFlow.take({ world, user: userByRole(world, CENTRE) }, step.id, 'analyse', { content: '情况属实' })

  as(world, DEPUTY).open(`${PAGES}/dynamicTurn/todoList`)
  await tap(new RegExp(person.name))
  await shown().findByText('情况属实')
  await fill('请填写审批意见', '同意')
  await tap('审批通过')
  await tap('确认')
  await screen.findByText('审批通过操作成功')

  expect(needHelpPersons(world).includes(person)).toBe(isThere)
  if (!isThere) return
  expect(person).toMatchObject({ levelName: target, detailSet: [{ name: detail }] })
  // With the first application closed, the same page has to offer the next one again.
  as(world, member).open(service)
  await shown().findByText('提交乡镇综治中心审核')
})

test('whoever answers for somebody of another grid rates his help and applies for him', async () => {
  const world = startWorld()
  const { member, person } = gridMember(world)
  // Nothing is under way for him, and stays so when he moves.
  applications(world)
  // He now lives in the second grid while the member of the first still answers for him, so rights
  // have to follow the slot and not the grid.
  Object.assign(person, { reGridId: 'grid-990821100001-2', reGridName: '王家湾村第二网格' })
  as(world, member).open(open(`${PAGES}/hookUp/detail`, { id: person.id, pageTitle: '挂钩帮扶对象动态调整' }))
  const good = (await shown().findAllByRole('radio', { name: '好' })).at(-1)!
  // A second tap takes the rating back. The row ends on 'true' so that an unconfirmed rating is
  // left for the questions below.
  for (const isChosen of ['true', 'false', 'true']) {
    await fireEvent.click(good)
    expect(good.getAttribute('aria-checked')).toBe(isChosen)
  }
  // The class has to differ from his present one: from 帮扶一类 it goes to 帮扶二类, from any other to
  // 帮扶一类.
  const other = person.levelName === '帮扶一类' ? '帮扶二类' : '帮扶一类'
  await fireEvent.click(await shown().findByRole('radio', { name: other }))
  await fireEvent.click(await shown().findByPlaceholderText('请选择帮扶细类'))
  await fireEvent.click((await within(await screen.findByRole('dialog')).findAllByRole('button'))[0]!)
  // The application would take the rating along that nobody has confirmed.
  await tap('提交乡镇综治中心审核')
  await screen.findByText(/提交申请后不会保存/)
  await tap('取消')
  // So would whoever goes back.
  pressBack()
  await screen.findByText(/返回后不会保存/)
  await tap('继续评估')
  await tap('确认评估')
  await screen.findByText(/^\d+年\d+月：好。/)
  // Once it is stored, nothing asks about it any more, also where the records can't be read again.
  trouble(world, effectEvaluateApi.getAllEffectEvaluateRecord, { lost: true })
  await tap('确认')
  await screen.findByText('评估成功')
  // No question comes up this time, although the reading of the records was lost after the rating
  // had been stored.
  await tap('提交乡镇综治中心审核')
  await screen.findByText('帮扶调整申请成功')
})

test('whoever leaves a rating on its way is asked once', async () => {
  const world = startWorld()
  const { member, person } = gridMember(world)
  const pageTitle = '挂钩帮扶对象动态调整'
  as(world, member).open(open(`${PAGES}/hookUp/index`, { pageTitle }))
  // The list is opened beneath the person's page, so that going back has somewhere to lead.
  openPage(open(`${PAGES}/hookUp/detail`, { id: person.id, pageTitle }))
  await fireEvent.click((await screen.findAllByRole('radio', { name: '好' })).at(-1)!)
  // The delay leaves time to go back while the rating is still being sent. A second question after
  // 离开 would keep the path from ever becoming that of the list.
  trouble(world, effectEvaluateApi.addEffectEvaluate, { delay: 500 })
  await tap('确认评估')
  await tap('确认')
  await screen.findByText('评估中...')
  pressBack()
  await tap('离开')
  await expect.poll(() => topPage()!.path).toBe(`${PAGES}/hookUp/index`)
})

test('what is beside an application and can not be read leaves room for analysis and decision, of which the last counts', async () => {
  const world = startWorld()
  const [application] = applications(world).filter(
    ({ status, needHelpResident }) => status === 1 && needHelpResident!.regionCode.startsWith('990821100'),
  )
  // An application of the other type that names no class, so the page has little to show besides
  // what can't be read.
  Object.assign(application!, { applyType: 2, afterDataVO: null })
  const { id: withBizId, needHelpResident: person } = application!
  // Called before each of the two pages is opened, since the reload further down already gets
  // proper replies.
  const lose = () => {
    trouble(world, dynamicTurnApi.queryNodeList, { refuse: '无权限' })
    trouble(world, responsibleApi.queryListBizId, { refuse: '无权限' })
  }

  lose()
  const analysis = { nodeId: turnFlow.bring(world, withBizId, '20021').id, withBizId }
  as(world, CENTRE).open(open(`${PAGES}/dynamicTurn/handle`, analysis))
  const { name } = userByRole(world, 'cun_role3')
  await answersFor('第二责任人', ['王家湾村', '王家湾村'], name)
  await fill('请填写动态调整研判拟办意见', '情况属实')
  await addPicture()
  // The second try brings those who are stored. They have to be joined with the person named in
  // the meantime, not replace him.
  await tap('重新加载')
  await shown().findByText(person!.responsiblePeopleList[0]!.targetUserName)
  // Whoever was named meanwhile keeps his slot.
  const second = shown().getByRole('button', { name: '移除第二责任人' })
  expect(second.parentElement!.textContent).toContain(name)
  await tap('提交政法副书记审核')
  await screen.findByText('乡镇综治中心研判成功')

  lose()
  const approval = { nodeId: turnFlow.stepsOf(world, application!).at(-1)!.id, withBizId }
  as(world, DEPUTY).open(open(`${PAGES}/dynamicTurn/approval`, approval))
  await fill('请填写审批意见', '同意')
  trouble(world, dynamicTurnApi.approvalDynamicTurnApply, { lost: true })
  await tap('审批拒绝')
  await tap('确认')
  await screen.findByText(/不会重复提交/)
  await tap('审批通过')
  // The other answer may not simply follow an unconfirmed one; the user is told of the lost
  // refusal and has to agree first.
  await screen.findByText(/^刚才的“审批拒绝”没能确认/)
  await tap('确定')
  await tap('确认')
  await screen.findByText('审批通过操作成功')
  // An array in toMatchObject has to agree in length, so exactly one sending counts here, the
  // approval.
  expect(sentTo(world, dynamicTurnApi.approvalDynamicTurnApply)).toMatchObject([{ izPass: 1 }])
})

test('the register completes a party of a case, who is what his case says while his number is corrected, and may be reported twice', async () => {
  const world = startWorld()
  // He is taken from a report that is still waiting, so the form has to notice that he was
  // reported before.
  const { idCard } = reportAt(world, 0)
  const { name, mobile } = residents(world).get(idCard)!
  // The mobile number differs from that in the register, which shows below whose number is filled
  // in at each moment.
  const party = { idCard, mobile: '13900000000' }
  as(world, 'cun_role1').open(open('/grassrootsGovernance/worker/focusCase/pushNeedHelp', party))
  await shown().findByDisplayValue(name)
  await shown().findByDisplayValue(mobile)
  await screen.findByText(/^该人员已上报，/)
  await tap('确定')
  // With one character missing the number finds nobody in the register, and the mobile number of
  // the case comes back.
  await fill('请填写帮扶对象身份证号', idCard.slice(0, 17))
  await shown().findByDisplayValue(party.mobile)
  // Once complete, the number fills in the register's data again, and the notice of the earlier
  // report has to be confirmed anew.
  await fill('请填写帮扶对象身份证号', idCard)
  await shown().findByDisplayValue(name)
  await tap('确定')
  await tapText('请选择帮扶对象所属网格')
  await tap('选择王家湾村第一网格')
  await fill('请填写拟纳入帮扶原因......', '独居')
  await choose('请选择帮扶对象类别', '帮扶三类')
  await choose('请选择帮扶对象细类', '孤寡独居老人')
  await tap('提交综治中心')
  await screen.findByText('提交综治中心成功')
})

// An empty reply setting leaves the request alone. In the other row it is refused, and the people
// are read only after a tap on reload.
test.each([
  ['at once', {}],
  ['late', { refuse: '无权限' }],
])('an analysis that reads %s who answers keeps all, and what a colleague changes', async (when, reply) => {
  const world = startWorld()
  trouble(world, responsibleApi.queryListBizId, reply)
  const user = userByRole(world, CENTRE)
  const [application] = applications(world).filter(
    ({ status, needHelpResident }) => status === 1 && needHelpResident!.regionCode.startsWith('990821100'),
  )
  const { id: withBizId, needHelpResident: person } = application!
  const nodeId = turnFlow.bring(world, withBizId, '20021').id
  const [first, second, third, fourth, assessor] = person!.responsiblePeopleList
  // A copy of the first person with another user, so that two share one slot. He is put at the end
  // of the list, away from the one whose slot he shares.
  const beside = { ...first!, id: 'beside', targetUserId: 'county', targetUserName: '县级领导' }
  person!.responsiblePeopleList = [first!, second!, third!, fourth!, assessor!, beside]

  as(world, user).open(open(`${PAGES}/dynamicTurn/handle`, { nodeId, withBizId }))
  if (when === 'late') await tap('重新加载')
  await shown().findByText('县级领导')
  await fill('请填写动态调整研判拟办意见', '情况属实')
  await addPicture()

  // A colleague replaces the third person while the form is open.
  const newcomer = { ...third!, id: 'newcomer', targetUserId: 'newcomer', targetUserName: '新任所长' }
  person!.responsiblePeopleList = [first!, second!, newcomer, fourth!, assessor!, beside]
  // The first sending stops at the change. The form shows the newcomer and keeps the opinion that
  // was written, and only the second one goes through.
  await tap('提交政法副书记审核')
  await screen.findByText('您填写期间，这条信息已被其他人更新，请核对后再提交')
  await shown().findByText('新任所长')
  await shown().findByDisplayValue('情况属实')
  await tap('提交政法副书记审核')
  await screen.findByText('乡镇综治中心研判成功')
  // The order is by slot: the person beside, last in the list until now, follows the first one,
  // and the newcomer holds the third slot.
  expect(person!.responsiblePeopleList.map(({ targetUserId }) => targetUserId)).toEqual(
    [first!, beside, second!, newcomer, fourth!, assessor!].map(({ targetUserId }) => targetUserId),
  )
  // They are stored anew.
  const [{ responsiblePersonVOS }] = sentTo(world, dynamicTurnApi.handleDynamTurnApply) as [TurnAnalysis]
  expect(responsiblePersonVOS.filter(({ id }) => id)).toEqual([])
})

test('once the help is rated as poor, no lower class can be applied for, and what was written about it stays', async () => {
  const world = startWorld()
  const { member, person } = gridMember(world)
  // All months are set to good, so that no earlier rating closes the lower classes before the test
  // does.
  for (const month of evaluationsOf(world, person.id)) month.evaluationCode = 'GOOD'
  const service = open(`${PAGES}/hookUp/detail`, { id: person.id, pageTitle: '挂钩帮扶对象动态调整' })
  openApp(service, member, world)
  const leave = await shown().findByRole('radio', { name: '移除帮扶' })
  expect(leave.className).not.toContain('disabled')
  await fill('请输入', '已外出务工')
  await fireEvent.click((await shown().findAllByRole('radio', { name: '差' })).at(-1)!)
  await tap('确认评估')
  await tap('确认')
  await shown().findByText(/暂不支持向下调整/)
  expect(leave.className).toContain('disabled')
  // What was typed has to outlive a restart of the app, even though the way down is now closed.
  await reloadApp()
  await shown().findByDisplayValue('已外出务工')
})

// The limit lies between the two rows: 90 days after the last adjustment the next is still barred,
// and at 91 it is open.
test.each([
  [90, false],
  [91, true],
])('%i days after an adjustment, the ledger lets the next one be applied for: %s', async (days, may) => {
  const world = startWorld()
  const { member, person } = gridMember(world)
  const [done] = applications(world).filter(({ status }) => status === 0)
  // Counted back from the clock of the world, not that of the machine, and written in the form in
  // which the page repeats it.
  const last = timeText(dayjs(world.now()).subtract(days, 'day').valueOf())
  Object.assign(done!, { bizId: person.id, lastTurnTime: last })
  openApp(open('/grassrootsGovernance/wenkong/needHelPersonnel/adjustment', { id: person.id }), member, world)
  // Both queries have to be out before the checks; the last one, that a button is missing, would
  // otherwise pass on a page that is still empty.
  await expect.poll(() => sentTo(world, levelApi.adjustApplyList).length).toBe(2)
  if (may) return void (await shown().findByText('提交综治中心主任审核'))
  await shown().findByText(new RegExp(`最近一次调整时间是${last}，下一次调整时间是.*后`))
  expect(shown().queryByText('提交综治中心主任审核')).toBeNull()
})

// The month before can still be rated on the 10th but no longer on the 11th: 5 May leaves April
// and May open, 11 May only May. A month that is rated drops out, so on 10 January with January
// done just December of the former year is left.
test.each([
  ['2026-05-05', [], ['2026-04', '2026-05']],
  ['2026-05-11', [], ['2026-05']],
  ['2026-01-10', ['2026-01'], ['2025-12']],
  ['2026-01-31', ['2026-01'], []],
])('on %s, with %j rated, %j can be rated', (today, rated, open) => {
  const months = monthsOf(
    rated.map((ym) => ({ ym, evaluationCode: 'GOOD' })),
    dayjs(today),
  )
  expect(months.filter((month) => month.open).map(({ ym }) => ym)).toEqual(open)
  // The list holds the rated and the open months and no others, in order of time. Sorting as text
  // gives that order, as 2025-12 comes before 2026-01.
  expect(months.map(({ ym }) => ym)).toEqual([...rated, ...open].sort())
})
