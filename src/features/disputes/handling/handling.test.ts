/*
 * Drives the dispute forms through the rendered app, against a sandbox world that keeps disputes,
 * steps and users. A test usually brings a dispute to some step, opens its page as a holder of
 * that step, taps and fills by visible text, and then checks the open step in the world and the
 * requests that were sent. Some tests also change the world behind an open page, which stands for
 * a colleague who acts at the same time. Each test starts its own world, so their order does not
 * matter.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { as, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import flow from '@sandbox/disputes/flow'
import { disputes, disputeTypes, FROM_PUBLIC } from '@sandbox/disputes/records'
import { userByRole, type User } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'
import { dictApi } from '@/backend/dictApi'
import { emit } from '@/kit/events'
import { openPage, pressBack, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { disputesApi } from '../api'

/**
 * Takes the last match, because a form opened from a page may repeat the text of the button that
 * opened it. Two taps on '审批拒绝' thus reach first the opening button and then the sending one.
 */
const tap = async (name: string | RegExp) => {
  // Waits until there is at least one match and rejects otherwise, so the last element exists.
  const found = await screen.findAllByRole('button', { name })
  return fireEvent.click(found.at(-1)!)
}
/** On the page on top: others below may show the same name. */
const choose = async (text: string) =>
  fireEvent.click(await screen.findByText(text, { selector: '.page:not([style*="display: none"]) *' }))
/**
 * The keys are placeholders. Fields are filled one after another, so that Vue has rendered one
 * update before the next field is looked up.
 */
const fill = async (texts: Record<string, string>) => {
  for (const [placeholder, text] of Object.entries(texts))
    await fireEvent.update(await screen.findByPlaceholderText(placeholder), text)
}
/**
 * The row is given as a pattern for its beginning, since the name of its button may go on after
 * the label. Units are picked in the given order, which is also the order expected in the request.
 */
const pickUnits = async (row: RegExp, ...names: string[]) => {
  await tap(row)
  for (const name of names) await choose(name)
  await tap('确定')
}
/**
 * Confirms the picker without moving it, so the day is whatever it opens with.
 */
const pickDay = async () => {
  await fireEvent.click(await screen.findByPlaceholderText('请选择办理时限'))
  await tap('确定')
}

/**
 * Finds the first dispute of one township, either from the public or not. It searches anew at each
 * call, so a later call gives the same record only while that still fits.
 */
const disputeOf = (world: World, isPublic = false) =>
  disputes(world).find(
    ({ happenRegionCode, reportStatusCategory }) =>
      happenRegionCode.startsWith('990821100') && (reportStatusCategory === FROM_PUBLIC) === isPublic,
  )!
/**
 * The latest step that is not done. With two units at work it is the second one's, and once all
 * steps are done it is undefined in spite of the `!`.
 */
const openStep = (world: World, id: string) =>
  flow.stepsOf(world, { id } as never).findLast(({ done }) => !done)!

/** Opens the dispute as whoever holds it now, or as somebody else. */
function take(world: World, id: string, page = 'handleDetail/handleDetailOne', user?: User) {
  const step = openStep(world, id)
  // Carries the step's id in both spellings, as tests open detail pages with `nodeid` and a form
  // with `nodeId`.
  const query = `id=${id}&nodeid=${step.id}&nodeId=${step.id}`
  as(world, user ?? flow.holdersOf(world, step)[0]!).open(
    `/disputesResolvePlatform/${page}?${query}` as never,
  )
  // Gives the step as it was on opening; after the form is sent, `openStep` finds the one that
  // follows.
  return step
}

/** One step: the button of its page, what is filled in, the button that sends it, and what is sent. */
interface Taken {
  open: string
  act?: () => Promise<unknown>
  /**
   * Left out where the sending button bears the same text as the opening one.
   */
  send?: string
  operation: keyof typeof disputesApi
  /**
   * Compared as a part of the request: further keys in objects are allowed, but arrays must match
   * in length.
   */
  body: object
  /** Whose turn it is then. */
  next: string
}

// The dispute climbs from township to county to prefecture because each says it is not its own,
// and then comes down again to two units. Each entry starts from the step that the one before it
// reached, so entries cannot be moved or left out singly.
test('a dispute goes through all levels and back, and each form sends what its step needs', async () => {
  const world = startWorld()
  const { id, type } = disputeOf(world)
  flow.bring(world, id, 'townTriage')

  // Written out and not taken from `OPENING`, so that a change to that constant makes this test
  // fail.
  const opening = '依据《岚江州矛盾纠纷排查化解分级分类管理办法》之规定，该类纠纷'
  const secretary = userByRole(world, 'xiangjizongzhizhongxin_01')
  const leader = userByRole(world, 'xiangjizongzhizhongxin_05')
  const countySecretary = userByRole(world, 'xianshizongzhizhongxin_01')
  const [county, town] = ['org-990821000000', 'org-990821100000']
  const [police, justice] = ['unit-990821100000-1', 'unit-990821100000-2']
  // Checks the end of a day and the shape of the date, not which day it is.
  const today = expect.stringMatching(/^\d{4}-\d\d-\d\d 23:59:59$/)
  const told = { 请填写申请人: '甲', 请填写被申请人: '乙', 请填写调解地点: '村委会' }

  const way: Taken[] = [
    {
      open: '矛盾纠纷研判分流',
      // Nobody picks the secretary; the form fills him in after the choice. Waiting for his name
      // keeps the test from sending before he is there.
      act: async () => {
        await choose('事权不在乡镇')
        await screen.findByDisplayValue(secretary.name)
      },
      send: '报送至政法副书记审核',
      operation: 'handleYpToZffsj',
      body: {
        disputesInfoVO: { ownerShipBelong: '1', typeId: type.innerId, typeName: type.text },
        controlMdjfBaseVO: {
          targetContent: `${opening}属于${type.text}建议分流至党委书记${secretary.name}妥否，请审核！`,
        },
        pendingVO: { nextOpType: '1002', targetUserId: secretary.id, targetOrgId: town },
      },
      next: 'townReview',
    },
    {
      open: '矛盾纠纷转办审核',
      send: '上报党委书记',
      operation: 'handleflowZffsjNibao',
      body: { controlMdjfBaseVO: { targetContent: '同意！', targetUserId: secretary.id } },
      next: 'townSecretary',
    },
    {
      open: '事权不在乡镇上报审核',
      send: '上报审核',
      operation: 'handleshangbaoNosp',
      body: {
        ownerShipBelong: '1',
        targetOrgId: county,
        files: [],
        targetContent: `${opening}事权不在本乡镇，需上报上级协调处置。`,
      },
      next: 'countyTriage',
    },
    {
      open: '矛盾纠纷研判分流',
      // As in the township, the person appears by himself. No units or day are filled in, so the
      // request carries an empty list and an empty time.
      act: async () => {
        await choose('事权不在县市')
        await screen.findByDisplayValue(countySecretary.name)
      },
      send: '报送至政法副书记审核',
      operation: 'handleflowXsYpTozffsj',
      body: {
        disputesInfoVO: { ownerShipBelong: '2' },
        pendingVO: { nextOpType: '2001', targetUserId: countySecretary.id, targetOrgIds: [], limitTime: '' },
      },
      next: 'countyReview',
    },
    {
      open: '矛盾纠纷转办审核',
      send: '上报政法委书记',
      operation: 'handleflowXszffsjNiBao',
      body: { controlMdjfBaseVO: { targetUserId: countySecretary.id, limitTime: '' } },
      next: 'countySecretary',
    },
    {
      open: '事权不在县市上报审核',
      send: '上报审核',
      operation: 'handleshangbaoNosp',
      body: { ownerShipBelong: '2', targetOrgId: 'org-990800000000' },
      next: 'prefectureTriage',
    },
    {
      open: '矛盾纠纷研判分流',
      // The type is left alone here, so `type` is expected to be empty.
      act: async () => {
        await pickUnits(/^下级综治中心/, '松岭县综治中心')
        await pickDay()
      },
      send: '交办下级综治中心',
      operation: 'saveAssignData',
      body: {
        targetOrgIds: [county],
        targetOrgName: '松岭县综治中心',
        limitTime: today,
        type: '',
        targetContent: `${opening}属于${type.text}交办至下级综治中心松岭县综治中心办理！`,
      },
      next: 'countyTriage',
    },
    {
      open: '矛盾纠纷研判分流',
      // The county's form begins with choice '1', so handing down to townships has to be chosen
      // first.
      act: async () => {
        await choose('交办乡镇')
        await pickUnits(/^下级综治中心/, '云溪乡综治中心')
        await pickDay()
      },
      send: '报送至政法副书记审核',
      operation: 'handleflowXsYpTozffsj',
      body: {
        pendingVO: {
          nextOpType: '2003',
          targetOrgIds: [town],
          targetUserId: '',
          limitTime: today,
          targetOrgList: [{ orgId: town, orgName: '云溪乡综治中心' }],
        },
      },
      next: 'countyReview',
    },
    {
      open: '矛盾纠纷转办审核',
      send: '交办下级综治中心',
      operation: 'handleflowXszffsjJiaoban',
      body: { controlMdjfBaseVO: { targetOrgIds: [town], limitTime: today, assistOrgIds: [] } },
      next: 'townTriage',
    },
    {
      open: '矛盾纠纷研判分流',
      // The township's form begins with choice '0', so a leader can be picked at once.
      act: async () => {
        await tap(/^分管领导/)
        await tap(leader.name)
      },
      send: '报送至政法副书记审核',
      operation: 'handleYpToZffsj',
      body: { pendingVO: { nextOpType: '1001', targetUserId: leader.id } },
      next: 'townReview',
    },
    {
      open: '矛盾纠纷转办审核',
      operation: 'handleflowZffsjFenliu',
      body: { controlMdjfBaseVO: { targetUserId: leader.id } },
      next: 'townLeader',
    },
    {
      open: '矛盾纠纷转办督办',
      // From here two steps are open. `openStep` finds the later one, so the next entry is played
      // by the second unit.
      act: async () => {
        await pickUnits(/^行业站所/, '云溪乡派出所', '云溪乡司法所')
        await pickDay()
      },
      operation: 'saveAssignData',
      body: {
        targetOrgIds: [police, justice],
        targetOrgName: '云溪乡派出所、云溪乡司法所',
        limitTime: today,
      },
      next: 'townUnit',
    },
    {
      open: '调解失败拟帮扶当事人',
      act: () => fill({ ...told, 请填写本次调解结果: '没有谈拢' }),
      send: '调解失败、拟帮扶当事人',
      operation: 'handleCydwBanjieFailOne',
      body: { result: '没有谈拢', mediateResult: '', leaderUserId: leader.id, disputesInfoId: id, files: [] },
      next: 'townApproval',
    },
  ]
  // `send` falls back to the text of `open`.
  for (const { open, act, send = open, operation, body, next } of way) {
    // Opens the page anew as the present holder, since most steps belong to somebody else than the
    // one before.
    take(world, id)
    await tap(open)
    await act?.()
    await tap(send)
    // Sending ends after the tap returns, so this waits for the dispute to move before the request
    // is read.
    await expect.poll(() => openStep(world, id).step).toBe(next)
    // Looks at the latest request, because some operations occur twice on the way.
    expect(sentTo(world, disputesApi[operation]).at(-1)).toMatchObject(body)
  }

  // The leader gives it back to the unit, which settles it then; the other unit need not go on.
  take(world, id, 'submittedApproval/approval')
  await tap('审批拒绝')
  await tap('审批拒绝')
  await screen.findByText('已审批拒绝')
  expect(sentTo(world, disputesApi.submitApproval)).toMatchObject([{ content: '审批拒绝', izPass: '-1' }])
  // It returns to the unit that reported the failure, not to the first one in the assignment.
  expect(openStep(world, id).to.orgId).toBe(justice)

  take(world, id)
  await tap('调解成功综治中心归档')
  await fill({ ...told, 请填写调解结果: '谈拢了', 请填写协议内容: '恢复原状' })
  // Where the parties are brought together, the signal may be gone.
  trouble(world, dictApi.getDictionaries, { lost: true })
  // The way of fulfilment can be chosen although the dictionaries do not arrive; its text goes out
  // as the description, with an empty list of values.
  await tap(/^履行方式/)
  await tap('当场履行')
  await tap('调解成功、综治中心归档')
  await screen.findByText('矛盾纠纷调解成功,已提交至综治中心归档！')
  expect(sentTo(world, disputesApi.handleCydwBanjieSuccess)).toMatchObject([
    { mediateResult: '谈拢了', amount: 0, performTypeValueDesc: '当场履行', performTypeValues: [] },
  ])
  expect(disputeOf(world)).toMatchObject({ status: 0, flowStatus: 2 })
  // The first unit never acted, yet its step is closed too: one settlement ends the work of both.
  expect(openStep(world, id)).toBeUndefined()
})

test('a dispute from the public is accepted for a leader, or refused with a reply', async () => {
  const world = startWorld()
  const record = disputeOf(world, true)
  const { id } = record
  // Kept from before the form is sent, as the request has to name this step and not the one that
  // follows.
  const step = openStep(world, id)
  const leader = userByRole(world, 'xiangjizongzhizhongxin_05')
  take(world, id, 'handleDetail/handleDetailTwo')
  await tap('受理')
  // Sent without a leader on purpose; the required message has to stop it.
  await tap('报送政法副书记审核')
  await screen.findByText('请选择分管领导', { selector: '.van-field__error-message' })
  // The type is corrected behind "+ 补充信息" after that, also where another one was chosen here before.
  const [type, other] = disputeTypes.filter(({ innerId }) => innerId !== record.type.innerId)
  await tap(/^纠纷类型/)
  await tap(other!.text)
  await screen.findByDisplayValue(other!.text)
  record.type = type!
  // Tells the open form that the dispute has changed. The corrected type then replaces the user's
  // own choice without any dialog.
  emit('refreshDetail')
  await screen.findByDisplayValue(type!.text)
  expect(screen.queryByRole('alertdialog')).toBeNull()
  await tap(/^分管领导/)
  await tap(leader.name)
  await tap('报送政法副书记审核')
  await expect.poll(() => openStep(world, id).step).toBe('townReview')
  // The array is matched as a whole, so there was one request, and the earlier tap without a
  // leader sent nothing.
  expect(sentTo(world, disputesApi.handleYpToZffsj)).toMatchObject([
    {
      disputesInfoVO: { typeId: type!.innerId, typeName: type!.text },
      controlMdjfBaseVO: { sourceNodeId: step.id, targetOrgIds: ['org-990821100000'] },
    },
  ])

  // Accepted once, it goes on like all others, also after a mediation that fails.
  expect(record.reportStatusCategory).toBe('')

  // Needs another public report that still waits for triage, as the first has moved on. `?.`
  // covers disputes with no open step.
  const refused = disputes(world).find(
    (dispute) =>
      dispute.reportStatusCategory === FROM_PUBLIC && openStep(world, dispute.id)?.step === 'townTriage',
  )!
  take(world, refused.id, 'handleDetail/handleDetailTwo')
  await tap('不予受理')
  // The reply begins filled, so it is emptied first to bring up the required message.
  await fill({ '请填写回复不予受理的原因！': '' })
  await tap('不予受理')
  await screen.findByText('请填写回复不予受理的原因！', { selector: '.van-field__error-message' })
  await fill({ '请填写回复不予受理的原因！': '请拨打12345。' })
  await tap('不予受理')
  await screen.findByText('本条矛盾纠纷已回复公众不予受理！')
  expect(refused).toMatchObject({ status: 0, statusDesc: '不予受理' })
})

// Runs once for each thing that the colleague may have done: passed the report on, or refused it.
test.each(['propose', 'refuse'])(
  'a report of the public on which a colleague was faster (%s) says so, and offers nothing more',
  async (move) => {
    const world = startWorld()
    const record = disputeOf(world, true)
    const { id } = record
    const { id: nodeid } = take(world, id, 'handleDetail/handleDetailTwo')
    const [holder] = flow.holdersOf(world, openStep(world, id))
    const { id: userId } = userByRole(world, 'xiangjizongzhizhongxin_03')
    await tap('不予受理')
    await fill({ '请填写回复不予受理的原因！': '请拨打12345。' })
    // Acts on the world directly, so the page that is already open learns of it only when it
    // sends.
    flow.take({ world, user: holder! } as never, nodeid, move, { to: { orgId: 'org-990821100000', userId } })
    record.reportStatusCategory = ''
    await tap('不予受理')
    await screen.findByText(/该事项已由.+办理/)

    // Opens the page again with the id of the step that is over, as an old link or list would.
    as(world, holder!).open(
      `/disputesResolvePlatform/handleDetail/handleDetailTwo?id=${id}&nodeid=${nodeid}` as never,
    )
    await screen.findByRole('heading', { name: '办理情况' })
    // The pattern ends in '受理' and so rules out both accepting and refusing.
    expect(screen.queryByRole('button', { name: /受理$/ })).toBeNull()
    // A report that was passed on can still be supplemented; a refused one cannot.
    expect(screen.queryAllByRole('button', { name: '+ 补充信息' })).toHaveLength(move === 'propose' ? 1 : 0)
  },
)

// The same check for an ordinary dispute and for a public report, which differ in page and
// buttons.
test.each([
  { page: 'handleDetail/handleDetailOne', open: '矛盾纠纷研判分流', send: '报送至政法副书记审核' },
  { page: 'handleDetail/handleDetailTwo', open: '受理', send: '报送政法副书记审核' },
])(
  'a type that a colleague corrects while $open is being filled in is the one that goes out',
  async (form) => {
    const world = startWorld()
    const record = disputeOf(world, form.open === '受理')
    // A public report is found at its triage already; an ordinary dispute has to be brought there.
    if (form.open !== '受理') flow.bring(world, record.id, 'townTriage')
    const leader = userByRole(world, 'xiangjizongzhizhongxin_05')
    take(world, record.id, form.page)
    await tap(form.open)
    await tap(/^分管领导/)
    await tap(leader.name)
    const type = disputes(world).find((dispute) => dispute.type.innerId !== record.type.innerId)!.type
    // No event follows this change, so the form still holds the old type when it is sent.
    record.type = type
    await tap(form.send)
    await screen.findByText(/这条信息已被其他人更新/)
    // The first attempt is held back before any request, so no proposal with the old type gets
    // out.
    expect(sentTo(world, disputesApi.handleYpToZffsj)).toEqual([])
    // The public's form stands behind its button again.
    if (form.open === '受理') await tap(form.open)
    await screen.findByDisplayValue(type.text)
    // Only the type is renewed; the leader who was picked stays.
    await screen.findByDisplayValue(leader.name)
    await tap(form.send)
    await expect.poll(() => openStep(world, record.id).step).toBe('townReview')
    // One request in all, with the new type in its fields as well as in the proposal's text.
    expect(sentTo(world, disputesApi.handleYpToZffsj)).toMatchObject([
      {
        disputesInfoVO: { typeId: type.innerId, typeName: type.text },
        controlMdjfBaseVO: { targetContent: expect.stringContaining(`属于${type.text}`) },
      },
    ])
  },
)

test('the second of two units comes too late: it hears who was faster and is back at its list', async () => {
  const world = startWorld()
  const dispute = disputeOf(world)
  dispute.name = '两家的围墙'
  const given = flow.bring(world, dispute.id, 'townLeader')
  const to = [1, 2].map((number) => ({ orgId: `unit-990821100000-${number}` }))
  // Assigns both units directly in the world, which opens two steps at once.
  flow.take({ world, user: flow.holdersOf(world, given)[0]! }, given.id, 'assign', { to })
  // The last two steps are those of the units, in the order in which they were assigned.
  const [first, second] = flow.stepsOf(world, dispute).slice(-2)
  const [faster, slower] = [first!, second!].map((step) => flow.holdersOf(world, step)[0]!)

  // Starts from the list, because the test ends by checking that the user is back there.
  as(world, slower!).open('/disputesResolvePlatform/handleList/handleWaitList')
  await fireEvent.click(await screen.findByText('两家的围墙'))
  await tap('调解失败拟帮扶当事人')
  const told = { 请填写申请人: '甲', 请填写被申请人: '乙', 请填写调解地点: '村委会' }
  await fill({ ...told, 请填写本次调解结果: '没有谈拢' })
  // A plain refusal, of a backend whose timeline names no steps.
  trouble(world, disputesApi.handleCydwBanjieFailOne, { refuse: '请稍后再试' })
  trouble(world, disputesApi.getTimeline, { data: { timeline: [{ status: 2101 }, { status: 2201 }] } })
  // An ordinary refusal shows its message and leaves the form with its text, so that the user can
  // try again.
  await tap('调解失败、拟帮扶当事人')
  await screen.findByText(/请稍后再试$/)
  await screen.findByDisplayValue('没有谈拢')

  // Now the other unit settles the dispute, so the same tap meets a step that is over.
  flow.take({ world, user: faster! }, first!.id, 'settle')
  await tap('调解失败、拟帮扶当事人')
  await screen.findByText(new RegExp(`该事项已由${faster!.name}办理$`))
  // The search field identifies the list; the form is gone, and the settled dispute vanishes once
  // the list has loaded again.
  expect(screen.getByPlaceholderText('请输入当事人名称或案件编号查询')).toBeTruthy()
  expect(screen.queryByDisplayValue('没有谈拢')).toBeNull()
  await expect.poll(() => screen.queryByText('两家的围墙')).toBeNull()
})

test('a step that somebody has decided meanwhile is not decided again, and nothing goes to nobody', async () => {
  const world = startWorld()
  const { id } = disputeOf(world)
  const step = flow.bring(world, id, 'townTriage')
  const leader = userByRole(world, 'xiangjizongzhizhongxin_05')
  take(world, id)
  await tap('矛盾纠纷研判分流')
  await tap(/^分管领导/)
  await tap(leader.name)
  const other = userByRole(world, 'zongzhizhongxin_01')
  flow.take({ world, user: other }, step.id, 'propose')
  await tap('报送至政法副书记审核')
  // The text joins the form's own `refusal` with the reason, which names the colleague.
  await screen.findByText(`上报失败：该事项已由${other.name}办理`)
  const query = `id=${id}&nodeid=${step.id}`
  as(world, other).open(`/disputesResolvePlatform/handleDetail/handleDetailOne?${query}` as never)
  await screen.findByText('办理情况')
  expect(screen.queryByRole('button', { name: '矛盾纠纷研判分流' })).toBeNull()

  // A township without a deputy secretary.
  for (const deputy of flow.holdersOf(world, openStep(world, id))) deputy.posts = []
  // The colleague's move had taken the dispute to its review, so it is brought back for a second
  // run, now with no deputy to be found.
  flow.bring(world, id, 'townTriage')
  take(world, id)
  await tap('矛盾纠纷研判分流')
  await tap(/^分管领导/)
  await tap(leader.name)
  await tap('报送至政法副书记审核')
  await screen.findByText('没有找到政法副书记，无法报送审核')
})

// Covers three sources of a form's values: the proposal, what the user wrote before it came, and
// what was kept across a reload.
test('a review stands without its proposal, and takes it in late beside what was written; a choice of his own outlasts a reload without it', async () => {
  const world = startWorld()
  const { id } = disputeOf(world)
  const step = flow.bring(world, id, 'countyReview')
  const [deputy] = flow.holdersOf(world, step)
  const town = 'org-990821100000'
  // Names the unit by id and a single name text, without `targetOrgList`, so `unitsIn` has to
  // build the unit from these. The time is long past on purpose, for the question at the end.
  step.extra = {
    ownerShipBelong: '0',
    targetOrgIds: [town],
    targetOrgName: '云溪乡综治中心',
    limitTime: '2020-01-01 23:59:59',
  }
  trouble(world, disputesApi.queryNodeDetail, { refuse: '无权限' })
  // Opens the form itself and not the dispute's page, hence `nodeId` in the query.
  as(world, deputy!).open(
    `/disputesResolvePlatform/handleDetail/componentsPage/cityFSJIndex?nodeId=${step.id}&disputesInfoId=${id}` as never,
  )
  await screen.findByText('无权限')
  await fill({ 请填写审批意见: '同意，请尽快化解。' })
  // The second attempt succeeds and brings the proposal in, while the opinion written meanwhile
  // stays instead of the usual '同意！'.
  await tap('重新加载')
  await screen.findByText('云溪乡综治中心')
  await tap(/^下级综治中心/)
  await choose('白杨镇综治中心')
  await tap('确定')
  // Refused again, because the earlier refusal held for one request only. The choice must now come
  // from what was kept.
  trouble(world, disputesApi.queryNodeDetail, { refuse: '无权限' })
  await reloadApp()
  await screen.findByText('无权限')
  await screen.findByText('白杨镇综治中心')
  expect(screen.queryByText(/这里的内容已有更新/)).toBeNull()
  await tap('交办下级综治中心')
  // A day that has passed does not forbid sending, but the user has to confirm it.
  await screen.findByText(/^办理时限2020-01-01已经过了/)
  await tap('确定')
  await expect.poll(() => openStep(world, id).step).toBe('townTriage')
  // The list holds the chosen town alone, so the proposed one is not sent along, while the
  // proposed time is.
  expect(sentTo(world, disputesApi.handleflowXszffsjJiaoban)).toMatchObject([
    {
      controlMdjfBaseVO: {
        targetContent: '同意，请尽快化解。',
        targetOrgIds: ['org-990821101000'],
        targetOrgName: '白杨镇综治中心',
        limitTime: '2020-01-01 23:59:59',
      },
    },
  ])
})

test('whoever reads a dispute once more while he decides finds his words again, and is asked as he leaves the dispute', async () => {
  const world = startWorld()
  const { id } = disputeOf(world)
  const step = flow.bring(world, id, 'countyReview')
  const LIST = '/disputesResolvePlatform/handleList/handleWaitList'
  const DETAIL = '/disputesResolvePlatform/handleDetail/handleDetailOne'
  // The list lies below the dispute's page, so going back twice leads from the form to the list.
  as(world, flow.holdersOf(world, step)[0]!).open(LIST)
  openPage(DETAIL, { id, nodeid: step.id })
  // A function, so that polling reads the page on top anew each time.
  const path = () => topPage()!.path
  // Goes through the form twice, with a short and then a longer text; both have to be there when
  // it is opened again.
  for (const opinion of ['同意。', '同意，请司法局三日内上门调解，有困难及时报告。']) {
    await tap('矛盾纠纷转办审核')
    await fill({ 请填写审批意见: opinion })
    // Lets Vue take in the edit before the page is left.
    await nextTick()
    pressBack()
    await expect.poll(path).toBe(DETAIL)
    await tap('矛盾纠纷转办审核')
    await screen.findByDisplayValue(opinion)
    pressBack()
    await expect.poll(path).toBe(DETAIL)
  }
  // Phones close the app meanwhile.
  await reloadApp()
  // Leaving the form asked nothing, since its text is kept; leaving the dispute does ask, even
  // after a reload.
  pressBack()
  await screen.findByText(/返回后将不再保留/)
  // Leads back into the form with the longer text, the one written last.
  await tap('继续填写')
  await screen.findByDisplayValue(/三日内上门调解/)
  pressBack()
  await expect.poll(path).toBe(DETAIL)
  pressBack()
  await screen.findByText(/返回后将不再保留/)
  await tap('返回')
  await expect.poll(path).toBe(LIST)
  // Giving the text up also removes it from storage, so it cannot turn up later.
  expect(storage.get('written')).toEqual([])
})

test('whoever goes on as he leaves a dispute finds the text that he was asked about, and not the few words of another form', async () => {
  const world = startWorld()
  const { id } = disputeOf(world)
  flow.bring(world, id, 'townUnit')
  take(world, id)
  const result = '两次上门调解，双方对赔偿金额分歧较大，未能谈拢。'
  // The long text is written first and the single word last, so merely taking the latest form
  // would fail this test.
  for (const [open, texts] of [
    ['调解失败拟帮扶当事人', { 请填写本次调解结果: result }],
    ['调解成功综治中心归档', { 请填写调解结果: '好' }],
  ] as const) {
    await tap(open)
    await fill(texts)
    await nextTick()
    pressBack()
  }
  // The loop ends on the dispute's page, so this leaves the dispute and brings up the question.
  pressBack()
  await tap('继续填写')
  await screen.findByDisplayValue(result)
})

test('a type that was chosen before somebody went back to correct the dispute holds no longer', async () => {
  const world = startWorld()
  const record = disputeOf(world)
  flow.bring(world, record.id, 'townTriage')
  take(world, record.id)
  const [type, other] = disputeTypes.filter(({ innerId }) => innerId !== record.type.innerId)
  await tap('矛盾纠纷研判分流')
  await tap(/^纠纷类型/)
  await tap(other!.text)
  await screen.findByDisplayValue(other!.text)
  // Goes back while the chosen type is not yet sent; the record is then corrected with the form
  // closed.
  pressBack()
  record.type = type!
  await tap('矛盾纠纷研判分流')
  // The correction wins over the earlier choice, though other things written in a form outlast
  // going back, and no dialog asks about it.
  await screen.findByDisplayValue(type!.text)
  expect(screen.queryByRole('alertdialog')).toBeNull()
})
