/*
 * Drives the renovation pages as their users do, by taps, clicks and typed words, against a
 * sandbox world that answers for the backend. A test starts a world, signs a user in with `as` and
 * opens an address; several users may take turns on one world, so the next finds what the one
 * before has stored. Outcomes are read from the screen, from the requests that `sentTo` collects,
 * and from the sandbox's records, which tests also change directly to stand for a colleague's
 * work. `trouble` has to be set before the tap whose request it disturbs.
 */
import { fireEvent, screen, within } from '@testing-library/vue'
import dayjs from 'dayjs'
import { expect, test, vi } from 'vitest'
import { as, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { addPicture } from '@test/pictures'
import { tap, write } from '@test/hands'
import { responsible } from '@sandbox/grids/responsible'
import { users } from '@sandbox/prefecture/users'
import { renovationFlow } from '@sandbox/renovation/flow'
import { renovationTasks } from '@sandbox/renovation/records'
import type { World } from '@sandbox/machinery/world'
import { openPage, topPage } from '@/kit/pages'
import { gridReformApi } from './api'
import type { PublishedTask } from './records'

vi.mock('@/kit/recorder', () => ({
  LONGEST_NOTE: 60,
  // `note` is a promise of its own inside the result, so a recording can be over while its file is
  // still on its way.
  record: async () => ({ note: Promise.resolve(new File(['note'], 'note.mp3', { type: 'audio/mpeg' })) }),
}))

/**
 * The grid needs exactly three responsible persons: the first publishes, and the other two make up
 * the 2/2 that the first test looks for.
 */
const GRID = 'grid-990821100001-2'
const ROOM = '/grassrootsGovernance/gridManagement/guagouGrid'
/**
 * Leaving a page may come after its success message, so this polls the top page instead of looking
 * once.
 */
const gone = (name: string) => expect.poll(() => topPage()!.path).not.toBe(`${ROOM}/${name}`)

test('a task goes to two people, each reports with a picture, and its publisher rates both and the whole', async () => {
  const world = startWorld()
  const [first, ...others] = responsible(world).get(GRID)!
  const userOf = (id: string) => users(world).get(id)!
  // As a rule the village's secretary rates the work besides, and gets the task once all the same.
  const assessor = { ...others[0]!, id: 'assessor', targetUserSort: 4, targetUserSortDesc: '网格整治评估员' }
  // With persons A, B and C the list becomes A, B, C, B: the same user twice, in different slots.
  const all = [first!, ...others, assessor]
  responsible(world).set(GRID, all)

  as(world, userOf(first!.targetUserId)).open(`${ROOM}/distributeTasks?gridId=${GRID}`)
  await tap('发布整治任务')
  await screen.findByText('请选择发布对象')
  // An untouched form may show its hints but must not send anything.
  expect(sentTo(world, gridReformApi.addGridRenovateTask)).toEqual([])
  for (const hint of ['请选择开始时间', '请选择结束时间']) {
    await fireEvent.click(screen.getByPlaceholderText(hint))
    await tap('确定')
  }
  await write('请输入地点', '村委会')
  await write('请输入任务内容', '逐户排查')
  // Ticks the boxes of B, C and B again. `receiversOf` keeps only the first entry for each user
  // id, so the request names B and C.
  for (const box of screen.getAllByRole('checkbox').slice(1)) await fireEvent.click(box)
  // A colleague stores the same persons anew, and the phone closes the app.
  responsible(world).set(
    GRID,
    all.map((person) => ({ ...person, id: `${person.id}-anew` })),
  )
  // The filled form has to survive the restart. Its ticks still fit although every record now has
  // another id, because `boxOf` builds on slot and user id.
  await reloadApp()
  await tap('发布整治任务')
  await screen.findByText('网格整治任务发布成功')
  const [sent] = sentTo(world, gridReformApi.addGridRenovateTask) as PublishedTask[]
  expect(sent!.taskSubVOList.map(({ receiveUserId }) => receiveUserId)).toEqual(
    others.map(({ targetUserId }) => targetUserId),
  )

  for (const { targetUserId } of others) {
    as(world, userOf(targetUserId)).open('/pages/home/toDoReminder')
    await fireEvent.click((await screen.findAllByRole('button', { name: /网格整治/ }))[0]!)
    await screen.findByText('逐户排查')
    await write('请填写任务完成情况', '已排查二十户')
    await tap('提交办理情况')
    // Words alone are no complete report: the first tap only brings the hint, and the same form
    // goes through once it has a picture.
    await screen.findAllByText('请上传证明材料及附件')
    await addPicture()
    await tap('提交办理情况')
    await screen.findByText('办理成功')
    await gone('handleTask')
  }

  as(world, userOf(first!.targetUserId)).open(`${ROOM}/taskList`)
  await fireEvent.click((await screen.findAllByText('已办理2/2'))[0]!)
  const form = (await screen.findByRole('heading', { name: '整治任务评估', level: 2 })).closest('form')!
  expect(within(form).getAllByText('已排查二十户')).toHaveLength(2)
  // Saving is refused until every receiver has a mark for being there and the whole has a grade.
  await tap('保存评估记录')
  await screen.findAllByText('请对责任人评价')
  for (const radio of within(form).getAllByRole('radio', { name: '到达现场' })) await fireEvent.click(radio)
  await fireEvent.click(within(form).getByRole('radio', { name: '好' }))
  await tap('保存评估记录')
  await screen.findByText('评价成功')

  const { data: rated } = await gridReformApi.getGridEvaluateList({ id: GRID })
  expect(rated[0]).toMatchObject({ evaluationCode: 'GOOD', evaluationCodeDesc: '好' })
  // Compared with the world's clock, which need not agree with that of the machine.
  expect(dayjs(rated[0]!.createdDate).isSame(world.now(), 'day')).toBe(true)
})

/** A task on which one receiver still has to report. */
function openTask(world: World) {
  renovationFlow.reminders(world)
  const task = renovationTasks(world).find(({ gridId, evaluate }) => gridId === GRID && !evaluate)!
  const step = renovationFlow.stepsOf(world, task).find(({ done }) => !done)!
  // These are the sandbox's own records and not copies: what a test sets on `task` shows up in the
  // app, and what the app stores can be read from it.
  return {
    task,
    step,
    receiver: users(world).get(step.to.userId)!,
    publisher: users(world).get(task.createdById)!,
  }
}

test('a report that comes while its task is being rated counts, also after a request got lost', async () => {
  const world = startWorld()
  const { task, step, receiver, publisher } = openTask(world)
  as(world, publisher).open(`${ROOM}/estimateTask?taskId=${task.id}`)
  for (const radio of await screen.findAllByRole('radio', { name: '未到达现场' }))
    await fireEvent.click(radio)
  await fireEvent.click(screen.getByRole('radio', { name: '差' }))
  // A lost request never takes effect, so the task is still without a rating when the report comes
  // in.
  trouble(world, gridReformApi.saveGridTaskEvaluate, { lost: true })
  await tap('保存评估记录')
  await screen.findByText(/不会重复提交/)
  // The report has to fall between the two tries. The second one then stops, shows the new report
  // and stores nothing; only the third tap, made with the report in view, rates the task.
  renovationFlow.take({ world, user: receiver }, step.id, 'report', { content: '已排查二十户' })
  await tap('保存评估记录')
  await screen.findByText(/这条信息已被其他人更新/)
  await screen.findByText('已排查二十户')
  expect(task.evaluate).toBeUndefined()
  await tap('保存评估记录')
  await screen.findByText('评价成功')
  // The report sits deep inside the sent shares, so the whole request is searched as text.
  expect(JSON.stringify(sentTo(world, gridReformApi.saveGridTaskEvaluate))).toContain('已排查二十户')
})

test('a task goes to nobody who answers for the grid no more, also after a request got lost', async () => {
  const world = startWorld()
  const [first, second, third] = responsible(world).get(GRID)!
  as(world, users(world).get(first!.targetUserId)!).open(`${ROOM}/distributeTasks?gridId=${GRID}`)
  for (const hint of ['请选择开始时间', '请选择结束时间']) {
    await fireEvent.click(await screen.findByPlaceholderText(hint))
    await tap('确定')
  }
  await write('请输入地点', '村委会')
  await write('请输入任务内容', '逐户排查')
  for (const { targetUserName } of [second!, third!])
    await fireEvent.click(screen.getByRole('checkbox', { name: new RegExp(targetUserName) }))
  trouble(world, gridReformApi.addGridRenovateTask, { lost: true })
  await tap('发布整治任务')
  await screen.findByText(/不会重复提交/)
  // Whoever changes his words is asked before there may be two tasks.
  await write('请输入任务内容', '逐栋排查')
  await tap('发布整治任务')
  await screen.findByText(/会多出一条记录/)
  await tap('取消')
  // With the first words back, the next tap counts as a repeat of the lost request, and the
  // question about a second record stays away.
  await write('请输入任务内容', '逐户排查')
  // The second person was ticked but leaves the list here, so the repeat must not go out unseen:
  // one tap shows the change, and the next one sends.
  responsible(world).set(GRID, [first!, third!])
  await tap('发布整治任务')
  await screen.findByText(/这条信息已被其他人更新/)
  await tap('发布整治任务')
  await screen.findByText('网格整治任务发布成功')
  const sent = sentTo(world, gridReformApi.addGridRenovateTask) as PublishedTask[]
  // An array has to match in length too, so a share for the removed person would fail here.
  expect(sent.at(-1)!.taskSubVOList).toMatchObject([{ receiveUserId: third!.targetUserId }])
})

test('a voice note can say what is to be done, also while it is still on its way', async () => {
  const world = startWorld()
  const [first] = responsible(world).get(GRID)!
  as(world, users(world).get(first!.targetUserId)!).open(`${ROOM}/distributeTasks?gridId=${GRID}`)
  for (const hint of ['请选择开始时间', '请选择结束时间']) {
    await fireEvent.click(await screen.findByPlaceholderText(hint))
    await tap('确定')
  }
  await write('请输入地点', '村委会')
  await fireEvent.click(screen.getAllByRole('checkbox')[0]!)
  await tap('发布整治任务')
  // With neither words nor a note the content is missing; this shows that the note alone lets the
  // later tap through.
  await screen.findAllByText('请输入任务内容')
  await fireEvent.pointerDown(screen.getByRole('button', { name: /上传语音/ }))
  // Without this wait the tap could come before the upload has begun, and the test would prove
  // nothing about a note under way.
  await screen.findByLabelText('上传中')
  await tap('发布整治任务')
  await screen.findByText('网格整治任务发布成功')
  expect(sentTo(world, gridReformApi.addGridRenovateTask)).toMatchObject([
    { jobContent: '', audioList: [{ name: expect.any(String) }] },
  ])
})

test('a share is reported on also while its task can’t be read', async () => {
  const world = startWorld()
  const { step, receiver } = openTask(world)
  trouble(world, gridReformApi.getGridRenovateTaskDetail, { refuse: '系统维护中' })
  as(world, receiver).open(`${ROOM}/handleTask?id=${step.id}`)
  // The refusal is shown, yet the form has to stay usable: the share's id from the address is
  // enough to report.
  await screen.findByText('系统维护中')
  await write('请填写任务完成情况', '已排查二十户')
  await addPicture()
  await tap('提交办理情况')
  await screen.findByText('办理成功')
  expect(renovationFlow.find(world, step.id).done).toBeTruthy()
})

test('whoever has not reported yet when his task is rated still does', async () => {
  const world = startWorld()
  const { task, step, receiver } = openTask(world)
  as(world, receiver).open('/pages/home/toDoReminder')
  openPage(`${ROOM}/handleTask`, { id: step.id })
  await write('请填写任务完成情况', '已排查二十户')
  await addPicture()
  // The rating arrives after the form is filled and before it is sent, so the page can't have
  // known of it when it opened.
  task.evaluate = { evaluationCode: 'POOR', evaluationCodeDesc: '差', createdDate: task.endTime }
  await tap('提交办理情况')
  await gone('handleTask')
  expect(renovationFlow.find(world, step.id).done).toBeTruthy()
})

test('a task that a voice note tells says so in its list', async () => {
  const world = startWorld()
  const { task, publisher } = openTask(world)
  // `contentOf` falls back to 语音说明 only if the words are empty and a file of type `Audio` is
  // there, so both are set.
  task.jobContent = ''
  task.filesList = [{ fileId: 'voice-1', fileType: 'Audio', name: '语音1', fileName: '语音1' }]
  as(world, publisher).open(`${ROOM}/taskList`)
  await screen.findByText('语音说明')
})
