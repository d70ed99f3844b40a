/*
 * Plays the volunteer pages through as their users would, against a sandbox world that keeps
 * activities, participations and the register. A test starts a world, signs a user in with `as`,
 * opens an address and taps its way on. It may change records behind an open page, or delay,
 * refuse or lose requests, to see what the page does then. Results are checked on the screen, in
 * the world's records and in the requests that were sent.
 */
import { fireEvent, screen, waitFor } from '@testing-library/vue'
import { expect, test, vi } from 'vitest'
import { fileStores } from '@/backend/files'
import { pressBack, topPage } from '@/kit/pages'
import { scanner } from '@/kit/scanner'
import { storage } from '@/kit/storage'
import { as, sentTo, startWorld, trouble } from '@test/app'
import { chooseFirst, findOnMap, tap, write } from '@test/hands'
import { addPicture, startUpload } from '@test/pictures'
import { timeText } from '@sandbox/machinery/world'
import { organisations } from '@sandbox/prefecture/organisations'
import { userByAccount, userByRole, users, type User } from '@sandbox/prefecture/users'
import { activities, participations, volunteers } from '@sandbox/volunteers/records'
import { activityManageApi, volunteerApi } from './api'
import type { NewActivity } from './records'
import { activityOf, signInCode } from './signInCode'

/**
 * The addresses below have to match those in the route table.
 */
const PAGES = '/grassrootsGovernance/volunteersManage'

test('an activity is approved, fills up, is attended and summed up', async () => {
  const world = startWorld()
  const centre = userByRole(world, 'xiangjizongzhizhongxin_06')
  const [first, second] = ['13800050001', '13800050002'].map((account) => userByAccount(world, account)!)
  // Found by the centre's own organisation and still waiting, so that this user can approve it.
  const activity = activities(world).find(
    ({ orgId, confirmStatus }) => orgId === centre.current.orgId && confirmStatus === 0,
  )!
  const { id } = activity
  // Planned at a desk elsewhere, whose address the form has found.
  Object.assign(activity, { peopleCount: 2, region: '云溪乡袁家塘村', address: '南桥镇人民政府' })

  as(world, centre).open(`${PAGES}/activityExamine/examineModel?id=${id}`)
  // Without an opinion the approval is held back with a message; the second tap below has one.
  await tap('审批通过')
  await screen.findAllByText('请填写审批通过意见！')
  await write('请填写审批意见', '同意')
  await tap('审批通过')
  // Approval also opens the activity for signing up, which the next steps need.
  await waitFor(() => expect(activity).toMatchObject({ confirmStatus: 1, activitiesStatus: 1 }))

  as(world, first!).open(`${PAGES}/activity/signUp?id=${id}`)
  // The address doesn't contain the region, so placeOf shows both, joined by a space.
  await screen.findByText('云溪乡袁家塘村 南桥镇人民政府')
  // A refused question must not pass for the answer that the user is no volunteer; the same tap
  // works once the refusal is over.
  trouble(world, volunteerApi.isVolunteer, { refuse: '服务繁忙' })
  await tap('立即报名')
  await screen.findByText('服务繁忙')
  await tap('立即报名')
  await screen.findByText('报名成功！')

  as(world, second!).open(`${PAGES}/activity/signUp?id=${id}`)
  await screen.findByText('立即报名')
  // Lowered after the page has loaded: with one person signed up the activity is now full, and the
  // page finds out when the button is tapped.
  activity.peopleCount = 1
  await tap('立即报名')
  await screen.findByText('当前活动人数已经足够，去参加其它的志愿活动吧！')

  // One second before the world's clock, so that checking in has begun.
  activity.checkInTimeStart = timeText(world.now() - 1000)
  as(world, first!).open(`${PAGES}/activity/myActivityDetail?id=${id}`)
  await tap('活动签到')
  await tap('知道了')
  // The scanner takes an answer only once the page has opened it; the test then hands it the text
  // of the poster's code.
  await waitFor(() => expect(scanner.answer).toBeTruthy())
  scanner.answer!(signInCode(id))
  await tap('填写参与情况')
  await write('想说点什么呢...........', '巡逻两小时')
  await tap('确定')
  await waitFor(() =>
    expect(participations(world).find(({ activityId }) => activityId === id)).toMatchObject({
      volunteerName: first!.name,
      content: '巡逻两小时',
    }),
  )
})

/**
 * Leaves a summary written but not sent, so that the tests below can add photos and choose the
 * moment of sending.
 */
async function writeSummary() {
  const world = startWorld()
  as(world, 'xiangjizongzhizhongxin_06').open(`${PAGES}/activityExamine/index`)
  // The list opens on what waits for approval, so the filter is changed first.
  await tap(/待审批/)
  await tap('已审批')
  await tap('填写活动总结')
  await write('请填写活动总结', '一切顺利')
  return world
}

test('a summary that is closed on its way takes its last photo along', async () => {
  const world = await writeSummary()
  await addPicture()
  // The upload takes long enough to be still running when the summary is confirmed and closed.
  world.troubles.set(fileStores.governance.upload, [{ delay: 100 }])
  await startUpload()
  await tap('确定')
  pressBack()
  await screen.findByText('填写成功')
  // One photo was added before and one was on its way: both have to be in the single request.
  expect(sentTo(world, activityManageApi.summaryActivity)).toMatchObject([{ fileList: { length: 2 } }])
})

test('a summary that is closed while its photo travels can be sent as soon as it is opened again', async () => {
  const world = await writeSummary()
  world.troubles.set(fileStores.governance.upload, [{ delay: 500 }])
  await startUpload()
  await tap('确定')
  pressBack()
  // Leaving gives up the sending, but what was written and the photo stay for the next opening.
  await tap('离开')
  await tap('填写活动总结')
  // The attempt that was left must not keep the button locked.
  expect(screen.getByRole<HTMLButtonElement>('button', { name: '确定' }).disabled).toBe(false)
  await tap('确定')
  await screen.findByText('填写成功')
  // The arrays have to match in length too: one request with one photo, so the attempt that was
  // left has sent nothing.
  expect(sentTo(world, activityManageApi.summaryActivity)).toMatchObject([{ fileList: { length: 1 } }])
})

test('who is no volunteer is told how to become one', async () => {
  const world = startWorld()
  const user = userByAccount(world, '13800050001')!
  // The register is keyed by identity number; the user keeps his account and can still sign in.
  volunteers(world).delete(user.idCard)
  const open = activities(world).find(({ activitiesStatus }) => activitiesStatus === 1)!
  as(world, user).open(`${PAGES}/activity/signUp?id=${open.id}`)
  await tap('立即报名')
  await screen.findByText(/您还未成为平安志愿者/)
})

test('a grid plans activities and keeps the register like the centres above it', async () => {
  const world = startWorld()
  const volunteer = userByAccount(world, '13800050001')!.idCard
  as(world, 'wg_02').open(`${PAGES}/volunteers/viewDetail?id=${volunteer}`)
  await tap('移除志愿者')
  await tap('确定')
  await screen.findByText('操作成功')
  expect(volunteers(world).has(volunteer)).toBe(false)

  // The cast lets the request go out with a few fields only: what is tested is that this user may
  // plan, not what the form fills in.
  const planned = { title: '夜间巡逻', serverType: '', coverFiles: [] as string[], peopleCount: '5' }
  expect(await activityManageApi.addActivitiy(planned as unknown as NewActivity)).toMatchObject({ code: 0 })
})

test('an activity is planned for a village near its writer, and back leads one step back', async () => {
  const world = startWorld()
  // The writer is picked by the name of his organisation, because the expected rows of the tree
  // depend on where he belongs.
  const isThere = ({ current }: User) => organisations(world).get(current.orgId)!.name === '稻香乡综治中心'
  as(world, [...users(world).values()].find(isThere)!).open(`${PAGES}/activityManage/activeModel`)
  await addPicture()
  await write('请填写活动标题', '夜间巡逻')
  await chooseFirst('请选择志愿者活动类目')
  await write('请填写活动内容', '分组巡逻')
  await tap('下一步')
  await write('请填写联络人', '罗平安')
  await tap(/^活动地点/)
  await screen.findByRole('tree')
  const rows = screen.getAllByRole('treeitem').map(({ textContent }) => textContent)
  // The tree is already open down to the writer's own township, with its first village next.
  expect(rows.slice(0, 4)).toEqual(['岚江', '青禾', '稻香乡', '稻香乡梁家寨村'])
  await tap('稻香乡梁家寨村')
  await tap('确定')
  await screen.findByRole('button', { name: /活动地点.*稻香乡梁家寨村/ })
  await write('请填写联络人联系方式', '13800001111')
  await write('请填写参与人员数量', '3')
  await findOnMap('王家湾村卫生室')
  // The lookup of the map's place is slow, and the form must go on to its next step without it.
  world.troubles.set('/v3/geocode/regeo', [{ delay: 2000 }])
  await tap('确定')
  await tap('下一步')
  await screen.findByText('签到开始时间')
  // Reads the stored draft, where `regionCode":"99` would match: the key, then punctuation, then
  // the digits.
  const hasCounty = () => /regionCode\W+99/.test(JSON.stringify(storage.get('written')))
  expect(hasCounty()).toBe(false)
  // The late answer still finds its way into the draft, although the user is a step further.
  await expect.poll(hasCounty).toBe(true)
  await pressBack()
  // The first step back shows the contact again, the second the title, both still filled in.
  await screen.findByDisplayValue('罗平安')
  await pressBack()
  expect(await screen.findByDisplayValue('夜间巡逻')).toBeTruthy()
})

test('who approves what a colleague has refused meanwhile is led back', async () => {
  const world = startWorld()
  const centre = userByRole(world, 'xiangjizongzhizhongxin_06')
  const activity = activities(world).find(
    ({ orgId, confirmStatus }) => orgId === centre.current.orgId && confirmStatus === 0,
  )!
  as(world, centre).open(`${PAGES}/activityExamine/index`)
  await fireEvent.click(await screen.findByText(activity.title))
  await write('请填写审批意见', '同意')
  // Refused behind the open page, which still shows the activity as waiting.
  activity.confirmStatus = 2
  await tap('审批通过')
  await screen.findByText('该活动已审批')
  await waitFor(() => expect(topPage()!.path).toBe(`${PAGES}/activityExamine/index`))
})

test('a summary that was begun outlasts the end of another activity', async () => {
  const world = startWorld()
  const centre = userByRole(world, 'xiangjizongzhizhongxin_06')
  // Activities that are open or ended are set back to waiting for approval, so that the list shows
  // them with the filter it starts with.
  for (const activity of activities(world).filter(({ orgId }) => orgId === centre.current.orgId))
    if (activity.activitiesStatus) activity.confirmStatus = 0
  as(world, centre).open(`${PAGES}/activityExamine/index`)
  await tap('填写活动总结')
  await write('请填写活动总结', '走访十二户老人。')
  // Closed without sending: the text has to survive as a draft.
  pressBack()
  await fireEvent.click((await screen.findAllByRole('button', { name: '活动结束' }))[0]!)
  await tap('确定')
  await screen.findByText('操作成功')
  // The buttons are looked up again after the list has changed, and the summary that was begun is
  // expected in the last place.
  await fireEvent.click((await screen.findAllByRole('button', { name: '填写活动总结' })).at(-1)!)
  await screen.findByDisplayValue('走访十二户老人。')
})

/** A list of activities that all lack their summary, and what opens one of them. */
function openSummaries() {
  const world = startWorld()
  const centre = userByRole(world, 'xiangjizongzhizhongxin_06')
  // Status 2 with an empty summary brings up the button for writing one, and confirmStatus 0 keeps
  // the activity within the list's first filter.
  for (const activity of activities(world).filter(({ orgId }) => orgId === centre.current.orgId))
    Object.assign(activity, { confirmStatus: 0, activitiesStatus: 2, summary: '' })
  as(world, centre).open(`${PAGES}/activityExamine/index`)
  // `place` counts as in `at`: 0 is the first activity, -1 the last.
  const sumUp = async (place: number) =>
    fireEvent.click((await screen.findAllByRole('button', { name: '填写活动总结' })).at(place)!)
  return { world, sumUp }
}

test('who leaves a summary on its way goes on with the next one, which holds him as well', async () => {
  const { world, sumUp } = openSummaries()
  const sendSummary = async (place: number, delay: number) => {
    // Set before the tap that sends, so that the delay falls on this summary.
    trouble(world, activityManageApi.summaryActivity, { delay })
    await sumUp(place)
    await addPicture()
    await write('请填写活动总结', '一切顺利')
    await tap('确定')
    await screen.findByText('提交中...')
  }
  await sendSummary(0, 1000)
  pressBack()
  await tap('离开')
  const isWaiting = () => screen.queryByText('提交中...') !== null
  await expect.poll(isWaiting).toBe(false)
  // Opened again while its request is still out, the summary has to show that it is waiting.
  await sumUp(0)
  await expect.poll(isWaiting).toBe(true)
  pressBack()
  await tap('离开')
  await expect.poll(isWaiting).toBe(false)
  await sendSummary(-1, 1500)
  await screen.findByText('填写成功')
  // The first summary is through after its 1000 ms, while the second takes 1500: the success of
  // one must not end the waiting for the other.
  await expect.poll(isWaiting).toBe(true)
  pressBack()
  await tap('继续等待')
  // Both arrived, although the first was left on its way.
  await waitFor(() =>
    expect(activities(world).filter(({ summary }) => summary === '一切顺利')).toHaveLength(2),
  )
})

test('a photo on its way stays with its activity when another one is summed up first', async () => {
  const { world, sumUp } = openSummaries()
  await sumUp(0)
  // The upload gets no answer, so its photo stays waiting while the user turns to another
  // activity.
  world.troubles.set(fileStores.governance.upload, [{ lost: true }])
  await startUpload()
  await screen.findByText('等待信号')
  pressBack()
  await sumUp(-1)
  await write('请填写活动总结', '一切顺利')
  await startUpload()
  await tap('确定')
  await screen.findByText('填写成功')
  // The request holds the photo of the last activity alone; the one still waiting belongs to the
  // first.
  expect(sentTo(world, activityManageApi.summaryActivity)).toMatchObject([{ fileList: { length: 1 } }])
  await sumUp(0)
  // The button to delete it shows that the first activity still has its photo.
  await screen.findByRole('button', { name: '删除图片1' })
})

test('an activity that has gone leaves no empty page', async () => {
  const world = startWorld()
  // The reply succeeds but carries no activity, so the page has to say so itself.
  trouble(world, activityManageApi.viewActivitiyDetail, { data: null })
  as(world, 'wg_02').open(`${PAGES}/activity/signUp?id=1`)
  await screen.findByText('暂无数据')
})

// The id is decoded, so `a%2Fb` gives `a/b`. The type has to match in upper and lower case, and a
// query without one names no activity.
test.each([
  ['https://elsewhere.example/?type=volunteerActivity&keyId=a%2Fb', 'a/b'],
  ['https://elsewhere.example/?type=VolunteerActivity&keyId=7', undefined],
  ['jczlUuid?7', undefined],
])('the code %s names the activity %s', (text, id) => expect(activityOf(text)).toBe(id))

test('an activity opens on a silent line, and says that its volunteers are still on their way', async () => {
  const world = startWorld()
  const { id, title } = activities(world).find(({ activitiesStatus }) => activitiesStatus === 1)!
  trouble(world, activityManageApi.getActivitiesDetailAll, { delay: 20_000 })
  // Time also moves on by itself, because the searches on the screen wait by timers and would
  // otherwise stand still.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  as(world, 'xiangjizongzhizhongxin_06').open(`${PAGES}/activity/viewDetail?id=${id}`)
  // After 6 of the 20 seconds the activity is there without its volunteers: useActivity waits for
  // them only so long.
  await vi.advanceTimersByTimeAsync(6000)
  await screen.findByText(title)
  screen.getByText('加载中...')
  // Together 21 seconds, just past the delay, so the volunteers have arrived.
  await vi.advanceTimersByTimeAsync(15_000)
  vi.useRealTimers()
  await expect.poll(() => screen.queryByText('加载中...')).toBeNull()
})
