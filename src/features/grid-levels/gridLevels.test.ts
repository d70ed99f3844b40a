/*
 * Plays the change of a grid's level and the assessment of pushed persons through the whole app,
 * against a sandbox backend. A test starts a world, opens the app in it under one role after
 * another, taps and writes as a user would, and then checks the screen, the requests sent and the
 * world's records. Those records are shared and live: a test changes them in mid-course to act as
 * a colleague, and `trouble` upsets a backend call. The last table checks `adjustGate` alone,
 * against a fixed time.
 */
import { screen, fireEvent } from '@testing-library/vue'
import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { systemUserApi } from '@/backend/userApi'
import { gridApi } from '@/features/grids/api'
import { gridReformApi } from '@/features/renovation/api'
import { responsibleApi } from '@/features/responsible/api'
import { dialogs } from '@/kit/dialogs'
import { topPage } from '@/kit/pages'
import { hasUnheard } from '@/ui/keptDrafts'
import { needHelpPersons } from '@sandbox/care/records'
import { gradings } from '@sandbox/grid-levels/gradings'
import { pushedPersons } from '@sandbox/grid-levels/pushed'
import { gridTurnFlow, gridTurns } from '@sandbox/grid-levels/turns'
import { grids } from '@sandbox/grids/records'
import { responsible } from '@sandbox/grids/responsible'
import type { World } from '@sandbox/machinery/world'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { dataQueryApi, gridGradingApi } from './api'
import { adjustGate, type GateFacts } from './gate'
import type { GridTurnDecision } from './records'

/**
 * `GRID` starts as 常态网格, the ordinary type, and `KEY_GRID` has responsible persons stored. Tests
 * rely on both, so other sandbox records can't simply take their place.
 */
const GRID = 'grid-990821100001-3'
const KEY_GRID = 'grid-990821100001-2'
const ROOM = '/grassrootsGovernance/gridManagement'
/**
 * The two roles of the township: the centre gives its opinion first, then its deputy secretary
 * decides.
 */
const CENTRE = 'xiangjizongzhizhongxin_06'
const DEPUTY = 'xiangjizongzhizhongxin_03'
/**
 * Leaving a page happens some time after the success message, so the path is polled rather than
 * read once.
 */
const gone = (path: string) => expect.poll(() => topPage()!.path).not.toBe(path)
const choose = async (name: string) => fireEvent.click(await screen.findByRole('radio', { name }))
/**
 * Takes the last match, because a search for a single element would fail where the same text
 * stands more than once.
 */
const tapText = async (text: string | RegExp) => fireEvent.click((await screen.findAllByText(text)).at(-1)!)
const tapLast = async (name: string) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1)!)
/** Picks somebody of the township's centre for the slot that was tapped. */
async function pickPerson(wait = 0) {
  await tapText('请选择责任人')
  await tapText('云溪乡综治中心')
  await fireEvent.click((await screen.findAllByText('选择'))[0]!)
  await write('请填写责任人包保要求......', '每月评估')
  // Holds the picker open before confirming, so that a delayed reply can arrive in the meantime.
  if (wait) await new Promise((resolve) => setTimeout(resolve, wait))
  await tap('确定')
}

test('a village asks for a key grid, the centre advises another type, and the deputy decides knowing both', async () => {
  const world = startWorld()
  // This is the world's own record, which is why the decision can be read from it at the end.
  const grid = grids(world).find(({ id }) => id === GRID)!

  // `adjustGate` lets this role ask for another type; others are told that the village's secretary
  // has to begin.
  as(world, 'cun_role1').open(`${ROOM}/guagouGrid/index?action=dttzsq`)
  await tapText(grid.name)
  await choose('重点网格')
  await write('请输入', '近期多起纠纷')
  await tap('提交到综治中心主任审核')
  await screen.findByText('动态调整申请成功')
  await gone(`${ROOM}/guagouGrid/adjustGridLevel`)
  // The form sends the type as a string, and `sentType` ends its name in a blank, so the blank
  // here belongs to the expected value.
  expect(sentTo(world, gridApi.gridDynamicApply)).toMatchObject([
    { gridType: '2', afterData: { gridTypeDesc: '重点网格 ' } },
  ])

  as(world, CENTRE).open('/pages/home/toDoReminder')
  await tap(new RegExp(`${grid.name}.*网格动态调整`))
  await screen.findByText('近期多起纠纷')
  // The centre has not decided yet, so there is no advice to show. The reason is awaited first, as
  // the absence would prove nothing on a page that is still loading.
  expect(screen.queryByText('综治中心建议')).toBeNull()
  await tap('动态调整审核意见')
  // Differs on purpose from the 重点网格 that was asked for, so that the deputy's page has two
  // distinct types to show.
  await choose('关注网格')
  // The village's secretary rates how the grid is put in order.
  await screen.findByRole('button', { name: '更换网格整治评估员' })
  await write('请填写审批意见', '情况属实')
  await tap('提交政法副书记审批')
  await tap('确认')
  await screen.findByText('操作成功')
  await gone('/grassrootsGovernance/gridExamine/adjustExamine')

  as(world, DEPUTY).open('/grassrootsGovernance/gridExamine/adjustExamineList')
  await tapText(grid.name)
  // Reads the value from the element after its label, which tells apart two types that stand on
  // the same page.
  const valueOf = async (label: string) => (await screen.findByText(label)).nextElementSibling!.textContent
  expect(await valueOf('拟申请调整类型')).toBe('重点网格')
  expect(await valueOf('综治中心建议')).toBe('关注网格')
  await screen.findByText('情况属实')
  await tap('动态调整审核意见')
  // The centre's advice, not the village's wish, is chosen beforehand for the deputy; he agrees
  // without touching it.
  await screen.findByRole('radio', { name: '关注网格', checked: true })
  await write('请填写审批意见', '同意')
  await tap('同意调整')
  await tap('确认')
  await screen.findByText('操作成功')
  await gone('/grassrootsGovernance/gridExamine/adjustExamine')

  expect(grid).toMatchObject({ gridType: 1, gridTypeDesc: '关注网格' })
  await tap('记录')
  await screen.findByText('常态网格 → 关注网格')
  // Each slot is filled once and in order; 4 is the assessor's, added to the first three in
  // `levelSlots`.
  expect(
    responsible(world)
      .get(GRID)!
      .map(({ targetUserSort }) => targetUserSort),
  ).toEqual([1, 2, 3, 4])

  as(world, 'cun_role1').open(`${ROOM}/guagouGrid/adjustGridLevel?gridId=${GRID}`)
  // Six months are 181 to 184 days, and one whole day fewer once some time has passed since the
  // change. Hence the last digit is left open.
  await screen.findByText(/^18\d 天$/)
  expect(screen.getByRole('button', { name: '未到调整时间' })).toHaveProperty('disabled', true)
})

// The centre repeats its step after the lost reply, since the turn goes on to the deputy. His step
// ends the turn, so he has nothing left to repeat.
test('whoever has lost the reply and his app takes his own step again, or finds that all is decided', async () => {
  const world = startWorld()
  // Looks for an application of this township that still waits at the centre, "20021".
  const turn = gridTurns(world).find(
    ({ regionCode, currFlowBizCode }) => regionCode.startsWith('990821100') && currFlowBizCode === '20021',
  )!
  async function decide() {
    await screen.findByRole('button', { name: '更换网格整治评估员' })
    await tap('提交')
    await tap('确认')
  }
  async function loseReply(role: string, operation: Parameters<typeof trouble>[1]) {
    // The last step is looked up on each call, because centre and deputy act at different steps of
    // the same turn.
    const { id: nodeId } = gridTurnFlow.stepsOf(world, turn).at(-1)!
    as(world, role).open(
      `/grassrootsGovernance/gridExamine/adjustExamine?nodeId=${nodeId}&withBizId=${turn.id}&buttonText=提交`,
    )
    await write('请填写审批意见', '近期纠纷多发，建议纳入重点网格集中整治')
    // Has to be set before `decide`, whose request is the one that loses its reply.
    trouble(world, operation, { unheard: true })
    await decide()
    await screen.findByText(/不会重复提交/)
    // The new start drops whatever the page held in memory, so what follows rests on what was kept
    // outside it.
    await reloadApp()
  }
  await loseReply(CENTRE, gridApi.dynamicTurnZZZX)
  await tap('继续')
  await decide()
  await screen.findByText('操作成功')
  // After both submissions the turn stands at the deputy, "20031", and not further.
  expect(turn.currFlowBizCode).toBe('20031')

  await loseReply(DEPUTY, gridApi.gridDynamicShenPizffsj)
  // Centre and deputy wrote the same words, so two matches mean that both opinions are on the
  // page.
  expect(await screen.findAllByText(/近期纠纷多发，建议纳入重点网格集中整治/)).toHaveLength(2)
  // No question whether to continue may come up and nothing may be kept as unheard. Status 0 below
  // shows that his single submission did arrive.
  expect(dialogs.modals).toEqual([])
  expect(hasUnheard()).toBe(false)
  expect(turn.status).toBe(0)
})

// Both rows end with the list of persons being read after a slot was filled by hand: once by a
// button, once through a new start.
test.each([
  ['once it is read again', async () => tapLast('重新加载')],
  ['once the app has started anew', reloadApp],
])(
  'an application is decided without what stands beside it, which leaves the filled slots alone %s',
  async (_, come) => {
    const world = startWorld()
    const turn = gridTurns(world).find(
      ({ regionCode, currFlowBizCode }) => regionCode.startsWith('990821100') && currFlowBizCode === '20021',
    )!
    // The type before may be unknown, and the page has to open with nulls in this JSON too.
    turn.beforeData = '{"gridType":null,"gridTypeDesc":null}'
    const before = responsible(world).get(turn.bizId)!
    trouble(world, gridReformApi.getGridTaskCount, { refuse: '暂无整治任务' })
    // With the stored persons unread, the first slot looks free and can be filled by hand.
    trouble(world, responsibleApi.queryListBizId, { refuse: '服务维护中' })

    as(world, CENTRE).open('/grassrootsGovernance/gridExamine/adjustExamineList')
    await tapText(turn.grid!.name)
    await tap('动态调整审核意见')
    await screen.findByText('暂无整治任务')
    await tap('添加第一责任人')
    await pickPerson()
    await screen.findByRole('button', { name: '移除第一责任人' })
    await come()
    await screen.findByRole('button', { name: '更换网格整治评估员' })
    expect(dialogs.modals).toEqual([])
    await write('请填写审批意见', '情况属实')
    await tap('提交政法副书记审批')
    await tap('确认')
    await screen.findByText('操作成功')
    const [sent] = sentTo(world, gridApi.dynamicTurnZZZX) as GridTurnDecision[]
    const { responsiblePersonVOS: persons } = sent!
    // `Number` evens out slots that come as strings or as numbers. The picked person and the
    // stored ones together fill 1 to 4 without a double.
    expect(persons.map(({ targetUserSort }) => Number(targetUserSort))).toEqual([1, 2, 3, 4])
    // The first slot keeps the person picked by hand, recognised by his requirement; the second
    // still has the stored one.
    expect(persons[0]!.requirement).toBe('每月评估')
    expect(persons[1]!.targetUserId).toBe(before[1]!.targetUserId)
    // Whoever is stored already is proposed anew.
    expect(persons.some((person) => 'id' in person)).toBe(false)
  },
)

test('whom a colleague has removed or replaced is no more proposed, also when the list came late', async () => {
  const world = startWorld()
  const [first, ...others] = responsible(world).get(KEY_GRID)!
  // The level is chosen before the list arrives, so reading it late must not undo what was chosen.
  trouble(world, responsibleApi.queryListBizId, { refuse: '服务维护中' })
  const gridData = JSON.stringify({ id: KEY_GRID, name: '网格', gridType: 0 })
  as(world, CENTRE).open(
    `/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/keyGridDetail?gridData=${gridData}`,
  )
  await choose('重点网格')
  await tapLast('重新加载')
  await tap('移除第一责任人')
  await tap('添加第一责任人')
  await pickPerson()
  await screen.findByRole('button', { name: '移除第一责任人' })
  // A colleague's change: the first slot now has another user, and of the others just one remains,
  // so the third is gone.
  responsible(world).set(KEY_GRID, [{ ...first!, targetUserId: others[0]!.targetUserId }, others[0]!])
  await tap('提交政法副书记审核')
  await screen.findByText(/这条信息已被其他人更新/)
  await tap('补充')
  // One button means that his own pick was kept and the colleague's new first person not put
  // beside it.
  expect(await screen.findAllByRole('button', { name: '移除第一责任人' })).toHaveLength(1)
  expect(screen.queryByRole('button', { name: '移除第三责任人' })).toBeNull()
})

test('a grid is entered with those who were added and without those who were removed, whenever the others are read', async () => {
  const world = startWorld()
  const [, second] = responsible(world).get(KEY_GRID)!
  // Called again before the second start, as the refusal no longer holds once a reading has
  // failed.
  const unread = () => trouble(world, responsibleApi.queryListBizId, { refuse: '服务维护中' })
  unread()
  as(world, CENTRE).open(`${ROOM}/gridGrading/addConfirmed?gridId=${KEY_GRID}`)
  await tap('添加责任人')
  await fireEvent.click(await screen.findByPlaceholderText('请选择责任人类型'))
  await tap('第三责任人')
  await pickPerson()
  await screen.findByRole('button', { name: /^移除/ })
  // This start reads the stored persons and has to join them with the one who was added before.
  await reloadApp()
  await tap(`移除${second!.targetUserName}`)
  unread()
  await reloadApp()
  await tap('重新加载')
  // Waits until the second reading is through; submitting earlier would test the form without the
  // stored persons.
  await expect.poll(() => screen.queryByText('服务维护中')).toBeNull()
  expect(dialogs.modals).toEqual([])
  await tap('提交乡镇政法副书记审核')
  await screen.findByText('提交成功！')
  // Stored were 1, 2 and 3. The second was removed and another third added, which leaves 1, 3 and
  // 3; on this form a slot may be held twice.
  expect(gradings(world)[0]!.persons.map(({ targetUserSort }) => Number(targetUserSort))).toEqual([1, 3, 3])
})

test('the centre proposes a level for a marked grid and the deputy confirms it', async () => {
  const world = startWorld()
  const grid = grids(world).find(({ id }) => id === 'grid-990821100001-3')!

  as(world, CENTRE).open('/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/index')
  await tap(/^筛选/)
  // An ordinary grid is looked for here, so the filter is widened to all of them before searching
  // by name.
  await fireEvent.click(await screen.findByRole('option', { name: '全部常态网格' }))
  await write('请输入网格名称查询', grid.name)
  await tapText(grid.name)
  await choose('关注网格')
  await screen.findByRole('button', { name: '更换网格整治评估员' })
  await tap('提交政法副书记审核')
  await screen.findByText('已研判处理')
  await gone('/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/keyGridDetail')

  as(world, DEPUTY).open('/pages/home/toDoReminder')
  await tap(new RegExp(`${grid.name}.*网格分级管理审核`))
  await tap('同意')
  await screen.findByText('操作成功')
  // The type is read after the deputy's consent; the centre's submission alone is a proposal.
  expect(grid.gridTypeDesc).toBe('关注网格')
})

test('a grid that the centre lets go by itself is confirmed as such, with an assessor who may answer for it too', async () => {
  const world = startWorld()
  const grid = grids(world).find(({ id }) => id === KEY_GRID)!

  as(world, CENTRE).open(`${ROOM}/gridGrading/addConfirmed?gridId=${KEY_GRID}`)
  await choose('常态网格')
  await tap('提交乡镇政法副书记审核')
  await screen.findByText('提交成功！')

  as(world, DEPUTY).open(`${ROOM}/gridGrading/confirmedApplyDetail?id=${KEY_GRID}`)
  expect(await screen.findByRole('radio', { name: '常态网格', checked: true })).toBeTruthy()
  // The button says "add" and not "replace", since no assessor was proposed with this grid.
  await tap('添加网格整治评估员')
  await pickPerson()
  await tap('同意')
  await screen.findByText('操作成功')
  expect(grid.gridTypeDesc).toBe('常态网格')
  // Skips the second and third person; the fourth is the assessor. He is the same user as the
  // first, which must be allowed across slots.
  const [first, , , assessor] = responsible(world).get(KEY_GRID)!
  expect(assessor!.targetUserId).toBe(first!.targetUserId)
})

test('the secretary of a village is proposed as assessor also while he has no role', async () => {
  const world = startWorld()
  const secretary = {
    id: 'user-x',
    name: '新任支书',
    organization: { id: 'village', name: '王家湾村' },
    roles: null,
  }
  // Replaces the backend's answer by a user whose `roles` is null, which code that goes through
  // the roles would stumble over.
  trouble(world, systemUserApi.getUserByRoleIdAndOrgID, { data: [secretary] })
  as(world, CENTRE).open('/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/index')
  await tap(/^筛选/)
  await fireEvent.click(await screen.findByRole('option', { name: '全部常态网格' }))
  await tapText(grids(world).find(({ id }) => id === GRID)!.name)
  await screen.findByText('新任支书')
})

test('whoever is picked as assessor takes the place of one who was proposed meanwhile', async () => {
  const { world } = openApp('/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/index', CENTRE)
  // The proposed assessor arrives after 300 ms, while `pickPerson(400)` still has the picker open.
  // So the proposal comes first and the pick is confirmed on top of it.
  trouble(world, systemUserApi.getUserByRoleIdAndOrgID, { delay: 300 })
  await tap(/^筛选/)
  await fireEvent.click(await screen.findByRole('option', { name: '全部常态网格' }))
  await tapText(grids(world).find(({ id }) => id === GRID)!.name)
  await tap('添加网格整治评估员')
  await pickPerson(400)
  expect(await screen.findAllByRole('button', { name: '更换网格整治评估员' })).toHaveLength(1)
})

test('how the responsible persons did is still marked when the phone has closed the app', async () => {
  const world = startWorld()
  const [first, second, third] = responsible(world).get(KEY_GRID)!
  // Same name and slot as the third person but another id, so a mark can't be restored by name and
  // slot alone.
  const namesake = { ...third!, id: 'namesake' }
  responsible(world).set(KEY_GRID, [first!, second!, third!, namesake])
  as(world, CENTRE).open(`${ROOM}/grid/adjustment?gridId=${KEY_GRID}`)
  const poor = await screen.findAllByRole('radio', { name: '差' })
  // These are positions, not grades: the second person and the namesake are marked as poor.
  for (const one of [1, 3]) await fireEvent.click(poor[one]!)
  // A colleague stores one of them anew.
  responsible(world).set(KEY_GRID, [first!, { ...second!, id: 'anew' }, third!, namesake])
  // The app starts without the list, so the marks have to outlast a time in which there are no
  // persons to attach them to.
  trouble(world, responsibleApi.queryListBizId, { refuse: '服务维护中' })
  await reloadApp()
  await choose('关注网格')
  // The slow reading lets the reason be written while the persons are still on their way.
  trouble(world, responsibleApi.queryListBizId, { delay: 100 })
  await tap('重新加载')
  await write('请输入', '整治见效')
  await tap('提交第一责任人审核')
  await screen.findByText('动态调整申请成功！')
  // 1 is good and 3 is poor. The second person keeps his mark although his id is now "anew", and
  // the third doesn't take over the namesake's.
  expect(sentTo(world, gridApi.gridDynamicApply)).toMatchObject([
    { evaluationVOList: [1, 3, 1, 3].map((evaluationCode) => ({ evaluationCode })) },
  ])
})

test('figures that cannot be read are no zeros, and hide no others', async () => {
  const { world } = openApp('/grassrootsGovernance/dataAnalysisApplication/analysisKeyPersonnel/index')
  await screen.findAllByRole('article')
  // Set after the list has appeared, because the list uses the same operation and would otherwise
  // meet the refusal itself.
  trouble(world, dataQueryApi.getPersonMoreCaseList, { refuse: '服务维护中' })
  await tapText('概览')
  await screen.findByText('服务维护中')
  const shown = (label: string) => screen.getByText(label).closest('p')!.textContent
  // A dash stands for the figure that was refused, while the other one is shown as a number.
  expect(shown('待研判')).toMatch(/^–人/)
  expect(shown('研判后纳入帮扶')).toMatch(/^\d+人/)
  await tap('重新加载')
  await expect.poll(() => shown('待研判')).toMatch(/^\d+人/)
  expect(screen.queryByText('服务维护中')).toBeNull()
})

test('nobody agrees to a proposal that he has not seen', async () => {
  const world = startWorld()
  // An opinion of this township that the deputy has not confirmed yet.
  const proposal = gradings(world).find(
    ({ grid, confirmed }) => grid.regionCode.startsWith('990821100') && !confirmed,
  )!
  proposal.verifyGridType = 1
  as(world, DEPUTY).open(`${ROOM}/gridGrading/confirmedApplyDetail?id=${proposal.grid.id}`)
  await screen.findByRole('radio', { name: '关注网格', checked: true })
  // Changes the proposal behind the open page, which still shows 关注网格 when he agrees.
  proposal.verifyGridType = 2
  await tap('同意')
  await screen.findByText(/这条信息已被其他人更新/)
  await screen.findByRole('radio', { name: '重点网格', checked: true })
  // His consent was given to the old level, so it must not have been stored for the new one.
  expect(proposal.confirmed).toBeUndefined()
})

// `lastFound` names a button that appears late on the page; waiting for it makes sure that the
// form has read what it begins with.
test.each([
  {
    page: '/grassrootsGovernance/dataAnalysisApplication/analysisKeyGrid/keyGridDetail',
    operation: dataQueryApi.verifyGridZZZXZR,
    lastFound: '更换网格整治评估员',
    button: '提交政法副书记审核',
    success: '已研判处理',
  },
  {
    page: `${ROOM}/gridGrading/addConfirmed`,
    operation: gridGradingApi.addGridGradingConfirmed,
    lastFound: '添加责任人',
    button: '提交乡镇政法副书记审核',
    success: '提交成功！',
  },
] as const)(
  'nobody replaces an opinion that he has not seen, and his own is no news to him: $button',
  async ({ page, operation, lastFound, button, success }) => {
    const world = startWorld()
    const all = gradings(world)
    const ofColleague = all.find(
      ({ grid, confirmed }) => grid.regionCode.startsWith('990821100') && !confirmed,
    )!
    const { grid } = ofColleague
    // Taken out so that the form begins without the colleague's opinion, and put back later as if
    // it had just arrived.
    all.splice(all.indexOf(ofColleague), 1)
    const gridData = JSON.stringify({ id: grid.id, name: grid.name, gridType: 0 })
    // One page reads `gridData` and the other `gridId`, so the address carries both.
    as(world, DEPUTY).open(`${page}?gridId=${grid.id}&gridData=${gridData}`)
    await choose('重点网格')
    await screen.findByRole('button', { name: lastFound })
    all.unshift(ofColleague)
    await tap(button)
    await screen.findByText(/这条信息已被其他人更新/)
    await screen.findByText(/再次提交将替换原意见/)
    await screen.findByRole('button', { name: lastFound })
    // The first tap sent no opinion: the colleague's is still at the front. It led to the notice
    // and the new reading instead.
    expect(all[0]).toBe(ofColleague)

    // This time the opinion arrives but its reply doesn't, so the next tap meets his own among the
    // earlier ones. `earlierOpinions` leaves his own out of the count.
    trouble(world, operation, { unheard: true })
    await tap(button)
    await screen.findByText(/不会重复提交/)
    await tap(button)
    await screen.findByText(success)
    // One of the colleague and one of his own; the repeated submission has added no third.
    expect(all.filter((grading) => grading.grid === grid)).toHaveLength(2)
  },
)

test('an opinion goes out also while the earlier ones cannot be read', async () => {
  const world = startWorld()
  const { grid } = gradings(world).find(({ grid }) => grid.regionCode.startsWith('990821100'))!
  as(world, DEPUTY).open(`${ROOM}/gridGrading/addConfirmed?gridId=${grid.id}`)
  await choose('重点网格')
  // A failure with a status code is passed over by `unlessLost`, and `readStanding` goes on with
  // what the form began with.
  trouble(world, dataQueryApi.getGridVerifyRecord, { status: 500 })
  await tap('提交乡镇政法副书记审核')
  await screen.findByText('提交成功！')
})

// An empty reason marks the page on which the test has none to fill in.
test.each([
  { page: 'grid/adjustment', reason: '整治见效', button: '提交第一责任人审核' },
  { page: 'gridGrading/addConfirmed', reason: '', button: '提交乡镇政法副书记审核' },
] as const)('no grid goes down by $page before its work was rated', async ({ page, reason, button }) => {
  openApp(`${ROOM}/${page}?gridId=grid-990821100001-4`, CENTRE)
  await choose('常态网格')
  if (reason) await write('请输入', reason)
  await tap(button)
  await screen.findByText('整治评估次数未达标')
})

const PERSONS = '/grassrootsGovernance/dataAnalysisApplication/analysisKeyPersonnel'
/**
 * Ends on the open assessment form and returns the live record. The person must have no assessment
 * and not be in help yet, as either would change the course of the tests; `idCard` there equals
 * the pushed person's `id`.
 */
async function assessSomebody(world: World) {
  const person = pushedPersons(world).find(
    ({ id, regionCode, records }) =>
      regionCode.startsWith('990821100') &&
      !records.length &&
      !needHelpPersons(world).some(({ idCard }) => idCard === id),
  )!
  as(world, CENTRE).open(`${PERSONS}/index`)
  await write('请输入姓名查询', person.name)
  await tapText(person.name)
  await tap('研判处理')
  return person
}

test('whoever assesses a person whom a colleague has taken in meanwhile comes back to the list', async () => {
  const world = startWorld()
  const person = await assessSomebody(world)
  await choose('不纳入')
  await write('请输入', '邻里纠纷')
  // A colleague's entry for the same person, made while the form is open.
  needHelpPersons(world).push({ ...needHelpPersons(world)[0]!, idCard: person.id })
  await tap('提交')
  await screen.findByText(/已存在帮扶对象当中/)
  // Read without polling: the list must be on top by the time the message is seen.
  expect(topPage()!.path).toBe(`${PERSONS}/index`)
  await screen.findByText('已在帮扶，未研判')
})

test.each([
  { status: '纳入帮扶', helps: true },
  { status: '不纳入', helps: false },
])('a person with several cases is assessed: $status', async ({ status, helps }) => {
  const world = startWorld()
  const person = await assessSomebody(world)
  // Both rows start with 纳入帮扶 in order to choose a grid. The second then switches to 不纳入, and the
  // grid chosen before must not go out with it.
  await choose('纳入帮扶')
  await write('请输入', '涉案')
  await tapText('请选择')
  await tap('选择王家湾村第一网格')
  await choose(status)
  trouble(world, dataQueryApi.verifyPerson, { lost: true })
  await tap('提交')
  await screen.findByText(/不会重复提交/)
  // Other words may make a second record.
  await write('请输入', '多次涉案')
  await tap('提交')
  // The words have changed since the lost attempt, so the app asks before it sends again.
  await tap('仍要提交')
  await tap('确定')
  await gone(`${PERSONS}/verify`)
  expect(person.records[0]).toMatchObject({ verifyContent: '多次涉案', verifyStatus: helps ? 'YES' : 'NO' })
  // Whoever is not taken in gets no grid.
  const gridName = helps ? '王家湾村第一网格' : ''
  // The last request counts, as the attempt that got lost may be listed before it.
  expect(sentTo(world, dataQueryApi.verifyPerson).at(-1)).toMatchObject({ gridName })
  expect(needHelpPersons(world).some(({ idCard }) => idCard === person.id)).toBe(helps)
})

/**
 * Noon on the last day of a month, which lets the table reach the edges: months of different
 * length and a limit that falls later on the same day.
 */
const now = new Date('2026-07-31 12:00:00').getTime()
const turned = (amount: number, unit: 'day' | 'month') =>
  dayjs(now).subtract(amount, unit).format('YYYY-MM-DD HH:mm:ss')
// Facts left out come from the defaults below, where `notice` is "NO"; an explicit undefined
// overrides that and means the count is not there yet. For example, a change on 2026-01-31 at
// 18:00 allows the next one on 07-31 at 18:00. Six hours are missing, `daysLeft` is 0, and so the
// label speaks of the six months instead of the days.
test.each<[Partial<GateFacts>, string, boolean, boolean?]>([
  [{ roleId: 'cun_role8', target: '2' }, '调整由村支书发起', false],
  [{ target: '2', lastTurnTime: turned(1, 'day'), notice: 'YES' }, '提交到综治中心主任审核', true],
  [{ lastTurnTime: turned(5, 'month') }, '未到调整时间', false],
  [{ lastTurnTime: turned(7, 'month'), notice: 'YES' }, '整治评估次数未达标', false],
  [{ lastTurnTime: turned(7, 'month') }, '提交到综治中心主任审核', true, true],
  [{ lastTurnTime: turned(7, 'month'), notice: '' }, '提交到综治中心主任审核', true, true],
  [{ lastTurnTime: turned(7, 'month'), notice: undefined }, '提交到综治中心主任审核', false],
  [{ lastTurnTime: '2026-01-31 18:00:00' }, '距离上次调整未满6个月', false],
  [{}, '提交到综治中心主任审核', true],
  [{ notice: '' }, '距离上次调整未满6个月', false],
])('%j: "%s", open: %s', (facts, label, isOpen, allowsLower = false) => {
  const gate = adjustGate({ roleId: 'cun_role1', target: '', notice: 'NO', now, ...facts })
  expect(gate).toMatchObject({ label, isOpen, allowsLower })
})
