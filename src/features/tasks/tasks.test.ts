/*
 * Plays the life of superior tasks through the rendered pages: publishing, reporting, ending,
 * switching organisation, and tasks that belong to an event. `publish` puts a finished task
 * straight into the world for tests that begin with its receivers, while `fillTask` fills in the
 * real form for those that test publishing. `trouble` is set up just before the request it should
 * disturb, so moving such a line changes what is tested. Expectations read the screen, the page
 * stack, the requests sent and the world's own records.
 */
import { fireEvent, screen } from '@testing-library/vue'
import { expect, test } from 'vitest'
import { as, openApp, reloadApp, sentTo, startWorld, trouble } from '@test/app'
import { tap, write } from '@test/hands'
import { addPicture } from '@test/pictures'
import eventFlow from '@sandbox/events/flow'
import { events } from '@sandbox/events/records'
import { givenTasks, newTask } from '@sandbox/tasks/records'
import flow from '@sandbox/tasks/flow'
import { userByAccount, userByRole, type User } from '@sandbox/prefecture/users'
import type { World } from '@sandbox/machinery/world'
import { dialogs } from '@/kit/dialogs'
import { goBack, openPage, topPage } from '@/kit/pages'
import { storage } from '@/kit/storage'
import { eventDetailApi, eventFlowV2Api } from '../events/api'
import { rememberPicture } from '@/ui/storedPictures'
import { publishTaskApi } from './api'
import type { TaskToPublish } from './records'

const PAGES = '/grassrootsGovernance/superiorTask'

/** A task of a township's director for two people. */
function publish(world: World, receivers: User[]) {
  const by = userByRole(world, 'xiangjizongzhizhongxin_06')
  const given = newTask(world, 1000, {
    title: '检查河道',
    requirement: '今天完成',
    eventId: '',
    by,
    time: world.now(),
    taskUrgentCode: '001',
    taskUrgentName: '紧急',
    taskEndTime: '2099-01-01 23:59:59',
    receivers: receivers.map(({ id, name, current: { orgId } }) => ({
      receiveUserId: id,
      receiveUserName: name,
      receiveOrgId: orgId,
      receiveOrgName: '云溪乡综治中心',
    })),
  })
  // Each receiver's part gets a flow step of its own, addressed to both person and organisation;
  // the tests later look for these steps in what waits for a user.
  for (const part of given.parts)
    flow.start({ world, user: by }, part, { to: { orgId: part.receiveOrgId, userId: part.receiveUserId } })
  givenTasks(world).push(given)
  // `main` and `parts` are the same objects that the world now holds, so a test can change the
  // task's state by assigning to them.
  return { by, ...given }
}

test('one of two receivers reports, the publisher reads it and ends the task, and the other one comes too late', async () => {
  const world = startWorld()
  const [head, deputy] = ['xiangjizongzhizhongxin_02', 'xiangjizongzhizhongxin_03'].map((role) =>
    userByRole(world, role),
  ) as [User, User]
  const { by, main, parts } = publish(world, [head, deputy])

  as(world, head).open(`${PAGES}/handleTask`)
  await tap(/检查河道/)
  await tap('上报')
  // The form asks for one thing at a time: the text first, and only when that is there, the
  // picture.
  expect(dialogs.toast).toBe('请填写办理情况')
  await fireEvent.update(await screen.findByPlaceholderText('请填写办理情况'), '河道已清理')
  await tap('上报')
  expect(dialogs.toast).toBe('请上传办理照片')
  await addPicture()
  await tap('上报')
  await screen.findByText('任务办理成功')
  expect(sentTo(world, publishTaskApi.taskSubHandle)).toMatchObject([
    { taskSubId: parts[0]!.id, completeInfo: '河道已清理', completeInfoFileIdList: [{ name: 'river.png' }] },
  ])

  // The deputy has the form open while the task ends.
  const late = as(world, deputy)
  late.open(`${PAGES}/handleTask`)
  await tap(/检查河道/)
  await fireEvent.update(await screen.findByPlaceholderText('请填写办理情况'), '马上去')
  // Ends the task in the world only; the open page does not learn of it until its report is
  // refused.
  main.taskStatus = 2
  await addPicture()
  await tap('上报')
  await screen.findByText('提交失败：主任务已结束，不能再上报')
  expect(topPage()!.path).toBe(`${PAGES}/handleTask`)
  // Set running again, because the publisher below needs a task that he can still end.
  main.taskStatus = 1

  // Some backends tell the reports, and the task of a part, only in the lists.
  trouble(world, publishTaskApi.viewMainTaskDetail, { data: main })
  as(world, by).open(`${PAGES}/publishList`)
  const listed = await screen.findByRole('button', { name: /检查河道/ })
  // Refused only after the list has been shown once. The detail reply carries no reports, so the
  // page has to ask the list for them; that fails here and succeeds on reloading.
  trouble(world, publishTaskApi.getMainTaskList, { refuse: '系统繁忙' })
  await fireEvent.click(listed)
  await screen.findByRole('button', { name: '结束任务' })
  await tap('重新加载')
  // One of two: the head's report went through, the deputy's was refused.
  await screen.findByText('已上报1/2')
  await screen.findByText('河道已清理')
  await tap('结束任务')
  await tap('结束')
  await screen.findByText('任务已结束')
  // Ending the task must also take away the step of the deputy, who never reported.
  expect(flow.waiting({ world, user: deputy }).filter(({ record }) => record === parts[1])).toEqual([])

  trouble(world, publishTaskApi.viewSubTaskDetail, { data: { id: parts[1]!.id } })
  late.open(`${PAGES}/dealModel?mainId=${parts[1]!.id}`)
  await screen.findByText('主任务已结束')
  expect(screen.queryByRole('button', { name: '上报' })).toBeNull()
})

test('a task that somebody got in another of his organisations leads him there, and back to itself', async () => {
  const world = startWorld()
  const both = userByAccount(world, '13800070005')!
  const [, village] = both.posts
  // The changed `current` is on a copy. The task is addressed to his second post, while he himself
  // still acts in the first, and that difference makes the page offer the switch.
  publish(world, [{ ...both, current: { orgId: village!.orgId, roleId: '' } }])

  as(world, both).open('/pages/home/toDoReminder')
  await tap(/检查河道 ?交给您在.*的岗位/)
  // Remembered before the switch, to prove afterwards that he stands on the same page with the
  // same query.
  const { path, query } = topPage()!
  expect(screen.queryByRole('button', { name: '上报' })).toBeNull()
  await tap('切换单位办理')
  await screen.findByPlaceholderText('请填写办理情况')
  expect(topPage()).toMatchObject({ path, query })
  expect(both.current.orgId).toBe(village!.orgId)
  await tap('上报')

  goBack()
  await screen.findByText('检查河道')
  // The task is still listed, but without the hint at another post, since he now acts in the
  // organisation that got it.
  expect(screen.queryByText(/检查河道 ?交给您在/)).toBeNull()
})

test('leaders of the law-popularisation group see what they published, its members only what they received', async () => {
  const world = startWorld()
  as(world, 'pfqj_gzz_zz').open(`${PAGES}/pfqjTaskIndex`)
  await tap('新建任务')
  expect(topPage()!.path).toBe(`${PAGES}/publishTask`)
  // What waits for him, as his tile says, comes first.
  storage.set('homepageOtherToDo', { mail: 0, taskSub: 2, adviceRecordCount: 0 })
  openPage(`${PAGES}/pfqjTaskIndex`)
  await expect.poll(() => screen.getByRole('tab', { selected: true }).textContent).toBe('待办任务')
  as(world, 'pfqj_gzz_zy').open(`${PAGES}/pfqjTaskIndex`)
  await screen.findAllByText(/任务来源/)
  // A member has a single list, so no tabs are drawn at all.
  expect(screen.queryByRole('tab')).toBeNull()
})

/**
 * Fills in the open publishing form up to the point of sending, which is left to the caller. The
 * receiver must belong to the unit opened here, as he is found by his account in its list.
 * Whatever title the form proposed is replaced, and the completion time is confirmed as the picker
 * offers it.
 */
async function fillTask(receiver: User) {
  await write('请填写交办事项', '先到现场看看')
  await write('请填写任务要求', '今天完成')
  await tap(/交办对象/)
  await tap(/云溪乡综治中心/)
  await fireEvent.click(await screen.findByText(receiver.account))
  await tap('确定')
  await tap(/完成时间/)
  await tap('确定')
}

test('a task with a picture whose reply was lost with the app is published once', async () => {
  const { world } = openApp(`${PAGES}/publishTask`)
  await fillTask(userByRole(world, 'xiangjizongzhizhongxin_03'))
  await addPicture()
  // The backend takes the task but its reply never arrives, so the page cannot know whether it was
  // published.
  trouble(world, publishTaskApi.addMainTask, { unheard: true })
  await tap('确认发布')
  await screen.findByText(/不会重复提交/)
  await reloadApp()
  await tap('继续')
  // The phone keeps the picture somewhere else by now.
  const [sent] = sentTo(world, publishTaskApi.addMainTask) as [TaskToPublish]
  // The same picture id now has another address. That difference must not make the second attempt
  // look like a new task.
  rememberPicture(sent.requirementFileList[0]!.id, 'governance', 'blob:elsewhere')
  await tap('确认发布')
  await screen.findByText('任务发布成功')
  // Confirmed twice but sent once: the second press must end in success without another request.
  expect(sentTo(world, publishTaskApi.addMainTask)).toHaveLength(1)
})

test('a task for an event does not go out before its event could be read', async () => {
  const world = startWorld()
  const event = events(world).find(({ regionCode }) => regionCode.startsWith('990821100'))!
  const step = eventFlow.bring(world, event.id, 'townSecretary')
  // Two refusals: one meets the form as it opens, the other the first press on publish, which
  // reads the event again. The second press then finds it readable and sends the task.
  for (let times = 2; times; times--)
    trouble(world, eventFlowV2Api.viewCommonFlowDetail, { refuse: '请稍后重试' })

  openApp(`${PAGES}/publishTask?eventFlowId=${step.id}`, 'xiangjizongzhizhongxin_01', world)
  await fillTask(userByRole(world, 'xiangjizongzhizhongxin_03'))
  await tap('确认发布')
  await screen.findByText('提交失败：请稍后重试')
  expect(sentTo(world, publishTaskApi.addMainTask)).toEqual([])
  await tap('确认发布')
  await screen.findByText('任务发布成功')
  expect(sentTo(world, publishTaskApi.addMainTask)).toMatchObject([{ eventId: event.id }])
})

test('a secretary publishes a task for an event, which is marked and leads back to it, and gives it to somebody else', async () => {
  const world = startWorld()
  const event = events(world).find(({ regionCode }) => regionCode.startsWith('990821100'))!
  const step = eventFlow.bring(world, event.id, 'townSecretary')
  const secretary = userByRole(world, 'xiangjizongzhizhongxin_01')
  const deputy = userByRole(world, 'xiangjizongzhizhongxin_03')

  as(world, secretary).open(`${PAGES}/publishTask?eventFlowId=${step.id}`)
  const title = await screen.findByPlaceholderText<HTMLTextAreaElement>('请填写交办事项')
  // The proposed title arrives only after the event has been read. Typing earlier would race with
  // it.
  await expect.poll(() => title.value).toContain(`发布的关于【${event.title}】的案件办理任务。`)
  // Kept before `fillTask` overwrites the field, as the request must still carry the proposal as
  // `eventSource` beside the typed title.
  const source = title.value
  await fillTask(deputy)
  await tap('确认发布')
  await screen.findByText('任务发布成功')
  expect(sentTo(world, publishTaskApi.addMainTask)).toMatchObject([
    { title: '先到现场看看', eventId: event.id, eventSource: source },
  ])
  // Asks the backend itself whether publishing has marked the event, independent of any page.
  const { data } = await eventDetailApi.getEventDetail({ eventId: event.id })
  expect(data.sendTaskFlag).toBe('YES')

  as(world, deputy).open('/pages/home/toDoReminder')
  await tap(/先到现场看看/)
  await tap(/点击查看/)
  expect(topPage()!.query).toEqual({ id: event.id })

  as(world, secretary).open(
    `/grassrootsGovernance/eventReport/eventhandle/detail/detail?id=${event.id}&flowId=${step.id}`,
  )
  // Before it has come, nobody knows whether the former task still runs.
  trouble(world, publishTaskApi.getMainTaskList, { delay: 500 })
  await tap('查看任务办理情况')
  // The mask shows that the delayed list is still on its way, so the next tap surely falls into
  // the wait.
  await expect.poll(() => topPage()!.masks).toHaveLength(1)
  await tap('新增')
  // With the former task still running, adding leads to the list and not to the form.
  expect(topPage()!.path).toBe(`${PAGES}/publishList`)
  await screen.findByText('先到现场看看')
  await tap('新增')
  expect(dialogs.toast).toBe('请先结束原来的任务，再重新发布')
  await tap(/先到现场看看/)
  await tap('结束任务')
  await tap('结束')
  // The page goes back by itself after the end is confirmed, so the poll is given more time than
  // usual.
  await expect.poll(() => topPage()!.path, { timeout: 5000 }).toBe(`${PAGES}/publishList`)
  await tap('新增')
  await fillTask(userByRole(world, 'xiangjizongzhizhongxin_02'))
  await tap('确认发布')
  await screen.findByText('任务发布成功')
  // Index 1 is the second task of this world; index 0 went to the deputy.
  expect(sentTo(world, publishTaskApi.addMainTask)[1]).toMatchObject({ eventId: event.id })
})
