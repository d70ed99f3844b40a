/*
 * Plays warnings through the real pages against a sandbox world, then checks the screen, the
 * requests sent or the steps left in the flow. The test and the sandbox work on the same world, so
 * a person or step changed directly in it shows up on the pages opened afterwards. `as` and
 * `openApp` choose who is acting, and `trouble` puts a prepared reply, refusal or lost answer in
 * place of the normal one. The table at the end needs no app and calls `warnActions` alone.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { nextTick } from 'vue'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap } from '@test/hands'
import { addPicture } from '@test/pictures'
import { needHelpPersons } from '@sandbox/care/records'
import { userByRole, users } from '@sandbox/prefecture/users'
import flow, { warnings } from '@sandbox/warnings/flow'
import { foreground } from '@/kit/foreground'
import { openPage, pressBack, topPage, type PageAddress } from '@/kit/pages'
import { hasUnheard } from '@/ui/keptDrafts'
import { warnActions } from './actions'
import { earlyWarningApi } from './api'

const PAGES = '/grassrootsGovernance/needHelpPersonnel'
/**
 * Waits until the field with this placeholder exists, so it also serves as the wait for a page
 * that is still loading.
 */
const write = async (hint: string, text: string) =>
  fireEvent.update(await screen.findByPlaceholderText(hint), text)

// A village and a township role warn from different pages. `operation` is the key in
// `earlyWarningApi` whose request must have been sent, and `stage` the step that the township's
// deputy must then hold.
test.each([
  {
    role: 'cun_role1',
    page: 'hookUp/detail?pageTitle=挂钩帮扶对象预警&',
    reason: '村社区内未发现当事人',
    operation: 'launchEarlyWarning',
    stage: '10021',
  },
  {
    role: 'xiangjizongzhizhongxin_06',
    page: 'earlyWarning/earlyWarning?',
    reason: '乡镇内未发现当事人',
    operation: 'launchOutAreaEarlyWarning',
    stage: '10024',
  },
] as const)('$reason: everybody is told, and each level does its part', async (way) => {
  const world = startWorld()
  // The count of five matters twice: the request must name five receivers, and the third of them
  // later takes on the task.
  const person = needHelpPersons(world).find(
    ({ responsiblePeopleList, regionCode }) =>
      responsiblePeopleList.length === 5 && regionCode === '990821100001',
  )!
  // Keeps the order of the person's list, as the success message is expected to name the first
  // entry first.
  const responsible = person.responsiblePeopleList.map(({ targetUserId }) => users(world).get(targetUserId)!)
  const station = responsible[2]!

  as(world, way.role).open(`${PAGES}/${way.page}id=${person.id}` as PageAddress)
  // The reason 其他 demands a text of its own, so sending without one must show the error. A listed
  // reason then goes through with `warnContent` empty.
  await fireEvent.click(await screen.findByText('其他'))
  await tap('发出预警')
  await screen.findByText('请填写预警内容', { selector: '.van-field__error-message' })
  await fireEvent.click(screen.getByText(way.reason))
  await tap('发出预警')
  await screen.findByText(new RegExp(`发出预警成功，接收者：\\s*第一责任人：${responsible[0]!.name}`))
  const [sent] = sentTo(world, earlyWarningApi[way.operation])
  expect(sent).toMatchObject({ warnContent: '', targetUserIds: { length: 5 } })

  const warning = warnings(world).at(-1)!
  // Compares the record itself, so that to-dos from other warnings in the sandbox don't count.
  const openOf = (user: typeof station) =>
    flow.waiting({ world, user }).filter(({ record }) => record === warning)
  for (const user of responsible) expect(openOf(user)).toMatchObject([{ step: 'told' }])

  /** Somebody finds the warning among his to-dos and takes his step. */
  async function act(user: typeof station, button: string, hint: string, text: string, done: string) {
    as(world, user).open(`${PAGES}/earlyWarning/toDoList`)
    await fireEvent.click((await screen.findAllByText(warning.bizName))[0]!)
    // An empty `button` stands for ending a task: its field is on the detail page already, so
    // nothing has to be tapped to reach it.
    if (button) await tap(button)
    await write(hint, text)
    const buttons = { 上报: '预警上报', 办理任务: '任务办理', 工作要求: '工作要求' }
    // An empty `button` has no entry in `buttons` and falls back to 结束任务. For 工作要求 the button that
    // opens the form and the one that sends it have the same name, hence the last match.
    const all = await screen.findAllByRole('button', { name: buttons[button as '上报'] ?? '结束任务' })
    await fireEvent.click(all.at(-1)!)
    // Only ending a task asks for confirmation.
    if (!button) await tap('确定')
    await screen.findByText(done)
  }
  const deputy = userByRole(world, 'xiangjizongzhizhongxin_03')
  // Fetched before the task is given, because its id is the `sourceId` that the task hangs on.
  const [step] = openOf(deputy)
  expect(step!.step).toBe(way.stage)
  // Reading the notice and giving the task happen directly in the sandbox; the pages are exercised
  // from the station's 办理任务 onwards.
  flow.take({ world, user: station }, openOf(station)[0]!.id, '收阅')
  flow.giveTask({ world, user: deputy }, '发布任务', {
    sourceId: step!.id,
    note: '到车站和亲属家查找',
    noteFileIdList: [],
    limitTime: '2030-01-01 12:00:00',
    targetUsers: [{ userId: station.id, userName: station.name, orgId: station.current.orgId, orgName: '' }],
  })
  // The order is that of the work: the station does its task, the deputy ends it and only then
  // reports upwards, and the county's report comes before the secretary's demand.
  await act(station, '办理任务', '请输入拟办意见', '在亲属家找到', '预警任务办理成功')
  await act(deputy, '', '请输入结束内容', '人已联系上', '本次预警任务结束成功')
  await act(deputy, '上报', '请输入拟办意见', '请县里协调接回', '预警上报成功')
  const upper = userByRole(world, 'xianshizongzhizhongxin_02')
  await act(upper, '上报', '请输入拟办意见', '请书记明确责任', '预警上报成功')
  const secretary = userByRole(world, 'xianshizongzhizhongxin_01')
  await act(secretary, '工作要求', '请输入拟办意见', '每日报告一次', '工作要求发布成功')
  // Who answers for the person hears what is asked of him now; nothing else is left.
  for (const user of [...responsible, deputy, upper, secretary])
    expect(openOf(user).map(({ step }) => step)).toEqual(responsible.includes(user) ? ['demand'] : [])

  // Once he has another class, it stands beside its detail.
  person.levelName = warning.levelName === '帮扶一类' ? '帮扶二类' : '帮扶一类'
  as(world, deputy).open(`${PAGES}/earlyWarning/earlyWarningList?bizId=${person.id}`)
  await fireEvent.click((await screen.findAllByText(warning.bizName))[0]!)
  await screen.findByText('当前处置阶段')
  // Proves something only because the line before has waited for the page. `raisedFacts` prefers
  // the person's present class: a warning raised under 帮扶一类 now shows 帮扶二类.
  expect(screen.queryByText(warning.levelName)).toBeNull()
  await fireEvent.click(await screen.findByText('处置情况'))
  for (const told of ['每日报告一次', '请县里协调接回', '在亲属家找到', '到车站和亲属家查找'])
    expect((await screen.findAllByText(told)).length).toBeGreaterThan(0)
})

test('whoever ends a task while somebody else does gets his words back, also when he has looked elsewhere meanwhile', async () => {
  const world = startWorld()
  // With feature 1201 and status 2101 `warnActions` offers 结束任务, whatever `bizCode` says.
  const task = { id: 'step', bizCode: '10021', bizName: '乡镇任务办理', nodeFeature: 1201, receiveTime: '1' }
  trouble(world, earlyWarningApi.getFlowNodeOne, { data: { ...task, status: 2101 } })
  openApp(`${PAGES}/earlyWarning/detail?taskId=step`, 'xiangjizongzhizhongxin_03', world)
  const words = '人已在亲属家里找到，情绪稳定，由网格员每日回访。'
  await write('请输入结束内容', words)
  await tap('结束任务')
  await screen.findByText('是否要结束本次预警任务！')
  // Status 2201 is no longer open, so a step read again with it offers nothing.
  for (const _ of [1, 2]) trouble(world, earlyWarningApi.getFlowNodeOne, { data: { ...task, status: 2201 } })
  foreground.value = false
  // Lets watchers see `false` before it turns `true` again. Without this wait Vue would merge both
  // changes and nobody would notice a return to the foreground.
  await nextTick()
  foreground.value = true
  // The field must be gone before the confirmation is tapped; otherwise finding the words at the
  // end wouldn't show that they came back.
  await expect.poll(() => screen.queryByPlaceholderText('请输入结束内容')).toBeNull()
  trouble(world, earlyWarningApi.warnFlowFinishTask, { refuse: '该环节已被他人办理' })
  await tap('确定')
  await screen.findByText(words)
})

test('only who holds a step takes it, and only who knows the person warns', async () => {
  const { world } = openApp(`${PAGES}/earlyWarning/toDoList`, 'cun_role2')
  const [warning] = warnings(world)
  const step = flow.bring(world, warning!.id, '10031')
  // Somebody outside the prefix 990821, while the user belongs to a village role.
  const stranger = needHelpPersons(world).find(({ regionCode }) => !regionCode.startsWith('990821'))!
  // Calls the API without a page, so the refusal has to come from the backend and not from a
  // button that isn't there.
  const refusals = await Promise.all([
    earlyWarningApi.warnFlowShangBao({ sourceId: step.id, note: '上报', noteFileIdList: [] }),
    earlyWarningApi.launchEarlyWarning({
      bizId: stranger.id,
      warnContentCode: '2',
      warnContent: '',
      targetUserIds: stranger.responsiblePeopleList.map(({ id = '' }) => id),
    }),
  ])
  // A refusal arrives as a reply with a code. If it were a rejection, `Promise.all` would already
  // have thrown.
  expect(refusals).toMatchObject([{ code: 1 }, { code: 1 }])
})

test('whoever gets a warning sees the pictures that were sent along', async () => {
  const world = startWorld()
  const [warning] = warnings(world)
  const step = flow.bring(world, warning!.id, '10031')
  const [holder] = flow.holdersOf(world, step)
  as(world, holder!).open(`${PAGES}/earlyWarning/earlyWarningTask?taskId=${step.id}&type=report&back=1`)
  await write('请输入拟办意见', '请书记明确责任')
  await addPicture()
  await tap('预警上报')
  await screen.findByText('预警上报成功')
  // Read after the success message, when the newest step is the one that the report has brought
  // about.
  const next = flow.stepsOf(world, warning!).at(-1)!
  as(world, 'xianshizongzhizhongxin_01').open(`${PAGES}/earlyWarning/detail?taskId=${next.id}`)
  await screen.findByRole('img', { name: '图片1' })
})

test('a report whose reply got lost, from the older menu, waits no more once its step is seen to be done', async () => {
  const world = startWorld()
  const step = flow.bring(world, warnings(world)[0]!.id, '10031')
  const OLDER = '/grassrootsGovernance/wenkong/needHelpEarlyWarning'
  // Form and detail are both opened under the older addresses, which load the same components as
  // the newer ones.
  as(world, flow.holdersOf(world, step)[0]!).open(
    `${OLDER}/addWarningTask?taskId=${step.id}&type=report&back=1`,
  )
  await write('请输入拟办意见', '请书记明确责任')
  trouble(world, earlyWarningApi.warnFlowShangBao, { unheard: true })
  await tap('预警上报')
  await screen.findByText(/不会重复提交/)
  // The report must still count as unanswered after a reload, so it can't be held in memory alone.
  await reloadApp()
  expect(hasUnheard()).toBe(true)
  // Seeing the step is enough to settle it: nothing is sent again here.
  openPage(`${OLDER}/viewWarningDetail?taskId=${step.id}`)
  await expect.poll(hasUnheard).toBe(false)
})

test('whoever goes back from a step to the list that it was taken from is asked there, and by no list', async () => {
  const world = startWorld()
  const step = flow.bring(world, warnings(world)[0]!.id, '10031')
  const LIST = '/grassrootsGovernance/wenkong/needHelpEarlyWarning/earlyWarningList'
  as(world, flow.holdersOf(world, step)[0]!).open(LIST)
  await fireEvent.click((await screen.findAllByRole('button', { name: '上报' }))[0]!)
  await write('请输入拟办意见', '已由其子接到县城居住，电话核实属实，建议销号，每周回访一次')
  // Gives the typed text a tick to reach the component's state before going back.
  await nextTick()
  pressBack()
  await screen.findByText(/返回后将不再保留/)
  // The question holds the way back, so the form is still on top of the list.
  expect(topPage()!.path).not.toBe(LIST)
})

test("a grid's staff find those of whom they may warn", async () => {
  const { world } = openApp(`${PAGES}/earlyWarning/personnelList`, 'wg_01')
  const isOwn = ({ reGridId }: { reGridId: string }) => reGridId === 'grid-990821100001-1'
  const village = needHelpPersons(world).filter(({ regionCode }) => regionCode === '990821100001')
  await screen.findByText(village.find(isOwn)!.name)
  // Runs after one of the grid's own people has appeared; on a page still empty these checks would
  // pass without meaning.
  for (const { name } of village.filter((person) => !isOwn(person)))
    expect(screen.queryByText(name)).toBeNull()
})

test('a single person who was searched for is meant once the search key says that it is he', async () => {
  const { world } = openApp(`${PAGES}/earlyWarning/personnelList`, 'xiangjizongzhizhongxin_06')
  const township = needHelpPersons(world).filter(({ regionCode }) => regionCode.startsWith('990821100'))
  // Looks for a name that isn't contained in any other name of the township, so that searching for
  // it leaves exactly one hit.
  const { name } = township.find(
    ({ name }) => township.filter((one) => one.name.includes(name)).length === 1,
  )!
  await write('帮扶对象信息搜索', name)
  await expect.poll(() => screen.getAllByRole('article').length).toBe(1)
  // A single hit alone must not open anything, as the user may still be typing; only Enter below
  // moves on to the form.
  expect(topPage()!.path).toBe(`${PAGES}/earlyWarning/personnelList`)
  await fireEvent.keyPress(screen.getByPlaceholderText('帮扶对象信息搜索'), { key: 'Enter', keyCode: 13 })
  await screen.findByText('预警消息接收责任人')
})

test('somebody who is stored with a blank in his name is found', async () => {
  const { world } = openApp(`${PAGES}/earlyWarning/personnelList`, 'xiangjizongzhizhongxin_06')
  // Renames the person in the sandbox after the page was opened, so it is the search that must
  // cope with the blank.
  needHelpPersons(world).find(({ regionCode }) => regionCode.startsWith('990821100'))!.name = '郝 娜'
  await write('帮扶对象信息搜索', '郝 娜')
  await expect.poll(() => screen.getAllByRole('article').length).toBe(1)
  screen.getByText('郝 娜')
})

test('a step has arrived once it was seen, also where it asks nothing; and whoever warns above the townships speaks of his area', async () => {
  const world = startWorld()
  const step = flow.bring(world, warnings(world)[0]!.id, '10031')
  const [holder] = flow.holdersOf(world, step)
  // No `nodeFeature` is given, so `warnActions` passes every case and returns an empty list; the
  // receipt must be sent all the same, and just once.
  trouble(world, earlyWarningApi.getFlowNodeOne, { data: { id: step.id, status: 2101, bizCode: '10099' } })
  as(world, holder!).open(`${PAGES}/earlyWarning/detail?taskId=${step.id}`)
  await expect.poll(() => sentTo(world, earlyWarningApi.receiveEarlyWarning)).toEqual([{ sourceId: step.id }])

  as(world, 'xianshizongzhizhongxin_01').open(
    `/grassrootsGovernance/wenkong/needHelPersonnel/earlyWarning?id=${needHelpPersons(world)[0]!.id}`,
  )
  // For code 1 `reasonText` gives this wording to every level but the grid.
  await screen.findByText('辖区内未发现当事人')
})

test('a step that is refused tells why', async () => {
  const world = startWorld()
  trouble(world, earlyWarningApi.getFlowNodeOne, { refuse: '您无权查看该环节' })
  openApp(`${PAGES}/earlyWarning/nodeDetail?nodeId=warning-1`, 'xiangjizongzhizhongxin_06', world)
  await screen.findByText('您无权查看该环节')
})

/**
 * The base of the rows below: an open step whose feature sends `warnActions` to the `stages`
 * table.
 */
const stage = { status: 2101, bizName: '', nodeFeature: 1102, nodeCategory: 0 }
const notice = { ...stage, bizCode: '', nodeFeature: 1103, nodeFeatureDesc: '告知' }
// The rows trace the order of the checks. Code 10099 isn't in `stages` and yields nothing; 10021
// with status 2201 stops before the table is consulted; 10021 with feature 1202 and category 3
// gives 办理任务, since the feature decides before the code.
test.each([
  [{ ...stage, bizCode: '10011' }, ['发布任务']],
  [{ ...stage, bizCode: '10037' }, ['发布任务', '上报']],
  [{ ...stage, bizCode: '10034' }, ['工作要求']],
  [{ ...stage, bizCode: '10099' }, []],
  [{ ...stage, bizCode: '10021', status: 2201 }, []],
  [{ ...stage, bizCode: '10021', nodeFeature: 1202, nodeCategory: 3 }, ['办理任务']],
  [{ ...stage, bizCode: '10021', nodeFeature: 1201, nodeCategory: 2 }, ['结束任务']],
  [notice, ['收阅']],
  [{ ...notice, bizName: '乡镇党委书记收阅' }, []],
])('%j offers %j, and nothing to who only looks', (node, actions) => {
  expect(warnActions(node)).toEqual(actions)
  expect(warnActions(node, true)).toEqual([])
})
