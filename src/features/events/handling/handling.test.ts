/*
 * Takes events through the desks of township, county and prefecture and checks what each person
 * sees, what is sent and where the event lies next. A test starts a world, has `flow.bring` put an
 * event on a desk, opens a page as the person who sits there and acts through the screen. The
 * result is read from the messages, from the requests in `sentTo` and from the steps in the world.
 * An address names the event and, for whoever is to act on it, the step as well. Several people
 * often act in turn on one world, so the order of the calls matters, and a trouble has to be set
 * before the request that is to meet it.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { as, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import flow from '@sandbox/events/flow'
import { events } from '@sandbox/events/records'
import { givenTasks } from '@sandbox/tasks/records'
import { colleagues, userByRole, users, type User } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'
import { publishTaskApi } from '@/features/tasks/api'
import type { TaskToPublish } from '@/features/tasks/records'
import { pressBack, type PageAddress } from '@/kit/pages'
import { eventDetailApi, eventFlowV2Api as api } from '../api'

const PAGES = '/grassrootsGovernance/eventReport/eventhandle'
/**
 * The first nine digits that the region codes of one township share, so `eventIn()` also finds the
 * events of its villages.
 */
const TOWN = '990821100'
/**
 * Opinions are composed from this opening, the type of the event and a wording that depends on the
 * desk and on the kind of case. The tests compare the whole text, so punctuation counts: commas of
 * both widths occur, and not in the same places at each desk.
 */
const OPENING = '依据《岚江州矛盾纠纷和案(事)件分级分类办理流程》之规定，该类案(事)件属'

/** An event of a township that has no way yet. */
const eventIn = (world: World) =>
  events(world).find(({ regionCode, status }) => regionCode.startsWith(TOWN) && status === 3)!

test('a general event goes from the director through a deputy and a leader to two units', async () => {
  const world = startWorld()
  const event = eventIn(world)
  flow.bring(world, event.id, 'townTriage')
  // Reads the last step anew at each call, since each decision adds a step and the next person
  // needs the id of his own.
  const open = (who: User | string) =>
    as(world, who).open(
      `${PAGES}/detail/handleFlowModel?id=${event.id}&flowId=${flow.stepsOf(world, event).at(-1)!.id}` as PageAddress,
    )
  const leader = userByRole(world, 'xiangjizongzhizhongxin_05')
  const type = event.eventType

  open('xiangjizongzhizhongxin_06')
  await write('填写研判建议', '尽快处理')
  // The leader is filled in after the page has opened. Submitting before that could send the event
  // on without a target.
  await screen.findByDisplayValue(leader.name)
  await tap('提交至乡镇政法副书记审核')
  await screen.findByText(
    `本条案事件已流转至乡镇政法副书记【${userByRole(world, 'xiangjizongzhizhongxin_03').name}】审核办理！`,
  )
  // The advice the director has typed stands in the middle of the composed opinion. The target is
  // the leader whom he proposes for later, not the deputy who gets the event next.
  expect(sentTo(world, api.townZZZXZRSubmit)).toMatchObject([
    {
      content: `${OPENING}${type}案件，按一般案事件处置，尽快处理,建议分流至分管领导:${leader.name}分流办理,妥否，请乡镇政法副书记审核。`,
      type: 'ZCLZ',
      targetUserId: leader.id,
      eventTypeCode: event.eventTypeCode,
    },
  ])

  open('xiangjizongzhizhongxin_03')
  await tap('同意')
  await screen.findByText(`本条案事件已流转至乡镇分管领导【${leader.name}】审核办理！`)
  expect(sentTo(world, api.townZFFSJSubmit)).toMatchObject([
    {
      content: `${OPENING}${type}案件,按一般案事件处置，建议流转至分管领导${leader.name}进行分流交办`,
      type: 'ZCLZ',
    },
  ])

  open(leader)
  // A first tap with nothing filled in has to stop at the form. The placeholder of the limit has
  // the same words as its error, hence the selector for the error below.
  await tap('分流交办')
  await screen.findByText('请选择办理时限', { selector: '.van-field__error-message' })
  await fireEvent.click(screen.getByText('主办单位'))
  await tap(/云溪乡派出所/)
  await fireEvent.click(await screen.findByText('协办单位'))
  await screen.findByText('云溪乡司法所')
  // The police station was chosen as host by the user, so the choice of helpers leaves it out;
  // nobody is both.
  expect(screen.queryByRole('checkbox', { name: /派出所/ })).toBeNull()
  await fireEvent.click(screen.getByRole('checkbox', { name: /司法所/ }))
  await tap('确定')
  await fireEvent.click(await screen.findByText('办理时限', { selector: 'label' }))
  // The picker is confirmed with the day it opens on, so the test depends on no date.
  await tap('确定')
  await tap('分流交办')
  await screen.findByText('本条案事件已流转至主办单位：【云溪乡派出所】，协办单位【云溪乡司法所】办理！')

  // One decision makes two steps, the host's first and the helper's last. The tests below that
  // tell host from helper rely on this order.
  expect(flow.stepsOf(world, event).slice(-2)).toMatchObject([
    { step: 'townUnit', to: { orgName: '云溪乡派出所' } },
    { step: 'townUnit', to: { orgName: '云溪乡司法所' } },
  ])
})

test('whoever looks at an event after a lost reply finds that his step was taken', async () => {
  const world = startWorld()
  const event = eventIn(world)
  flow.bring(world, event.id, 'townTriage')
  const { id } = flow.stepsOf(world, event).at(-1)!
  as(world, 'xiangjizongzhizhongxin_06').open(
    `${PAGES}/detail/detail?id=${event.id}&flowId=${id}` as PageAddress,
  )
  await tap('乡镇综治中心主任研判')
  await screen.findByDisplayValue(userByRole(world, 'xiangjizongzhizhongxin_05').name)
  // The step is taken in the world, but the page does not hear of it and offers to send again.
  trouble(world, api.townZZZXZRSubmit, { unheard: true })
  await tap('提交至乡镇政法副书记审核')
  await screen.findByText(/不会重复提交/)
  pressBack()
  // Nothing was submitted a second time: the detail page has to find out by itself that the step
  // is done, and withdraw the button while the event stays in view.
  await expect.poll(() => screen.queryByRole('button', { name: '乡镇综治中心主任研判' })).toBeNull()
  await screen.findByText(event.title)
})

test('an event opens on a silent line without its step, which comes as soon as it can', async () => {
  const world = startWorld()
  const event = eventIn(world)
  flow.bring(world, event.id, 'townTriage')
  const step = flow.stepsOf(world, event).at(-1)!
  // The answer about the step takes 20 seconds and then says that it has been handled already. It
  // is set before the page opens, which asks for it at once.
  trouble(world, api.viewCommonFlowDetail, { data: { flow: { handleStatus: '已办' } }, delay: 20_000 })
  // The fake clock also runs on with real time; otherwise the waiting queries of the testing
  // library could stand still.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  as(world, 'xiangjizongzhizhongxin_06').open(
    `${PAGES}/detail/detail?id=${event.id}&flowId=${step.id}` as PageAddress,
  )
  await screen.findByText('办理情况')
  expect(screen.queryByText(event.title)).toBeNull()
  // After 6 of the 20 seconds the page no longer waits for the step and offers the button without
  // its answer.
  await vi.advanceTimersByTimeAsync(6000)
  await screen.findByRole('button', { name: '乡镇综治中心主任研判' })
  // Another 15 seconds make more than 20 in all, so the late answer has come, and the button has
  // to go because the step is done.
  await vi.advanceTimersByTimeAsync(15_000)
  vi.useRealTimers()
  await expect.poll(() => screen.queryByRole('button', { name: '乡镇综治中心主任研判' })).toBeNull()
  screen.getByText(event.title)
})

test('a unit that assists is not offered to close an event whose step is still on the way', async () => {
  const world = startWorld()
  const event = eventIn(world)
  flow.bring(world, event.id, 'townUnit')
  // The last step belongs to the unit that assists.
  const step = flow.stepsOf(world, event).at(-1)!
  trouble(world, api.viewCommonFlowDetail, { delay: 20_000 })
  vi.useFakeTimers({ shouldAdvanceTime: true })
  as(world, colleagues(world, step.to.orgId)[0]!).open(
    `${PAGES}/detail/detail?id=${event.id}&flowId=${step.id}` as PageAddress,
  )
  await vi.advanceTimersByTimeAsync(6000)
  // While the answer about the step is outstanding, the page can offer the handling, which is open
  // to both units, but not the closing, which is for the host.
  await screen.findByRole('button', { name: '办理' })
  expect(screen.queryByRole('button', { name: '案件办结' })).toBeNull()
  vi.useRealTimers()
})

test('two units work on an event at the same time; the host closes it, and the other finds it on top of his', async () => {
  const world = startWorld()
  const event = eventIn(world)
  // By its report time the event would lie far down in a list. Finding it on top at the end shows
  // that the order goes by what has happened since.
  event.reportTime = '2020-01-01 08:00:00'
  flow.bring(world, event.id, 'townUnit')
  // Only the open steps count here, the host's before the helper's, which is what the names on the
  // next line rest on.
  const steps = flow.stepsOf(world, event).filter(({ done }) => !done)
  const [host, helper] = steps.map(({ to }) => colleagues(world, to.orgId)[0]!) as [User, User]
  const open = (who: User, { id }: { id: string }) =>
    as(world, who).open(`${PAGES}/detail/detail?id=${event.id}&flowId=${id}` as PageAddress)

  open(helper, steps[1]!)
  await screen.findByRole('button', { name: '办理' })
  expect(screen.queryByRole('button', { name: '案件办结' })).toBeNull()
  await tap('办理')
  await write('请填写办理情况', '已组织调解')
  // The first record may have been stored although its reply is lost, so what is saved next
  // decides whether there will be one record or two.
  trouble(world, api.handleEventBL, { unheard: true })
  await tap('保存办理情况')
  await screen.findByText(/不会重复提交/)
  // Other words would stand beside those that may have arrived.
  await write('请填写办理情况', '已组织两次调解')
  await tap('保存办理情况')
  // Changed words can't be recognised as a repetition, so the user is warned of a further record
  // and may turn back.
  await screen.findByText(/会多出一条记录/)
  await tap('取消')
  // The words of the first attempt again: this time saving goes through without the warning.
  await write('请填写办理情况', '已组织调解')
  await tap('保存办理情况')
  await screen.findByText('案件办理情况保存成功!')

  open(host, steps[0]!)
  await tap('案件办结')
  await write('请填写办结说明', '双方和解')
  await tap('办结')
  await screen.findByText('案件办结成功!')
  // The host's closing ends the event as a whole, although the helper's step was still open.
  expect(event.statusDesc).toBe('办结')

  as(world, helper).open(`${PAGES}/handleList`)
  const [last] = await screen.findAllByRole('article')
  await fireEvent.click(within(last!).getByText(event.title))
  await fireEvent.click(await screen.findByText('查看更多办理情况'))
  // The helper finds the host's closing words beside his own record and the event's description. A
  // text may stand on the page more than once, hence `findAllByText`.
  for (const text of ['双方和解', '已组织调解', event.content]) await screen.findAllByText(text)
})

test.each(['detail/detail', 'view/view'])(
  'what was done about an event stands in %s also while the event itself is refused',
  async (page) => {
    const world = startWorld()
    const event = eventIn(world)
    // Only the event itself is refused. What was done about it is loaded separately and must not
    // disappear with it.
    trouble(world, eventDetailApi.getEventDetail, { refuse: '系统繁忙' })
    as(world, 'xiangjizongzhizhongxin_06').open(`${PAGES}/${page}?id=${event.id}` as PageAddress)
    await screen.findByText('系统繁忙')
    await screen.findByRole('heading', { name: '办理情况' })
  },
)

const unit = { host: '松岭县公安局', prefecture: '岚江州公安局' }
// Each row gives the role, the desk, the kind of case to tap, the operation that must be called,
// the type it must send and the end of the opinion. The same kind reads differently by tier: a
// major case names the secretary at the township, but nobody at the prefecture.
test.each([
  [
    ...(['xiangjizongzhizhongxin_06', 'townTriage', '重大案事件', api.townZZZXZRSubmit, 'ZDASJ'] as const),
    '案件，按重大案事件处置，建议提交乡镇党委书记:罗春花审核办理,妥否，请乡镇政法副书记审核。',
  ],
  [
    ...([
      'xianshizongzhizhongxin_05',
      'countyTriage',
      '一般案事件',
      api.countryZZZXZRSubmit,
      'ZCLZ',
    ] as const),
    `案件，按一般案事件处置，建议分流至主办单位：${unit.host}办理,妥否，请政法委副书记审核。`,
  ],
  [
    ...(['xianshizongzhizhongxin_05', 'countyTriage', '事权不在县市案事件'] as const),
    ...([api.countryZZZXZRSubmit, 'SQBZXS'] as const),
    '案件，按事权不在县市案事件处置，建议提交政法委书记:朱秀英审核办理,妥否，请政法委副书记审核。',
  ],
  [
    ...([
      'zhoujizongzhizhongxin_05',
      'prefectureTriage',
      '重大案事件',
      api.cityZZZXZRSubmit,
      'ZDASJ',
    ] as const),
    '案件，按重大案事件处置,妥否，请政法委副书记审核。',
  ],
])('%s finds at %s: %s', async (role, desk, found, operation, type, opinion) => {
  const world = startWorld()
  const event = eventIn(world)
  const step = flow.bring(world, event.id, desk)
  // Only a township has to say of what type an event is.
  if (type === 'SQBZXS') Object.assign(event, { eventType: '', eventTypeCode: '' })
  as(world, role).open(`${PAGES}/detail/handleFlowModel?id=${event.id}&flowId=${step.id}` as PageAddress)
  await fireEvent.click(await screen.findByText(found))
  // In these rows `ZCLZ` comes from the county, where the form asks for a host and a limit. The
  // other kinds at township and county go to a secretary, whose name is part of the opinion, so
  // the test waits for it before submitting. The prefecture names nobody, so there is nothing to
  // wait for.
  if (type === 'ZCLZ') {
    await tap(/主办单位/)
    await tap(new RegExp(unit.host))
    await tap(/办理时限/)
    await tap('确定')
  } else if (desk !== 'prefectureTriage') await screen.findByText(/^提交.*：.+/)
  await tap(/^提交至/)
  await screen.findByText(/审核办理！$/)
  // For `SQBZXS` the event's type was emptied above, so the opening is followed directly by `案件`,
  // and the county can still submit.
  expect(sentTo(world, operation)).toMatchObject([
    { content: `${OPENING}${event.eventType}${opinion}`, type },
  ])
})

// A post may be vacant at the very point where a proposal would name somebody. The event must move
// on all the same, with an empty id and name as its target.
test.each([
  [
    'xiangjizongzhizhongxin_06',
    'townTriage',
    'xiangjizongzhizhongxin_05',
    '一般案事件',
    api.townZZZXZRSubmit,
  ],
  [
    ...(['xianshizongzhizhongxin_05', 'countyTriage', 'xianshizongzhizhongxin_01', '重大案事件'] as const),
    api.countryZZZXZRSubmit,
  ],
] as const)(
  '%s hands on at %s while the post of %s is vacant',
  async (role, desk, vacant, found, operation) => {
    const world = startWorld()
    const event = eventIn(world)
    const step = flow.bring(world, event.id, desk)
    // Takes the vacant role from everybody, while the other posts of the same user remain. It has
    // to happen before the page opens and looks for the person.
    for (const user of users(world).values())
      user.posts = user.posts.filter(({ roleIds }) => !roleIds.includes(vacant))
    as(world, role).open(`${PAGES}/detail/handleFlowModel?id=${event.id}&flowId=${step.id}` as PageAddress)
    await fireEvent.click(await screen.findByText(found))
    await tap(/^提交至/)
    await screen.findByText(/审核办理！$/)
    expect(sentTo(world, operation)).toMatchObject([{ targetUserId: '', targetUserName: '' }])
  },
)

test('a county’s deputy hands an event down to another township, whose director sorts it anew', async () => {
  const world = startWorld()
  const event = eventIn(world)
  const step = flow.bring(world, event.id, 'countyReview')
  Object.assign(event, { ownerShipBelong: '0', bigEventFlag: 'NO' })
  // Refuses the first request for the step, so the page comes up without the proposal; loading
  // again gets through.
  trouble(world, api.viewCommonFlowDetail, { refuse: '系统繁忙' })
  as(world, 'xianshizongzhizhongxin_02').open(
    `${PAGES}/detail/handleFlowModel?id=${event.id}&flowId=${step.id}` as PageAddress,
  )
  // He doesn't decide before he can see what was proposed.
  await tap('重新加载')
  await fireEvent.click(await screen.findByText('交办乡镇综治中心'))
  await tap(/^乡镇综治中心/)
  await tap(/白杨镇综治中心/)
  await tap(/办理时限/)
  await tap('确定')
  await tap('同意')
  await screen.findByText('本条案事件已流转至【白杨镇综治中心】办理！')

  // Picks the third and the fourth colleague of the other township's centre, so the test depends
  // on the order in which the world lists them.
  const [, , leader, director] = colleagues(world, 'org-990821101000') as User[] as [User, User, User, User]
  as(world, director).open(`${PAGES}/index`)
  await fireEvent.click(await screen.findByText(event.title))
  await tap('乡镇综治中心主任研判')
  // The leader proposed now is the one of the new township, not of the one where the event began.
  await screen.findByDisplayValue(leader.name)
  await tap(/^提交至/)
  await screen.findByText(/审核办理！$/)
  // The event passes through triage once more and then lies with the new township's own deputy.
  expect(flow.stepsOf(world, event).at(-1)).toMatchObject({
    step: 'townReview',
    to: { orgName: '白杨镇综治中心' },
  })
})

test('a deputy lets the proposed helper lead, and chooses anew who assists him', async () => {
  const world = startWorld()
  const event = eventIn(world)
  const step = flow.bring(world, event.id, 'countyReview')
  Object.assign(event, { ownerShipBelong: '0', bigEventFlag: 'NO' })
  as(world, 'xianshizongzhizhongxin_02').open(
    `${PAGES}/detail/handleFlowModel?id=${event.id}&flowId=${step.id}` as PageAddress,
  )
  // Shows that the judicial bureau stands in the form as a proposed helper before the user touches
  // anything.
  await screen.findByRole('button', { name: '移除松岭县司法局' })
  await fireEvent.click(screen.getByText('流转至主办单位'))
  // A unit that was only proposed as helper is still offered as host. Choosing it takes it out of
  // the helpers, so `host` is now this bureau and `assist` is empty.
  await tap(/^松岭县司法局/)
  const assist = async (name: RegExp) => {
    await fireEvent.click(await screen.findByText('协办单位'))
    await fireEvent.click(await screen.findByRole('checkbox', { name }))
  }
  await assist(/民政局/)
  // Now the bureau is the user's own choice as host, no longer a mere proposal, so it is not
  // offered as a helper.
  expect(screen.queryByRole('checkbox', { name: /司法局/ })).toBeNull()
  await tap('确定')
  // The picker opens with the earlier choice ticked, so this second click takes the civil affairs
  // bureau out again. Only the public security bureau, ticked next, may appear in the message.
  await assist(/民政局/)
  await fireEvent.click(screen.getByRole('checkbox', { name: /公安局/ }))
  await tap('确定')
  await tap(/办理时限/)
  await tap('确定')
  await tap('同意')
  await screen.findByText('本条案事件已流转至主办单位：【松岭县司法局】，协办单位【松岭县公安局】办理！')
})

// The two pieces of advice lie on either side of 20 characters: the first has 3, the second 23.
// Only the long one is shown to its writer again when his decision comes too late.
test.each(['马上办', '请司法所今天到现场核实界桩 明天上午回复当事人'])(
  'who decides too late hears who was faster, and is back at his list: %s',
  async (advice) => {
    const world = startWorld()
    const event = eventIn(world)
    const step = flow.bring(world, event.id, 'townTriage')
    as(world, 'xiangjizongzhizhongxin_06').open(`${PAGES}/index`)
    await fireEvent.click(await screen.findByText(event.title))
    await tap('乡镇综治中心主任研判')
    await write('填写研判建议', advice)
    await screen.findByDisplayValue(userByRole(world, 'xiangjizongzhizhongxin_05').name)
    const other = userByRole(world, 'zongzhizhongxin_01')
    // A colleague takes the step behind the open form, which still believes it to be free. Only
    // the submission below can find that out.
    flow.take({ world, user: other }, step.id, 'propose')
    await tap(/^提交至/)
    await screen.findByText(new RegExp(`^该事项已由${other.name}办理`))
    // Longer advice would be a loss to its writer, so a dialog shows it again and has to be closed
    // before he goes on.
    if (advice.length > 20) {
      const told = within(await screen.findByRole('alertdialog'))
      told.getByText(advice)
      await fireEvent.click(told.getByRole('button'))
    }
    expect(within(document.body).getByPlaceholderText('请输入案件关键字查询')).toBeTruthy()
    // The list must also have been loaded anew, or the event that the colleague took would still
    // stand there.
    await expect.poll(() => screen.queryByText(event.title)).toBeNull()
  },
)

test('a secretary files a major event once the task for it has ended', async () => {
  const world = startWorld()
  const event = eventIn(world)
  const step = flow.bring(world, event.id, 'townSecretary')
  // Marks the event as major, which brings the button for publishing a task.
  Object.assign(event, { bigEventFlag: 'YES' })
  const detail = `${PAGES}/detail/detail?id=${event.id}` as PageAddress
  as(world, 'xiangjizongzhizhongxin_01').open(`${detail}&flowId=${step.id}` as PageAddress)
  for (const name of ['任务发布', '上报上级综治中心']) await screen.findByRole('button', { name })

  const [by, receiver] = colleagues(world, step.to.orgId) as [User, User]
  const task = {
    eventId: event.id,
    title: event.title,
    requirement: '',
    requirementFileList: [],
    taskSubVOList: [
      {
        receiveUserId: receiver.id,
        receiveUserName: receiver.name,
        receiveOrgId: step.to.orgId,
        receiveOrgName: step.to.orgName,
      },
    ],
  }
  await publishTaskApi.addMainTask(task as unknown as TaskToPublish)
  const { main, parts } = givenTasks(world).at(-1)!
  as(world, by).open(`${detail}&flowId=${step.id}` as PageAddress)
  await tap('办结归档')
  // Filing looks at the task anew at each tap. It stops first because the receiver has not
  // reported back, then because the task has not been ended, and then because the query itself is
  // refused; only the fourth tap opens the form.
  await screen.findByText(/^发布的任务还未反馈办理情况/)
  parts[0]!.taskSubStatus = 1
  await tap('办结归档')
  await screen.findByText(/点击“结束任务”/)
  main.taskStatus = 2
  // While the state of the task is unknown, filing must not go on as if there were no task.
  trouble(world, publishTaskApi.getAllSubTaskList, { refuse: '系统繁忙' })
  await tap('办结归档')
  await screen.findByText('系统繁忙')
  await tap('办结归档')
  // The opinion is put together from the task: when it was published and who received it.
  await screen.findByDisplayValue(
    `${OPENING}${event.eventType}案件,按重大案事件处置，已于${main.taskPublishTime}通过任务发布交办云溪乡综治中心—${receiver.name}进行办理，现已完成任务办理，案件处置完成，进行办结归档操作。`,
  )
  // The page beneath has a button with the same name, so the last one is taken, which belongs to
  // the form on top.
  await fireEvent.click((await screen.findAllByRole('button', { name: '办结归档' })).at(-1)!)
  await screen.findByText('案件办结归档成功!')
  expect(event.statusDesc).toBe('归档')

  // Whoever comes without a step, or too late, only looks.
  for (const address of [detail, `${detail}&flowId=${step.id}`]) {
    as(world, by).open(address as PageAddress)
    // Waits until the event is there; on a page still loading, missing buttons would prove
    // nothing.
    await screen.findByText(event.content)
    expect(screen.queryByRole('button', { name: /归档|发布/ })).toBeNull()
  }
})
